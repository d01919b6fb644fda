/*
 * Shows progress while a take is sent and analysed. The same state feeds two looks: a switch
 * chooses the newer wait screen, with the plain panel as its fallback, or the panel alone. The
 * panel turns the state into steps, and once the wait is deferred it replaces the progress bar
 * with a button that calls `check`.
 */
import { WaitV11Slot } from "../../../results/wait/WaitV11Slot";
import { Icon } from "../../../ui/icons/Icon";
import { Button } from "../../../ui/kit/Button";
import { useTrainerWaitV11 } from "../../../ui/switches/trainer-looks";
import { analysisSilenceText } from "../../../voice/poll/wait-model";
import type { ImpromptuAnalysis } from "../analysis/use-impromptu-analysis";
import { IMPROMPTU_LONG_WAIT_MS } from "../copy";
import { impromptuWaitSteps } from "./wait-steps";
import "../../../ui/kit/Card.css";
import "./ImpromptuWaitPanel.css";

/** While the take is on its way, and while it is analysed. */
export function ImpromptuWaitPanel({ analysis }: { analysis: ImpromptuAnalysis }) {
  const hasWaitScreen = useTrainerWaitV11();
  // Built before the switch is looked at because both branches need it.
  const panel = <Panel analysis={analysis} />;
  if (!hasWaitScreen) return panel;

  // The wait figures may be null, while the slot takes undefined for an absent value, hence the
  // conversions below.
  const { state, wait, isUnkept, connectionLost, deferred, checking, check } = analysis;
  return (
    <WaitV11Slot
      fallback={panel}
      trainer="impromptu"
      kind="voice"
      stage={state.stage}
      durationSec={wait.durationSec ?? undefined}
      features={wait.features ?? undefined}
      startedAt={wait.startedAt ?? undefined}
      firstHeard={wait.firstHeard ?? undefined}
      wordsPerMinute={wait.wordsPerMinute ?? undefined}
      isUnkept={isUnkept}
      connectionLost={connectionLost}
      deferred={deferred}
      checking={checking}
      onCheck={check}
    />
  );
}

/**
 * The step status is otherwise shown only by class and icon, so screen readers get it as words; a
 * pending step adds nothing.
 */
const SPOKEN = { done: " — готово", active: " — сейчас", pending: "" };

function Panel({ analysis }: { analysis: ImpromptuAnalysis }) {
  const { state, wait, isUnkept, deferred, connectionLost, checking, check } = analysis;
  // An unknown start counts as no time passed, so the wait isn't long yet. The clock is read
  // during rendering, so the hint about a minute goes away on the next render after the limit, not
  // at the limit itself.
  const isLong = deferred || Date.now() - (wait.startedAt ?? Date.now()) >= IMPROMPTU_LONG_WAIT_MS;
  // Used only until the wait is deferred, when another heading replaces it.
  const title = state.stage === "queued" ? "Запись в очереди" : "Готовим разбор";

  return (
    <section className="sv-card sv-wait-panel" aria-live="polite" aria-label="Разбор записи">
      <h3 className="sv-heading">{deferred ? "Разбор пока не готов" : title}</h3>
      <ol>
        {impromptuWaitSteps(state).map(({ label, status }) => (
          <li key={label} className={`is-${status}`}>
            <i aria-hidden="true">{status === "done" && <Icon name="check" size={14} />}</i>
            {label}
            <span className="sv-sr-only">{SPOKEN[status]}</span>
          </li>
        ))}
      </ol>
      {deferred ? (
        <Button variant="secondary" disabled={checking} onClick={check}>
          {checking ? "Проверяем…" : "Проверить результат"}
        </Button>
      ) : (
        <span className="sv-wait-panel__bar" aria-hidden="true" />
      )}
      {connectionLost && <p className="sv-small">{analysisSilenceText()}</p>}
      <p className="sv-small">
        {!isLong && "Обычно до минуты. "}
        {!isUnkept && "Можно выйти: пришлём уведомление, а разбор появится в «Практике»."}
      </p>
    </section>
  );
}
