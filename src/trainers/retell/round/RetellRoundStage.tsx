/*
 * Draws a round inside the take frame: a status line with a countdown bar above, the text or the
 * speaking clock in the middle, one button below. The phase comes in through the props and decides
 * which of them appear; presses go back out through `onRetell` and `onFinish`. The text leaves the
 * tree once recording starts, and the clock takes its place. The speaking clock has two looks,
 * picked by the brand icon switch, which are fed from the same numbers.
 */
import type { CSSProperties } from "react";
import { BrandIcon } from "../../../ui/brand/BrandIcon";
import { TakeFrame, TakeRoom, TakeText } from "../../../ui/frames/TakeFrame";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { useBrandIcons } from "../../../ui/switches/switches";
import { formatDuration } from "../../../voice/mic/audio";
import { RoundMic } from "../../../voice/speaking/RoundMic";
import { LAST_STRETCH_SEC } from "../../../voice/speaking/step-time";
import { FinishButton } from "../../framework/round/FinishButton";
import { RoundRecordingLabel } from "../../framework/round/RoundRecordingLabel";
import { RoundRing } from "../../framework/round/RoundRing";
import type { RoundViewProps } from "./round-view";
import "../../../ui/patterns/Countdown.css";

/** A round in the frame: the text against its clock, then the microphone in its place. */
export function RetellRoundStage(props: RoundViewProps) {
  const { stage, reading, speaking, recorder, onRetell, onFinish } = props;
  const { phase, text, isTimed } = stage;
  const isRecording = phase === "record";
  // An untimed round shows neither the reading mark nor the timer, and no bar while reading.
  const isAgainstClock = isTimed && phase === "read";
  // With 15 of 20 seconds left this is 0.75, and the bar is set to 75.0%. Outside timed reading it
  // is 0, so the bar is empty while recording; getting ready overrides it with a full one.
  const share = isAgainstClock ? reading.remainingSec / reading.totalSec : 0;

  return (
    <TakeFrame
      className={`sv-retell-stage is-${phase}`}
      head={
        <>
          <div className="sv-retell-stage__line">
            {isAgainstClock && <ReadingMark />}
            <p role="status">
              <BoundText text={phaseLine(props)} />
            </p>
            {isAgainstClock && (
              <b role="timer" aria-label="Осталось на чтение">
                {formatDuration(Math.ceil(reading.remainingSec))}
              </b>
            )}
          </div>
          {(isTimed || phase !== "read") && (
            <i
              className="sv-countdown"
              aria-hidden="true"
              style={
                { "--v": `${(100 * (phase === "ready" ? 1 : share)).toFixed(1)}%` } as CSSProperties
              }
            />
          )}
        </>
      }
      action={
        isRecording ? (
          <FinishButton disabled={!recorder.recording} onClick={onFinish} />
        ) : (
          <Button full size="lg" haptic={false} disabled={phase === "ready"} onClick={onRetell}>
            Пересказать
          </Button>
        )
      }
    >
      {isRecording ? (
        <TakeRoom>
          <SpeakingClock {...{ speaking, recorder }} />
          {recorder.error && <p role="alert">{recorder.error}</p>}
        </TakeRoom>
      ) : (
        <TakeText label="Текст" className="sv-retell-text" aria-hidden={phase === "ready"}>
          <h2 className="sv-heading">
            <BoundText text={text.title} />
          </h2>
          <Paragraphs body={text.body} />
        </TakeText>
      )}
    </TakeFrame>
  );
}

/**
 * Recording is split in two, since the microphone may still be starting when the phase has already
 * changed. Whether the round is timed matters only for the reading line.
 */
function phaseLine({ stage: { phase, isTimed }, recorder }: RoundViewProps): string {
  if (phase === "ready") return "Приготовьтесь читать";
  if (phase === "record") {
    return recorder.starting ? "Включаем микрофон…" : "Текст скрыт — перескажите главное";
  }
  return isTimed ? "Читайте" : "Прочитайте текст. Начните пересказ, когда будете готовы";
}

/**
 * The image has an empty `alt` because the status line beside it already tells the phase.
 */
const ReadingMark = () =>
  useBrandIcons() ? (
    <BrandIcon id="reading" size={48} />
  ) : (
    <img src="/trainers/retell/reading.webp" alt="" width={48} height={48} />
  );

/**
 * A run of line breaks counts as one, so blank lines make no empty paragraphs between others. The
 * paragraph's own text is its key, which relies on paragraphs being different from each other.
 */
export const Paragraphs = ({ body }: { body: string }) =>
  body.split(/\n+/).map((paragraph) => <p key={paragraph}>{paragraph}</p>);

/**
 * After 20 of 30 seconds, progress is two thirds and ten seconds are left.
 */
function SpeakingClock({ speaking, recorder }: Pick<RoundViewProps, "speaking" | "recorder">) {
  const hasIcons = useBrandIcons();
  const { elapsedSec, totalSec } = speaking;
  // Stops at 0 when speaking runs over; `progress` has no such bound and then exceeds 1.
  const leftSec = Math.max(0, totalSec - elapsedSec);
  // Named after the props of `RoundRing`, which takes the object as it is; `RoundMic` gets the
  // label as `timerLabel`.
  const clock = {
    progress: elapsedSec / totalSec,
    label: `Время на пересказ: ${formatDuration(totalSec)}`,
  };
  // `RoundMic` is told about the recording itself, while the ring needs a separate label under it.
  if (hasIcons) {
    return (
      <RoundMic
        recording={recorder.recording}
        progress={clock.progress}
        time={formatDuration(leftSec)}
        detail="осталось"
        timerLabel={clock.label}
        lastStretch={leftSec <= LAST_STRETCH_SEC}
      />
    );
  }
  return (
    <>
      <RoundRing value={formatDuration(leftSec)} caption="осталось" {...clock} />
      <RoundRecordingLabel recording={recorder.recording} mic />
    </>
  );
}
