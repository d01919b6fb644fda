/*
 * Shows a spoken conversation with the mentor as one of three screens: the start, the live talk or
 * the result. A conversation object, created once per mount, holds the state and does the work;
 * the components read its store and call its methods on presses. The result is looked at first,
 * then whether there is a session id, and otherwise the start screen is shown. The parent hears
 * through callbacks when the talk becomes active or live and when it stops being so.
 */
import { type CSSProperties, useEffect, useEffectEvent, useRef, useState } from "react";
import type { CriterionScores } from "../../../api/schemas/criteria";
import { MENTOR_LINE_MAX, MENTOR_LINE_MIN } from "../../../api/text-limits";
import { MENTOR_TALK_MAX_SEC } from "../../../api/trainers/trainer-constants";
import { useStore } from "../../../core/store";
import { clamp } from "../../../core/util/clamp";
import { onPageLeft } from "../../../core/util/on-page-left";
import { useScreenWakeLock } from "../../../core/viewport/use-screen-wake-lock";
import { classNames } from "../../../ui/class-names";
import { PinnedAction } from "../../../ui/frames/PinnedAction";
import { TakeFrame, TakeRoom } from "../../../ui/frames/TakeFrame";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import { bringIntoView } from "../../../ui/scroll/bring-into-view";
import { formatDuration } from "../../../voice/mic/audio";
import { MentorVoiceResult } from "../MentorVoiceResult";
import type { MentorScenario, MentorSessionResult } from "../mentor-api";
import { CoachOrbView } from "../orb/CoachOrbView";
import { coachOrbStateOf } from "../orb/orb-model";
import { type Conversation, type ConversationState, createConversation } from "./conversation";
import { fitLiveViewHeight } from "./live-height";
import { Subtitles } from "./Subtitles";
import { TalkButton } from "./TalkButton";
import { createTalkVoice } from "./voice";
import "../../../ui/patterns/Countdown.css";
import "../../../ui/patterns/Field.css";
import "./MentorVoiceSession.css";

export interface MentorVoiceSessionProps {
  accessToken: string;
  userGoal?: string;
  scenario: MentorScenario;
  /**
   * Used only by the result screen; the conversation itself doesn't get them.
   */
  previousScores?: CriterionScores;
  onBack: () => void;
  onPractice: () => void;
  onMaterial: (id?: string | null) => void;
  onOpenSituation?: () => void;
  /** Once, when a conversation has ended with a result. */
  onFinished: (result: MentorSessionResult) => void;
  /** From the first press until there is a result. */
  onSessionActiveChange: (isActive: boolean) => void;
  /**
   * True once there is a session id, and false when it is gone or the component unmounts.
   */
  onLiveChange: (isLive: boolean) => void;
}

