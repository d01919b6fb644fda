import { QuotaGatePanel } from "../../framework/QuotaGatePanel";
import type { ImpromptuScreenModel } from "./use-screen";

/** No more topics can be drawn today. */
export const SpinGate = ({ screen: { session, props } }: { screen: ImpromptuScreenModel }) =>
  session.spin.gate && (
    <QuotaGatePanel quotaKey="spin" kind={session.spin.gate} onWait={props.onExit} />
  );
