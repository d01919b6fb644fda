/*
 * Lists the lessons of a course: those outside the module cards come first in a card of their own,
 * then one card per module with headings for its sections. groupLessonsBySections supplies the
 * arrangement, and one row helper draws the lessons in both places, so a module's lock reaches
 * each of them alike. The active lesson comes in as a prop and a press goes out through
 * onOpenLesson; no choice is stored here.
 */
import { filtersOutsideLinks, hideContactLinks } from "../../../core/outside-links";
import { classNames } from "../../../ui/class-names";
import { BoundText } from "../../../ui/kit/BoundText";
import { Row } from "../../../ui/kit/Row";
import { useFirstWeekSwitches } from "../../../ui/switches/switches";
import {
  groupLessonsBySections,
  isLessonCompleted,
  isModuleCompleted,
  lessonKindsLine,
  lessonSurfaceLabel,
  modulesActiveFirst,
  sortLessonsByOrdinal,
  toldLessonSurface,
} from "../path";
import { lessonStatusLabel } from "../presentation";
import type { CourseDetail, CourseLesson, CourseModule } from "../records";
import "../../../ui/kit/Card.css";
import "./CourseContents.css";

interface CourseContentsProps {
  course: CourseDetail;
  activeLessonId: string | null;
  sectionsEnabled: boolean;
  /**
   * Lessons of a closed module can be pressed too. The flag tells the caller, who decides what
   * happens then.
   */
  onOpenLesson: (lessonId: string, moduleClosed: boolean) => void;
  /**
   * Without this callback the button for it is not drawn, and the same holds for the rating row
   * below.
   */
  onOpenAbout?: () => void;
  /** Only for those who may rate the course. */
  onOpenRating?: () => void;
}

/** All lessons of the course; what is still to be done stands first. */
export function CourseContents({
  course,
  activeLessonId,
  sectionsEnabled,
  onOpenLesson,
  onOpenAbout,
  onOpenRating,
}: CourseContentsProps) {
  // The modules are put in order before they are grouped, while the sorting of lessons is handed
  // over as a function and left to the grouping.
  const { rootLessons, modules } = groupLessonsBySections(
    modulesActiveFirst(course.modules),
    sectionsEnabled,
    sortLessonsByOrdinal,
  );
  // Takes the module along with the lesson, because the lock belongs to the module. Compared with
  // true, an absent flag counts as open.
  const row = (module: CourseModule, lesson: CourseLesson) => (
    <LessonRow
      key={lesson.id}
      lesson={lesson}
      isActive={lesson.id === activeLessonId}
      isClosed={module.locked === true}
      onOpen={() => onOpenLesson(lesson.id, module.locked === true)}
    />
  );
  // Section headings and lessons are siblings in one list, and a group without a section starts
  // straight with its lessons. A heading's key joins the section id with the id of its first
  // lesson, which keeps keys distinct should one section head two groups.
  return (
    <div className="sv-course-contents">
      {onOpenAbout && (
        <button type="button" className="sv-link" aria-haspopup="dialog" onClick={onOpenAbout}>
          О курсе
        </button>
      )}
      {rootLessons.length > 0 && (
        <section className="sv-card">
          <ol>{rootLessons.map(({ module, lesson }) => row(module, lesson))}</ol>
        </section>
      )}
      {modules.map(({ module, groups }) => (
        <section
          key={module.id}
          className={classNames(
            "sv-card",
            isModuleCompleted(module) && "is-done",
            module.locked && "is-closed",
          )}
        >
          <ModuleHead
            module={module}
            showsDescription={sectionsEnabled}
            isHere={module.lessons.some(
              ({ id }) => id === activeLessonId || id === course.progress?.resumeLessonId,
            )}
          />
          <ol>
            {groups.flatMap(({ section, lessons }) => [
              section && (
                <li key={`${section.id} ${lessons[0]?.id}`} className="sv-course-contents__section">
                  <b>
                    <BoundText text={section.title} />
                  </b>
                  {section.description && <Description text={section.description} />}
                </li>
              ),
              ...lessons.map((lesson) => row(module, lesson)),
            ])}
          </ol>
        </section>
      ))}
      {onOpenRating && (
        <div className="sv-rows">
          <Row
            title="Ваша оценка курса"
            subtitle="Поставьте или измените оценку"
            haspopup
            onClick={onOpenRating}
          />
        </div>
      )}
    </div>
  );
}

/**
 * The text goes through hideContactLinks first. If that leaves an empty string, nothing is
 * rendered, not even an empty small element.
 */
function Description({ text }: { text: string }) {
  const shown = hideContactLinks(text, filtersOutsideLinks());
  return (
    shown && (
      <small>
        <BoundText text={shown} />
      </small>
    )
  );
}

interface ModuleHeadProps {
  module: CourseModule;
  showsDescription: boolean;
  /**
   * True for the module with the active lesson and also for the one with the lesson where the
   * progress resumes, so the line can stand on a module other than the active one.
   */
  isHere: boolean;
}

function ModuleHead({ module, showsDescription, isHere }: ModuleHeadProps) {
  // When there are no kinds to tell, the filter drops the empty part and the line reads "Модуль 3"
  // without a trailing dot.
  const kinds = lessonKindsLine(module);
  return (
    <header>
      <small>{[`Модуль ${module.ordinal}`, kinds].filter(Boolean).join(" · ")}</small>
      <h2>
        <BoundText text={module.title} />
      </h2>
      {showsDescription && module.description && <Description text={module.description} />}
      {isHere && <p>Вы остановились здесь</p>}
    </header>
  );
}

interface LessonRowProps {
  lesson: CourseLesson;
  isActive: boolean;
  /**
   * The lock of the surrounding module, not a property of the lesson. It changes the look and the
   * label, but does not disable the button.
   */
  isClosed: boolean;
  onOpen: () => void;
}

function LessonRow({ lesson, isActive, isClosed, onOpen }: LessonRowProps) {
  const isDone = isLessonCompleted(lesson);
  // Up to three parts, of which empty ones drop out before joining. Being active replaces the
  // status text, and "проверка" needs both a film and checkpoints. A lesson can be active and done
  // at once; it then still gets its seal.
  const line = [
    lessonSurfaceLabel(toldLessonSurface(lesson, isClosed)),
    isActive ? "Вы остановились здесь" : lessonStatusLabel(lesson, false),
    lesson.videoUrl && lesson.checkpoints && "проверка",
  ];
  return (
    <li>
      <button
        type="button"
        className={classNames(
          isActive && "is-active",
          isDone && "is-done",
          isClosed && "is-closed",
        )}
        aria-current={isActive || undefined}
        onClick={onOpen}
      >
        <span>
          <b>
            <BoundText text={lesson.title} />
          </b>
          <small>{line.filter(Boolean).join(" · ")}</small>
        </span>
        {isDone && <LessonDoneSeal />}
      </button>
    </li>
  );
}

/**
 * Draws nothing while ritualsV2 is off. As a component of its own it calls the hook only for rows
 * that are done, and the fixed 28 by 28 pixels keep the row from shifting when the lazy image
 * arrives.
 */
function LessonDoneSeal() {
  const { ritualsV2 } = useFirstWeekSwitches();
  return (
    ritualsV2 && (
      <img
        src="/rituals/lesson-done@2x.webp"
        srcSet="/rituals/lesson-done@2x.webp 2x, /rituals/lesson-done@3x.webp 3x"
        width={28}
        height={28}
        alt=""
        decoding="async"
        loading="lazy"
      />
    )
  );
}
