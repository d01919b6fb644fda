/*
 * Holds the pieces of the warm-up result that its different looks share: the figures of the day,
 * an invitation to the courses and a short history. They keep no state; numbers are formatted and
 * words are matched to them by the warm-up word helpers, so the pieces only decide what is shown.
 */
import { Button } from "../ui/kit/Button";
import type { ShownWarmupDay } from "./views/drills/props";
import {
  breathCyclesWord,
  formatDecimal,
  formatPercent,
  formatSignedDecimal,
  roundedDelta,
  semitoneWord,
} from "./voice-warmup-words";
import "../ui/patterns/Stats.css";
import "./VoiceWarmupDay.css";

/* What every look of the warm-up's result shows. */

const MOST_DAYS = 10;

interface DayStatsProps {
  today: ShownWarmupDay;
  /**
   * Null when there is no day to compare with; the figures then stand without a change.
   */
  yesterday: ShownWarmupDay | null;
}

/**
 * Range and steadiness are compared with yesterday, breathing cycles are not. The cycles disappear
 * at zero, and the comparison `> 0` matters there: a bare 0 before && would be printed by React.
 */
export const DayStats = ({ today, yesterday }: DayStatsProps) => (
  <ul className="sv-stats sv-voice-day" aria-label="Итог дня">
    <li>
      <b>{formatDecimal(today.rangeSemitones)}</b>
      <small>{semitoneWord(today.rangeSemitones)}</small>
      <DeltaToYesterday delta={roundedDelta(today.rangeSemitones, yesterday?.rangeSemitones)} />
    </li>
    <li>
      <b>{formatPercent(today.steadinessPercent)}</b>
      <small>ровность</small>
      <DeltaToYesterday
        delta={roundedDelta(today.steadinessPercent, yesterday?.steadinessPercent)}
      />
    </li>
    {today.breathingCycles > 0 && (
      <li>
        <b>{today.breathingCycles}</b>
        <small>{breathCyclesWord(today.breathingCycles)}</small>
      </li>
    )}
  </ul>
);

/**
 * Null hides the line, but 0 is a known change and reads "+0 к вчера". A range of 11.5 after 9.2
 * reads "+2,3 к вчера".
 */
const DeltaToYesterday = ({ delta }: { delta: number | null }) =>
  delta !== null && (
    <em className={delta < 0 ? "is-down" : undefined}>{formatSignedDecimal(delta)} к вчера</em>
  );

export const WarmupCourse = ({ onOpenCourses }: { onOpenCourses: () => void }) => (
  <section className="sv-voice-more">
    <h3 className="sv-heading">Курс «Ларимонт»</h3>
    <p>Разминка — пять минут в день. Курс ставит голос системно: дыхание, резонанс, подача.</p>
    <Button variant="secondary" onClick={onOpenCourses}>
      Открыть курсы
    </Button>
  </section>
);

/**
 * Takes the first ten entries as they come, without sorting, so the caller's order decides which
 * days are seen. Day keys must be unique, as they are the list's keys.
 */
export const WarmupHistory = ({ history }: { history: readonly ShownWarmupDay[] }) => (
  <section className="sv-voice-more">
    <h3 className="sv-heading">История за 30 дней</h3>
    <ul className="sv-voice-history">
      {history.slice(0, MOST_DAYS).map(({ dayKey, rangeSemitones, steadinessPercent }) => (
        <li key={dayKey}>
          <span>{dayKey.slice(5).replace("-", ".")}</span>
          {`${formatDecimal(rangeSemitones)} пт · ${formatPercent(steadinessPercent)}`}
        </li>
      ))}
    </ul>
  </section>
);
