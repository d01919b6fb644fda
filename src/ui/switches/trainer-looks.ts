import { createSwitches, useStoreAtMount } from "../../core/switch-store";

/*
 * Which look and which rules trainers, waits and results follow. A screen keeps those that it began
 * with: nothing changes its shape under somebody's hands.
 */

const looks = createSwitches(
  "trainer_entry_v2",
  "trainer_entry_v3",
  "trainer_entry_v11",
  "trainer_level_gates_v2",
  "trainer_round_v11",
  "self_intro_b10_v1",
  "second_attempt_coach_v1",
  "trainer_wait_v11",
  "trainer_wait_stats_v1",
  "wait_game_v1",
  "trainer_result_v2",
  "results_unified_v1",
  "result_v3",
  "tgux_170",
);

type Looks = ReturnType<typeof looks.get>;
const ALL_OFF: Looks = looks.get();

/** By the names of their flags. What isn't named is off. */
export function setTrainerLooks(flags: Partial<Record<keyof Looks, unknown>>): void {
  // The later entries are built into the second one.
  const later = { trainer_entry_v3: false, trainer_entry_v11: false };
  looks.set({ ...ALL_OFF, ...flags, ...(flags.trainer_entry_v2 === true ? {} : later) });
}

const hookOf = (look: keyof Looks) => () => useStoreAtMount(looks)[look];

export const useTrainerEntryV2 = hookOf("trainer_entry_v2");
export const useTrainerEntryV3 = hookOf("trainer_entry_v3");
export const useTrainerEntryV11 = hookOf("trainer_entry_v11");
export const useTrainerLevelGatesV2 = hookOf("trainer_level_gates_v2");
export const useTrainerRoundV11 = hookOf("trainer_round_v11");
export const useSelfIntroB10 = hookOf("self_intro_b10_v1");
export const useSecondAttemptCoach = hookOf("second_attempt_coach_v1");
export const useTrainerWaitV11 = hookOf("trainer_wait_v11");
export const useTrainerWaitStats = hookOf("trainer_wait_stats_v1");
export const useWaitGame = hookOf("wait_game_v1");
export const useTrainerResultV2 = hookOf("trainer_result_v2");
export const useResultsUnified = hookOf("results_unified_v1");
export const useResultV3 = hookOf("result_v3");
/** The first run then promises no analysis within a minute. */
export const tgux170Enabled = () => looks.get().tgux_170;
