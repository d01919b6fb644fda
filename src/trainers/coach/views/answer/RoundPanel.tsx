/*
 * Shows a spoken answer while it is being recorded, including the clarifying question that may
 * interrupt it and the second attempt. RoundPanel works out which of these moments it is from the
 * run, then places one Centre, the clock, either in the fixed part of the frame or in the open
 * space of the scrolling part. clockOf turns the take's elapsed seconds into the numbers Centre
 * draws. No state is kept here: timing and phase come from the coach, and finishing goes back
 * through take.finishTake.
 */
import { useIsLowScreen } from "../../../../core/viewport/use-low-screen";
import { resolveArtFallback } from "../../../../ui/art-fallback";
import { BrandIcon } from "../../../../ui/brand/BrandIcon";
import { TakeFrame, TakeRoom } from "../../../../ui/frames/TakeFrame";
import { useBrandIcons } from "../../../../ui/switches/switches";
import { RoundMic } from "../../../../voice/speaking/RoundMic";
import {
  formatStepClock,
  LAST_STRETCH_SEC,
  recordedLabel,
} from "../../../../voice/speaking/step-time";
import { FinishButton } from "../../../framework/round/FinishButton";
import { RoundRecordingLabel } from "../../../framework/round/RoundRecordingLabel";
import { RoundRing } from "../../../framework/round/RoundRing";
import { RoundStepsList } from "../../../framework/round/RoundStepsList";
import { RoundTopic } from "../../../framework/round/RoundTopic";
import { choiceBrief } from "../../picker/choice";
import { secondsUpToRu } from "../../session/clarify";
import type { Coach } from "../../session/use-coach";
import { RepeatSupport, SecondAttemptKeeps } from "../pieces";
import type { CoachProps } from "../view-props";
import { QuestionButtons } from "./AnswerForm";
import "../../../../ui/kit/Card.css";
import "../../../../ui/patterns/Chat.css";
import "./RoundPanel.css";

/**
 * Keyed by family.kind, so a new kind of family needs a pair of its own here.
 */
const EYEBROWS = {
  self: { first: "Задание", second: "Попытка 2 · то же задание" },
  persuasion: { first: "Ситуация", second: "Попытка 2 · та же ситуация" },
};

/** A spoken answer while it is recorded. Text scrolls; the clock and the button stay. */
export function RoundPanel({ coach }: CoachProps) {
  const { run, family, picks, scenario, take, reading } = coach;
  const phase = run.clarifyPhase;
  const isSelf = family.kind === "self";
  // A clarifying phase takes precedence over both the second attempt and the repeat, so while the
  // question is up neither of their support blocks is shown and the eyebrow is the first one.
  const isSecond = run.stage === "rehearse" && !phase;
  const isRepeat = run.origin?.kind === "repeat" && run.stage === "draft" && !phase;
  const isLow = useIsLowScreen();
  // Crowded means other blocks need the room, so the clock shrinks and moves to the fixed slot. A
  // low screen alone is enough for persuasion, which also shows the goal card, but not for
  // self-presentation.
  const isCrowded = isSecond || isRepeat || phase !== null || (isLow && !isSelf);
  // Placed in one slot at most. In the "asked" phase it appears in neither: isCrowded is true,
  // which empties the open space, and the fixed slot shows a line of text instead, as nothing is
  // being timed for the person to watch.
  const centre = <Centre coach={coach} isSmall={isCrowded} />;

  return (
    <TakeFrame
      className="sv-coach-round"
      data-phase={phase ?? "speak"}
      clock={
        <>
          {phase === "asked" && <p className="sv-small">Разбор будет один на обе части.</p>}
          {phase !== "asked" && isCrowded && centre}
          {isSelf && (
            <RoundStepsList
              steps={reading.spokenSteps}
              elapsedSec={take.elapsedSec}
              spanSec={coach.limitSec}
            />
          )}
        </>
      }
      action={
        phase === "asked" ? (
          <QuestionButtons coach={coach} />
        ) : (
          <FinishButton disabled={run.mic !== "recording"} onClick={take.finishTake} />
        )
      }
    >
      <RoundTopic
        eyebrow={EYEBROWS[family.kind][isSecond ? "second" : "first"]}
        title={picks.choice?.kind === "self" ? picks.choice.situation.title : scenario.title}
        lead={choiceBrief(picks.choice, scenario.prompt)?.line}
      />
      {phase && <Chat key={phase} coach={coach} />}
      {isSecond && <SecondAttemptKeeps coach={coach} />}
      {isRepeat && <RepeatSupport coach={coach} />}
      {!isSelf && <Goal coach={coach} />}
      {!isCrowded && <TakeRoom>{centre}</TakeRoom>}
      {isSelf && <p className="sv-small sv-goes-next">{scenario.prompt}</p>}
    </TakeFrame>
  );
}

