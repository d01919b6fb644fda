import { flushSync } from "react-dom";
import type { BootState } from "../root/boot-state";
import type { Root } from "../root/root";

/**
 * The root's effects begin with its session. They have to stand before the first screen is drawn, since
 * screens read the switches that these hand out.
 */
export function beginSession(root: Root, state: Partial<BootState>): void {
  flushSync(() => root.boot.set(state));
}
