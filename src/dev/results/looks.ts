/*
 * Dresses the page in one of four looks by setting the interface's switches. Results read these as
 * they appear, so `wearLook` has to run before a result is drawn.
 */
import { setAnalysisAsk } from "../../core/device/analysis-ask";
import { setBrandIcons, setMomentAnalysisReady, setMotionFixes } from "../../ui/switches/switches";
import { setTrainerLooks } from "../../ui/switches/trainer-looks";

const NEWEST = {
  trainer_result_v2: true,
  trainer_round_v11: true,
  second_attempt_coach_v1: true,
  trainer_wait_stats_v1: true,
  wait_game_v1: true,
};

/** The looks that the server can switch between. */
const LOOKS = {
  unified: { ...NEWEST, results_unified_v1: true },
  classic: NEWEST,
  plain: { trainer_result_v2: true },
  third: { ...NEWEST, result_v3: true },
};

export type Look = keyof typeof LOOKS;
/**
 * The cast is needed because `Object.keys` returns plain strings. The names keep the order of
 * `LOOKS`.
 */
export const LOOK_NAMES = Object.keys(LOOKS) as Look[];

export function wearLook(look: Look, hasMoment: boolean) {
  const isPlain = look === "plain";
  setTrainerLooks(LOOKS[look]);
  setBrandIcons(!isPlain);
  setMotionFixes(!isPlain);
  setAnalysisAsk(look === "unified");
  setMomentAnalysisReady(hasMoment);
}
