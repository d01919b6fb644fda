/*
 * Gathers progress, trainer lists, pins, overlays and the weekly story into one model for home.
 * Data comes first; from it follow whether home is still loading, whether the person has practised
 * today and whether they have any history. These shape the today view, on which the week and the
 * extras depend. The overlays need the state of the pins, and the weekly story needs the overlays'
 * setter, so these hooks run in that order.
 */
import { useMemo } from "react";
import { moscowDayKey } from "../core/app-day";
import { useHomeProgress } from "../practice/loading/home-progress";
import { readLastPractice } from "../ui/state/trainers/last-practice";
import { HOME_TRAINER_COPY } from "../ui/trainer-names";
import { readPendingSecondAttempt } from "../voice/second-attempt/pending-second";
import type { HomeModel, HomeModelInput, HomeModelOptions } from "./home-model";
import { todayExtras } from "./model/today-extras";
import { useBlockViews } from "./model/use-block-views";
import { useHiddenTip } from "./model/use-hidden-tip";
import { useOpeners } from "./model/use-openers";
import { useOverlays } from "./model/use-overlays";
import { useProgressWidget } from "./model/use-phone-widgets";
import { usePins } from "./model/use-pins";
import { useTrainers } from "./model/use-trainers";
import { useWeek } from "./model/use-week";
import { useWeeklyStory } from "./model/use-weekly-story";
import { buildTodayView, type TodayView } from "./today/view";
import { practicedOnDay } from "./today/week";
import { useHomeReveal } from "./use-home-reveal";

/** What both layouts of home show and do. Whichever is drawn computes it, once for each render. */
export function useHomeModel(input: HomeModelInput, options: HomeModelOptions = {}): HomeModel {
  const { accessToken: token, tabActive, refreshNonce, flags, handlers, quotas } = input;
  const { guestAsk, todayKey = moscowDayKey() } = options;

  // Loading is switched off for a guest. The first minute needs both its flag and a handler to
  // open it.
  const data = useHomeProgress({
    accessToken: token,
    enabled: !guestAsk,
    firstMinuteAi: flags.firstMinute && handlers.onFirstMinute !== undefined,
    wantsWeakest: true,
    refreshNonce,
  });
  const { progress, weakest, networkFailed: offline, weeklyReport: report } = data;
  useProgressWidget(progress, data.progressSavedAt !== null);

  const lists = useTrainers(input, offline);
  const { trainers, trainersDoneToday } = lists;
  const openers = useOpeners(handlers, guestAsk);

  // Both may have changed while another screen was open.
  // biome-ignore lint/correctness/useExhaustiveDependencies: they are reasons to look again
  const { pending, last } = useMemo(
    () => ({ pending: readPendingSecondAttempt(token), last: readLastPractice(token) }),
    [token, tabActive, refreshNonce],
  );

  // Either source is enough, so practice that the loaded progress doesn't show yet still counts
  // through the input.
  const practicedToday = practicedOnDay(progress, todayKey) || input.practiceDoneToday;
  // One sign is enough. Missing progress counts as zero here, so someone whose progress didn't
  // load can still be known by their session counts.
  const hasHistory =
    input.coachSessionsCount > 0 ||
    input.trainerRoundsCount > 0 ||
    (progress?.streak.longest ?? 0) > 0 ||
    (progress?.minutesThisWeek ?? 0) > 0 ||
    weakest !== null;
  // The lists of past practice come last, and only some advice depends on them.
  const hasLists = useHomeReveal(trainersDoneToday !== undefined);
  // The lists matter after practice today, or for someone with neither progress nor history.
  // Anyone else gets a view without waiting for them.
  const needsLists = practicedToday || (!progress && !hasHistory);
  // useHomeReveal turns true after 1.5 seconds even without the lists, so trainersDoneToday may
  // still be undefined when the view is built.
  const loading =
    !input.homeLayoutReady ||
    !input.quotasReady ||
    !data.progressSettled ||
    !data.firstMinuteSettled ||
    !data.weakestSettled ||
    (needsLists && !hasLists);

  // Offline, the evening option isn't asked. A missing option or a falsy answer becomes null.
  const evening = (!offline && options.evening?.({ progress, practicedToday })) || null;
  const { dismissedTip, hideTip, ...undo } = useHiddenTip(token, tabActive);
  const view = buildTodayView({
    loading,
    offline,
    trainers,
    quotas,
    practicedToday,
    trainersDoneToday,
    firstMinuteEligible: data.firstMinuteEligible,
    hasHistory,
    weakest,
    pending,
    goalChosen: input.goalChosen,
    goalKey: input.goalKey,
    impromptuAi: flags.impromptuAi,
    dismissedTip,
    evening,
  });

  function onTodayAction({ kind, action }: TodayView) {
    // Needs both the stored attempt and a handler for it; if one is missing, the view's own action
    // runs instead.
    if (kind === "continue" && pending && handlers.onContinueSecondAttempt) {
      return handlers.onContinueSecondAttempt(pending);
    }
    switch (action.kind) {
      case "trainer":
        return openers.openTrainer(action.trainer);
      case "first_minute":
        // Without a handler for the first minute, the speech diagnosis opens in its place.
        return (handlers.onFirstMinute ?? handlers.onSpeechDiagnosis)();
      case "practice_hub":
        return handlers.onOpenPracticeHub();
      case "retry":
        return data.retry();
    }
  }

  // A title from the current list wins; the built-in one serves a trainer that isn't in the list.
  const nameOf: HomeModel["nameOf"] = (trainer) =>
    trainers.find(({ id }) => id === trainer)?.title ?? HOME_TRAINER_COPY[trainer].title;

  const week = useWeek(data, {
    token,
    todayKey,
    isNew: view.kind === "new",
    isShown: tabActive && !loading,
  });
  const pins = usePins(token);
  // The pin menu keeps its state in usePins. This entry lets the overlays see that it is open and
  // close it.
  const overlays = useOverlays({
    tabActive,
    others: options.overlays ?? [],
    pin: { key: "pin", open: pins.pinMenu !== null, close: () => pins.setPinMenu(null) },
    onChange: input.onOverlayChange,
  });
  const weekly = useWeeklyStory(report, todayKey, () => overlays.setStoryOpen(true));
  const refs = useBlockViews(tabActive, loading);

  // A later spread replaces an earlier field of the same name, so the order matters when a hook
  // gains a field. progressError is null offline; online, a failed load is "stale" with progress
  // at hand and "failed" without it.
  return {
    props: input,
    guestAsk,
    data,
    offline,
    progressError: data.progressFailed && !offline ? (progress ? "stale" : "failed") : null,
    ...lists,
    nameOf,
    ...openers,
    onTodayAction,
    todayKey,
    pending,
    practicedToday,
    loading,
    evening,
    view,
    ...week,
    extras: todayExtras({
      props: input,
      data,
      view,
      trainers,
      nameOf,
      last,
      dismissedTip,
      hideTip,
    }),
    ...pins,
    dismissedTip,
    ...undo,
    report,
    ...overlays,
    ...weekly,
    showRail: input.railLoading || input.railHighlights.length > 0 || weekly.weeklyItem !== null,
    refs,
  };
}
