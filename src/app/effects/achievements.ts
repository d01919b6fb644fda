/*
 * Polls the server for achievement events while an onboarded member is signed in, and hands unseen
 * ones to the root to celebrate. The hook starts a watcher for each token and stops it when the
 * token, the onboarding state or the refresh nonce changes. The timer, a return to the app and a
 * saved practice all lead to the same look, which lets one request run at a time.
 */
import { useEffect } from "react";
import {
  type AchievementEvent,
  ackAchievementEvent,
  listAchievementEvents,
} from "../../api/account/profile";
import { onPracticeSaved } from "../../core/api/cache";
import { onReturn } from "../../core/util/on-return";
import { isAwardSeen, isRewardEventSeen } from "../../ui/state/practice/rewards";
import { useField } from "../root/fields";
import { type Root, useRoot } from "../root/root";
import { useMemberToken } from "./use-member-token";

export function useAchievements(): void {
  const root = useRoot();
  const token = useMemberToken();
  const isOnboarded = useField(root.person, "isOnboarded");
  const refreshNonce = useField(root.data, "refreshNonce");

  // biome-ignore lint/correctness/useExhaustiveDependencies: a refresh looks at once
  useEffect(
    () => (token && isOnboarded ? watchAchievements(root, token) : undefined),
    [root, token, isOnboarded, refreshNonce],
  );
}

const EVERY_MS = 30_000;

/** Looks for new awards now and then, after each practice, and when somebody comes back. */
export function watchAchievements(root: Root, token: string): () => void {
  let isOver = false;
  let isAsking = false;
  let isAskedAgain = false;

  async function look() {
    if (isOver || document.hidden) return;
    if (isAsking) {
      // Calls during a request fold into one repeat: three of them still lead to a single further
      // look. Without it, an award earned after the server had answered would wait for the next
      // timer tick.
      isAskedAgain = true;
      return;
    }
    isAsking = true;
    isAskedAgain = false;
    const events = await listAchievementEvents(token).catch(() => []);
    isAsking = false;
    // The watcher may have been stopped during the request, and its events would then belong to an
    // earlier token.
    if (isOver) return;
    for (const event of events) tellOf(event);
    if (isAskedAgain) void look();
  }

  function tellOf({ id, code, title }: AchievementEvent) {
    const accountId = root.boot.get().session?.profile.id;
    if (isRewardEventSeen(accountId, id) || isAwardSeen(accountId, code)) {
      // A failed acknowledgement is dropped, as a later look can try again if the event is still
      // listed.
      ackAchievementEvent(token, id).catch(() => {});
      return;
    }
    root.upkeep.celebrate({
      eventId: id,
      headline: "Новое достижение",
      achievementsUnlocked: [{ code, title, xpAwarded: 0 }],
      xpGained: 0,
      totalXp: 0,
      rankKey: "",
      previousRankKey: "",
    });
  }

  void look();
  const timer = setInterval(look, EVERY_MS);
  const stops = [onReturn(look), onPracticeSaved(look)];
  return () => {
    isOver = true;
    clearInterval(timer);
    for (const stop of stops) stop();
  };
}
