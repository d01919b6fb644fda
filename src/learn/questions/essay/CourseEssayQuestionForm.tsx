/*
 * Shows the form of one essay question and follows it from draft to the expert's verdict. Text,
 * file, error and the sending flag live in a draft controller, which the component reads through
 * its store. The submission is separate state, replaced by a new prop or by the outcome of a send.
 * Its status decides what is shown: a settled one locks the field and hides file picker and
 * button, while a request for changes opens them again.
 */
import { type ChangeEvent, useEffect, useId, useLayoutEffect, useState } from "react";
import { useStore } from "../../../core/store";
import { classNames } from "../../../ui/class-names";
import { Icon } from "../../../ui/icons/Icon";
import { Button } from "../../../ui/kit/Button";
import { GrowingField } from "../../../ui/kit/GrowingField";
import type { AssessmentSubmission } from "../assessment-api";
import {
  type CourseEssayQuestion,
  ESSAY_ATTACHMENT_TYPES,
  essayCompletion,
  essayLengthLine,
  essayRequirements,
  isEssaySubmissionSettled,
} from "../essay-rules";
import { createEssayDraftController, type EssayDraftCallbacks } from "./draft-controller";
import { keepEssay, readKeptEssay } from "./kept-essay";
import "../../../ui/patterns/Field.css";
import "../../../ui/patterns/Notice.css";
import "./EssayForm.css";

interface CourseEssayQuestionFormProps extends EssayDraftCallbacks {
  question: CourseEssayQuestion;
  lessonId: string;
  submission?: AssessmentSubmission;
  /** What stands in the field at first, in place of what was written here before. */
  initialText?: string;
}

/** Where an essay is written, sent to the expert, and comes back from. */
export function CourseEssayQuestionForm({
  question,
  lessonId,
  submission: given,
  initialText,
  onUploadAttachment,
  onSubmit,
}: CourseEssayQuestionFormProps) {
  // Made once for each mount, so rendering again keeps the draft. Another showing needs another
  // `key`, which `CourseQuestionSurface` gives. An `initialText` of "" still counts as given,
  // since `??` passes over only null and undefined.
  const [essay] = useState(() =>
    createEssayDraftController(initialText ?? readKeptEssay(lessonId, question.id), { onSubmit }),
  );
  const { text, file, error, submitting } = useStore(essay.draft);
  const [submission, setSubmission] = useState(given);

  // Without a dependency list this runs after each render. The controller outlives the callbacks
  // it was made with and would otherwise go on calling those of the first render;
  // `onUploadAttachment` reaches it only here.
  useLayoutEffect(() => essay.setCallbacks({ onUploadAttachment, onSubmit }));
  // Compared by identity: a new object from the page replaces what a send has set, while the same
  // one leaves it alone.
  useEffect(() => setSubmission(given), [given]);

  const field = useId();

  const status = submission?.status;
  // True for pending, in review and approved; false when nothing was sent or changes are wanted.
  const isLocked = isEssaySubmissionSettled(submission);
  // An empty field would say that nothing was sent.
  const isWrittenElsewhere = isLocked && !text.trim();
  const { maxChars, allowAttachment, points } = question;

  // The controller feeds the field, and the kept copy is what the next mount begins with, so both
  // must get each change.
  function write(next: string) {
    essay.setText(next);
    keepEssay(lessonId, question.id, next);
  }

  function pickFile({ target }: ChangeEvent<HTMLInputElement>) {
    // Has to be read before the input is emptied, which empties its list of files as well.
    const picked = target.files?.[0];
    // Or the same file could not be picked again.
    target.value = "";
    // A choice without a file leaves the one picked before in the draft.
    if (picked) essay.setFile(picked);
  }

  async function send() {
    // The status goes along, as the draft itself doesn't hold it. An outcome of another kind
    // leaves the submission as it was, so the form stays open for another try.
    const outcome = await essay.submit(question, lessonId, status);
    if (outcome.kind === "submitted") setSubmission(outcome.submission);
  }

  return (
    <div className="sv-essay">
      {!isWrittenElsewhere && (
        <div className="sv-field">
          <label className="sv-field-label" htmlFor={field}>
            Ответ
          </label>
          <GrowingField
            id={field}
            className="sv-input"
            aria-label="Ответ на задание"
            value={text}
            maxLength={maxChars}
            disabled={isLocked}
            onChange={({ target }) => write(target.value)}
          />
          <p className="sv-small">{essayRequirements(question)}</p>
          <p className="sv-small" aria-live="polite">
            {essayLengthLine(text)}
          </p>
        </div>
      )}

      {allowAttachment && !isLocked && (
        <div className="sv-essay__file">
          <label>
            <Icon name="attach" size={18} />
            Прикрепить файл
            <input type="file" accept={ESSAY_ATTACHMENT_TYPES.join(",")} onChange={pickFile} />
          </label>
          {file && (
            <p>
              <span>{file.name}</span>
              <button
                type="button"
                className="sv-link"
                aria-label={`Удалить файл ${file.name}`}
                onClick={essay.removeFile}
              >
                Удалить
              </button>
            </p>
          )}
        </div>
      )}

      <div role="alert">{error && <p className="sv-error">{error}</p>}</div>
      <div role="status">
        {submission && (
          <p className={classNames("sv-notice", status === "approved" && "is-success")}>
            {essayStatusLine(submission, essayCompletion(status, points).localPoints)}
          </p>
        )}
      </div>
      {status === "needs_changes" && submission?.reviewerComment && (
        <blockquote>{submission.reviewerComment}</blockquote>
      )}
      {!isLocked && (
        <Button full size="lg" disabled={submitting} onClick={send}>
          {submitting
            ? "Отправляем…"
            : status === "needs_changes"
              ? "Отправить повторно"
              : "Отправить на проверку"}
        </Button>
      )}
    </div>
  );
}

/** How far the expert has come, in words. */
function essayStatusLine(submission: AssessmentSubmission | undefined, points: number) {
  switch (submission?.status) {
    case "pending":
      return "Ответ отправлен и ожидает проверки.";
    case "in_review":
      return "Ответ сейчас проверяет эксперт.";
    // These are the points of the question, by way of `essayCompletion`, not the `points` of the
    // submission: an approved essay on a question worth 5 shows 5, and one whose question names
    // none shows 0.
    case "approved":
      return `Ответ принят. Начислено баллов: ${points}.`;
    case "needs_changes":
      return "Эксперт попросил доработать ответ.";
    default:
      return "";
  }
}
