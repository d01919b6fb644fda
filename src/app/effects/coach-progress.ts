import type { Root } from "../root/root";

export interface CoachTake {
  scenarioId?: string;
  fillerCount?: number;
}

export async function noteCoachProgress(_root: Root, _take: CoachTake): Promise<void> {}
