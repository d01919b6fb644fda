/*
 * Draws either attempt around one button that both starts and ends the recording. The layout
 * follows from the phase and the number of the attempt: a greeting before the first recording, the
 * earlier advice in the second attempt, and the lit steps while speech is recorded. Time and
 * notices come from `flow` with each render, whereas the bars beside the button are moved directly
 * in the DOM by a timer that reads the microphone level.
 */
import { useEffect, useRef } from "react";
import { FIRST_MINUTE_MAX_SEC } from "../../../api/trainers/trainer-constants";
import { AiSampleLink } from "../../../results/AiSample";
import { useMotionAtMount } from "../../../results/frame/use-motion-at-mount";
import { AdviceOrStructureBlock } from "../../../results/SecondAttempt";
import { classNames } from "../../../ui/class-names";
import { TakeFrame } from "../../../ui/frames/TakeFrame";
import { Chip } from "../../../ui/kit/Chip";
import { meterMicrophone } from "../../../voice/mic/mic-meter";
import { FIRST_MINUTE_HINTS, FIRST_MINUTE_TOPIC } from "../../../voice/send/self-intro-requests";
import { formatStepClock, recordedLabel, stepAtElapsed } from "../../../voice/speaking/step-time";
import { NOTICES } from "../minute";
import {
  adviceOf,
  CloseLink,
  Failure,
  FRAME,
  MASCOT,
  type MinuteProps,
  REPEAT_TITLE,
} from "./pieces";
import "../../../ui/kit/Card.css";
import "../../../ui/patterns/Field.css";

/** Either attempt, around one round button. */
export function PlainTake({ flow }: MinuteProps) {
  // The way out is labelled by where it leads: a repeat goes back to the program. That label
  // serves the first attempt, as a second one has its own.
  const { minute, repeat } = flow;
  const isRecording = minute.phase === "recording";
  const isSecond = minute.attempt === 2;
  const leave = repeat ? "К программе" : "Не сейчас";
  return (
    <TakeFrame
      {...FRAME}
      clock={
        <>
          <RecordBlock flow={flow} />
          {isRecording || isSecond ? (
            <Structure elapsedSec={isRecording ? flow.elapsedSec : null} />
          ) : (
            <p className="sv-eyebrow sv-goes-next">Кто я → Чем полезен → Пример</p>
          )}
          <Failure flow={flow} />
          {!isRecording && (
            <div className="sv-minute__links">
              {!isSecond && <AiSampleLink />}
              <CloseLink flow={flow} label={isSecond ? "На главную" : leave} />
            </div>
          )}
        </>
      }
    >
      {isSecond && (
        <>
          <h1 className="sv-title">Вторая попытка</h1>
          <AdviceOrStructureBlock advice={adviceOf(minute.first)} />
        </>
      )}
      {!isSecond && !isRecording && <Hero day={repeat?.day} />}
      <p className="sv-card sv-minute__topic">
        <span className="sv-eyebrow">Тема</span> <b>{FIRST_MINUTE_TOPIC}</b>
      </p>
    </TakeFrame>
  );
}

/**
 * `day` is undefined outside a repeat, and its truthiness picks the texts, so a day of 0 would
 * count as no repeat. Days are expected to start from 1.
 */
const Hero = ({ day }: { day: number | undefined }) => (
  <header className="sv-minute__hero">
    <div>
      <Chip>{day ? `Программа · день ${day}` : "1 минута"}</Chip>
      <h1 className="sv-title">{day ? REPEAT_TITLE : "Ваша первая минута"}</h1>
      <p className="sv-small">
        {day
          ? "Та же тема, что в начале. Сравним, что изменилось за программу."
          : "AI покажет, что уже получается, и даст один совет."}
      </p>
    </div>
    <img className="sv-goes-next" src={MASCOT} alt="" width={104} height={104} />
  </header>
);

/**
 * The circumference of the ring: 2π × 72 ≈ 452.4. It has to change along with the radius of the
 * circles below. The dash offset shrinks from this length to 0 as time runs, so at half of the
 * maximum it is 226.2 and half of the ring is drawn.
 */
const RING_LENGTH = 452.4;

/**
 * The button sets no minimum length itself. A press that comes too early still stops the recorder,
 * the hook drops the take as "short", and that notice then replaces the calm line under the
 * button.
 */
