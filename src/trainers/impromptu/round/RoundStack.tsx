/*
 * Lays out a whole round in one frame: the topic at the head, then the time, the plan of the
 * speech and any text kept from the first attempt. Where the time goes depends on that text. The
 * gate takes the place of the time and hides the plan until the speech begins. The topic block and
 * the steps are exported, so that another layout can show the same ones.
 */
import { TakeFrame, TakeRoom } from "../../../ui/frames/TakeFrame";
import { formatDuration } from "../../../voice/mic/audio";
import { stepHintChips } from "../../../voice/second-attempt/step-hints";
import { IMPROMPTU_STEPS, type RoundStep } from "../../../voice/speaking/round-steps";
import { RoundRecordingLabel } from "../../framework/round/RoundRecordingLabel";
import { RoundRing } from "../../framework/round/RoundRing";
import { RoundStepsList } from "../../framework/round/RoundStepsList";
import { RoundTopic } from "../../framework/round/RoundTopic";
import { planTitle } from "../../framework/round/step-lines";
import { IMPROMPTU_COPY } from "../copy";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import type { ImpromptuSession } from "../session/session";
import { ReadyGate } from "./ReadyGate";
import { hasKeeps, SecondTakeKeeps } from "./SecondTakeKeeps";
import { PREP_NOTE, RESEARCH_NOTE } from "./texts";
import "./RoundStack.css";

export function RoundTopicBlock({ screen }: { screen: ImpromptuScreenModel }) {
  // A second attempt swaps the sphere for its own eyebrow and drops the hint.
  const { session, sphereLabel, roundHint } = screen;
  const isSecond = session.isSecondTake;
  return (
    <RoundTopic
      eyebrow={isSecond ? IMPROMPTU_COPY.eyebrow : sphereLabel}
      title={session.state.topic?.title ?? ""}
      hint={isSecond ? null : roundHint}
    />
  );
}

/** In a second attempt the steps say what to do better. */
export const roundSteps = ({ isSecondTake, keeps }: ImpromptuSession): readonly RoundStep[] =>
  isSecondTake && keeps.stepHints
    ? stepHintChips(IMPROMPTU_STEPS, keeps.stepHints)
    : IMPROMPTU_STEPS;

/** A round without the stage: its topic, its time, and what to say when. */
export function RoundStack({ screen }: { screen: ImpromptuScreenModel }) {
  const { session } = screen;
  const isTimed = session.state.phase !== "ready_gate";
  // Built once and placed once: beside the plan when a kept text needs the frame's body, otherwise
  // in the body itself.
  const time = isTimed ? <RoundTime session={session} /> : <ReadyGate session={session} />;
  const keepsText = hasKeeps(session);
  return (
    <TakeFrame
      className={keepsText ? "sv-round-stack has-extra" : "sv-round-stack"}
      head={<RoundTopicBlock screen={screen} />}
      clock={
        <>
          {keepsText && time}
          {isTimed && <RoundPlan session={session} />}
        </>
      }
    >
      {keepsText && <SecondTakeKeeps session={session} />}
      {!keepsText && (isTimed ? <TakeRoom>{time}</TakeRoom> : time)}
    </TakeFrame>
  );
}

function RoundTime({ session }: { session: ImpromptuSession }) {
  const { state, remainingLabel, trainerUi, recorder } = session;
  const { phase, timerTotal, timerRemaining } = state;
  const isSpeaking = phase === "speak";
  // Speech counts up and the other phases count down. With 45 of 60 seconds remaining, a speech
  // shows 15 seconds and a preparation 45, and the ring stands at a quarter for both.
  const elapsed = timerTotal - timerRemaining;
  // Only these phases have a caption; the cast at the lookup hides that from the type check.
  const captions = {
    prep: "подумайте",
    research: "изучите тему",
    speak: `из ${formatDuration(timerTotal)}`,
  };

  return (
    <div className="sv-round-time">
      {trainerUi.timer && (
        <RoundRing
          value={formatDuration(isSpeaking ? elapsed : timerRemaining)}
          progress={timerTotal > 0 ? elapsed / timerTotal : 0}
          caption={captions[phase as keyof typeof captions]}
          label={remainingLabel}
        />
      )}
      {isSpeaking && <RoundRecordingLabel recording={trainerUi.record && recorder.recording} />}
    </div>
  );
}

function RoundPlan({ session }: { session: ImpromptuSession }) {
  const { phase, timerTotal, timerRemaining, prefs, speakCapSec } = session.state;
  // Study shows its note alone, without any plan.
  if (phase === "research") return <p className="sv-small">{RESEARCH_NOTE}</p>;

  const isSpeaking = phase === "speak";
  const elapsed = timerTotal - timerRemaining;
  // A cap, when there is one, goes before the length set in the preferences; only null or
  // undefined falls through to it.
  const speechSec = speakCapSec ?? prefs.speakSeconds;
  const plan = planTitle(speechSec);
  // In preparation the elapsed time is stretched to the length of the speech: 20 of 30 seconds
  // before a speech of 90 put the plan at second 60. During the speech the timer's own numbers are
  // used as they are.
  return (
    <>
      {phase === "prep" && <p className="sv-eyebrow sv-goes-next">{plan}</p>}
      <RoundStepsList
        steps={roundSteps(session)}
        // While one prepares, the plan moves on with the preparation, but tells the speech's times.
        elapsedSec={isSpeaking ? elapsed : (elapsed / timerTotal) * speechSec}
        spanSec={isSpeaking ? timerTotal : speechSec}
        label={phase === "prep" ? plan : "Структура речи"}
      />
      {phase === "prep" && <p className="sv-small sv-goes-next">{PREP_NOTE}</p>}
    </>
  );
}
