/*
 * Shows what a finished course gave and offers the ways on: a rating, the next course, a paper
 * diploma, sharing and practice. The outer component mounts the inner one while `open` is true, so
 * closing drops the held rating, the diploma store and the hint. During sharing the inner
 * component returns the share sheet in place of its own. The rating and the diploma store live
 * above that switch and are handed down, which carries them through the swap.
 */
import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { hapticNotify } from "../../../core/bridge/haptics";
import { runsInNativeShell } from "../../../core/host/kind";
import { inQuotes } from "../../../core/quotes";
import { useStore } from "../../../core/store";
import { LayeredScene } from "../../../ui/brand/LayeredScene";
import { Icon } from "../../../ui/icons/Icon";
import { Button } from "../../../ui/kit/Button";
import { Row } from "../../../ui/kit/Row";
import { Confetti } from "../../../ui/motion/Confetti";
import { SocialShareSheet } from "../../../ui/share/SocialShareSheet";
import type { ShareItem } from "../../../ui/share/share-item";
import { Sheet } from "../../../ui/sheet/Sheet";
import { useFirstWeekSwitches } from "../../../ui/switches/switches";
import { DiplomaPanel } from "../diploma/DiplomaPanel";
import { createDiplomaApplication, type DiplomaCalls } from "../diploma/diploma-application";
import { DIPLOMA_DELIVERY_NOTE } from "../diploma/diploma-form";
import type { NextCourseSuggestion } from "../path";
import {
  CourseRatingController,
  type CourseRatingControllerProps,
  newCourseRating,
} from "../rating/CourseRatingController";
import { DiplomaShareCard } from "./DiplomaShareCard";
import "./CourseCompletionSheet.css";

interface CompletionProps {
  courseTitle: string;
  /** What the course has taught. */
  outcomes: readonly string[];
  goalLabel?: string;
  /**
   * Not enough by itself: inside the native shell the diploma parts stay hidden whatever this
   * says.
   */
  diplomaEligible: boolean;
  courseId?: string;
  firstName?: string;
  nextStepLabel?: string;
  onNextStep?: () => void;
  onClose: () => void;
  onRequestDiploma: DiplomaCalls["submit"];
  onLoadDiplomaApplication: DiplomaCalls["load"];
  onShared?: () => void;
  /**
   * Rating needs both this and `onSaveCourseRating`. If one is missing, the rows for the next
   * course and the paper diploma go as well.
   */
  onLoadCourseRating?: CourseRatingControllerProps["load"];
  onSaveCourseRating?: CourseRatingControllerProps["save"];
  onCourseRatingSaved?: CourseRatingControllerProps["onSaved"];
  nextCourse: NextCourseSuggestion | null;
  onOpenNextCourse?: () => void;
}

/** A course is done: what it gave, and where to go from here. Each opening begins anew. */
export const CourseCompletionSheet = ({
  open,
  ...completion
}: CompletionProps & { open: boolean }) => (open ? <OpenCompletion {...completion} /> : null);

