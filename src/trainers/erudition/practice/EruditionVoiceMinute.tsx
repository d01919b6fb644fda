/*
 * Draws the one-minute speaking exercise and connects its controller to React. Each mount keeps
 * one controller, subscribes to its state store and renders the view for the current state, while
 * the buttons call the controller's start, finish and reset. Effects pass a simplified stage to
 * the parent, reset the minute when the key changes and leave it on unmount.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { useStore } from "../../../core/store";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { formatDuration } from "../../../voice/mic/audio";
import { createVoiceMinute, type VoiceMinute, type VoiceMinuteState } from "./voice-minute";
import "../../../ui/kit/Card.css";
import "./EruditionVoiceMinute.css";

export type VoiceMinuteStage = "idle" | "busy" | "done";

interface EruditionVoiceMinuteProps {
  /** A new one ends the minute under way. */
  resetKey: string;
  onStateChange: (stage: VoiceMinuteStage) => void;
}

/**
 * A blocked microphone counts as idle, which keeps the parent's next-task button usable. The
 * Record covers each kind of state, so a new kind without a stage fails to compile.
 */
const STAGES: Record<VoiceMinuteState["kind"], VoiceMinuteStage> = {
  idle: "idle",
  asking: "busy",
  running: "busy",
  blocked: "idle",
  done: "done",
};

/** A minute aloud, of which only the speaking time is told. */
export function EruditionVoiceMinute({ resetKey, onStateChange }: EruditionVoiceMinuteProps) {
  // createVoiceMinute is passed, not called: React uses it as the initializer at mount, and the
  // controller then survives re-renders.
  const [minute] = useState(createVoiceMinute);
  const state = useStore(minute.state);
  const stage = STAGES[state.kind];
  const tellStage = useEffectEvent(onStateChange);

  // Fires on mount too. It depends on the stage and not the state, so the ticks of a running
  // minute don't reach the parent.
  useEffect(() => tellStage(stage), [stage]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new task begins anew
  useEffect(() => minute.reset(), [minute, resetKey]);
  // leave is returned as the cleanup, so unmounting stops the minute and releases the microphone.
  useEffect(() => minute.leave, [minute]);

  return (
    <section className="sv-card sv-voice-minute">
      <Content minute={minute} state={state} />
    </section>
  );
}

/**
 * The controller's methods are handed over bare, which works because they close over their state
 * and don't use this.
 */
function Content({ minute, state }: { minute: VoiceMinute; state: VoiceMinuteState }) {
  switch (state.kind) {
    case "idle":
    // Both states share one button, disabled while asking so that a second tap can't request the
    // microphone again.
    case "asking": {
      const isAsking = state.kind === "asking";
      return (
        <>
          <p>
            <BoundText text="Минута вслух: запись не сохраняется, мы лишь скажем, сколько вы говорили." />
          </p>
          <Button full variant="gold" haptic={false} disabled={isAsking} onClick={minute.start}>
            {isAsking ? "Включаем микрофон…" : "Начать минуту"}
          </Button>
        </>
      );
    }
    case "running":
      return (
        <>
          <b className="sv-voice-minute__time" role="timer" aria-label="Осталось секунд">
            {formatDuration(state.leftSec)}
          </b>
          <meter aria-label="Громкость голоса" min={0} max={1} value={state.level} />
          <p>
            <BoundText text="Говорите — синонимы к слову, одно за другим." />
          </p>
          <Button variant="quiet" haptic={false} onClick={minute.finish}>
            Закончить
          </Button>
        </>
      );
    case "done":
      return (
        <>
          <div role="status">
            <h3>
              <BoundText text={state.result.title} />
            </h3>
            <p>
              <BoundText text={state.result.note} />
            </p>
          </div>
          <Button variant="quiet" haptic={false} onClick={minute.start}>
            Ещё минуту
          </Button>
        </>
      );
    // Trying again goes back to idle; the microphone is asked for at the next press of start.
    case "blocked":
      return (
        <>
          <p role="status">
            <BoundText
              text={
                state.isUnsupported
                  ? "Микрофон здесь недоступен. Назовите синонимы вслух без записи."
                  : "Нет доступа к микрофону. Разрешите его в настройках — или назовите синонимы вслух без записи."
              }
            />
          </p>
          <Button variant="quiet" onClick={minute.reset}>
            Попробовать ещё раз
          </Button>
        </>
      );
  }
}
