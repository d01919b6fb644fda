/*
 * Maps the one choice on the screen to two preferences, mode and prepEnabled, and back again.
 * Changes go to the round by dispatch, and an effect replaces a choice that the trainer's settings
 * have withdrawn.
 */
import { useEffect, useEffectEvent } from "react";
import type { TrainerUiSettings } from "../../../api/trainers/trainer-ui-settings";
import { hapticSelection } from "../../../core/bridge/haptics";
import { track } from "../../../core/telemetry/queue";
import { type TrainerPrefs, updateTrainerPrefs } from "../../../ui/state/trainers/trainer-prefs";
import type { TopicMode } from "../topics";
import type { Round } from "./round";
import type { ModeChoice } from "./session";

/** How the next round goes: kept on the device, and shared by the trainers. */
export function useRoundSettings(round: Round, { prep, research }: TrainerUiSettings) {
  const { mode, prepEnabled } = round.state.prefs;

  function setMode(next: TopicMode) {
    if (next === round.get().prefs.mode) return;
    hapticSelection();
    round.dispatch({ type: "set_mode", mode: next });
    track("trainer_mode_change", { mode: next });
  }

  // Prep is no mode of its own: "prep" gives mode "cuff" with prepEnabled true, "research" gives
  // its mode with prepEnabled false. The patch is sent even if setMode returned early, as between
  // "cuff" and "prep".
  function changeMode(choice: ModeChoice) {
    setMode(choice === "research" ? "research" : "cuff");
    round.dispatch({ type: "patch_prefs", patch: { prepEnabled: choice === "prep" } });
  }

  function changeSettings(patch: Partial<TrainerPrefs>) {
    round.dispatch({ type: "patch_prefs", patch: updateTrainerPrefs(patch) });
    track("trainer_settings_change", { keys: Object.keys(patch).join(",") });
  }

  // What the trainer no longer offers can't stay chosen.
  const isChoiceGone = (mode === "research" && !research) || (prepEnabled && !prep);
  // "cuff" clears both conditions at once, so the effect has nothing left to correct.
  const chooseAnother = useEffectEvent(() => changeMode("cuff"));
  useEffect(() => {
    if (isChoiceGone) chooseAnother();
  }, [isChoiceGone]);

  // Research wins over prepEnabled if both are set.
  const withoutResearch: ModeChoice = prepEnabled ? "prep" : "cuff";
  return {
    modeChoice: mode === "research" ? mode : withoutResearch,
    changeMode,
    changeSettings,
  };
}
