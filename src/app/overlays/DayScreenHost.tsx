/*
 * Connects the day flow to the root. While the flag is on and there is a token,
 * watchForCountedDays reports screens and seen results to the flow, which answers by filling
 * root.sheets.countedDay. That field alone decides whether a signed-in person sees the day screen,
 * and closeDayScreen empties it, publishes the new progress and may lead on to another screen.
 */
import { useEffect } from "react";
import { getPracticeProgress } from "../../api/practice/practice";
import {
  publishProgressSnapshot,
  readProgressSnapshot,
} from "../../ui/state/practice/progress-snapshots";
import { readSettledDay, writeSettledDay } from "../../ui/state/practice/settled-day";
import { subscribeResultSeen } from "../../ui/state/trainers/result-seen";
import { openScreen } from "../navigation/open-screen";
import { useField } from "../root/fields";
import { type Root, tokenOf, useRoot } from "../root/root";
import { DayScreen, loadDayScreenFlow } from "../screens/lazy-screens";

/** Celebrates the day as soon as somebody comes back from the practice that made it count. */
export function DayScreenHost() {
  const root = useRoot();
  const token = useField(root.boot, "session")?.accessToken;
  const { day_screen_v11: isOn, moment_day_counted_v1: hasMoment } = useField(root.data, "flags");
  const day = useField(root.sheets, "countedDay");
  // A boolean and not the token, so a renewed token doesn't restart the watch. The flow's
  // callbacks read the current token when they are called.
  const isActive = isOn && token !== undefined;

  useEffect(() => (isActive ? watchForCountedDays(root) : undefined), [root, isActive]);

  if (!day || !token) return null;
  const { model, after } = day;
  return (
    <DayScreen
      model={model}
      token={token}
      momentFrom={hasMoment ? { firstWeek: after.firstWeek, todayKey: model.dayKey } : null}
      onHome={() => closeDayScreen(root, "home")}
      onMore={() => closeDayScreen(root, "practice_hub")}
      onClose={() => closeDayScreen(root)}
    />
  );
}

/** Without a target the person stays where they are. */
export function closeDayScreen(root: Root, target?: "home" | "practice_hub"): void {
  const { countedDay } = root.sheets.get();
  // A second close finds no day, so it neither publishes nor navigates again.
  if (!countedDay) return;
  root.sheets.set({ countedDay: null });
  const token = tokenOf(root);
  // Other screens show the new day at once, before they have asked for it.
  if (token) publishProgressSnapshot(token, countedDay.after);
  if (target) openScreen(root, target);
}

function watchForCountedDays(root: Root): () => void {
  const stops: (() => void)[] = [];
  let hasEnded = false;

  function start({ createDayScreenFlow }: Awaited<ReturnType<typeof loadDayScreenFlow>>) {
    // The host may be gone before the flow has loaded. Subscribing then would leave listeners that
    // no cleanup stops.
    if (hasEnded) return;
    const flow = createDayScreenFlow({
      now: () => new Date(),
      recall: () => readProgressSnapshot(tokenOf(root) ?? ""),
      fetchFresh: () => getPracticeProgress(tokenOf(root) ?? "", { force: true }),
      settledDay: readSettledDay,
      settle: writeSettledDay,
      open: (model, after) => root.sheets.set({ countedDay: { model, after } }),
      onVisit: () => void DayScreen.preload(),
    });
    let { screen } = root.screen.get();
    flow.screen(screen);
    stops.push(
      root.screen.subscribe(() => {
        // The store also tells of other changes, such as speechStage. The flow hears only of a new
        // screen.
        if (root.screen.get().screen === screen) return;
        screen = root.screen.get().screen;
        flow.screen(screen);
      }),
      subscribeResultSeen(() => flow.result()),
    );
  }

  // If the flow can't be loaded, nothing is watched and the app goes on without the celebration.
  loadDayScreenFlow().then(start, () => {});
  return () => {
    hasEnded = true;
    for (const stop of stops) stop();
    // A day opened under this watch must not stay for the next session.
    root.sheets.set({ countedDay: null });
  };
}
