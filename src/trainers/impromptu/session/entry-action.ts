import type { TrainerExperience } from "../../framework/entry/props";
import type { ModeChoice } from "./session";
import type { ImpromptuPhase } from "./state";

/** What the main button does before a round. */
export type ImpromptuEntryAction =
  | { kind: "spinning"; label: string }
  | { kind: "begin"; label: string }
  | { kind: "spin"; label: string; busy: boolean }
  | { kind: "none"; reason: "quota" | "reel_off" };

interface EntryMoment {
  phase: ImpromptuPhase;
  experience: TrainerExperience;
  mode: ModeChoice;
  /** Practice has chosen another topic than the drawn one. */
  hasOtherChoice: boolean;
  /** The counter of topics is spent. */
  isGated: boolean;
  canSpin: boolean;
  isBusy: boolean;
}

const BEGIN_LABELS: Record<ModeChoice, string> = {
  cuff: "Говорить",
  prep: "Начать подготовку",
  research: "Изучить тему",
};

export function impromptuEntryAction(moment: EntryMoment): ImpromptuEntryAction {
  const { phase, experience, mode, isGated, canSpin, isBusy: busy } = moment;
  // The chosen topic is opened first; then the button begins the round on it.
  const opensChoice = experience === "practice" && moment.hasOtherChoice;

  if (!opensChoice) {
    if (phase === "spinning") return { kind: "spinning", label: "Крутим…" };
    if (phase === "drawn") return { kind: "begin", label: BEGIN_LABELS[mode] };
  }
  if (isGated) return { kind: "none", reason: "quota" };
  if (!canSpin) return { kind: "none", reason: "reel_off" };
  const label = experience === "practice" ? "Открыть выбранную тему" : "Крутить";
  return { kind: "spin", label, busy };
}
