/*
 * Shows a course in a full-height sheet: a swipeable gallery with the title and key facts, then
 * the description, the outcomes and the program. Whether the sheet is open depends only on the
 * course passed in, and the content is keyed by the course's id, so another course starts with
 * fresh gallery state. The lesson count is worked out once in the body and handed to the header,
 * so both use the same number.
 */
import { type UIEvent, useState } from "react";
import { dateOf, formatLongDateRu } from "../../core/dates-ru";
import { classNames } from "../../ui/class-names";
import { scrollStop } from "../../ui/focus/scroll-stop";
import { Icon } from "../../ui/icons/Icon";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { GestureHint } from "../../ui/kit/GestureHint";
import { Sheet } from "../../ui/sheet/Sheet";
import { CourseCoverArt } from "../CourseCoverArt";
import { MarkdownLite } from "../MarkdownLite";
import { courseMeta } from "./catalog";
import {
  courseCoverArt,
  courseImageUrls,
  LESSONS_PENDING,
  lessonCountText,
  moduleSummaries,
} from "./presentation";
import { CourseRatingAverageChip } from "./rating/CourseRatingAverageChip";
import type { CourseDetail } from "./records";
import "./CoursePreviewSheet.css";

const COURSE_PREVIEW_COPY = {
  outcomesHeading: "Чему научитесь",
  programHeading: "Программа",
} as const;

interface CoursePreviewSheetProps {
  /** The sheet is open while there is one. */
  course: CourseDetail | null;
  /**
   * Has to end with the parent passing null as the course, because the sheet keeps no open state
   * of its own. The footer button and the sheet itself both call it.
   */
  onClose: () => void;
}

/** What a course is about. */
export const CoursePreviewSheet = ({ course, onClose }: CoursePreviewSheetProps) => (
  <Sheet
    open={course !== null}
    title={course?.title || "Курс"}
    height="full"
    onClose={onClose}
    footer={
      <Button variant="ghost" full onClick={onClose}>
        Закрыть
      </Button>
    }
  >
    {course && <CoursePreview key={course.id} course={course} />}
  </Sheet>
);

function CoursePreview({ course }: { course: CourseDetail }) {
  const { description, outcomes, lessonsPending, modules } = course;
  // A count given with the course wins, even when it is 0. Only when it is absent are the lessons
  // added up, so modules with 3 and 4 lessons give 7.
  const lessonCount =
    course.lessonCount ?? modules.reduce((sum, { lessons }) => sum + lessons.length, 0);
  const program = moduleSummaries(modules);
  // Pending lessons take precedence over any count. Lower case is used because the note follows
  // the heading after a dot. With a count of 0 the value is false, and the heading stands alone.
  const programNote = lessonsPending
    ? LESSONS_PENDING.toLowerCase()
    : lessonCount > 0 && lessonCountText(lessonCount);

  // A blank description gets the standard sentence directly. The same sentence is passed to
  // MarkdownLite as its fallback, for a text that has content but of which nothing remains once
  // contact links are hidden.
  return (
    <div className="sv-preview">
      <CourseHeroHeader course={course} lessonCount={lessonCount} />
      {description.trim() ? (
        <MarkdownLite text={description} fallback="Программа обучения." />
      ) : (
        <p>Программа обучения.</p>
      )}
      {outcomes.length > 0 && (
        <section>
          <h3>{COURSE_PREVIEW_COPY.outcomesHeading}</h3>
          <ul className="sv-preview__outcomes">
            {outcomes.map((outcome) => (
              <li key={outcome}>
                <Icon name="check" size={14} />
                <span>
                  <BoundText text={outcome} />
                </span>
              </li>
            ))}
          </ul>
        </section>
      )}
      {program.length > 0 && (
        <section>
          <h3>
            {COURSE_PREVIEW_COPY.programHeading}
            {programNote && <span className="sv-preview__count"> · {programNote}</span>}
          </h3>
          <ol className="sv-preview__program">
            {program.map(({ id, title, meta }, index) => (
              <li key={id}>
                <i aria-hidden="true">{index + 1}</i>
                <span>
                  <b>
                    <BoundText text={title} />
                  </b>
                  <small>{meta}</small>
                </span>
              </li>
            ))}
          </ol>
        </section>
      )}
    </div>
  );
}

/**
 * The gallery and the facts at the top. It keeps two separate facts about scrolling: whether the
 * gallery was ever touched, which retires the swipe hint, and whether the cover is out of view
 * now, which changes the header's class.
 */
function CourseHeroHeader({ course, lessonCount }: { course: CourseDetail; lessonCount: number }) {
  // Nothing sets this back to false, so the hint stays dismissed until another course is shown.
  const [isTouched, setTouched] = useState(false);
  const [isPastCover, setPastCover] = useState(false);
  const { title, cohort } = course;
  const urls = courseImageUrls(course);
  // There is at least one picture, since a course without any gets its cover art. The first one
  // loads with priority, and the hint and the spoken note about swiping appear only from two
  // pictures on.
  const pictures = urls.length > 0 ? urls : [courseCoverArt(course)];
  // A course without a cohort, or with a start that gives no date, yields nothing here, and the
  // start is then left out of the line.
  const start = dateOf(cohort?.startsAt);
  const meta = courseMeta(course, lessonCount);

  // Runs on each scroll of the gallery. It marks the gallery as touched as well, because scrolling
  // by wheel or keyboard comes without a pointer press.
  function follow({ currentTarget: { scrollLeft, clientWidth } }: UIEvent) {
    setTouched(true);
    // The cover counts as passed once more than half of it has scrolled away: in a gallery 320
    // wide, 160 is not enough and 161 is. Scrolling back turns it off again. A width of 0, as
    // before layout, never counts.
    setPastCover(clientWidth > 0 && scrollLeft > clientWidth / 2);
  }

  return (
    <header className={classNames("sv-preview__hero", isPastCover && "is-past-cover")}>
      <div className="sv-preview__stage">
        <section
          ref={scrollStop}
          className="sv-preview__gallery"
          aria-label={`Галерея курса, изображений: ${pictures.length}`}
          onScroll={follow}
          onPointerDown={() => setTouched(true)}
        >
          {pictures.map((src, index) => (
            <CourseCoverArt
              key={src}
              src={src}
              title={`${title}, изображение ${index + 1}`}
              className="sv-preview__picture"
              size={320}
              priority={index === 0}
              fitWide
            />
          ))}
        </section>
        {pictures.length > 1 && (
          <GestureHint id="course-gallery-swipe" variant="swipe" dismissed={isTouched} />
        )}
      </div>
      {pictures.length > 1 && (
        <p className="sv-sr-only">Изображений: {pictures.length}. Листайте вбок.</p>
      )}
      {cohort && (
        <p className="sv-eyebrow">
          Поток №{cohort.number}
          {start && ` · Старт ${formatLongDateRu(start)}`}
        </p>
      )}
      <p className="sv-title">
        <BoundText text={title} />
      </p>
      <p className="sv-preview__meta">
        <CourseRatingAverageChip summary={course.rating} />
        <span>{meta.join(" · ")}</span>
      </p>
    </header>
  );
}
