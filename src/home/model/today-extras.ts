/*
 * Turns the state of home into up to three optional actions for the day's card: repeat the last
 * practice, dismiss a tip, refine the goal. Each one is decided on its own and comes out either as
 * labels with a press handler or as null. Nothing is stored here, and the handlers keep the values
 * this call was given.
 */
import type { LastPractice } from "../../ui/state/trainers/last-practice";
import type { HomeModel, TodayExtras } from "../home-model";
import { DISMISS_TIP_COPY, dismissableTipKey } from "../today/hidden-tip";
import { REPEAT_LAST_COPY, shouldOfferRepeatLast } from "../today/repeat-last";

const REFINE_GOAL_LABEL = "Уточнить новую цель";

interface ExtrasInput extends Pick<HomeModel, "props" | "data" | "view" | "trainers" | "nameOf"> {
  last: LastPractice | null;
  dismissedTip: string | null;
  hideTip: (key: string) => void;
}

/** What else can be done on the day's card. */
export function todayExtras({
  props: { handlers, goalReached },
  data: { weakest },
  view,
  trainers,
  nameOf,
  last,
  dismissedTip,
  hideTip,
}: ExtrasInput): TodayExtras {
  const { onRepeatLast, onRefineGoal } = handlers;
  const enabled = trainers.map(({ id }) => id);
  // Without a handler the helper isn't even asked. A yes from it must also mean that `last` is
  // set, because the label and the press read it without another check.
  const hasRepeat = onRepeatLast && shouldOfferRepeatLast(view, last, enabled);
  const tip = dismissableTipKey(view, weakest, dismissedTip);
  const hasGoal = goalReached && onRefineGoal && view.kind !== "loading";
  return {
    repeatLast: hasRepeat
      ? {
          label: REPEAT_LAST_COPY.label(nameOf(last.trainer)),
          aria: REPEAT_LAST_COPY.aria(nameOf(last.trainer), last.topicTitle),
          onPress: () => onRepeatLast(last),
        }
      : null,
    dismissTip: tip
      ? {
          label: DISMISS_TIP_COPY.label,
          aria: DISMISS_TIP_COPY.action,
          onPress: () => hideTip(tip),
        }
      : null,
    refineGoal: hasGoal ? { label: REFINE_GOAL_LABEL, onPress: onRefineGoal } : null,
  };
}
