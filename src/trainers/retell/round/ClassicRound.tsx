/*
 * Draws a round as a page: a clock or a status line on top, the text or the recording hints in the
 * middle, one button below. It keeps no state of its own; `stage.phase` picks what is shown, and
 * the button passes control back through `onRetell` and `onFinish`. In the `record` phase the
 * text's body is no longer rendered, so it can't be read while speaking.
 */
import { lowerFirst } from "../../../core/first-letter";
import { secondsLeftRu } from "../../../core/plural-ru";
import { TakeFrame, TakeText } from "../../../ui/frames/TakeFrame";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import { MiniRing } from "../../framework/head/MiniRing";
import { Paragraphs } from "./RetellRoundStage";
import type { RoundViewProps } from "./round-view";

/** A round on a page, under the trainer's head. */
export function ClassicRound(props: RoundViewProps) {
  const { stage, recorder, onRetell, onFinish } = props;
  const { phase, text, isTimed } = stage;
  // The phase changes before the microphone runs, so the button also waits for
  // `recorder.recording`; otherwise a take could be finished before it began.
  const isRecording = phase === "record";
  // The text is already drawn in this phase but hidden from assistive technology, and the button
  // is off.
  const isReady = phase === "ready";
  return (
    <TakeFrame
      className={`sv-retell-classic is-${phase}`}
      head={
        <>
          <Clock {...props} />
          {isReady && <p role="status">Приготовьтесь читать</p>}
          {phase === "read" && !isTimed && (
            <p role="status">
              <BoundText text="Прочитайте текст. Начните пересказ, когда будете готовы." />
            </p>
          )}
        </>
      }
      action={
        <Button
          full
          size="lg"
          haptic={false}
          disabled={isReady || (isRecording && !recorder.recording)}
          onClick={isRecording ? onFinish : onRetell}
        >
          {isRecording ? "Готово" : "Пересказать"}
        </Button>
      }
    >
      {isRecording ? (
        <>
          <h2 className="sv-heading">{text.title}</h2>
          <p>
            <BoundText text="Текст скрыт. Перескажите суть своими словами: три главные мысли, без подробностей." />
          </p>
          {recorder.starting && <p role="status">Включаем микрофон…</p>}
          {recorder.error && <p role="alert">{recorder.error}</p>}
        </>
      ) : (
        <Card className="sv-take__card">
          <TakeText label="Текст" className="sv-retell-text" aria-hidden={isReady}>
            <h2 className="sv-heading">{text.title}</h2>
            <Paragraphs body={text.body} />
          </TakeText>
        </Card>
      )}
    </TakeFrame>
  );
}

/**
 * Recording has a ring even in an untimed round; reading has one only against the clock.
 */
function Clock({ stage: { phase, isTimed }, reading, speaking }: RoundViewProps) {
  if (phase === "record") {
    // Elapsed time may run past the total, so the rest stops at 0: 31 of 30 seconds gives 0, not
    // -1.
    const leftSec = Math.max(0, speaking.totalSec - speaking.elapsedSec);
    return (
      <MiniRing
        remaining={leftSec}
        total={speaking.totalSec}
        label="запись"
        ariaLabel={`Идёт запись, ${lowerFirst(secondsLeftRu(leftSec))}`}
        tone="record"
      />
    );
  }
  // Getting ready and untimed reading show a status line in place of a ring.
  if (phase !== "read" || !isTimed) return null;
  return (
    <MiniRing
      remaining={reading.remainingSec}
      total={reading.totalSec}
      label="читайте"
      ariaLabel={`${secondsLeftRu(reading.remainingSec)} на чтение`}
    />
  );
}
