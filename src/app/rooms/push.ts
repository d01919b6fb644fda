import { asRecord, oneOf } from "../../api/readers";
import { findNativePlugin } from "../../core/host/shell-plugin";

const PUSH_ROUTES = ["today", "practice", "notifications", "support", "courses"] as const;
/** What a tapped push asks for. */
export type PushRoute = (typeof PUSH_ROUTES)[number];

/** Until the shell's own client comes, which also tells the server where to send them. */
export function startIosPush({ open }: { accessToken: string; open: (route: PushRoute) => void }) {
  async function follow() {
    const plugin = findNativePlugin("SanvelNativePush", ["pushStatus"]);
    const status = await plugin?.pushStatus?.().catch(() => null);
    const route = oneOf(asRecord(status).route, PUSH_ROUTES);
    if (route) open(route);
  }
  void follow();
  window.addEventListener("sanvelPushRoute", follow);
  return () => window.removeEventListener("sanvelPushRoute", follow);
}