function RecordBlock({ flow }: MinuteProps) {
  const { minute, elapsedSec } = flow;
  const isRecording = minute.phase === "recording";
  const recorded = recordedLabel(elapsedSec, FIRST_MINUTE_MAX_SEC);
  const calm = isRecording
    ? "Идёт запись · нажмите, чтобы закончить"
    : "Паузы и «э-э» — это нормально, они не испортят разбор";
  return (
    <div className={classNames("sv-minute-record", isRecording && "is-live")}>
      <LiveBars isLive={isRecording} />
      <button
        type="button"
        className="sv-minute-record__button"
        aria-label={isRecording ? `Закончить запись. ${recorded}` : "Записать"}
        onClick={isRecording ? flow.finish : flow.start}
      >
        <svg viewBox="0 0 152 152" aria-hidden="true">
          <circle cx="76" cy="76" r="72" />
          <circle
            cx="76"
            cy="76"
            r="72"
            strokeDasharray={RING_LENGTH}
            strokeDashoffset={(RING_LENGTH * (1 - elapsedSec / FIRST_MINUTE_MAX_SEC)).toFixed(1)}
          />
        </svg>
        {isRecording ? <b role="timer">{formatStepClock(elapsedSec)}</b> : <span>Записать</span>}
      </button>
      <p className={minute.notice ? "sv-error" : "sv-small"} role="status">
        {minute.notice ? NOTICES[minute.notice] : calm}
      </p>
    </div>
  );
}

/**
 * One entry for each bar: the length of the list sets how many are drawn, and the value sets how
 * strongly a bar answers to the voice.
 */
const LIVE_BAR_WEIGHTS = [0.55, 0.8, 1, 0.7, 0.95, 0.65, 1, 0.8, 0.5];
/**
 * The pause between two moves, which makes 12.5 a second.
 */
const LEVEL_MS = 80;

/** They follow the voice without a render. */
function LiveBars({ isLive }: { isLive: boolean }) {
  const row = useRef<HTMLDivElement>(null);
  // The hook stands before `&&` so that it is called at every render. The other way round it would
  // be skipped while `isLive` is false, which breaks the rules of hooks.
  const isMoving = useMotionAtMount() && isLive;

  useEffect(() => {
    if (!isMoving) return undefined;
    const bars = [...(row.current?.querySelectorAll("i") ?? [])];
    let clock: ReturnType<typeof setInterval> | undefined;
    // The timer starts once the meter hands over its level reader. If the cleanup comes sooner,
    // `clock` is still undefined, and `clearInterval` accepts that.
    const stopMeter = meterMicrophone((level) => {
      clock = setInterval(() => moveBars(bars, level()), LEVEL_MS);
    });
    return () => {
      clearInterval(clock);
      stopMeter();
      // Drops the inline scale, so that the stylesheet decides the look of a resting bar again.
      for (const bar of bars) bar.style.transform = "";
    };
  }, [isMoving]);

  return (
    <div ref={row} className="sv-minute-record__bars sv-goes-next" aria-hidden="true">
      {LIVE_BAR_WEIGHTS.map((_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a bar is its place
        <i key={index} />
      ))}
    </div>
  );
}

/**
 * Silence leaves each bar at 0.16 of its height, and 1 is the ceiling. A level of 0.5 with weight
 * 0.8 and full sway gives 0.16 + 0.4 = 0.56.
 */
function moveBars(bars: HTMLElement[], level: number) {
  for (const [index, bar] of bars.entries()) {
    // Swings between 0.6 and 1, about once a second (2π × 160 ms). The shift by index keeps
    // neighbouring bars from moving in step.
    const sway = 0.8 + 0.2 * Math.sin(Date.now() / 160 + 1.7 * index);
    const scale = Math.min(1, 0.16 + level * (LIVE_BAR_WEIGHTS[index] ?? 1) * sway);
    bar.style.transform = `scaleY(${scale.toFixed(3)})`;
  }
}

function Structure({ elapsedSec }: { elapsedSec: number | null }) {
  // Without a time this is false, which equals no index under `===`, so no step is lit, not even
  // the first.
  const lit =
    elapsedSec !== null &&
    stepAtElapsed(elapsedSec, FIRST_MINUTE_MAX_SEC, FIRST_MINUTE_HINTS.length).index;
  return (
    <ol className="sv-minute__hints" aria-label="Подсказка: кто я, чем полезен, пример">
      {FIRST_MINUTE_HINTS.map((hint, index) => (
        <li key={hint} aria-current={index === lit ? "step" : undefined}>
          {hint}
        </li>
      ))}
    </ol>
  );
}
