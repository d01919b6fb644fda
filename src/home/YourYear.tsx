/*
 * Shows a ring for the month's practice in the highlights rail and opens the year's story from it.
 * The rail item starts from the cached year and moves to the loaded one when it is ready. YearRing
 * remembers in storage which month was opened, and marks itself unread when another month is due.
 * The story takes its slides from the same year object and runs them through TimedStory.
 */
import { useState } from "react";
import { hapticSelection } from "../core/bridge/haptics";
import { useNews } from "../core/news";
import { countOfRu } from "../core/plural-ru";
import { useAnswer } from "../core/session/use-answer";
import { readStoredText, writeStoredText } from "../core/storage";
import { clamp } from "../core/util/clamp";
import type { ActiveYear } from "../trainers/league/your-year";
import { resolveArtFallback } from "../ui/art-fallback";
import { classNames } from "../ui/class-names";
import { BoundText } from "../ui/kit/BoundText";
import { RingArc } from "../ui/kit/RingArc";
import { YearRailSkeleton } from "./stories/StoryHighlightsRail";
import { TimedStory } from "./stories/TimedStory";
import { type YearSlide, yourYearSlides } from "./year/year-slides";
import { cachedYourYear, getYourYear } from "./year/your-year";
import "./YourYear.css";

export { cachedYourYear, getYourYear };

const TITLE = "Ваш год";
/** The month whose story was opened last, whoever is signed in. */
const OPENED_KEY = "sanvel.yourYear.opened.v1";

/** A way into the year's story: how much of the month's goal is reached. */
export function YourYearRailItem({ token }: { token: string }) {
  // Read once at mounting, to have something to show before the answer is ready.
  const [cached] = useState(() => cachedYourYear(token));
  const [answer] = useAnswer(token, "year", () => getYourYear(token), useNews());
  // The cached year stays on screen while loading and also after a failure.
  const year = answer.stage === "ready" ? answer.data : cached;
  // Reached only with no year at all: a failure removes the item, and any other stage shows the
  // skeleton.
  if (!year) return answer.stage === "failed" ? null : <YearRailSkeleton />;
  // A year with any other status takes no place in the rail.
  return year.status === "active" ? <YearRing year={year} /> : null;
}

function YearRing({ year }: { year: ActiveYear }) {
  const { month, lastMonth } = year;
  // Kept in state besides storage, so the unread mark goes away in the same moment the story
  // opens.
  const [openedMonth, setOpenedMonth] = useState(() => readStoredText(OPENED_KEY));
  const [isOpen, setOpen] = useState(false);
  // The last month comes first if there is one, so the ring turns unread again when that month
  // changes. The numbers on the ring are still those of the current month.
  const shownMonth = (lastMonth ?? month).start;

  // Opening is enough to count as read, even if the story is closed on its first slide.
  function open() {
    hapticSelection();
    writeStoredText(OPENED_KEY, shownMonth);
    setOpenedMonth(shownMonth);
    setOpen(true);
  }
  // The label gives both numbers in words, such as 5 of 12 days, since the ring itself shows just
  // the first.
  const { practicedDays, goalDays } = month;
  // The story is mounted only while open, so each opening starts at the first slide with slides
  // made from the current year.
  return (
    <>
      <button
        type="button"
        className={classNames("sv-highlight", openedMonth !== shownMonth && "is-unread")}
        aria-label={`${TITLE}: ${practicedDays} из ${countOfRu(goalDays, "дня", "дней")} этого месяца`}
        onClick={open}
      >
        <span className="sv-highlight__cover sv-year-cover" data-hue="erudition">
          <MonthRing progress={month.progress} value={practicedDays} />
        </span>
        {TITLE}
      </button>
      {isOpen && <YourYearStory year={year} onClose={() => setOpen(false)} />}
    </>
  );
}

/**
 * The arc is limited to a full circle: a progress of 1.2 draws as 1, while the number inside still
 * shows all the days.
 */
const MonthRing = ({ progress, value }: { progress: number; value: number }) => (
  <span className="sv-ring sv-year-ring">
    <RingArc size={64} radius={28} width={5} share={clamp(progress, 0, 1)} />
    <b>{value}</b>
  </span>
);

/** The year so far, in three to five slides. */
export function YourYearStory({ year, onClose }: { year: ActiveYear; onClose: () => void }) {
  // Made once, so a year that reloads during the story can't change the number of slides or move
  // the reader to another one.
  const [slides] = useState(() => yourYearSlides(year));
  const [index, setIndex] = useState(0);
  const slide = slides[index];
  // Covers an empty list, where index 0 has no slide.
  if (!slide) return null;
  return (
    <TimedStory
      label={TITLE}
      hue="erudition"
      count={slides.length}
      index={index}
      onIndex={setIndex}
      onClose={onClose}
      slideName={slide.kind}
    >
      <span className="sv-stage">
        <SlideArt kind={slide.kind} year={year} />
      </span>
      <span className="sv-eyebrow">{slide.eyebrow}</span>
      <b>{slide.big}</b>
      <p>
        <BoundText text={slide.text} />
      </p>
    </TimedStory>
  );
}

/**
 * The month and season slides are drawn from the year's own data; the others get a picture.
 */
function SlideArt({ kind, year }: { kind: YearSlide["kind"]; year: ActiveYear }) {
  if (kind === "month") {
    return <MonthRing progress={year.month.progress} value={year.month.practicedDays} />;
  }
  // Past and current seasons keep their state as a class, and any other state is drawn as ahead.
  if (kind === "season") {
    return (
      <ol className="sv-year-seasons" aria-label="Четыре сезона года">
        {year.seasons.map(({ index, title, state }) => (
          <li
            key={index}
            className={`is-${state === "past" || state === "current" ? state : "ahead"}`}
          >
            <b>{index}</b>
            {title}
          </li>
        ))}
      </ol>
    );
  }
  // Every kind that is left besides report shares the week-days picture. Its alt text is empty
  // because the slide's words already tell the story.
  const art = kind === "report" ? "week-growth" : "week-days";
  return (
    <img
      src={resolveArtFallback(`/highlights/art/${art}.webp`)}
      alt=""
      width={144}
      height={144}
      draggable={false}
    />
  );
}
