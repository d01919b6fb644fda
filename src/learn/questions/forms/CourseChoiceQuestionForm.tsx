/*
 * Lays out one question: its text, its media if it has some, and the controls for its type. The
 * answer goes from those controls straight to onSubmit, and nothing is graded or stored here. The
 * controls are keyed by presentationKey and type, so a new showing mounts them afresh while the
 * text and the player stay mounted.
 */
import type { CourseQuestion } from "../../../api/schemas/questions";
import type { CourseAnswer } from "../grade";
import { CourseQuestionMediaPlayer } from "../media/CourseQuestionMediaPlayer";
import type { RefreshMedia } from "../media/media-source";
import { CourseSpatialQuestion } from "./CourseSpatialQuestion";
import { MatrixAnswer } from "./MatrixAnswer";
import { OptionsAnswer } from "./OptionsAnswer";
import { OrderingAnswer } from "./OrderingAnswer";
import { QuestionText } from "./QuestionText";
import { SliderAnswer } from "./SliderAnswer";
import { ClozeAnswer, MatchingAnswer, ShortAnswer } from "./WrittenAnswers";

interface CourseChoiceQuestionFormProps {
  question: CourseQuestion;
  /** The answer is given. */
  disabled: boolean;
  onSubmit: (answer: CourseAnswer) => void;
  /** Another key is another showing, with nothing chosen yet. */
  presentationKey: string;
  onRefreshMedia?: RefreshMedia;
}

/** A question that the device grades itself, with the controls that its kind needs. */
export function CourseChoiceQuestionForm({
  question,
  disabled,
  onSubmit,
  presentationKey,
  onRefreshMedia,
}: CourseChoiceQuestionFormProps) {
  // For a cloze, "A [b] c" is shown as "A ____ c", which keeps the answer out of the text. The
  // space before the gap becomes a non-breaking one.
  const { type, media } = question;
  return (
    <section className="sv-question" aria-label="Варианты ответа">
      <QuestionText text={type === "cloze" ? withGaps(question.question) : question.question} />
      {media && (
        <CourseQuestionMediaPlayer
          media={media}
          audioLabel="Аудио к вопросу"
          videoLabel="Видео к вопросу"
          onRefresh={onRefreshMedia}
        />
      )}
      <AnswerControls
        key={`${presentationKey} ${type}`}
        question={question}
        disabled={disabled}
        onSubmit={onSubmit}
        presentationKey={presentationKey}
      />
    </section>
  );
}

/** What is written into the brackets of a question is its answer. */
const withGaps = (text: string) =>
  text.replace(/\[[^\]]+\]/g, "____").replace(/ (?=____)/g, "\u00a0"); // no line begins with a gap

/**
 * The rest of the props go on untouched, so each kind of control gets the same disabled, onSubmit
 * and presentationKey.
 */
function AnswerControls({
  question,
  ...form
}: Omit<CourseChoiceQuestionFormProps, "onRefreshMedia">) {
  // Each case narrows the question to the shape its component accepts. There is no default, so a
  // new question type needs its own case here to get controls.
  switch (question.type) {
    case "single_choice":
    case "multiple_response":
    case "true_false":
      return <OptionsAnswer question={question} {...form} />;
    case "short_answer":
      return <ShortAnswer question={question} {...form} />;
    case "matching":
      return <MatchingAnswer question={question} {...form} />;
    case "ordering":
      return <OrderingAnswer question={question} {...form} />;
    case "cloze":
      return <ClozeAnswer question={question} {...form} />;
    case "slider":
      return <SliderAnswer question={question} {...form} />;
    case "matrix":
      return <MatrixAnswer question={question} {...form} />;
    case "drag_drop":
    case "hotspot":
      return <CourseSpatialQuestion question={question} {...form} />;
    // An essay has no controls here, but its text and media are still drawn above.
    case "essay":
      return null;
  }
}
