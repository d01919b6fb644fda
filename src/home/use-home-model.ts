import { useEffect, useEffectEvent, useMemo } from "react";
import { moscowDayKey } from "../core/app-day";
import { useHomeProgress } from "../practice/home-progress";
import { readLastPractice } from "../ui/state/last-practice";
import { HOME_TRAINER_COPY } from "../ui/trainer-names";
import { readPendingSecondAttempt } from "../voice/pending-second";
import type { HomeModel, HomeModelInput, HomeModelOptions, TodayExtras } from "./home-model";
import { useBlockView } from "./model/use-block-view";
import { useHiddenTip } from "./model/use-hidden-tip";
import { useOpeners } from "./model/use-openers";
import { useOverlays } from "./model/use-overlays";
import { usePins } from "./model/use-pins";
import { useTrainers } from "./model/use-trainers";
import { useWeek } from "./model/use-week";
import { useWeeklyStory } from "./model/use-weekly-story";
import { DISMISS_TIP_COPY, dismissableTipKey } from "./today/hidden-tip";
import { REPEAT_LAST_COPY, shouldOfferRepeatLast } from "./today/repeat-last";
import { buildTodayView, type TodayView } from "./today/view";
import { practicedOnDay } from "./today/week";

const REFINE_GOAL_LABEL = "Уточнить новую цель";

/** What both layouts of home show and do. Whichever is drawn computes it, once for each render. */
export function useHomeModel(input: HomeModelInput, options: HomeModelOptions = {}): HomeModel {
  const { accessToken: token, tabActive, refreshNonce, flags, handlers, quotas } = input;
  const { guestAsk, todayKey = moscowDayKey() } = options;

  const data = useHomeProgress({
    accessToken: token,
    enabled: !guestAsk,
    firstMinuteAi: flags.firstMinute && handlers.onFirstMinute !== undefined,
    wantsWeakest: true,
    refreshNonce,
  });
  const { progress, weakest, networkFailed: offline, weeklyReport: report } = data;
  const { actions, trainers, extraTiles, trainersDoneToday } = useTrainers(input, {
    offline,
    isGuest: guestAsk !== undefined,
  });
  const openers = useOpeners(handlers, guestAsk);

  // Both may have changed while another screen was open.
  // biome-ignore lint/correctness/useExhaustiveDependencies: they are reasons to look again
  const { pending, last } = useMemo(
    () => ({ pending: readPendingSecondAttempt(token), last: readLastPractice(token) }),
    [token, tabActive, refreshNonce],
  );

  const loading =
    !input.homeLayoutReady ||
    !input.quotasReady ||
    !data.progressSettled ||
    !data.firstMinuteSettled ||
    !data.weakestSettled;
  const practicedToday = practicedOnDay(progress, todayKey) || input.practiceDoneToday;
  const evening = (!offline && options.evening?.({ progress, practicedToday })) || null;
  const { dismissedTip, hideTip, ...undo } = useHiddenTip(token);
  const view = buildTodayView({
    loading,
    offline,
    trainers,
    quotas,
    practicedToday,
    trainersDoneToday,
    firstMinuteEligible: data.firstMinuteEligible,
    hasHistory:
      input.coachSessionsCount > 0 ||
      input.trainerRoundsCount > 0 ||
      (progress?.streak.longest ?? 0) > 0 ||
      (progress?.minutesThisWeek ?? 0) > 0 ||
      weakest !== null,
    weakest,
    pending,
    goalChosen: input.goalChosen,
    goalKey: input.goalKey,
    impromptuAi: flags.impromptuAi,
    dismissedTip,
    evening,
  });

  const nameOf: HomeModel["nameOf"] = (trainer) =>
    trainers.find(({ id }) => id === trainer)?.title ?? HOME_TRAINER_COPY[trainer].title;

  function onTodayAction({ kind, action }: TodayView) {
    if (kind === "continue" && pending && handlers.onContinueSecondAttempt) {
      handlers.onContinueSecondAttempt(pending);
    } else if (action.kind === "trainer") openers.openTrainer(action.trainer);
    else if (action.kind === "first_minute")
      (handlers.onFirstMinute ?? handlers.onSpeechDiagnosis)();
    else if (action.kind === "practice_hub") handlers.onOpenPracticeHub();
    else data.retry();
  }

  function todayExtras(): TodayExtras {
    const { onRepeatLast, onRefineGoal } = handlers;
    const enabled = trainers.map(({ id }) => id);
    const hasRepeat = onRepeatLast && shouldOfferRepeatLast(view, last, enabled);
    const tip = dismissableTipKey(view, weakest, dismissedTip);
    return {
      repeatLast: hasRepeat
        ? {
            label: REPEAT_LAST_COPY.label(nameOf(last.trainer)),
            aria: REPEAT_LAST_COPY.aria(nameOf(last.trainer), last.topicTitle),
            onPress: () => onRepeatLast(last),
          }
        : null,
      dismissTip: tip
        ? {
            label: DISMISS_TIP_COPY.label,
            aria: DISMISS_TIP_COPY.action,
            onPress: () => hideTip(tip),
          }
        : null,
      refineGoal:
        input.goalReached && onRefineGoal && view.kind !== "loading"
          ? { label: REFINE_GOAL_LABEL, onPress: onRefineGoal }
          : null,
    };
  }

  const { pinMenu, setPinMenu, ...pins } = usePins(token);
  const overlays = useOverlays({
    tabActive,
    others: options.overlays ?? [],
    pin: { key: "pin", open: pinMenu !== null, close: () => setPinMenu(null) },
    onChange: input.onOverlayChange,
  });

  const closeUndoTip = useEffectEvent(undo.closeUndoTip);
  useEffect(() => {
    if (!tabActive) closeUndoTip();
  }, [tabActive]);

  const weekly = useWeeklyStory(report, todayKey, () => overlays.setStoryOpen(true));

  return {
    props: input,
    guestAsk,
    data,
    offline,
    progressError: data.progressFailed && !offline ? (progress ? "stale" : "failed") : null,
    actions,
    trainers,
    extraTiles,
    nameOf,
    ...openers,
    onTodayAction,
    todayKey,
    pending,
    practicedToday,
    loading,
    evening,
    view,
    ...useWeek(data, {
      token,
      todayKey,
      isNew: view.kind === "new",
      isShown: tabActive && !loading,
    }),
    extras: todayExtras(),
    pinMenu,
    setPinMenu,
    ...pins,
    trainersDoneToday,
    ...undo,
    report,
    ...overlays,
    ...weekly,
    showRail: input.railLoading || input.railHighlights.length > 0 || weekly.weeklyItem !== null,
    refs: {
      today: useBlockView("today", tabActive && !loading),
      trainers: useBlockView("trainers", tabActive),
      stories: useBlockView("stories", tabActive),
      word: useBlockView("word", tabActive),
      offer: useBlockView("offer", tabActive),
      calendar: useBlockView("calendar", tabActive),
      footer: useBlockView("footer", tabActive),
    },
  };
}
