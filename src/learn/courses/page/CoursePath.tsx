/*
 * Draws the way through a course: a row of module buttons with progress rings and, beneath it, the
 * lesson stops of the one module that is expanded. The parent holds which module is expanded and
 * which lesson is active; a press here only reports back through its callbacks, and the new props
 * redraw the row. Ring, spoken label and remaining percentage take their numbers from the same
 * count, so they agree. Two blocks that share nothing with the path follow: the start line of a
 * cohort and the card of a curator.
 */
import { dateOf, moscowNumericDateRu } from "../../../core/dates-ru";
import { getHostKind } from "../../../core/host/kind";
import { outsideLinkAllowed } from "../../../core/outside-links";
import { clamp } from "../../../core/util/clamp";
import { classNames } from "../../../ui/class-names";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import {
  type CoursePathLesson,
  type CoursePathModule,
  coursePathModel,
  lessonSurfaceLabel,
  moduleChipLabel,
  remainingPercent,
} from "../path";
import { openCourseLink } from "../presentation";
import type { CourseCurator, CourseDetail } from "../records";
import "../../../ui/kit/Card.css";
import "./CoursePath.css";

interface CoursePathProps {
  course: CourseDetail;
  activeLessonId: string | null;
  expandedModuleId: string | null;
  onExpand: (moduleId: string) => void;
  /**
   * A press on a locked stop is reported too, with moduleClosed set from that stop's locked flag,
   * so the handler decides what happens then.
   */
  onOpenLesson: (lessonId: string, moduleClosed: boolean) => void;
}

/** Where one is in the course, and the ways from there. */
export function CoursePath({
  course,
  activeLessonId,
  expandedModuleId,
  onExpand,
  onOpenLesson,
}: CoursePathProps) {
  const modules = coursePathModel(course.modules, activeLessonId);
  // Undefined when nothing is expanded or the id matches no module of this course; then the module
  // row stands alone.
  const expanded = modules.find(({ moduleId }) => moduleId === expandedModuleId);
  return (
    <nav className="sv-course-path" aria-label="Прогресс курса">
      <div className="sv-course-path__modules">
        {modules.map((module) => {
          const { moduleId, moduleOrdinal: ordinal, locked, lessons } = module;
          const counts = countsOf(module);
          return (
            <button
              key={moduleId}
              type="button"
              className={classNames(locked && "is-closed")}
              aria-expanded={moduleId === expandedModuleId}
              aria-current={lessons.some(({ current }) => current) || undefined}
              aria-label={moduleChipLabel({ ordinal, locked, ...counts })}
              onClick={() => onExpand(moduleId)}
            >
              <ModuleDonut {...counts} />
              Модуль {ordinal}
            </button>
          );
        })}
      </div>
      {expanded && <ModulePathStops module={expanded} onOpenLesson={onOpenLesson} />}
    </nav>
  );
}

/**
 * Only the status "completed" counts as done, while locked lessons still add to the total: two
 * completed, one open and one locked give 2 of 4.
 */
const countsOf = ({ lessons }: CoursePathModule) => ({
  completed: lessons.filter(({ status }) => status === "completed").length,
  total: lessons.length,
});

const DONUT_RADIUS = 9;
/**
 * The ring is one dash as long as the whole circumference, about 56.55, pushed back by the share
 * not yet done. With 3 of 4 lessons completed the offset is 56.55 × 0.25, about 14.14, which
 * leaves three quarters drawn. The quarter turn back makes it begin at the top instead of at the
 * right.
 */
const DONUT_LENGTH = 2 * Math.PI * DONUT_RADIUS;

function ModuleDonut({ completed, total }: { completed: number; total: number }) {
  // A module without lessons counts as 0; dividing 0 by 0 would put NaN into the offset.
  const share = total > 0 ? clamp(completed / total, 0, 1) : 0;
  const circle = { cx: 12, cy: 12, r: DONUT_RADIUS };
  return (
    <svg viewBox="0 0 24 24" width={22} height={22} aria-hidden="true">
      <circle {...circle} />
      <circle
        {...circle}
        className={classNames(share === 1 && "is-done")}
        strokeDasharray={`${DONUT_LENGTH} ${DONUT_LENGTH}`}
        strokeDashoffset={DONUT_LENGTH * (1 - share)}
        transform="rotate(-90 12 12)"
      />
    </svg>
  );
}

/**
 * The list is keyed by module, so expanding another one mounts a new row instead of keeping the
 * old scroll position. The ref is the same function on each render, so React calls it when the
 * current stop appears or changes, and a redraw doesn't undo the reader's own scrolling.
 */
