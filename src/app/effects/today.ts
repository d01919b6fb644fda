import { useEffect, useRef } from "react";
import { getTodayPractice } from "../../api/practice/daily-practice";
import { getVisitStreak } from "../../api/practice/visit-streak";
import { type BootstrapBundle, getBootstrap } from "../../api/start/bootstrap";
import { applyQuotaCounter, subscribeQuotaPatches } from "../../api/trainers/usage";
import { onNewDay } from "../../core/news";
import { useGuestMode } from "../../core/session/use-guest-mode";
import { onReturn } from "../../core/util/on-return";
import { mergeIdentityProfile } from "../../ui/resume/resume-bundle";
import { useWarmResume } from "../../ui/resume/use-warm-resume";
import { applyTodayPractice, isPracticeBusy } from "../navigation/apply-today-practice";
import { useField } from "../root/fields";
import { type Root, tokenOf, useRoot } from "../root/root";

/** Today's practice and what is left of each trainer, also after a night in the background. */
export function useToday(): void {
  const root = useRoot();
  const isReady = useField(root.boot, "phase") === "ready";
  const hasSession = useField(root.boot, "session") !== null;
  const isOnboarded = useField(root.person, "isOnboarded");

  useOpenedScreens(root);
  useEffect(() => followCounters(root), [root]);
  useEffect(
    () => (hasSession && isOnboarded ? watchNewDay(root) : undefined),
    [root, hasSession, isOnboarded],
  );
  useWarmResume(isReady, root.nativeReady?.identity.accountId, (bundle) =>
    takeBundle(root, bundle),
  );
}

/** A guest who signs in stays on the same screens, which load now what was closed to them. */
function useOpenedScreens(root: Root) {
  const isGuest = useGuestMode();
  const wasGuest = useRef(isGuest);
  useEffect(() => {
    if (wasGuest.current && !isGuest) void refreshScreens(root);
    wasGuest.current = isGuest;
  }, [root, isGuest]);
}

/** A trainer has spent a use, or heard how many are left. */
const followCounters = (root: Root) =>
  subscribeQuotaPatches((usage, key, counter) => {
    const { quotas } = root.data.get();
    const patched = usage ?? (quotas && applyQuotaCounter(quotas, key, counter));
    if (patched) root.data.set({ quotas: patched });
  });

/** After a night yesterday's counters would still close what is open again. */
export function watchNewDay(root: Root): () => void {
  /** Without a connection the day begins with the next return, or with the line. */
  let isOwed = false;

  async function begin() {
    const token = tokenOf(root);
    isOwed = !token;
    if (!token) return;
    const bundle = await getBootstrap(token).catch(() => null);
    if (root.page.isGone) return;
    if (!bundle) {
      isOwed = true;
      return;
    }
    root.data.set({ quotas: bundle.quotas });
    if (bundle.todayPractice) applyTodayPractice(root, bundle.todayPractice);
  }
  const beginIfOwed = () => void (isOwed && begin());

  window.addEventListener("online", beginIfOwed);
  const stops = [onNewDay(begin), onReturn(beginIfOwed)];
  return () => {
    window.removeEventListener("online", beginIfOwed);
    for (const stop of stops) stop();
  };
}

/** The phone's app shows what it knew at its last start, until the server's answer comes. */
function takeBundle(root: Root, { profile, quotas, features, todayPractice }: BootstrapBundle) {
  root.boot.set({
    session: mergeIdentityProfile(root.boot.get().session, profile.identityProfile),
  });
  root.person.set({ firstName: profile.firstName ?? "", photoUrl: profile.photoUrl });
  root.data.set({ quotas, flags: features.flags, config: features.config });
  if (todayPractice) applyTodayPractice(root, todayPractice);
}

/** An answer to a practice that has gone on meanwhile is left aside. */
export async function refreshTodayPractice(root: Root): Promise<void> {
  const token = tokenOf(root);
  if (!token || isPracticeBusy(root)) return;
  const practice = await getTodayPractice(token);
  if (!root.page.isGone) applyTodayPractice(root, practice);
}

/** Pulled down: every screen that is open loads again, and home's own figures with it. */
export async function refreshScreens(root: Root): Promise<void> {
  root.data.set({ refreshNonce: root.data.get().refreshNonce + 1 });
  const { screen } = root.screen.get();
  if (screen !== "home" && screen !== "practice_hub" && screen !== "complete") return;
  await Promise.allSettled([refreshTodayPractice(root), refreshVisitStreak(root)]);
}

async function refreshVisitStreak(root: Root) {
  const token = tokenOf(root);
  const visitStreak = token && (await getVisitStreak(token).catch(() => null));
  if (visitStreak && !root.page.isGone) root.data.set({ visitStreak });
}
