import { QuotaGatePanel } from "../../framework/QuotaGatePanel";
import type { ImpromptuScreenModel } from "./use-screen";

/** No more topics can be drawn, and none is here that could be spoken on. */
export function SpinGate({ screen }: { screen: ImpromptuScreenModel }) {
  const { session, props, entryAction } = screen;
  const { spent, counter } = session.spin;
  return (
    entryAction.kind === "none" &&
    spent && <QuotaGatePanel quotaKey="spin" kind={spent} counter={counter} onWait={props.onExit} />
  );
}
