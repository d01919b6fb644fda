/*
 * Lays out what surrounds the screens: a scrolling surface with header, notices and the current
 * screen in it, then the tab bar, and the overlays once the first paint is done. The surface
 * element is kept on root.page, where the scroll memory and the pull gesture look it up. Header
 * and tab bar follow the hooks in chrome.ts, and a press on a tab ends either in openScreen or in
 * the scroll memory's retap.
 */
import { type ReactNode, useCallback, useLayoutEffect } from "react";
import type { TabKey } from "../../core/screen-key";
import { tabOfScreen } from "../../core/util/tabs";
import { classNames } from "../../ui/class-names";
import { SectionHelpTrigger } from "../../ui/help/SectionHelpTrigger";
import { AfterPaint } from "../../ui/lazy/AfterPaint";
import { BottomNav } from "../../ui/nav/BottomNav";
import { ScrollEdge } from "../../ui/scroll/ScrollEdge";
import { scrollFocusedIntoView } from "../../ui/scroll/scroll-focused-into-view";
import { guardSecondPress } from "../../ui/sheet/second-press";
import { latestUnreadTicket } from "../../ui/state/support/support-tickets";
import { fetchTabAhead } from "../effects/ahead";
import { handleBack, useHeaderShowsBack } from "../navigation/back";
import { HostBack } from "../navigation/HostBack";
import { openScreen } from "../navigation/open-screen";
import { useOpenRequests } from "../navigation/use-open-requests";
import { useResumePlace } from "../navigation/use-resume-place";
import { Overlays } from "../overlays/Overlays";
import { useField } from "../root/fields";
import { type Root, useRoot } from "../root/root";
import { AppHeader } from "./AppHeader";
import { useShowsHeader, useShowsTabs } from "./chrome";
import { FrameNotices } from "./FrameNotices";
import { useHeaderHelp } from "./header-help";
import { PullToRefresh } from "./PullToRefresh";
import { createScrollMemory } from "./scroll-memory";
import "./AppFrame.css";

/** What stays while the screens in it change: header, tab bar, and all that lies over them. */
export function AppFrame({ children }: { children: ReactNode }) {
  const root = useRoot();
  const motion = useField(root.screen, "motion");
  // One answer serves both the class on the surface and the bar itself, so the two can't disagree.
  const hasTabs = useShowsTabs();
  useScrollMemory();
  useOpenRequests();
  useResumePlace();

  // React's focus events bubble, so the one handler on main hears of every field in the screens
  // below it.
  return (
    <div className={`app-shell sv-nav sv-nav--${motion}`} ref={useKept("shell")}>
      <main
        className={classNames("app-surface", hasTabs && "with-bottom-nav")}
        ref={useKept("surface")}
        onFocus={({ currentTarget, target }) => scrollFocusedIntoView(currentTarget, target)}
      >
        <div className="native-status-veil" aria-hidden="true" />
        <TopEdge />
        <PullToRefresh />
        <Header />
        <FrameNotices />
        {children}
      </main>
      {hasTabs && <Tabs />}
      <HostBack />
      <AfterPaint>
        <Overlays />
      </AfterPaint>
    </div>
  );
}

/** For what moves and scrolls the page without drawing it. */
function useKept(name: "shell" | "surface") {
  const { page } = useRoot();
  // The callback must stay the same between renders. React would otherwise call the old one with
  // null and the new one with the element each time, and root.page would lose the element for a
  // moment.
  return useCallback(
    (element: HTMLElement | null) => {
      page[name] = element;
    },
    [page, name],
  );
}

function TopEdge() {
  const { scroll_edge_v1: isOn } = useField(useRoot().data, "flags");
  return <ScrollEdge on={isOn} />;
}

function Header() {
  const root = useRoot();
  const isShown = useShowsHeader();
  const canGoBack = useHeaderShowsBack();
  const section = useHeaderHelp();
  const token = useField(root.boot, "session")?.accessToken;
  const { intro_story_once_v1: introOnce } = useField(root.data, "flags");
  // This return has to stay below the hooks, since React needs them called in the same order on
  // every render.
  if (!isShown) return null;

  // Without a section or a token this is null or undefined, and AppHeader puts its spacer there
  // instead.
  const help = section && token && (
    <SectionHelpTrigger accessToken={token} sectionKey={section} introOnce={introOnce} />
  );
  return (
    <>
      <AppHeader canGoBack={canGoBack} help={help} onBack={() => handleBack(root)} />
      <div className="app-header-spacer" aria-hidden="true" />
    </>
  );
}

function Tabs() {
  const root = useRoot();
  const screen = useField(root.screen, "screen");
  // A list that isn't there yet is handed on as an empty one.
  const tickets = useField(root.recent, "supportTickets");
  return (
    <BottomNav
      active={tabOfScreen(screen)}
      profileDot={latestUnreadTicket(tickets ?? []) !== undefined}
      onSelect={(tab) => selectTab(root, tab)}
      onPrefetch={(tab) => fetchTabAhead(root, tab)}
    />
  );
}

/** A press on the tab that is open goes to its top; from a trainer, it goes back to practice. */
function selectTab(root: Root, tab: TabKey): void {
  // A screen already on its way counts before the one still in the field, so a quick second press
  // is judged by where the app is heading.
  const screen = root.page.nextScreen ?? root.screen.get().screen;
  // Practice counts as open only on its hub. On the trainer tabOfScreen also gives "practice_hub",
  // but the screen isn't the tab, so the press opens the hub. For the other tabs, being on one of
  // their screens is enough.
  const isOpen = tab === tabOfScreen(screen) && (tab !== "practice_hub" || screen === tab);
  if (isOpen) root.page.scroll?.retap();
  else openScreen(root, tab);
}

function useScrollMemory() {
  const root = useRoot();
  const screen = useField(root.screen, "screen");
  const accountId = useField(root.boot, "session")?.profile.id ?? null;

  // This effect must stand above the next one. Effects of a component run in order, so the memory
  // exists by the time the first screen is committed; the other way round, that commit would be
  // lost.
  useLayoutEffect(() => {
    const { surface } = root.page;
    if (!surface) return undefined;
    const scroll = createScrollMemory(surface);
    root.page.scroll = scroll;
    return () => {
      scroll.dispose();
      root.page.scroll = null;
    };
  }, [root]);

  // A layout effect, so the place is set before the browser paints the new screen. The account is
  // passed along because a change of account makes the memory forget all places, even when the
  // screen stays the same.
  useLayoutEffect(() => {
    root.page.scroll?.commit(screen, accountId);
    guardSecondPress();
  }, [root, screen, accountId]);
}
