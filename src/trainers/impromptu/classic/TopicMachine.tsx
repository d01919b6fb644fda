import { BoundText } from "../../../ui/kit/BoundText";
import { TopicWheel } from "../entry/TopicWheel";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import "../../../ui/kit/Card.css";
import "./TopicMachine.css";

/** The topic of the classic layout, from its draw to the end of the round. */
export function TopicMachine({ screen }: { screen: ImpromptuScreenModel }) {
  const { session, taskHint, isWheelShown } = screen;
  return (
    <section className="sv-topic-machine">
      <h2 className="sv-eyebrow">Ваша тема</h2>
      {taskHint && <p className="sv-small">{taskHint}</p>}
      <div className="sv-card sv-card-raised">
        {isWheelShown ? <TopicWheel spin={session.spin} /> : <Title screen={screen} />}
      </div>
    </section>
  );
}

function Title({ screen: { session, isPractice, chosenTopic } }: { screen: ImpromptuScreenModel }) {
  const { state, spin, trainerUi } = session;
  if (state.phase !== "idle") {
    return (
      <h3 className="sv-title">
        <BoundText text={state.topic?.title ?? "Тема появится после вращения"} />
      </h3>
    );
  }
  if (spin.spent || !trainerUi.spin) return <h3 className="sv-heading">Тема появится здесь</h3>;
  return (
    <h3 className="sv-heading">
      <button
        type="button"
        disabled={spin.isBusy || (isPractice && !chosenTopic)}
        onClick={spin.spinTopic}
      >
        Крутите, чтобы выбрать тему
      </button>
    </h3>
  );
}