/**
 * Defined outside the component so that its identity stays the same between renders. An inline
 * function would be a new ref each time, and the chat would scroll with every tick of the clock.
 * The panel keys Chat by phase, so moving from the question to its answer mounts it anew and
 * scrolls once more.
 */
const bringIntoView = (chat: HTMLElement | null) => chat?.scrollIntoView({ block: "nearest" });

/**
 * askedAtSec is the point of the take at which the question came, so it doubles as the length of
 * the first part of the answer.
 */
const Chat = ({ coach: { run, take } }: CoachProps) => (
  <section ref={bringIntoView} className="sv-chat" aria-label="Уточняющий вопрос">
    <p className="sv-bubble is-own">Ваш ответ · {formatStepClock(run.askedAtSec)}</p>
    <p className="sv-bubble sv-coach-round__question" role="status">
      {run.question}
    </p>
    <p className="sv-small">Ответьте на вопрос — до {secondsUpToRu(take.answerSec)}</p>
  </section>
);

/**
 * The hint beside a step appears only while the microphone records; before that the list holds
 * bare titles. Titles serve as keys, so two steps of one scenario must not share one.
 */
function Goal({ coach: { scenario, reading, run } }: CoachProps) {
  const hasIcons = useBrandIcons();
  const steps = reading.spokenSteps;
  return (
    <section className="sv-card sv-card-tinted sv-coach-goal">
      <b>
        {hasIcons ? (
          <BrandIcon id="goal" size={24} />
        ) : (
          <img
            src={resolveArtFallback("/trainers/persuasion/goal.webp")}
            alt=""
            width={24}
            height={24}
          />
        )}
        Ваша цель
      </b>
      <p>{scenario.prompt}</p>
      {steps.length > 0 && (
        <ol aria-label="Из чего сложить ответ">
          {steps.map(({ title, hint }, index) => (
            <li key={title}>
              {index + 1}. {title}
              {hint && run.mic === "recording" && ` — ${hint}`}
            </li>
          ))}
        </ol>
      )}
    </section>
  );
}

/** The answer to the question counts down, everything else counts up. */
function clockOf({ run, take, limitSec, family }: Coach) {
  if (run.clarifyPhase === "answering") {
    // The take's clock runs on through the question, so the answer's own time is the difference.
    // With askedAtSec 50, elapsedSec 62 and answerSec 30, spent is 12 and the face shows 18 left.
    // The floor of zero covers an elapsed time that is still behind askedAtSec.
    const spent = Math.max(0, take.elapsedSec - run.askedAtSec);
    return { spent, total: take.answerSec, shown: take.answerSec - spent, caption: "осталось" };
  }
  // Zero until the microphone really records, so time left over from an earlier take does not
  // flash up while a new one starts.
  const spent = run.mic === "recording" ? take.elapsedSec : 0;
  const caption = `${family.kind === "self" ? "из" : "до"} ${formatStepClock(limitSec)}`;
  return { spent, total: limitSec, shown: spent, caption };
}

function Centre({ coach, isSmall }: CoachProps & { isSmall: boolean }) {
  const hasIcons = useBrandIcons();
  const isRecording = coach.run.mic === "recording";
  const { spent, total, shown, caption } = clockOf(coach);
  // Spent 15 of 60 gives 0.25. A total of zero gives 0 instead of a division that yields no
  // number.
  const progress = total > 0 ? spent / total : 0;
  // Built from the time spent, not from shown, so it keeps describing what has been recorded even
  // while the face counts down.
  const label = recordedLabel(spent, total);

  // With brand icons the clock is itself a button that ends the take. The ring below cannot be
  // pressed, so there FinishButton is the one way to finish.
  if (hasIcons) {
    return (
      <RoundMic
        aside={isSmall}
        recording={isRecording}
        progress={progress}
        time={formatStepClock(shown)}
        detail={caption}
        timerLabel={label}
        lastStretch={total - spent <= LAST_STRETCH_SEC}
        onPress={coach.take.finishTake}
        pressLabel="Готово — закончить запись"
      />
    );
  }
  // Persuasion gets the small ring even when there is room, since its goal card stands in the same
  // column.
  return (
    <div className="sv-coach-round__ring">
      <RoundRing
        small={isSmall || coach.family.kind === "persuasion"}
        value={formatStepClock(shown)}
        progress={progress}
        caption={caption}
        label={label}
      />
      <RoundRecordingLabel recording={isRecording} />
    </div>
  );
}
