/*
 * Draws the frame around the tabs, and lends its two elements to `root.page` for code that holds
 * only the root. A tap on a tab goes through `openScreen`, and the frame follows `root.screen`.
 */
import type { ReactNode } from "react";
import type { TabKey } from "../core/screen-key";
import { BottomNav } from "../ui/nav/BottomNav";
import { openScreen } from "./open-screen";
import { useFields } from "./root/fields";
import { useRoot } from "./root/root";

/** The ground floor: the surface that scrolls, and the tabs. */
export function AppFrame({ children }: { children: ReactNode }) {
  const root = useRoot();
  const { screen, motion } = useFields(root.screen);
  return (
    <div
      className={`app-shell sv-nav sv-nav--${motion}`}
      ref={(shell) => {
        // React passes null on unmounting, so the root doesn't hold on to a removed element.
        root.page.shell = shell;
      }}
    >
      <main
        className="app-surface with-bottom-nav"
        ref={(surface) => {
          root.page.surface = surface;
        }}
      >
        {children}
      </main>
      <BottomNav
        active={screen as TabKey}
        onSelect={(tab) => openScreen(root, tab)}
        onPrefetch={() => {}}
      />
    </div>
  );
}
