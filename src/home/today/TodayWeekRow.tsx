/*
 * Draws the week's bars with their text and sets two things in motion. A reward animates one bar
 * directly on its element, found through the row's ref. The minutes go through state instead: they
 * begin at the previous value, and an effect counts them up to the present one.
 */
import { type CSSProperties, useEffect, useEffectEvent, useRef, useState } from "react";
import { countUp, shouldCountUp } from "../../ui/kit/count-up";
import { useWeekReward } from "./use-week-reward";
import {
  REWARD_GROW_MS,
  REWARD_POP_MS,
  type TodayWeek,
  WEEK_BAR_REST_SCALE,
  type WeekMinutes,
  type WeekReward,
} from "./week";
import "./TodayWeekRow.css";

interface TodayWeekRowProps {
  week: TodayWeek;
  reward: WeekReward | null;
  minutes: WeekMinutes | null;
}

/** The days of the week as bars, and how it goes. */
export function TodayWeekRow({ week, reward, minutes }: TodayWeekRowProps) {
  const bars = useCelebration(week, reward);
  return (
    <div className="sv-week-row">
      <div ref={bars} className="sv-week-row__bars" aria-hidden="true">
        {week.bars.map(({ dayKey, state, scale }) => (
          <i key={dayKey} className={`is-${state}`} style={{ "--scale": scale } as CSSProperties} />
        ))}
      </div>
      <p>
        <b>{week.title}</b>
        <small>
          {week.sub}
          {minutes && minutes.value > 0 && (
            <>
              {" · "}
              <span className="sv-keep">
                <MinutesCount {...minutes} /> мин речи
              </span>
            </>
          )}
        </small>
      </p>
    </div>
  );
}

/** The day grows once more, and pops. */
function useCelebration({ bars }: TodayWeek, reward: WeekReward | null) {
  const row = useRef<HTMLDivElement>(null);
  useWeekReward(reward, async (index) => {
    // One index serves the elements and the data, which holds only while the row has no children
    // but the bars, in the same order.
    const bar = row.current?.children[index];
    const scale = bars[index]?.scale;
    // An index outside the week or a scale of 0 ends it here, and nothing moves.
    if (!bar || !scale) return;
    const to = (height: number) => ({ transform: `scaleY(${height})` });
    const grow = bar.animate([to(WEEK_BAR_REST_SCALE), to(scale)], {
      duration: REWARD_GROW_MS,
      easing: "cubic-bezier(0.22, 1, 0.36, 1)",
    });
    await grow.finished;
    // The row may have been taken off the page while the bar grew.
    if (!bar.isConnected) return;
    // The pop is relative to the bar's own height: 0.8 goes to 0.92 and back. Without a `fill`,
    // the bar then returns to its stylesheet's look.
    bar.animate([to(scale), to(scale * 1.15), to(scale)], {
      duration: REWARD_POP_MS,
      easing: "ease-out",
    });
  });
  return row;
}

/** Runs up from what was last seen of this week. */
function MinutesCount({ value, previous, onSeen }: WeekMinutes) {
  // Starting from the previous value keeps the final number from showing before the count begins.
  const [shown, setShown] = useState(shouldCountUp(previous, value) ? previous : value);
  // As an effect event it reads the newest props, yet a changed `previous` or `onSeen` doesn't
  // restart the count.
  const count = useEffectEvent(() => {
    onSeen();
    if (shouldCountUp(previous, value)) {
      // Returned through the effect, so React takes it as the cleanup for another value or an
      // unmount.
      return countUp({ from: previous, to: value, onUpdate: setShown });
    }
    // The initial state is used only once, so a value that isn't counted up to must be set here.
    setShown(value);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: other minutes are counted anew
  useEffect(() => count(), [value]);
  return shown;
}
