/*
 * Shows one step of the week with its figure, the seven bars and a line that explains the day.
 * Before practice the step is today's and the line says why it is worth doing. After practice the
 * line says that the day counts, and once a reminder hour and a port are known the whole card
 * turns to tomorrow's step and promises the reminder. One value, promised, drives that switch, so
 * title, task, figure and line change together.
 */
import { lazy, type ReactNode, Suspense, useEffect, useEffectEvent } from "react";
import { track } from "../../core/telemetry/queue";
import { Icon } from "../../ui/icons/Icon";
import { TRAINER_HUE } from "../../ui/trainer-hue";
import { trainerArtUrl } from "../../ui/trainer-names";
import { FIRST_WEEK_COPY, FIRST_WEEK_D2_COPY } from "./copy";
import type { FirstWeekModel } from "./first-week";
import { useFirstWeekTomorrowReminder } from "./use-first-week-tomorrow-reminder";
import "../../ui/kit/Card.css";
import "../../ui/patterns/Stage.css";
import "./FirstWeekDayCard.css";

/**
 * Loaded on its first render, so a card that promises nothing never fetches it. lazy needs a
 * default export, hence the wrapping of the named one.
 */
const TomorrowReminderLine = lazy(async () => ({
  default: (await import("../TomorrowReminderLine")).TomorrowReminderLine,
}));

/** Today's step. Once it is done and a reminder is set, the card promises tomorrow's. */
export function FirstWeekDayCard({ week }: { week: FirstWeekModel }) {
  const { day, done, bars, today, tomorrow, practicedToday, d2 } = week;
  // The reminder is looked up only when a promise could be made: second wording, today done, and a
  // tomorrow inside the week. On the last day tomorrow is null, so the argument is false.
  const state = useFirstWeekTomorrowReminder(d2 && practicedToday && tomorrow !== null);
  const { port, hour } = state;
  const channel = port?.channel ?? null;
  // Null unless the hour, the port and tomorrow's step are all there. The hour is compared with
  // null and not tested for truth, so hour 0 would still count.
  const promised = hour !== null && port ? tomorrow : null;
  const step = promised ?? today;

  const isPromising = promised !== null;
  // Reads the newest channel and hour when it runs, without making them reasons to run again.
  const tellPromise = useEffectEvent(() =>
    track("first_week_tomorrow_view", { day, channel, hour }),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: each day has a promise of its own
  useEffect(() => {
    // Sent when the promise appears and again if the day changes while it stands. A changed hour
    // alone sends nothing.
    if (isPromising) tellPromise();
  }, [isPromising, day]);

  function line(): ReactNode {
    // The hour is checked again although promised implies it, because TypeScript does not carry
    // that over.
    if (promised && hour !== null) {
      const { promiseAt } = FIRST_WEEK_D2_COPY;
      // While the code loads, the fallback says the same promise as plain text, so the line is not
      // empty.
      return (
        <Suspense fallback={<span>{promiseAt(hour, channel)}</span>}>
          <TomorrowReminderLine state={state} promiseText={promiseAt} />
        </Suspense>
      );
    }
    return (
      <span>
        {practicedToday && <Icon name="check" size={16} />}
        {practicedToday ? countedLine(week) : whyLine(week)}
      </span>
    );
  }

  return (
    <section className="sv-card sv-card-main sv-week-day">
      <ol className="sv-week-day__bars" aria-hidden="true">
        {bars.map((bar, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the days stand in their order
          <li key={index} className={`is-${bar}`} />
        ))}
      </ol>
      <p className="sv-sr-only">{FIRST_WEEK_COPY.barsLabel(done)}</p>
      <span className="sv-eyebrow">
        {promised ? FIRST_WEEK_D2_COPY.doneEyebrow(day) : FIRST_WEEK_COPY.eyebrow(day)}{" "}
        {promised && <Icon name="check" size={14} />}
      </span>
      <h2>{promised ? FIRST_WEEK_D2_COPY.promiseTitle(step.title) : step.title}</h2>
      <p>{step.task}</p>
      <div className="sv-week-day__row">
        <span className="sv-figure" data-hue={TRAINER_HUE[step.mascot]}>
          <img src={trainerArtUrl(step.mascot)} alt="" width={64} height={64} draggable={false} />
        </span>
        {line()}
      </div>
    </section>
  );
}

/**
 * Without tomorrow's step each wording has its own sentence for the end of the week: the first
 * picks it inside counted, the second has it as a separate text.
 */
function countedLine({ d2, day, tomorrow, tomorrowEffort }: FirstWeekModel): string {
  if (!d2) return FIRST_WEEK_COPY.counted(day, tomorrow?.title);
  return tomorrow
    ? FIRST_WEEK_D2_COPY.countedNoHour(day, tomorrow.title, tomorrowEffort)
    : FIRST_WEEK_D2_COPY.counted;
}

/**
 * Only the second wording depends on the day, the minutes and the streak; the first is one fixed
 * sentence.
 */
const whyLine = ({ d2, day, today, streak }: FirstWeekModel): string =>
  d2 ? FIRST_WEEK_D2_COPY.why({ day, minutes: today.minutes, streak }) : FIRST_WEEK_COPY.why;
