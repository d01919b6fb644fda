/*
 * Two conditional pieces for the coach's answer view: a notice for a requested scenario that was
 * not matched, and a quota panel drawn while `run.gate` holds a kind.
 */
import { QuotaGatePanel } from "../../../framework/QuotaGatePanel";
import { Notice } from "../status-lines";
import type { CoachProps, CoachViewProps } from "../view-props";

export const LinkNotice = ({ coach: { props, linkId } }: CoachProps) =>
  Boolean(props.initialScenarioId) &&
  !linkId && (
    <Notice>Сценарий из ссылки не найден — открыли первую ситуацию. Можно выбрать другую.</Notice>
  );

/**
 * `goBack` doubles as the panel's wait action.
 */
export const Gate = ({ coach: { run, family }, goBack }: CoachViewProps) =>
  run.gate && (
    <QuotaGatePanel
      quotaKey={family.serverKey}
      kind={run.gate}
      counter={run.counter}
      onWait={goBack}
    />
  );