/** A spoken conversation with the mentor. */
export function MentorVoiceSession(props: MentorVoiceSessionProps) {
  const { accessToken, userGoal, scenario, previousScores } = props;
  const { onFinished, onSessionActiveChange, onLiveChange } = props;
  // The conversation is created once but asks for the scenario and onFinished later. It reads them
  // through this ref, so it meets those of the latest render and not of the first.
  const latest = useRef({ scenario, onFinished });
  // There is no dependency list on purpose: the ref has to be refreshed after each committed
  // render.
  useEffect(() => {
    latest.current = { scenario, onFinished };
  });
  // The initializer runs for the first render, so the token and the user's goal are the ones given
  // then. Creating the conversation in the body would start a new one with each render and lose
  // the talk.
  const [talk] = useState(() => {
    const voice = createTalkVoice();
    const conversation = createConversation({
      token: accessToken,
      scenario: () => latest.current.scenario,
      userGoal,
      voice,
      onFinished: (result) => latest.current.onFinished(result),
    });
    // The loudness stays outside the store: the orb polls it on its frames, and a store update for
    // each reading would render the whole screen.
    return { ...conversation, readLevel: voice.readLevel };
  });
  const state = useStore(talk.state);
  const { status, isActive, isRecording, result } = state;
  // Not the same as isActive: after a start that failed the talk can be active and still have no
  // session.
  const isLive = state.sessionId !== null;

  useEffect(() => talk.open(), [talk]);
  useEffect(() => onPageLeft(talk.leavePage), [talk]);
  // In these phases the user may talk or wait without touching the screen, which could then go
  // dark.
  useScreenWakeLock(isRecording || status === "listening" || status === "thinking");

  // Effect events call the parent's latest callbacks without being dependencies. A callback that
  // is new on each render would otherwise make the effects below report false and then true again.
  const tellActive = useEffectEvent(onSessionActiveChange);
  const tellLive = useEffectEvent(onLiveChange);
  // The cleanup reports the end, so the parent also hears false when the component unmounts in the
  // middle of a talk. While the talk is inactive from the start, nothing is reported.
  useEffect(() => {
    if (!isActive) return undefined;
    tellActive(true);
    return () => tellActive(false);
  }, [isActive]);
  useEffect(() => {
    if (!isLive) return undefined;
    tellLive(true);
    return () => tellLive(false);
  }, [isLive]);

  // This comes before the check for a live session, so a result is shown even if the session id
  // were still set.
  if (result) {
    return (
      <MentorVoiceResult
        result={result}
        scenarioTitle={scenario.title}
        previousScores={previousScores}
        onPractice={props.onPractice}
        onMaterial={props.onMaterial}
        onOpenSituation={props.onOpenSituation}
        onBack={props.onBack}
      />
    );
  }
  if (isLive) {
    return (
      <LiveTalkWithMentor
        talk={talk}
        state={state}
        title={scenario.title}
        readLevel={talk.readLevel}
      />
    );
  }
  return (
    <>
      <div className="sv-mentor-start">
        <CoachOrbView size="sm" state={state.isStarting ? "think" : "idle"} />
        <p>
          <BoundText
            text={`До ${MENTOR_TALK_MAX_SEC} секунд живого диалога. Говорите — наставник отвечает голосом. Можно перебить в любой момент.`}
          />
        </p>
      </div>
      {state.notice && (
        <div ref={bringIntoView}>
          <ErrorNotice text={state.notice} />
        </div>
      )}
      <PinnedAction>
        <Button full size="lg" haptic={false} loading={state.isStarting} onClick={talk.start}>
          Начать диалог
        </Button>
      </PinnedAction>
    </>
  );
}

interface LiveProps {
  talk: Conversation;
  /**
   * A snapshot from the parent's subscription; talk is here for its methods.
   */
  state: ConversationState;
  title: string;
  readLevel: () => number;
}

/**
 * Mounted only while there is a session and no result, so its mount effect runs anew for each live
 * talk. The hold button and the written line exclude each other: isTextFallback swaps one for the
 * other and makes the ending button the primary one.
 */
function LiveTalkWithMentor({ talk, state, title, readLevel }: LiveProps) {
  const view = useRef<HTMLElement>(null);
  // What the fitting returns becomes the effect's cleanup, so it ends with the live view.
  useEffect(() => (view.current ? fitLiveViewHeight(view.current) : undefined), []);

  const { status, isRecording, isEnding, isTextFallback, notice, retryTurn } = state;
  // Starting isn't passed, because a session already exists here. The same value goes to the
  // frame's attribute and to the orb, which keeps their looks in step.
  const orb = coachOrbStateOf({ status, recording: isRecording, ending: isEnding });
  // Blocks a new take and a retry while an answer is awaited. The ending button looks at isEnding
  // alone, so one can ask for the end while the mentor is still thinking.
  const isBusy = isEnding || status === "thinking";
  return (
    <TakeFrame
      ref={view}
      className={classNames("sv-mentor-live", isTextFallback && "is-written")}
      data-orb-state={orb}
      aria-label={title}
      head={<TalkClock title={title} state={state} />}
      action={
        <>
          {!isTextFallback && (
            <TalkButton
              isRecording={isRecording}
              isMentorSpeaking={status === "speaking"}
              disabled={isBusy}
              onHold={talk.startHold}
              onRelease={talk.releaseHold}
              onCancel={talk.cancelHold}
            />
          )}
          <Button
            full
            variant={isTextFallback ? "primary" : "secondary"}
            disabled={isEnding}
            onClick={() => void talk.end("user")}
          >
            Завершить диалог
          </Button>
        </>
      }
    >
      <div className="sv-mentor-stage">
        <TakeRoom className="sv-mentor-stage__orb">
          <CoachOrbView state={orb} readLevel={readLevel} />
          {status === "speaking" && (
            <button type="button" aria-label="Перебить наставника" onClick={talk.interrupt} />
          )}
        </TakeRoom>
        <p role="status">{statusLine(state)}</p>
      </div>
      <Subtitles messages={state.messages} />
      {notice && <ErrorNotice text={notice} />}
      {retryTurn && (
        <Button full variant="secondary" disabled={isBusy} onClick={() => void talk.retry()}>
          Повторить ход
        </Button>
      )}
      {isTextFallback && <WrittenLine talk={talk} state={state} />}
    </TakeFrame>
  );
}

