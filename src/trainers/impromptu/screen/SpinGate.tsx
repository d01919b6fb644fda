import { QuotaGatePanel } from "../../framework/QuotaGatePanel";
import type { ImpromptuScreenModel } from "./use-screen";

/** No more topics can be drawn. After the last one it waits until that was spoken on. */
export function SpinGate({ screen }: { screen: ImpromptuScreenModel }) {
  const { session, props, entryAction } = screen;
  const { gate, spent, counter } = session.spin;
  const kind = entryAction.kind === "none" ? spent : gate;
  return (
    kind && <QuotaGatePanel quotaKey="spin" kind={kind} counter={counter} onWait={props.onExit} />
  );
}
