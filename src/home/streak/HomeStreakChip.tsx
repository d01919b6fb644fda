/*
 * Shows one of three things: nothing, a skeleton, or a button with the streak's number. Progress
 * decides first; without it, the skeleton hold chooses between the other two. A reward goes to
 * `useCelebration`, whose two refs tie the animations to the button and to the fill inside it.
 * These run on the elements themselves and need no state.
 */
import { useRef } from "react";
import type { PracticeProgress } from "../../api/schemas/progress";
import { StreakFlame } from "../../ui/brand/StreakFlame";
import { classNames } from "../../ui/class-names";
import { useSkeletonHold } from "../../ui/skeleton/skeleton-hold";
import { useWeekReward } from "../today/use-week-reward";
import { REWARD_GROW_MS, REWARD_POP_MS, type WeekReward } from "../today/week";
import { HOME_V3_BLOCK_COPY, HOME_V3_COPY } from "../v3/copy";
import { StreakShieldMark } from "./StreakShieldMark";
import "./HomeStreakChip.css";

interface HomeStreakChipProps {
  progress: PracticeProgress | null;
  loading: boolean;
  /** It ends tonight, unless somebody practises. */
  atRisk: boolean;
  /** The week's goal has just been met. */
  reward?: WeekReward | null;
  onOpen: () => void;
  /** The newer look, which also knows of the shield. */
  v11?: boolean;
}

/** The streak at the top of home; it opens the week. */
export function HomeStreakChip({
  progress,
  loading,
  atRisk,
  reward = null,
  onOpen,
  v11 = false,
}: HomeStreakChipProps) {
  // Loading counts only while there is no progress yet: a reload with progress at hand keeps the
  // button on the screen.
  const [showsSkeleton, onSkeletonStart] = useSkeletonHold(loading && !progress);
  // Called before the early returns, since hooks must run in the same order at every render. Until
  // the button is drawn, both refs are null.
  const { chip, fill } = useCelebration(reward);

  if (!progress) {
    if (!showsSkeleton) return null;
    return (
      <span
        className="sv-streak-chip-skel sv-skel"
        aria-hidden="true"
        onAnimationStart={onSkeletonStart}
      >
        <span className="sv-skel-block" />
      </span>
    );
  }

  const { current, freeMissRemaining } = progress.streak;
  // At a streak of 0 there is nothing to forgive, so no shield is shown even if misses remain.
  const hasShield = v11 && current > 0 && freeMissRemaining > 0;
  // An `aria-label` replaces the button's content for screen readers, so the number and the shield
  // both have to be in its words.
  const label = HOME_V3_COPY.streakAria(current);
  const classes = classNames(
    "sv-streak-chip",
    v11 && "sv-streak-chip--v11",
    atRisk && "is-risk",
    current > 0 && "is-on",
  );
  return (
    <button
      ref={chip}
      type="button"
      className={classes}
      data-home-streak=""
      aria-label={hasShield ? `${label}. ${HOME_V3_BLOCK_COPY.streakShield}` : label}
      onClick={onOpen}
    >
      <i ref={fill} className="sv-streak-chip__fill" aria-hidden="true" />
      <StreakFlame dim={atRisk} off={current === 0} />
      <b>{current}</b>
      {hasShield && <StreakShieldMark />}
    </button>
  );
}

/** The chip fills with gold, pops, and is itself again. */
function useCelebration(reward: WeekReward | null) {
  const chip = useRef<HTMLButtonElement>(null);
  const fill = useRef<HTMLElement>(null);
  useWeekReward(reward, async () => {
    const light = fill.current;
    if (!light) return;
    // `forwards` holds the full height after the end; without it the fill would fall back to its
    // style before the pop.
    const grow = light.animate([{ transform: "scaleY(0)" }, { transform: "scaleY(1)" }], {
      duration: REWARD_GROW_MS,
      easing: "cubic-bezier(0.22, 1, 0.36, 1)",
      fill: "forwards",
    });
    await grow.finished;
    // The chip may have left the page during the wait, and then there is nothing to pop.
    if (!light.isConnected) return;
    chip.current?.animate(
      [{ transform: "scale(1)" }, { transform: "scale(1.15)" }, { transform: "scale(1)" }],
      { duration: REWARD_POP_MS, easing: "ease-out" },
    );
    // Starts along with the pop, but its delay lets the gold outlast the pop by 300 ms. `forwards`
    // then keeps it at opacity 0, though the first animation still holds its full height.
    light.animate([{ opacity: 1 }, { opacity: 0 }], {
      duration: 400,
      delay: REWARD_POP_MS + 300,
      easing: "ease-out",
      fill: "forwards",
    });
  });
  return { chip, fill };
}