function OpenCompletion(props: CompletionProps) {
  const { courseId, courseTitle, firstName, onClose, onNextStep, onOpenNextCourse } = props;
  const { onLoadCourseRating, onSaveCourseRating, nextCourse } = props;
  const [shared, share] = useState<ShareItem | null>(null);
  const [hint, setHint] = useState("");
  // The function itself is passed, so that React calls it at mount and not on later renders. The
  // rating controller unmounts during sharing, but this component doesn't, so what `held` contains
  // is still there afterwards.
  const [rating] = useState(newCourseRating);
  // Built once per opening, with the callbacks and `courseId` of the first render. Later changes
  // to these props don't reach it.
  const [diploma] = useState(() =>
    createDiplomaApplication({
      load: props.onLoadDiplomaApplication,
      submit: props.onRequestDiploma,
      courseId,
    }),
  );
  const { data, formOpen, loading } = useStore(diploma.state);
  const panel = useRef<HTMLDivElement>(null);
  const hasScene = useFirstWeekSwitches().ritualsV2 === true;
  const hasDiploma = props.diplomaEligible && !runsInNativeShell();

  // The empty list ties this to the mount, so coming back from the share sheet doesn't repeat it.
  useEffect(() => hapticNotify("success"), []);
  // Before the first frame, which would offer an application that may be there already.
  useLayoutEffect(() => {
    if (hasDiploma) void diploma.load();
  }, [diploma, hasDiploma]);

  // Calls `item` with a `courseId` that is known to be there. Without one nothing is shared, and
  // the hint appears instead.
  function shareItem(item: (id: string) => ShareItem) {
    if (courseId) share(item(courseId));
    else setHint("Ссылка курса пока недоступна");
  }
  function applyForDiploma() {
    diploma.openForm("new");
    // Waiting for a frame gives React time to render the opened form before the panel is scrolled
    // to.
    requestAnimationFrame(() => panel.current?.scrollIntoView({ block: "start" }));
  }

  // This return has to stay below the hooks, because React needs the same hooks in the same order
  // on every render.
  if (shared) {
    return <SocialShareSheet item={shared} onClose={() => share(null)} onShared={props.onShared} />;
  }

  const canRate = onLoadCourseRating && onSaveCourseRating;
  const next = canRate && onOpenNextCourse ? nextCourse : null;
  // A missing answer doesn't hide the offer: with no `data`, `eligible` is undefined rather than
  // false, so the row shows once loading is over. An `application` in the store takes the row
  // away, and the whole section with it if there is no next course.
  const offersDiploma =
    Boolean(canRate) &&
    hasDiploma &&
    data?.eligible !== false &&
    !formOpen &&
    !data?.application &&
    !loading;

  // Outcomes double as React keys, so they have to differ from one another. `onNextStep` also sets
  // the weight of the last button: medium and ghost beside the next step, large and primary
  // without it.
  return (
    <Sheet open title="Курс пройден" onClose={onClose}>
      <div className="sv-course-done">
        <Confetti pieces={PIECES} />
        {hasScene && (
          <div className="sv-course-done__scene" aria-hidden="true">
            <LayeredScene scene="course-complete" />
          </div>
        )}
        <p className="sv-lead">
          {`Вы завершили ${inQuotes(courseTitle)}. Спокойный результат — без галочек ради галочек.`}
        </p>
        {props.goalLabel && <p>{`Ваша цель: ${props.goalLabel}`}</p>}
        {props.outcomes.length > 0 ? (
          <ul className="sv-course-done__outcomes">
            {props.outcomes.map((outcome) => (
              <li key={outcome}>
                <Icon name="check" size={18} />
                {outcome}
              </li>
            ))}
          </ul>
        ) : (
          <p>Практика закреплена. Можно вернуться к материалам позже.</p>
        )}

        {canRate && (
          <CourseRatingController
            courseId={courseId ?? ""}
            source="course_complete"
            load={onLoadCourseRating}
            save={onSaveCourseRating}
            onSaved={props.onCourseRatingSaved}
            held={rating}
          />
        )}

        {(next || offersDiploma) && (
          <section className="sv-course-done__next">
            <h3>Что дальше</h3>
            <div className="sv-rows">
              {next && (
                <Row
                  title={`Следующий курс: ${next.title}`}
                  subtitle={next.detail}
                  onClick={onOpenNextCourse}
                />
              )}
              {offersDiploma && (
                <Row
                  title="Бумажный диплом"
                  subtitle={DIPLOMA_DELIVERY_NOTE}
                  onClick={applyForDiploma}
                />
              )}
            </div>
          </section>
        )}

        {hasDiploma && (
          <>
            <DiplomaShareCard courseTitle={courseTitle} firstName={firstName} />
            <Button
              full
              variant="secondary"
              onClick={() =>
                shareItem((course) => ({
                  kind: "result",
                  id: "course",
                  course,
                  title: courseTitle,
                }))
              }
            >
              Поделиться карточкой
            </Button>
            <div ref={panel}>
              <DiplomaPanel diploma={diploma} hasEntry={offersDiploma} />
            </div>
          </>
        )}

        <Button
          full
          variant="ghost"
          onClick={() =>
            shareItem((id) => ({ kind: "material", id: `course_${id}`, title: courseTitle }))
          }
        >
          Поделиться курсом
        </Button>
        {hint && <p role="status">{hint}</p>}

        <div className="sv-course-done__ways">
          {onNextStep && (
            <Button full size="lg" onClick={onNextStep}>
              {props.nextStepLabel ?? "К практике"}
            </Button>
          )}
          <Button
            full
            size={onNextStep ? "md" : "lg"}
            variant={onNextStep ? "ghost" : "primary"}
            onClick={onClose}
          >
            К курсам
          </Button>
        </div>
      </div>
    </Sheet>
  );
}

/**
 * Worked out instead of drawn at random, so the pieces are the same on every render. Piece 7 gives
 * 7 * 19 + 5 = 138, so it sits at 38% and waits 0.56s; piece 8 sits at 57% and starts at 0.00s
 * again.
 */
const PIECES = Array.from({ length: 22 }, (_, index) => ({
  left: `${(index * 19 + 5) % 100}%`,
  delay: `${((index % 8) * 0.08).toFixed(2)}s`,
}));
