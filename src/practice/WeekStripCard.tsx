/*
 * Draws the week as two buttons, the bars and the figures, which open one sheet. The bars open it
 * at today, the figures at no particular day. The `sheet` state keeps both whether it is open and
 * for which day, and the late-loaded sheet is mounted from the first press on. Closing only clears
 * isOpen, so the sheet stays mounted and keeps its day.
 */
import { type CSSProperties, memo, Suspense, useState } from "react";
import type { PracticeProgress } from "../api/schemas/progress";
import { StreakFlame } from "../ui/brand/StreakFlame";
import { classNames } from "../ui/class-names";
import { hubWeekBars, type WeekBar, weekDayLine, weekStripLabel } from "./practice-week";
import { RememberedCountUp } from "./RememberedCountUp";
import { streakSheet } from "./streak-sheet";
import "../ui/kit/Card.css";
import "../ui/patterns/Stats.css";
import "./WeekStripCard.css";

const PracticeStreakSheet = streakSheet.component("PracticeStreakSheet");

interface WeekStripCardProps {
  /**
   * The card is memoised and compares this by reference: a change made inside the same object
   * wouldn't redraw it.
   */
  progress: PracticeProgress;
  todayKey: string;
  /** Whose minutes are counted up. */
  account: string;
}

/** This week in seven bars and three figures. Both open the sheet about the streak. */
export const WeekStripCard = memo(function WeekStripCard({
  progress,
  todayKey,
  account,
}: WeekStripCardProps) {
  /** Null until it is first wanted, since its code comes late. */
  const [sheet, setSheet] = useState<{ isOpen: boolean; dayKey?: string } | null>(null);
  const { week, streak, minutesThisWeek } = progress;
  // Names the section and, with «Открыть неделю» after it, both buttons, as the bars themselves
  // are hidden from screen readers.
  const summary = weekStripLabel(progress);
  const name = `${summary}. Открыть неделю`;
  // Undefined before the first press and after one on the figures, and then the sheet gets a null
  // dayLine.
  const day = week.days.find(({ dayKey }) => dayKey === sheet?.dayKey);

  return (
    <section className="sv-card sv-hub-week" aria-label={summary}>
      <button
        type="button"
        aria-label={name}
        onClick={() => setSheet({ isOpen: true, dayKey: todayKey })}
      >
        <WeekBarsStrip bars={hubWeekBars(week, todayKey)} todayKey={todayKey} />
      </button>
      <button type="button" aria-label={name} onClick={() => setSheet({ isOpen: true })}>
        <span className="sv-stats">
          <span>
            <b>
              {week.practicedDays} <span className="sv-hub-week__goal">из {week.goalDays}</span>
            </b>
            <small>дней</small>
          </span>
          <span>
            <b>
              {streak.current > 0 && <StreakFlame inline />}
              {streak.current || "—"}
            </b>
            <small>серия</small>
          </span>
          <span>
            <b>
              <RememberedCountUp value={minutesThisWeek} memoryKey={`hub-minutes:${account}`} />
            </b>
            <small>мин речи</small>
          </span>
        </span>
      </button>
      {sheet && (
        <Suspense>
          <PracticeStreakSheet
            open={sheet.isOpen}
            progress={progress}
            todayKey={todayKey}
            dayLine={day ? weekDayLine(day, todayKey) : null}
            onClose={() => setSheet({ ...sheet, isOpen: false })}
          />
        </Suspense>
      )}
    </section>
  );
});

interface WeekBarsStripProps {
  bars: readonly WeekBar[];
  /** Its name stands out, practised or not. */
  todayKey?: string;
  size?: "strip" | "big";
}

/**
 * Purely visual, so whoever uses it has to say the week in words, as the card does with its
 * labels. Each bar's level reaches the stylesheet as the custom property --level; the cast is
 * there because CSSProperties doesn't know such names.
 */
export const WeekBarsStrip = ({ bars, todayKey, size = "strip" }: WeekBarsStripProps) => (
  <span className={`sv-week-bars sv-week-bars--${size}`} aria-hidden="true">
    {bars.map(({ dayKey, label, state, level }) => (
      <span key={dayKey} className={classNames(`is-${state}`, dayKey === todayKey && "is-now")}>
        <i style={{ "--level": level } as CSSProperties} />
        {label}
      </span>
    ))}
  </span>
);
