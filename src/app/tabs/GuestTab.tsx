import type { TabKey } from "../../core/screen-key";
import { currentGuestSignIn } from "../../shell/guest/guest-sign-in";
import { GUEST_ASK_COPY } from "../../shell/native/sign-in-copy";
import { EmptyState } from "../../ui/kit/EmptyState";
import { TabPane } from "./TabPane";
import "./GuestTab.css";

/** What the server gives to accounts only: a guest would read there that it couldn't be loaded. */
const CLOSED_TABS = {
  courses: { title: "Курсы", art: "courses" },
  knowledge: { title: "Материалы", art: "favorites" },
} as const;
type ClosedTab = keyof typeof CLOSED_TABS;

export const isClosedToGuests = (tab: TabKey): tab is ClosedTab => tab in CLOSED_TABS;

export function GuestTab({ tab }: { tab: ClosedTab }) {
  const { title, art } = CLOSED_TABS[tab];
  const askSignIn = () => currentGuestSignIn()?.askSignIn();
  return (
    <TabPane tab={tab}>
      <section className="sv-column-wide sv-guest-tab">
        <h1 className="sv-hero">{title}</h1>
        <EmptyState
          art={art}
          title={GUEST_ASK_COPY.title}
          action={{ label: "Войти", size: "lg", onClick: askSignIn }}
        />
      </section>
    </TabPane>
  );
}
