/*
 * Tells that a picture, sound or film didn't load and offers to load it again; the caller decides
 * what a retry does.
 */
import type { CourseQuestionMedia } from "../../../api/schemas/questions";
import { Button } from "../../../ui/kit/Button";
import "../../../ui/patterns/Notice.css";

const FAILURES = {
  image: "Картинка не загрузилась.",
  audio: "Аудио не загрузилось.",
  video: "Видео не загрузилось.",
};

/**
 * kind also picks the message, so a new kind needs its own entry in FAILURES.
 */
interface MediaFailureProps {
  kind: CourseQuestionMedia["kind"];
  onRetry: () => void;
}

export const MediaFailure = ({ kind, onRetry }: MediaFailureProps) => (
  <div className="sv-question-media-failure">
    <p role="alert">{FAILURES[kind]}</p>
    <Button variant="ghost" onClick={onRetry}>
      Загрузить снова
    </Button>
  </div>
);
