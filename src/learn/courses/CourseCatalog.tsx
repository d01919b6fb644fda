/*
 * Draws the course catalog: the courses to continue on top, then a filterable grid of all of them.
 * The parent owns the courses and the navigation, and only the chosen filter is state here. On
 * each render the filter is checked against those on offer, the shown courses are derived from it,
 * and their covers are preloaded when the courses or the filter change. Taps go back up through
 * the two callbacks, an id for continuing and the whole course for opening a card.
 */
import { type CSSProperties, useEffect, useState } from "react";
import type { CourseSummary } from "../../api/learn/courses";
import { hapticSelection } from "../../core/bridge/haptics";
import { classNames } from "../../ui/class-names";
import { BoundText } from "../../ui/kit/BoundText";
import { Chapter } from "../../ui/kit/Chapter";
import { CourseCoverArt } from "../CourseCoverArt";
import {
  type ContinueLearningEntry,
  continueLearningEntries,
  courseCardModel,
  preloadCatalogCovers,
} from "./catalog";
import {
  COURSES_COPY,
  type CourseFilterId,
  courseCountText,
  courseImageUrls,
  courseTint,
  filterCourses,
  preloadImages,
  progressRingGeometry,
  RING_RADIUS,
  visibleCourseFilters,
} from "./presentation";
import { CourseRatingAverageChip } from "./rating/CourseRatingAverageChip";
import "../../ui/kit/Card.css";
import "../../ui/kit/Chip.css";
import "../../ui/kit/ProgressBar.css";
import "../../ui/patterns/Filters.css";
import "../../ui/patterns/Ring.css";
import "./CourseCatalog.css";

interface CourseCatalogProps {
  courses: CourseSummary[];
  className?: string;
  /**
   * Called with the course's position in the full list, not in the filtered one.
   */
  coverFor: (course: CourseSummary, index: number) => string;
  onContinue: (courseId: string) => void;
  onOpenCard: (course: CourseSummary) => void;
}

/** The courses that somebody is in, and all there are. */
export function CourseCatalog({
  courses,
  className,
  coverFor,
  onContinue,
  onOpenCard,
}: CourseCatalogProps) {
  const [chosen, setChosen] = useState<CourseFilterId>("all");
  const filters = visibleCourseFilters(courses);
  // The chosen filter can drop out of the list when the courses change. Falling back here, without
  // touching the state, avoids an empty grid with no button pressed, and brings the choice back if
  // its filter returns.
  const filter = filters.some(({ id }) => id === chosen) ? chosen : "all";
  const shown = filterCourses(courses, filter);
  const entries = continueLearningEntries(courses);

  // biome-ignore lint/correctness/useExhaustiveDependencies: these two decide what is shown
  useEffect(() => preloadCatalogCovers(shown), [courses, filter]);

  function choose(id: CourseFilterId) {
    // Compared with the filter in effect and not with the stored choice, so a tap on the button
    // already shown as pressed gives no haptic. The choice is stored either way, which lets a tap
    // on "all" replace one that has dropped out.
    if (id !== filter) hapticSelection();
    setChosen(id);
  }

  // Each chapter appears only when it has something to show, so with no courses the wrapper stays
  // empty. The filter row is likewise left out when there are no filters.
  return (
    <div className={classNames("sv-catalog", className)}>
      {entries.length > 0 && (
        <Chapter title={COURSES_COPY.myLearning} note={courseCountText(entries.length)}>
          <div className="sv-catalog__list">
            {entries.map((entry, index) => (
              <ContinueEntry
                key={entry.courseId}
                entry={entry}
                index={index}
                onOpen={() => onContinue(entry.courseId)}
              />
            ))}
          </div>
        </Chapter>
      )}
      {courses.length > 0 && (
        <Chapter title={COURSES_COPY.allCourses}>
          {filters.length > 0 && (
            <fieldset className="sv-filters" aria-label={COURSES_COPY.filtersLabel}>
              {filters.map(({ id, label }) => (
                <button
                  key={id}
                  type="button"
                  className="sv-filter"
                  aria-pressed={id === filter}
                  onClick={() => choose(id)}
                >
                  {label}
                </button>
              ))}
            </fieldset>
          )}
          <div className="sv-catalog__cards">
            {shown.map((course) => {
              // The position in the full list keeps a course's tint and cover the same under each
              // filter: the third course has index 2 even when it is shown first. The lookup is by
              // identity, so filterCourses has to return the very objects it was given.
              const index = courses.indexOf(course);
              return (
                <CourseCard
                  key={course.id}
                  course={course}
                  index={index}
                  cover={coverFor(course, index)}
                  onOpen={() => onOpenCard(course)}
                />
              );
            })}
          </div>
        </Chapter>
      )}
    </div>
  );
}

