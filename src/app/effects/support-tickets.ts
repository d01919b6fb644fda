/*
 * Keeps the support ticket summaries in `root.recent` current and takes links into support where
 * they lead. Both parts hang on the `support_chat` flag: with it off the summaries are cleared to
 * null and the support screen is left. Refreshes come from landing on home or the profile and from
 * returning to the app, and `ticketsAskedAt` in `root.upkeep` both spaces them out and tells the
 * latest request from earlier ones.
 */
import { useEffect } from "react";
import { onReturn } from "../../core/util/on-return";
import { openSupportRoute } from "../navigation/navigation";
import { openScreen } from "../navigation/open-screen";
import { useField, useFields } from "../root/fields";
import { type Root, tokenOf, useRoot } from "../root/root";
import { loadSupportTickets } from "../screens/lazy-screens";
import { areFlagsFresh } from "./flags";
import { useMemberToken } from "./use-member-token";

const SPACING_MS = 5000;

/** Home and the profile tell of an answer from support. */
export function useSupportTickets(): void {
  const root = useRoot();
  const isOn = useField(root.data, "flags").support_chat;
  const isMember = useMemberToken() !== undefined;
  const isReady = useField(root.boot, "phase") === "ready";
  const screen = useField(root.screen, "screen");
  const toldOn = screen === "home" || screen === "profile" ? screen : null;
  const isActive = isOn && isMember && isReady;

  useEffect(() => {
    if (!isOn) root.recent.set({ supportTickets: null });
  }, [root, isOn]);
  useEffect(() => {
    if (isActive && toldOn) void refreshSupportTickets(root);
  }, [root, isActive, toldOn]);
  useEffect(
    () => (isActive ? onReturn(() => void refreshSupportTickets(root)) : undefined),
    [root, isActive],
  );
}

/** `force`: something has changed, so that the answer of a moment ago doesn't do. */
export async function refreshSupportTickets(root: Root, { force = false } = {}): Promise<void> {
  const token = tokenOf(root);
  const now = performance.now();
  const isRecent = now - root.upkeep.ticketsAskedAt < SPACING_MS;
  if (!token || !root.data.get().flags.support_chat || (isRecent && !force)) return;
  // Set before the first await, so that a second call in the same moment already counts as recent.
  // It stays set after a failure too, and a later forced call overwrites it, which makes
  // `isLatest` false for the request still on its way.
  root.upkeep.ticketsAskedAt = now;
  try {
    const tickets = await (await loadSupportTickets()).refreshSupportTickets(token);
    const isLatest = root.upkeep.ticketsAskedAt === now;
    // The flag may have gone off during the request, and the answer would then bring back what the
    // effect had just cleared.
    if (!isLatest || root.page.isGone || !root.data.get().flags.support_chat) return;
    const summaries = tickets.flatMap(({ summary }) => summary ?? []);
    root.recent.set({ supportTickets: summaries });
  } catch {
    // The tickets of a moment ago are still true.
  }
}

/** A link into support opens as soon as it can. Support that was switched off lets people out. */
export function useSupportLink(): void {
  const root = useRoot();
  const data = useFields(root.data);
  const isOn = data.flags.support_chat;
  const isGone = !isOn && areFlagsFresh(data);
  const isReady = useField(root.boot, "phase") === "ready";
  const hasSession = useField(root.boot, "session") !== null;
  const route = useField(root.opening, "pendingSupportRoute");
  const screen = useField(root.screen, "screen");

  useEffect(() => {
    const isDue = isOn && isReady && hasSession;
    if (!route || !(isGone || isDue)) return;
    // Cleared before opening, so that the next run of the effect finds no route and the link opens
    // once. With the flag off but not yet fresh, the route is kept waiting.
    root.opening.set({ pendingSupportRoute: null });
    if (isDue) openSupportRoute(root, route);
  }, [root, route, isGone, isOn, isReady, hasSession]);

  useEffect(() => {
    if (screen === "support" && !isOn) openScreen(root, root.screen.get().supportOrigin);
  }, [root, screen, isOn]);
}
