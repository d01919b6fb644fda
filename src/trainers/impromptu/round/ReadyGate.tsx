/*
 * Tells the speaker what the round is waiting for before the speech, and offers the buttons that
 * lead on. The text and the buttons are separate components, drawn in different places, but they
 * go through the same cases in the same order: no microphone needed, a check of it under way, or
 * its start. A case changed in one has to be changed in the other, or the words and the buttons
 * will disagree.
 */
import { type CSSProperties, useEffect, useRef } from "react";
import { Button } from "../../../ui/kit/Button";
import type { ImpromptuSession } from "../session/session";
import "./ReadyGate.css";

/** Before the speech: the microphone, or the last moment of quiet. */
export function ReadyGate({ session }: { session: ImpromptuSession }) {
  const { state, analysis, mic, recorder } = session;
  const { status, micCheck } = analysis.state;
  if (!state.micGate) {
    return <Gate title="Время говорить" line="Готовы говорить без подсказки?" />;
  }
  if (status === "checking_mic") {
    // The key mounts the check anew when its outcome changes, so that the focus moves to the new
    // line as well.
    return <MicCheck key={micCheck} isSilent={micCheck === "silent"} level={mic.level} />;
  }
  // The request for access comes first, so an earlier error isn't shown during a new try. After
  // that the microphone's error goes before the recorder's.
  const line = mic.isStarting
    ? "Разрешите доступ к микрофону. Время речи ещё не идёт."
    : (mic.error ?? recorder.error ?? "Запись готовится. Время речи ещё не идёт.");
  return <Gate title="Микрофон" line={line} />;
}

const Gate = ({ title, line }: { title: string; line: string }) => (
  <section className="sv-ready-gate">
    <h3 className="sv-heading">{title}</h3>
    <p className="sv-lead" role="status">
      {line}
    </p>
  </section>
);

function MicCheck({ isSilent, level }: { isSilent: boolean; level: number }) {
  const line = useRef<HTMLParagraphElement>(null);
  // Runs on mount only. The line can take focus from a script because of its tabIndex of -1, and
  // the page doesn't scroll to it.
  useEffect(() => line.current?.focus({ preventScroll: true }), []);
  return (
    <section className="sv-ready-gate">
      <h3 className="sv-heading">Микрофон</h3>
      <p ref={line} className="sv-lead" role="status" tabIndex={-1}>
        {isSilent
          ? "Не слышим вас. Проверьте, что микрофон не выключен, и скажите пару слов."
          : "Проверим микрофон… Скажите пару слов, время речи ещё не идёт."}
      </p>
      {!isSilent && (
        <span
          className="sv-ready-gate__level"
          style={{ "--level": level.toFixed(2) } as CSSProperties}
          aria-hidden="true"
        />
      )}
    </section>
  );
}

/** The ways on from there. */
export function ReadyGateActions({ session }: { session: ImpromptuSession }) {
  const { state, dispatch, analysis, mic, recorder } = session;
  if (!state.micGate) {
    return (
      <Button full size="lg" onClick={() => dispatch({ type: "start_speak" })}>
        Начать речь
      </Button>
    );
  }
  if (analysis.state.status === "checking_mic") {
    // A check that is still running offers nothing to press; only silence brings another try or a
    // way on without analysis.
    if (analysis.state.micCheck !== "silent") return null;
    return (
      <>
        <Button full size="lg" onClick={mic.start}>
          Проверить ещё раз
        </Button>
        <Button full variant="secondary" onClick={mic.continueWithoutAnalysis}>
          Продолжить без разбора
        </Button>
      </>
    );
  }
  // The two buttons are decided apart: the microphone can be switched on unless it is already
  // starting, while going on without a recording is offered only after an error.
  const hasFailed = mic.error !== null || recorder.error !== null;
  return (
    <>
      {!mic.isStarting && (
        <Button full size="lg" onClick={mic.start}>
          Включить микрофон
        </Button>
      )}
      {hasFailed && (
        <Button full variant="secondary" onClick={mic.continueWithoutRecording}>
          Продолжить без записи
        </Button>
      )}
    </>
  );
}
