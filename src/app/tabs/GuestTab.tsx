/*
 * Gives guests a title and an invitation in place of tabs that are closed to them.
 */
import type { TabKey } from "../../core/screen-key";
import { GuestAsk } from "../../shell/native/GuestAsk";
import { TabPane } from "./TabPane";
import "./GuestTab.css";

/** Tabs of which a guest can see nothing. */
const CLOSED_TABS = {
  courses: { title: "Курсы", art: "courses" },
  knowledge: { title: "Материалы", art: "favorites" },
} as const;
type ClosedTab = keyof typeof CLOSED_TABS;

/**
 * The list above is the single source: a key added there closes that tab and, through the type
 * guard, becomes acceptable to GuestTab.
 */
export const isClosedToGuests = (tab: TabKey): tab is ClosedTab => tab in CLOSED_TABS;

export function GuestTab({ tab }: { tab: ClosedTab }) {
  const { title, art } = CLOSED_TABS[tab];
  return (
    <TabPane tab={tab}>
      <section className="sv-column-wide sv-guest-tab">
        <h1 className="sv-hero">{title}</h1>
        <GuestAsk art={art} />
      </section>
    </TabPane>
  );
}
