import { Component, type ReactNode, useDeferredValue } from "react";
import type { TabKey } from "../../core/screen-key";
import { useField } from "../root/fields";
import { useRoot } from "../root/root";

export const useIsOpen = (tab: TabKey) => useField(useRoot().screen, "screen") === tab;

/** A tab that was seen keeps its place in the page, and stays as it was left until it is open again. */
export function TabPane({ tab, children }: { tab: TabKey; children: ReactNode }) {
  const screen = useField(useRoot().screen, "screen");
  const settledScreen = useDeferredValue(screen);
  const isOpen = screen === tab;
  return (
    <div
      className="sv-tab-pane"
      data-tab={tab}
      hidden={!isOpen}
      aria-hidden={isOpen ? undefined : true}
    >
      <TabPaneGate live={isOpen} caughtUp={settledScreen === screen}>
        {children}
      </TabPaneGate>
    </div>
  );
}

interface TabPaneGateProps {
  live: boolean;
  /** The next screen stands, and there is time for the one that was left. */
  caughtUp: boolean;
  children: ReactNode;
}

/** A tab that is left hears of it once, so that it stops its work. After that nothing reaches it. */
export class TabPaneGate extends Component<TabPaneGateProps> {
  private wasLive = this.props.live;

  override shouldComponentUpdate({ live, caughtUp }: TabPaneGateProps) {
    return live || (caughtUp && this.wasLive);
  }

  override componentDidUpdate() {
    this.wasLive = this.props.live;
  }

  override render() {
    return this.props.children;
  }
}