/**
 * The cast is needed because CSSProperties doesn't know custom properties.
 */
const tintStyle = (index: number) => ({ "--sv-hue": courseTint(index) }) as CSSProperties;

/**
 * A card for a course in progress. Its index counts among the entries to continue, and it sets
 * both the tint and the larger look of the first card.
 */
function ContinueEntry({
  entry,
  index,
  onOpen,
}: {
  entry: ContinueLearningEntry;
  index: number;
  onOpen: () => void;
}) {
  const { courseTitle, lessonTitle, line, percent } = entry;
  // The lesson leads when there is one, with the course's title below it. Without a lesson the
  // course's title moves up, and the second line is left out so that it doesn't appear twice.
  const title = lessonTitle ?? courseTitle;
  // The aria-label replaces the content for screen readers, so it has to carry the title, the
  // course and the line by itself. The ring is hidden from them and its percentage isn't announced
  // from there.
  return (
    <button
      type="button"
      className={classNames(
        "sv-card sv-card-tappable sv-continue",
        index === 0 && "sv-card-main is-first",
      )}
      style={tintStyle(index)}
      aria-label={`Продолжить: ${title}. ${courseTitle}, ${line}`}
      onClick={onOpen}
    >
      <CourseProgressRing percent={percent} />
      <small>
        <BoundText text={line} />
      </small>
      <span className="sv-continue__text">
        <b>
          <BoundText text={title} />
        </b>
        {lessonTitle && (
          <small>
            <BoundText text={courseTitle} />
          </small>
        )}
      </span>
      <i>
        <PlayGlyph />
      </i>
    </button>
  );
}

/**
 * The second circle is a single dash as long as the circumference, shifted back by the offset, so
 * an offset of half the circumference leaves half the ring visible. A circle's stroke starts at
 * three o'clock, and the turn by -90 degrees around the centre at 28, 28 moves the start to the
 * top. The text stands outside that transform and stays upright.
 */
function CourseProgressRing({ percent }: { percent: number }) {
  const { circumference, offset } = progressRingGeometry(percent);
  return (
    <svg className="sv-course-ring" viewBox="0 0 56 56" width={56} height={56} aria-hidden="true">
      <circle cx={28} cy={28} r={RING_RADIUS} />
      <circle
        cx={28}
        cy={28}
        r={RING_RADIUS}
        strokeDasharray={circumference.toFixed(1)}
        strokeDashoffset={offset.toFixed(1)}
        transform="rotate(-90 28 28)"
      />
      <text x={28} y={33}>
        {percent}%
      </text>
    </svg>
  );
}

const PlayGlyph = () => (
  <svg viewBox="0 0 24 24" width={18} height={18} fill="currentColor" aria-hidden="true">
    <path d="M7 4.6v14.8c0 1 1 1.5 1.8 1l11.3-7.4c.7-.5.7-1.5 0-2L8.8 3.6c-.8-.5-1.8 0-1.8 1Z" />
  </svg>
);

/**
 * A card in the grid. Pressing down already starts loading the course's pictures, so they get a
 * head start on the click that opens it.
 */
function CourseCard({
  course,
  index,
  cover,
  onOpen,
}: {
  course: CourseSummary;
  index: number;
  cover: string;
  onOpen: () => void;
}) {
  // The optional parts are dropped whole when they are empty, so no blank line remains. The row
  // with the rating appears if either the meta or the rating exists, and the chip can therefore be
  // given a missing rating. The progress comes in percent and is divided for scaleX, so 45 becomes
  // 0.45.
  const { meta, line, progress, cohortTag } = courseCardModel(course);
  return (
    <button
      type="button"
      className="sv-card sv-card-tappable sv-course-card"
      style={tintStyle(index)}
      onPointerDown={() => preloadImages(courseImageUrls(course))}
      onClick={onOpen}
    >
      <span className="sv-course-card__cover">
        <CourseCoverArt
          src={cover}
          title={course.title}
          className="sv-course-card__art"
          size={96}
          fitWide
        />
        {cohortTag && <span className="sv-chip">{COURSES_COPY.withTalsa}</span>}
      </span>
      <b className="sv-course-card__title">
        <BoundText text={course.title} />
      </b>
      {line && (
        <small className="sv-course-card__line">
          <BoundText text={line} />
        </small>
      )}
      {(meta.length > 0 || course.rating) && (
        <span className="sv-course-card__meta">
          <span>{meta.join(" · ")}</span>
          <CourseRatingAverageChip summary={course.rating} />
        </span>
      )}
      {progress && (
        <span className="sv-course-card__progress" data-state="progress">
          {progress.label}
          <span className="sv-progress-track">
            <span style={{ transform: `scaleX(${progress.percent / 100})` }} />
          </span>
        </span>
      )}
    </button>
  );
}
