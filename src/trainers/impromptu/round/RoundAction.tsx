/*
 * Picks the buttons for the current phase and ties them to the session. Preparation and study are
 * left by a dispatched action, speech by `finishSpeech`, and the gate brings its own buttons.
 */
import { Button } from "../../../ui/kit/Button";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import { ReadyGateActions } from "./ReadyGate";
import "./RoundAction.css";

/** What comes next in a round. */
export const RoundAction = ({ screen }: { screen: ImpromptuScreenModel }) => (
  <div className="sv-round-action">
    <Actions screen={screen} />
  </div>
);

function Actions({ screen }: { screen: ImpromptuScreenModel }) {
  const { session, isSending } = screen;
  const { state, dispatch, isFinishing, finishSpeech } = session;
  // Comes before the phases, so that nothing else can be pressed during sending, whichever phase
  // the round is in.
  if (isSending) {
    return (
      <Button full variant="secondary" haptic={false} disabled>
        Отправляем
      </Button>
    );
  }
  switch (state.phase) {
    case "prep":
      return (
        <>
          <Button full size="lg" onClick={() => dispatch({ type: "skip_prep" })}>
            Начать речь
          </Button>
          <p className="sv-small">Запись начнётся после подготовки</p>
        </>
      );
    case "research":
      return (
        <Button full size="lg" onClick={() => dispatch({ type: "research_ready" })}>
          Перейти к речи
        </Button>
      );
    case "ready_gate":
      return <ReadyGateActions session={session} />;
    // The button is disabled once finishing has begun, so the speech can't be ended twice, and its
    // label turns to the saving.
    case "speak":
      return (
        <Button
          full
          size="lg"
          variant="secondary"
          haptic={false}
          disabled={isFinishing}
          onClick={finishSpeech}
        >
          {isFinishing ? (
            "Сохраняем запись…"
          ) : (
            <>
              <i className="sv-round-action__stop" aria-hidden="true" />
              Готово
            </>
          )}
        </Button>
      );
    // Other phases have no action here; the wrapper is still drawn, but empty.
    default:
      return null;
  }
}
