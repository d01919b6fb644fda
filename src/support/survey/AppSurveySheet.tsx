/*
 * Asks for a star rating, then for a reason and a comment, and sends the three as one answer. A
 * score of 0 means that there is no rating yet, and keeps the sheet on its first step without a
 * send button. The stage follows the sending: a failure returns to the filled form, and a success
 * replaces it with thanks. All of this state belongs to the component and not to the open flag, so
 * it lasts while the component stays mounted.
 */
import { useRef, useState } from "react";
import {
  SURVEY_CHOICE_LABELS,
  SURVEY_CHOICES,
  type SurveyChoice,
  surveyChoiceSet,
} from "../../api/schemas/app-survey";
import { SURVEY_COMMENT_MAX } from "../../api/text-limits";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { ErrorNotice } from "../../ui/kit/ErrorNotice";
import { StarRatingInput } from "../../ui/kit/StarRatingInput";
import { Sheet } from "../../ui/sheet/Sheet";
import type { AppSurveySheetProps } from "../../ui/survey/AppSurveySheetHost";
import "../../ui/patterns/Field.css";
import "../../ui/patterns/Filters.css";
import "./AppSurveySheet.css";

/**
 * The keys sendFailed and offline have to match the stages of the same names, because the footer
 * looks its text up by stage. In the same way, the keys under question and thanks have to match
 * what surveyChoiceSet returns.
 */
const APP_SURVEY_COPY = {
  title: "Как вам Sanvel?",
  subtitle: "Поставьте оценку, это займёт полминуты.",
  later: "Не сейчас",
  never: "Больше не спрашивать",
  send: "Отправить",
  sending: "Отправляем…",
  commentPlaceholder: "Что добавить или улучшить?",
  commentNote: "Ответ прочитает команда Sanvel. Другим пользователям он не виден.",
  close: "Закрыть",
  sendFailed: "Не получилось отправить. Попробуйте ещё раз.",
  offline: "Похоже, пропал интернет. Проверьте связь и попробуйте ещё раз.",
  question: { blockers: "Что мешает больше всего?", favorite: "Что нравится больше всего?" },
  thanksTitle: "Спасибо",
  thanks: {
    blockers: "Спасибо, что написали. Мы читаем каждый ответ и постараемся убрать то, что мешает.",
    favorite: "Спасибо! Приятно, что Sanvel вам помогает.",
  },
};

/** Stars, then a reason and a few words if one likes. Opened again, it stands where it was left. */
export function AppSurveySheet({ open, onDismiss, onSubmit, onClose }: AppSurveySheetProps) {
  // The stars can be pressed only while this is 0, so a score once given stays. A choice therefore
  // can't be left over from the other question.
  const [score, setScore] = useState(0);
  const [choice, setChoice] = useState<SurveyChoice | null>(null);
  const [comment, setComment] = useState("");
  // Both failure stages keep the form and its entries in place, so the same answer can be sent
  // again.
  const [stage, setStage] = useState<"asking" | "sending" | "sendFailed" | "offline" | "sent">(
    "asking",
  );
  // Blocks a second press in the time before the "sending" stage has been rendered.
  const isSending = useRef(false);
  const choiceSet = surveyChoiceSet(score);
  const later = () => onDismiss("later");

  async function send() {
    if (isSending.current) return;
    isSending.current = true;
    setStage("sending");
    try {
      // Trimmed first, so that blanks at the start don't use up the limit.
      const words = comment.trim().slice(0, SURVEY_COMMENT_MAX);
      // A comment of blanks alone becomes an empty string and goes as undefined. A reason that
      // wasn't chosen goes as null.
      await onSubmit({ score, followupChoice: choice, comment: words || undefined });
      setStage("sent");
    } catch {
      // The connection only picks the wording of the failure. It isn't checked beforehand, so a
      // send is tried even when the browser says it is offline.
      setStage(navigator.onLine ? "sendFailed" : "offline");
    }
    // Reached after a failure as well, since the catch ends the error there; without it no second
    // try would get past the first line of send.
    isSending.current = false;
  }

  // A separate sheet, because closing means something else here: the answer has been given, so
  // onClose is called and not onDismiss.
  if (stage === "sent") {
    return (
      <Sheet
        open={open}
        title={APP_SURVEY_COPY.thanksTitle}
        className="sv-survey"
        onClose={onClose}
      >
        <p>
          <BoundText text={APP_SURVEY_COPY.thanks[choiceSet]} />
        </p>
        <Button full onClick={onClose}>
          {APP_SURVEY_COPY.close}
        </Button>
      </Sheet>
    );
  }

  // False while the score is 0, which leaves the first step without a footer.
  const footer = score > 0 && (
    <>
      {(stage === "sendFailed" || stage === "offline") && (
        <ErrorNotice text={APP_SURVEY_COPY[stage]} />
      )}
      <Button full onClick={send} loading={stage === "sending"}>
        {stage === "sending" ? APP_SURVEY_COPY.sending : APP_SURVEY_COPY.send}
      </Button>
    </>
  );

  // Closing this sheet counts as "later", the same as its button; "never" is sent only by the
  // button for it. Pressing the chosen reason again takes the choice back to null.
  return (
    <Sheet
      open={open}
      title={APP_SURVEY_COPY.title}
      className="sv-survey"
      footer={footer}
      onClose={later}
    >
      {score === 0 ? (
        <>
          <p>{APP_SURVEY_COPY.subtitle}</p>
          <StarRatingInput label={APP_SURVEY_COPY.title} size={40} onChange={setScore} />
          <div className="sv-survey__ways">
            <Button full variant="ghost" onClick={later}>
              {APP_SURVEY_COPY.later}
            </Button>
            <Button full variant="ghost" onClick={() => onDismiss("never")}>
              {APP_SURVEY_COPY.never}
            </Button>
          </div>
        </>
      ) : (
        <>
          <StarRatingInput readOnly value={score} />
          <fieldset>
            <legend>{APP_SURVEY_COPY.question[choiceSet]}</legend>
            <div className="sv-filters sv-filters--wrapped">
              {SURVEY_CHOICES[choiceSet].map((one) => (
                <button
                  key={one}
                  type="button"
                  className="sv-filter"
                  aria-pressed={one === choice}
                  onClick={() => setChoice(one === choice ? null : one)}
                >
                  {SURVEY_CHOICE_LABELS[one]}
                </button>
              ))}
            </div>
          </fieldset>
          <textarea
            className="sv-input"
            rows={3}
            aria-label={APP_SURVEY_COPY.commentPlaceholder}
            placeholder={APP_SURVEY_COPY.commentPlaceholder}
            value={comment}
            onChange={(event) => setComment(event.target.value)}
          />
          <p className="sv-small">{APP_SURVEY_COPY.commentNote}</p>
        </>
      )}
    </Sheet>
  );
}
