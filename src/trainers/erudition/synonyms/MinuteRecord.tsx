/*
 * Draws the running minute in two looks, one with a letter card, a usage line and a dial, the
 * other with a plain ring. Both take the same basic props and hold neither clock nor recorder: the
 * time left comes in as leftSec, and a press of the button goes out through onFinish. The button
 * is disabled until isRecording is true, so the minute can't be finished from here before that.
 * The rings measure leftSec against SYNONYMS_MINUTE_SECONDS, so the owner's countdown has to start
 * from the same number.
 */
import { SYNONYMS_MINUTE_SECONDS } from "../../../api/trainers/trainer-constants";
import { resolveArtFallback } from "../../../ui/art-fallback";
import { BrandIcon } from "../../../ui/brand/BrandIcon";
import { TakeFrame, TakeRoom } from "../../../ui/frames/TakeFrame";
import { BoundText } from "../../../ui/kit/BoundText";
import { useBrandIcons } from "../../../ui/switches/switches";
import { DialRing } from "../../../voice/speaking/RecordDial";
import { formatStepClock } from "../../../voice/speaking/step-time";
import { MiniRing } from "../../framework/head/MiniRing";
import type { QuotaLine } from "../../framework/head/TrainerMiniShell";
import { FinishButton } from "../../framework/round/FinishButton";
import { RoundRecordingLabel } from "../../framework/round/RoundRecordingLabel";
import { LetterCard } from "../parts/LetterCard";
import { EruditionUsageLine } from "../usage-line";
import "./MinuteRecord.css";

interface MinuteRecordProps {
  word: string;
  letter: string;
  /** How many synonyms the list has. */
  listed: number;
  /**
   * May have a fraction. The dial's share is 1 - leftSec / total: if the total is 60, 15 seconds
   * left give 0.75. The clock beside it rounds up, so 0.4 still shows as one second and zero
   * appears only at the end.
   */
  leftSec: number;
  /** Off until the microphone is open. */
  isRecording: boolean;
  /**
   * Called by the button alone. Nothing here reacts when leftSec reaches zero, which is the
   * owner's to notice.
   */
  onFinish: () => void;
}

const Note = () => (
  <p className="sv-game-note">
    <span className="sv-keep">Называйте слова вслух.</span>{" "}
    <span className="sv-keep">
      <BoundText text="Не останавливайтесь: повтор лучше молчания." />
    </span>
  </p>
);

/** The minute itself. */
export function EruditionSynonymsRecord({
  word,
  letter,
  listed,
  leftSec,
  isRecording,
  onFinish,
  usage,
}: MinuteRecordProps & { usage: QuotaLine | null }) {
  // Only decides how the badge is drawn, as an icon or as a picture of the same size. The
  // picture's empty alt makes screen readers pass over it.
  const hasIcons = useBrandIcons();
  return (
    <TakeFrame
      head={
        <LetterCard
          letter={letter}
          badge={
            hasIcons ? (
              <BrandIcon id="rec-mic" size={24} />
            ) : (
              <img
                src={resolveArtFallback("/trainers/erudition/rec-mic.webp")}
                alt=""
                width={24}
                height={24}
              />
            )
          }
          eyebrow="Синонимы к слову"
          title={`«${word}»`}
        >
          <b>{`все на букву «${letter}»`}</b> ·{" "}
          <span className="sv-keep">{`в нашем списке ${listed}`}</span>
        </LetterCard>
      }
      action={
        <>
          <Note />
          <EruditionUsageLine line={usage} />
          <FinishButton disabled={!isRecording} onClick={onFinish} />
        </>
      }
    >
      <TakeRoom>
        <div
          className="sv-minute-ring"
          role="timer"
          aria-label={`Минута на синонимы, всего ${formatStepClock(SYNONYMS_MINUTE_SECONDS)}`}
        >
          <DialRing share={1 - leftSec / SYNONYMS_MINUTE_SECONDS} />
          <b>{formatStepClock(Math.ceil(leftSec))}</b>
          <small>осталось</small>
        </div>
        <RoundRecordingLabel recording={isRecording} />
      </TakeRoom>
    </TakeFrame>
  );
}

/** The minute under the classic head. */
export const ClassicMinuteRecord = (props: MinuteRecordProps) => (
  <TakeFrame
    className="sv-word-game sv-synonym-minute"
    action={<FinishButton disabled={!props.isRecording} onClick={props.onFinish} />}
  >
    <MiniRing
      remaining={props.leftSec}
      total={SYNONYMS_MINUTE_SECONDS}
      label="секунд"
      ariaLabel="Осталось секунд"
      tone="record"
    />
    <div>
      <h2>{props.word}</h2>
      <p>{`только на букву ${props.letter}`}</p>
    </div>
    <Note />
  </TakeFrame>
);