/**
 * Draws the time left as text and as a bar; the counting itself happens in the conversation.
 */
function TalkClock({ title, state }: Pick<LiveProps, "title" | "state">) {
  const { remainingSec, maxSec, isSoftEnding } = state;
  // With 45 of 180 seconds left the share is 0.25 and the bar stands at 25%. A maxSec of 0 would
  // divide by zero, so it gives an empty bar, and the clamp holds odd values between 0 and 100%.
  const left = maxSec > 0 ? clamp(remainingSec / maxSec, 0, 1) : 0;
  return (
    <div className="sv-mentor-clock" role="timer" aria-label="Осталось времени">
      <b>
        <BoundText text={title} />
      </b>
      <time>{formatDuration(remainingSec)}</time>
      <span className="sv-countdown" style={{ "--v": `${100 * left}%` } as CSSProperties} />
      {isSoftEnding && <small>Скоро итог — успеем закончить мысль</small>}
    </div>
  );
}

function statusLine({ isEnding, status, isTextFallback }: ConversationState): string {
  // Ending goes first, because a status such as speaking may still be set while the result is
  // being made. The choice between writing and talking matters only when none of the three
  // statuses applies.
  if (isEnding) return "Собираю итог…";
  if (status === "listening") return "Слушаю";
  if (status === "thinking") return "Думаю…";
  if (status === "speaking") return "Говорю — можно перебить";
  return isTextFallback ? "Пишите текстом" : "Ваш ход";
}

/**
 * The text lives in the conversation's state, and typing goes through talk.write. The draft is
 * therefore not lost when this field unmounts, and sendText needs no argument.
 */
function WrittenLine({ talk, state }: Pick<LiveProps, "talk" | "state">) {
  const { fallbackText, status, isEnding, remainingSec } = state;
  // The minimum is counted without the spaces around the text, while the textarea's own limit
  // counts them too.
  const isReady = fallbackText.trim().length >= MENTOR_LINE_MIN;
  // A line may be sent while the mentor speaks, but not while a reply is awaited, during the
  // ending or when no time is left. The field itself stays editable meanwhile.
  const mayBeSent = isReady && status !== "thinking" && !isEnding && remainingSec > 0;
  const line = useRef<HTMLDivElement>(null);
  // Runs once, when the field appears, so typing doesn't move the page.
  useEffect(() => {
    // In braces: newer browsers return a promise, which is no way to clean up.
    line.current?.scrollIntoView({ block: "end" });
  }, []);
  return (
    <div ref={line} className="sv-mentor-written-line">
      <label className="sv-field">
        <span className="sv-field-label">Ваша реплика</span>
        <textarea
          className="sv-input"
          rows={3}
          maxLength={MENTOR_LINE_MAX}
          placeholder="Напишите, что хотели сказать наставнику…"
          value={fallbackText}
          onChange={({ target }) => talk.write(target.value)}
        />
      </label>
      <Button full variant="secondary" disabled={!mayBeSent} onClick={() => void talk.sendText()}>
        Отправить текстом
      </Button>
    </div>
  );
}
