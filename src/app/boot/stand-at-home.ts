import { openScreen } from "../navigation/open-screen";
import type { Root } from "../root/root";

/** Shows home, unless the person has a screen already and is perhaps on their way through the app. */
export function standAtHome(root: Root): void {
  if (root.boot.get().phase === "ready") return;
  openScreen(root, "home");
  root.boot.set({ phase: "ready" });
}