function ModulePathStops({
  module,
  onOpenLesson,
}: {
  module: CoursePathModule;
  onOpenLesson: CoursePathProps["onOpenLesson"];
}) {
  const { completed, total } = countsOf(module);
  // Three outcomes are told apart below: null for no lessons, 0 for a finished module, and a
  // number above it. Boolean() matters for the last one, since a bare 0 before && would be
  // printed.
  const left = remainingPercent(completed, total);
  return (
    <>
      <p className="sv-course-path__left">
        {left === null && "В этом модуле пока нет уроков"}
        {left === 0 && "Пройден"}
        {Boolean(left) && `Осталось ${left}%`}
      </p>
      {total > 0 && (
        <ol key={module.moduleId} aria-label={`Модуль ${module.moduleOrdinal}`}>
          {module.lessons.map((stop) => (
            <li key={stop.id} ref={stop.current ? showSideways : undefined}>
              <Stop stop={stop} onOpen={() => onOpenLesson(stop.id, stop.locked)} />
            </li>
          ))}
        </ol>
      )}
    </>
  );
}

/** The stop of the open lesson stands in sight, however far along the row it is. */
function showSideways(stop: HTMLElement | null) {
  // React also calls a ref with null when the element goes away, hence the optional access.
  const row = stop?.parentElement;
  // Centres the stop by moving the row alone, so the page doesn't jump. A stop 100 wide at 400 in
  // a row 300 wide gives 400 - (300 - 100) / 2 = 300, which leaves 100 free on either side. The
  // browser limits values beyond either end.
  if (stop && row) row.scrollLeft = stop.offsetLeft - (row.clientWidth - stop.offsetWidth) / 2;
}

function Stop({ stop, onOpen }: { stop: CoursePathLesson; onOpen: () => void }) {
  const { title, status, current, locked, hasQuiz, surface } = stop;
  const isDone = status === "completed";
  const label = lessonSurfaceLabel(surface);
  // On screen, being here wins over being passed; the spoken state below puts locked first, then
  // passed, then here. A completed lesson that is open therefore reads "Вы здесь" but is spoken as
  // "пройден", and aria-current still tells the place.
  const state = current ? "Вы здесь" : isDone && "Пройден";
  const spokenState = locked ? ", закрыт" : isDone ? ", пройден" : current && ", Вы здесь";
  return (
    <button
      type="button"
      className={classNames(isDone && "is-done", locked && "is-closed")}
      aria-current={current ? "step" : undefined}
      aria-label={`${label ? `${label}. ` : ""}${title}${spokenState || ""}`}
      onClick={onOpen}
    >
      {label && <small>{label}</small>}
      <b>
        <BoundText text={title} />
      </b>
      <span>
        {isDone && !current && <Icon name="check" size={15} />}
        {locked && <Icon name="lock" size={15} />}
        {[state, hasQuiz && surface !== "quiz" && "проверка"].filter(Boolean).join(" · ")}
      </span>
    </button>
  );
}

/** For a course that a group takes together: when it begins, and that one's place is kept. */
export function CohortLine({ cohort }: Pick<CourseDetail, "cohort">) {
  if (!cohort) return null;
  // Without a usable date the line leaves the start out but keeps the promise, because an unknown
  // start counts as still ahead.
  const start = dateOf(cohort.startsAt);
  // In the native host the text says nothing of reminders from the bot.
  const promise =
    getHostKind() === "native"
      ? "Место закреплено, уроки откроются на старте."
      : "Место закреплено: напомним в боте за сутки и за час, уроки откроются на старте.";
  // Once the group has begun, there is nothing left to promise.
  const isAhead = !start || start > new Date();
  return (
    <p className="sv-course-cohort">
      Поток {cohort.number}
      {start && ` · старт ${moscowNumericDateRu(start)}`}
      {isAhead && `. ${promise}`}
    </p>
  );
}

const ROLES = { teacher: "Преподаватель", expert: "Эксперт", curator: "Куратор" };

export function CuratorCard({ curator }: { curator: CourseCurator }) {
  const { name, role, telegramUrl = "", groupUrl = "" } = curator;
  // A link that outsideLinkAllowed turns down gets no button, and with neither left the whole
  // paragraph is dropped. The labels double as React keys, so they must differ.
  const links = [
    { label: "Написать куратору", url: telegramUrl },
    { label: "Группа курса", url: groupUrl },
  ].filter(({ url }) => outsideLinkAllowed(url));
  return (
    <section className="sv-card sv-course-curator">
      <b className="sv-course-curator__name">{name}</b>
      <small className="sv-course-curator__role">{ROLES[role]}</small>
      {links.length > 0 && (
        <p>
          {links.map(({ label, url }) => (
            <Button key={label} variant="quiet" size="sm" onClick={() => openCourseLink(url)}>
              {label}
            </Button>
          ))}
        </p>
      )}
    </section>
  );
}
