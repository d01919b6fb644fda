import {
  IMPROMPTU_SCENARIO_ID,
  SELF_INTRO_SCENARIO_ID,
} from "../../api/trainers/trainer-constants";

/** A challenge that records in its own sheet, and not on the trainer's screen. */
export interface OwnVoiceRun {
  scenarioId: string;
  issue: "topic" | "listener";
  takes: readonly { maxSec: number; answersQuestion: boolean }[];
}

const speaks = (maxSec: number) => ({ maxSec, answersQuestion: false });
const answers = (maxSec: number) => ({ maxSec, answersQuestion: true });

const RUNS = new Map<string, OwnVoiceRun>([
  [
    "trainer.3",
    { scenarioId: IMPROMPTU_SCENARIO_ID, issue: "topic", takes: [speaks(60), answers(30)] },
  ],
  ["trainer.4", { scenarioId: IMPROMPTU_SCENARIO_ID, issue: "topic", takes: [speaks(120)] }],
  [
    "diagnosis.4",
    { scenarioId: SELF_INTRO_SCENARIO_ID, issue: "listener", takes: [speaks(60), answers(45)] },
  ],
]);

export const ownVoiceRun = (challengeId: string): OwnVoiceRun | null =>
  RUNS.get(challengeId) ?? null;

/** The server makes a question of the first take. */
export const hasFollowUp = ({ takes }: OwnVoiceRun) =>
  takes.some(({ answersQuestion }) => answersQuestion);
