import { Component, type ReactNode, useDeferredValue } from "react";
import { NewsSource, useNewsInTurn } from "../../core/news";
import type { TabKey } from "../../core/screen-key";
import { openBugReport } from "../overlays/support-sheets";
import { useField, useFields } from "../root/fields";
import { useRoot } from "../root/root";
import { ScreenBoundary } from "../screens/ScreenBoundary";
import "./TabPane.css";

export const useIsOpen = (tab: TabKey) => useField(useRoot().screen, "screen") === tab;

/** A tab that was seen keeps its place in the page, and stays as it was left until it is open again. */
export function TabPane({ tab, children }: { tab: TabKey; children: ReactNode }) {
  const root = useRoot();
  const screen = useField(root.screen, "screen");
  const settledScreen = useDeferredValue(screen);
  const isOpen = screen === tab;
  const news = useNewsInTurn(isOpen);
  return (
    <div
      className="sv-tab-pane"
      data-tab={tab}
      hidden={!isOpen}
      aria-hidden={isOpen ? undefined : true}
    >
      <TabPaneGate live={isOpen} settled={settledScreen === screen} wish={useFields(root.opening)}>
        <ScreenBoundary screen={tab} onReport={() => openBugReport(root, tab)}>
          <NewsSource value={news}>{children}</NewsSource>
        </ScreenBoundary>
      </TabPaneGate>
    </div>
  );
}

interface TabPaneGateProps {
  live: boolean;
  /** The change of the screen has been drawn, and there is time for more. */
  settled: boolean;
  /** What the screen was asked to open on. */
  wish: object;
  children: ReactNode;
}

/**
 * A tab that comes back is shown as it was left and drawn anew right after that, unless it was asked for
 * something else. One that is left hears of it once, so that it stops its work. After that nothing
 * reaches it.
 */
class TabPaneGate extends Component<TabPaneGateProps> {
  private drawn = this.props;

  override shouldComponentUpdate({ live, settled, wish }: TabPaneGateProps) {
    if (live) return settled || this.drawn.live || wish !== this.drawn.wish;
    return settled && this.drawn.live;
  }

  override componentDidUpdate() {
    this.drawn = this.props;
  }

  override render() {
    return this.props.children;
  }
}
