import { useEffect, useState } from "react";
import { prefetchProfileInbox } from "../../api/account/inbox";
import { prefetchProfileWave1 } from "../../api/account/profile";
import { aiConsentGate } from "../../core/api/ai-consent-gate";
import { runDeferred } from "../../core/run-deferred";
import type { ScreenKey, TabKey } from "../../core/screen-key";
import { isGuestSession } from "../../core/session/scope";
import { useShowsTabs } from "../frame/chrome";
import { useField } from "../root/fields";
import { type Root, tokenOf, useRoot } from "../root/root";
import {
  CoursesScreen,
  preloadPracticeHub,
  preloadProfile,
  TongueDeckScreen,
} from "../screens/lazy-screens";
import { afterStage } from "./after-stage";
import { refreshSupportTickets } from "./support-tickets";
import { useMemberToken } from "./use-member-token";

/** Many open them next. Until home stands, it needs the phone and the network for itself. */
function fetchLikelyScreens() {
  void CoursesScreen.preload();
  void TongueDeckScreen.preload();
}

const fetchConsentQuestion = () => void aiConsentGate.load().catch(() => {});
const QUIET_MS = 1500;

/** Then come the tabs whose layouts are code of their own. */
const LAYOUTS_MS = 1500;

const WITH_TRAINERS: readonly ScreenKey[] = ["practice_hub", "tongue_deck", "trainer", "speech"];

/** Fetches what comes next while somebody looks at what is there. */
export function useFetchAhead(): void {
  const root = useRoot();
  const token = useMemberToken();
  const isReady = useField(root.boot, "phase") === "ready";
  const screen = useField(root.screen, "screen");
  const showsTabs = useShowsTabs();
  const [hasSeenHome, setSeenHome] = useState(false);
  const isAtHome = isReady && (screen === "home" || screen === "complete");
  if (isAtHome && !hasSeenHome) setSeenHome(true);
  const isSettled = isReady && (hasSeenHome || showsTabs);

  useEffect(() => afterStage(root, () => runDeferred(fetchLikelyScreens)), [root]);

  const { practice_v3: isHubV3, profile_v3: isProfileV3 } = useField(root.data, "flags");
  useEffect(() => {
    const fetchLayouts = () => preloadPracticeHub(isHubV3).then(() => preloadProfile(isProfileV3));
    const timer = setTimeout(() => void fetchLayouts().catch(() => {}), LAYOUTS_MS);
    return () => clearTimeout(timer);
  }, [isHubV3, isProfileV3]);

  useEffect(() => {
    if (!token || !isSettled) return;
    afterStage(root, () => {
      if (tokenOf(root) !== token) return;
      prefetchProfileWave1(token);
      prefetchProfileInbox(token, () => refreshSupportTickets(root));
      withWarmup(({ scheduleSectionWarmup }) => scheduleSectionWarmup(token));
    });
  }, [root, token, isSettled]);

  const hasSession = token !== undefined;
  useEffect(() => {
    if (!hasSession || !isReady) return;
    const isHub = screen === "practice_hub";
    afterStage(root, () =>
      withWarmup(({ prefetchTrainerChunks, prefetchTrainerRounds }) => {
        if (WITH_TRAINERS.includes(screen)) prefetchTrainerChunks();
        if (isHub || screen === "home") prefetchTrainerRounds();
      }),
    );
    // Phone apps ask before the first take, and the line may be gone by then.
    if (root.nativeReady) runDeferred(fetchConsentQuestion, QUIET_MS);
  }, [root, hasSession, isReady, screen]);
}

/** A finger is on its way to the tab. */
export function fetchTabAhead({ boot }: Root, tab: TabKey): void {
  const token = boot.get().session?.accessToken;
  if (!isGuestSession()) withWarmup(({ prefetchTab }) => prefetchTab(token, tab));
}

/** Comes late itself. Without it, screens load what they need when they open. */
const withWarmup = (act: (warmup: typeof import("../screens/section-warmup")) => void) =>
  void import("../screens/section-warmup").then(act, () => {});
