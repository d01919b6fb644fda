/*
 * Shows what came of the structure review and lets the reader go on with the text as it was or
 * with an edited one. A failure takes the whole screen and offers a retry; otherwise the analysis
 * or the plain text is shown, with a field below once editing has begun. The field's content lives
 * here, while each change is also told to the parent through `onEdit`. Reading starts from the
 * untouched `text` or from a reading text made anew of the edit.
 */
import { useState } from "react";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { WaitFrame } from "../../../ui/frames/WaitFrame";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import { bringIntoViewAtOpening } from "../../../ui/scroll/bring-into-view";
import { trainerArtUrl } from "../../../ui/trainer-names";
import { PlainOwnText } from "../brief/TextFields";
import { ownTextNote } from "../texts/length-lines";
import { makeReadingText, type ReadingText } from "../texts/reading-text";
import type { ReviewOutcome } from "./structure-review";

export const SpeechReviewProgress = ({ onSkip }: { onSkip: () => void }) => (
  <WaitFrame
    role="status"
    art={<img src={trainerArtUrl("speech")} alt="" />}
    title="Разбираем структуру…"
    text="Обычно до 30 секунд"
    action={
      <Button full variant="ghost" onClick={onSkip}>
        Пропустить и читать как есть
      </Button>
    }
  >
    <div className="sv-speech-wait" />
  </WaitFrame>
);

interface SpeechReviewProps {
  text: ReadingText;
  review: ReviewOutcome;
  /** Opens with the text in the field. */
  editing: boolean;
  /** What would be read now. */
  onEdit: (text: string) => void;
  onRetry: () => void;
  onReadAsItIs: () => void;
  onRead: (text: ReadingText) => void;
}

export function SpeechReview({
  text,
  review,
  editing,
  onEdit,
  onRetry,
  onReadAsItIs,
  onRead,
}: SpeechReviewProps) {
  const { analysis, notice, failure } = review;
  // Null means that the field is closed. An emptied field is "" and stays open, which is why the
  // checks below compare with null and not by truthiness. The initial value counts once, at
  // mounting.
  const [editText, setEditText] = useState(editing ? text.text : null);
  // Asked for the order of the parts: a remark about the speech, never the speech itself.
  const remark = analysis?.improvedAnswer.trim();
  // A blank field stands for the text that the screen was opened with: after everything is erased,
  // that text is what would be measured, kept and read.
  const readTextOf = (typed: string | null) => typed?.trim() || text.text;
  const edited = readTextOf(editText);
  const plainText = <Card className="sv-speech-text">{text.text}</Card>;

  // Comes before the rest, so a failed review shows neither the field nor an analysis. The text
  // stays on the screen in each case, whether or not the attempt was refunded.
  if (failure) {
    return (
      <DetailFrame
        action={
          <>
            <Button full size="lg" onClick={onRetry}>
              Попробовать ещё раз
            </Button>
            <Button full variant="secondary" onClick={onReadAsItIs}>
              Читать как есть
            </Button>
          </>
        }
      >
        <section className="sv-speech-stack" role="status">
          <h2 className="sv-heading">Не получилось разобрать структуру</h2>
          <p>
            {failure.refunded
              ? "Ничего не списано."
              : "Текст на месте. Попробуйте ещё раз или читайте как есть."}
          </p>
        </section>
        {plainText}
      </DetailFrame>
    );
  }

  // The closed field offers the text object as it came, with its estimate; the open one has to
  // build a new object, because the edit changes the words that are counted. An edit over the
  // reading limit can't go on.
  const action =
    editText === null ? (
      <>
        <Button full variant="quiet" onClick={() => onRead(text)}>
          Оставить как есть
        </Button>
        <Button full size="lg" icon="pencil" onClick={() => setEditText(text.text)}>
          Внести правки
        </Button>
      </>
    ) : (
      <Button
        full
        size="lg"
        disabled={ownTextNote(edited).over}
        onClick={() => onRead(makeReadingText(edited))}
      >
        К телесуфлёру
      </Button>
    );

  // An empty list joins to "", so `||` moves on to the summary or to the ready-made advice. The
  // ref is the same function at each render, so it runs when the field appears and not with each
  // typed letter.
  return (
    <DetailFrame action={action}>
      {notice && (
        <p className="sv-notice" role="status">
          {notice}
        </p>
      )}
      {analysis ? (
        <Card className="sv-speech-stack sv-speech-review">
          <h2>Что хорошо</h2>
          <p>{analysis.strengths.slice(0, 2).join(" ") || analysis.summary}</p>
          <h2>Что улучшить</h2>
          <p>
            {analysis.growthPoints.slice(0, 2).join(" ") ||
              "Усильте тезис и уберите лишние слова — правки ниже."}
          </p>
          <h2>{remark ? "Порядок частей" : "Ваш текст"}</h2>
          <p className="sv-speech-text">{remark || text.text}</p>
        </Card>
      ) : (
        plainText
      )}
      {editText !== null && (
        <div ref={bringIntoViewAtOpening}>
          <PlainOwnText
            label="Правка текста"
            rows={10}
            value={editText}
            measured={edited}
            onChange={(next) => {
              // Works from `next`, because `edited` still belongs to the render before this
              // keystroke.
              onEdit(readTextOf(next));
              setEditText(next);
            }}
          />
        </div>
      )}
    </DetailFrame>
  );
}
