/*
 * Decides which tabs stand in the page and gives each the access token. A tab that was visited
 * stays mounted beside the open one, and its own pane does the hiding, so its state survives a
 * change of tab.
 */
import type { ComponentType } from "react";
import type { TabKey } from "../../core/screen-key";
import { useGuestMode } from "../../core/session/use-guest-mode";
import { useField } from "../root/fields";
import { useRoot } from "../root/root";
import { CoursesTab } from "./CoursesTab";
import { GuestTab, isClosedToGuests } from "./GuestTab";
import { HomeTab } from "./HomeTab";
import { KnowledgeTab } from "./KnowledgeTab";
import { PracticeTab } from "./PracticeTab";
import { ProfileTab } from "./ProfileTab";

const TABS: Record<TabKey, ComponentType<{ token: string }>> = {
  home: HomeTab,
  knowledge: KnowledgeTab,
  courses: CoursesTab,
  practice_hub: PracticeTab,
  profile: ProfileTab,
};

/** The open tab, and those that were open before. */
export function TabPanes() {
  const root = useRoot();
  const token = useField(root.boot, "session")?.accessToken;
  const screen = useField(root.screen, "screen");
  const visited = useField(root.screen, "visitedTabs");
  const isGuest = useGuestMode();
  if (!token) return null;
  // The order is that of TABS, not of the visits, so siblings keep their places when another tab
  // joins.
  return (Object.keys(TABS) as TabKey[])
    .filter((tab) => tab === screen || visited.includes(tab))
    .map((tab) => {
      // The keys differ, "profile-guest" against "profile", so nothing carries over when guest
      // mode ends.
      if (isGuest && isClosedToGuests(tab)) return <GuestTab key={`${tab}-guest`} tab={tab} />;
      const Tab = TABS[tab];
      return <Tab key={tab} token={token} />;
    });
}
