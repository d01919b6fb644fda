/*
 * Shows the text of an essay question and, when it has media, a player below. It keeps no state:
 * `onRefreshMedia` goes to the player as it came, and may be undefined when the page offers no way
 * to get a fresh address.
 */
import type { CourseEssayQuestion } from "../essay-rules";
import { QuestionText } from "../forms/QuestionText";
import { CourseQuestionMediaPlayer } from "../media/CourseQuestionMediaPlayer";
import type { RefreshMedia } from "../media/media-source";

interface CourseEssayQuestionHeaderProps {
  question: CourseEssayQuestion;
  onRefreshMedia?: RefreshMedia;
}

export const CourseEssayQuestionHeader = ({
  question: { question, media },
  onRefreshMedia,
}: CourseEssayQuestionHeaderProps) => (
  <section className="sv-question" aria-label="Задание с ручной проверкой">
    <QuestionText text={question} />
    {media && (
      <CourseQuestionMediaPlayer
        media={media}
        audioLabel="Аудио к заданию с ручной проверкой"
        videoLabel="Видео к заданию с ручной проверкой"
        onRefresh={onRefreshMedia}
      />
    )}
  </section>
);
