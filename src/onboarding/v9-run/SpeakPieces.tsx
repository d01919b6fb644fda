/*
 * Holds the copy, the countdown ring and the note line shared by the speaking screens. The
 * greeting's lead, secondsLeft and the ring all rest on FIRST_RUN_PHRASE_MAX_SEC, so a new limit
 * changes them together.
 */
import { FIRST_RUN_PHRASE_MAX_SEC } from "../../api/trainers/trainer-constants";
import { classNames } from "../../ui/class-names";
import { BoundText } from "../../ui/kit/BoundText";
import { formatDuration } from "../../voice/mic/audio";
import { type SpeakScreenProps, secondsLeftLabel } from "../first-take/record-status";
import "./v9-run.css";

/* What the greetings and record screens of the plain and the v11 look share. */

export const HELLO_COPY = {
  title: "Говорите ясно.",
  gold: "Проверим прямо сейчас.",
  lead: `Одна фраза о себе, ${FIRST_RUN_PHRASE_MAX_SEC} секунд — и AI сразу покажет, как вы звучите: темп, паузы, первые слова.`,
  speak: "Скажите фразу о себе",
} as const;

export const PHRASE_PROMPT = "«Меня зовут…, я… — и лучше всего у меня получается…»";
export const PHRASE_ART = "/trainers/modes/self_presentation.webp";

/**
 * Stops at 0 when the recording runs past the limit, so the ring and the timer never get a
 * negative number from it.
 */
export const secondsLeft = (elapsed: number) => Math.max(0, FIRST_RUN_PHRASE_MAX_SEC - elapsed);

interface CountdownRingProps {
  /** The side of the drawing's square. The ring's radius is in the same unit. */
  size: number;
  radius: number;
  /**
   * Seconds, expected between 0 and the limit; a greater value would make the dash offset
   * negative.
   */
  left: number;
  isOn: boolean;
  caption: string;
  mark?: string;
}

/** Empties as the time passes. */
export function CountdownRing({ size, radius, left, isOn, caption, mark }: CountdownRingProps) {
  // One dash as long as the circumference is shifted out of sight as time passes. With a radius of
  // 50 the length is 314.2: at the full time the offset is 0 and the ring is whole, with a quarter
  // left it is 235.6, and at 0 it equals the length and the ring is empty.
  const length = 2 * Math.PI * radius;
  const circle = { cx: size / 2, cy: size / 2, r: radius };
  return (
    <div className={classNames("sv-run-ring", isOn && "is-on")}>
      <svg viewBox={`0 0 ${size} ${size}`} aria-hidden="true">
        <circle {...circle} />
        <circle
          {...circle}
          strokeDasharray={length.toFixed(1)}
          strokeDashoffset={(length * (1 - left / FIRST_RUN_PHRASE_MAX_SEC)).toFixed(1)}
        />
      </svg>
      <div>
        <b role="timer" aria-label={secondsLeftLabel(left)}>
          {formatDuration(left)}
        </b>
        <small>{caption}</small>
        {mark && <small className="sv-run-ring__mark">{mark}</small>}
      </div>
    </div>
  );
}

export function SpeakNote({ notice, recording }: Pick<SpeakScreenProps, "notice" | "recording">) {
  // The calm line depends on whether recording is under way. A notice takes its place, along with
  // the error style and the status role.
  const calm = recording
    ? "Говорите — остановим сами, когда время выйдет"
    : "Паузы и «э-э» — это нормально, они не испортят разбор";
  return (
    <p
      className={notice ? "sv-notice is-error" : "sv-run-note"}
      role={notice ? "status" : undefined}
    >
      <span>
        <BoundText text={notice ?? calm} />
      </span>
    </p>
  );
}
