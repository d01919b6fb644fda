import { Button } from "../../../ui/kit/Button";
import { beginLabel } from "../modes";
import { ReadyGateActions } from "../round/ReadyGate";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import "../../../ui/patterns/StickyAction.css";
import "./ClassicAction.css";

/** What can be pressed in the classic layout, at the end of the screen. */
export function ClassicAction({ screen }: { screen: ImpromptuScreenModel }) {
  const { session, isEntry, isSpinning, isRound } = screen;
  const { spin, leaveTrainer } = session;
  const canStop = isRound || (isSpinning && spin.isStalled);
  return (
    <div className={isRound ? "sv-classic-action" : "sv-sticky-action sv-classic-action"}>
      {isEntry && !isSpinning ? <EntryActions screen={screen} /> : <PhaseAction screen={screen} />}
      {canStop && (
        <Button full variant="ghost" onClick={leaveTrainer}>
          Стоп
        </Button>
      )}
    </div>
  );
}

function EntryActions({ screen }: { screen: ImpromptuScreenModel }) {
  const { session, isPractice, chosenTopic, hasOtherChoice, share } = screen;
  const { state, spin, trainerUi, modeChoice, beginRound } = session;
  const isDrawn = state.phase === "drawn";
  const isGated = spin.spent !== null;
  if (!isDrawn && isGated) return null;
  if (!isDrawn && !trainerUi.spin)
    return <p className="sv-small">Прокрутка тем временно недоступна.</p>;

  const begins = isDrawn && !hasOtherChoice;
  const drawLabel = isPractice ? "Открыть выбранную тему" : "Крутить";
  return (
    <>
      {spin.notice && (
        <p className="sv-small" role="status">
          {spin.notice}
        </p>
      )}
      <Button
        full
        size="lg"
        haptic={false}
        disabled={(!begins && isGated) || (isPractice && !isDrawn && !chosenTopic)}
        loading={spin.isBusy || session.isBeginning}
        onClick={begins ? beginRound : spin.spinTopic}
      >
        {begins ? beginLabel(modeChoice, "Начать ответ") : drawLabel}
      </Button>
      {isDrawn && trainerUi.spin && !isPractice && (
        <Button
          full
          variant="secondary"
          haptic={false}
          disabled={isGated || screen.isDrawing}
          onClick={spin.spinTopic}
        >
          Выбрать другую тему
        </Button>
      )}
      {isDrawn && trainerUi.share && (
        <Button full variant="ghost" onClick={() => share.open("topic")}>
          Поделиться темой
        </Button>
      )}
    </>
  );
}

function PhaseAction({ screen: { session } }: { screen: ImpromptuScreenModel }) {
  const { state, spin, dispatch, isFinishing, finishSpeech } = session;
  switch (state.phase) {
    case "spinning":
      return (
        <>
          <span className="sv-sr-only" aria-live="polite">
            Крутим…
          </span>
          {spin.isStalled && (
            <Button full variant="secondary" onClick={spin.landSpin}>
              Показать тему
            </Button>
          )}
        </>
      );
    case "prep":
      return (
        <Button full variant="secondary" onClick={() => dispatch({ type: "skip_prep" })}>
          Пропустить подготовку
        </Button>
      );
    case "research":
      return (
        <Button full size="lg" onClick={() => dispatch({ type: "research_ready" })}>
          Перейти к речи
        </Button>
      );
    case "ready_gate":
      return <ReadyGateActions session={session} />;
    case "speak":
      return (
        <Button full size="lg" haptic={false} disabled={isFinishing} onClick={finishSpeech}>
          {isFinishing ? "Сохраняем запись…" : "Завершить"}
        </Button>
      );
    default:
      return null;
  }
}
