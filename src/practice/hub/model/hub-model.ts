/*
 * Gathers the loads, switches and handlers of the practice tab into one object that a layout can
 * draw without loading anything itself. Sessions and rounds become history rows and a criteria
 * profile. The profile then decides which trainer comes first, and rows and progress together
 * decide whether the user counts as new. That verdict in turn controls whether eligibility for the
 * first minute is asked at all.
 */
import { useCallback, useEffect, useMemo } from "react";
import { moscowDayKey } from "../../../core/app-day";
import { track } from "../../../core/telemetry/queue";
import { tokenSubject } from "../../../core/token-subject";
import { forMembers } from "../../../shell/guest/guest-sign-in";
import { forgetLiveTalkPress, openLiveTalk } from "../../../trainers/live-talk/live-talk-chunk";
import { useSkeletonHold } from "../../../ui/skeleton/skeleton-hold";
import { useStartNowConfig } from "../../../ui/state/trainers/start-now";
import { useLiveSpeechSwitches } from "../../../ui/switches/switches";
import { practiceActions } from "../../../ui/trainer-names";
import { buildCriteriaProfile, weakestCriterionStep } from "../../history/criteria-profile";
import { type HistoryRow, mergePracticeHistory, openHistoryRow } from "../../history/history-rows";
import { useSavedResultOverlay } from "../../history/SavedPracticeResult";
import { trainersDoneToday } from "../../history/trainers-done";
import { useNetworkFailed } from "../../loading/network-state";
import { useIdleMount } from "../../loading/slow-blocks";
import { buildExtraTrainerTiles } from "../../tiles/tile-states";
import type { HubLayoutProps } from "../hub-props";
import { useHubHistory, useHubQuotas, useHubWeekProgress, useMinuteRoute } from "./hub-loads";
import { hasPracticeHistory, isNewHubUser, orderTrainerModes } from "./hub-rules";
import { useTileOpener } from "./use-tile-opener";

export interface HubExtraRow {
  key: "my" | "mentor" | "live_talk";
  label: string;
  meta: string | null;
  open: () => void;
}

export type PracticeHubModel = ReturnType<typeof usePracticeHubModel>;

/** All that both layouts of the practice tab show and do. */
export function usePracticeHubModel(props: HubLayoutProps) {
  const { accessToken: token, onOpenImpromptuResult, onOpenCoachResult, onOpenFirstMinute } = props;
  const offline = useNetworkFailed();
  const quota = useHubQuotas(token, props.initialQuotas ?? null);
  const week = useHubWeekProgress(token);
  const history = useHubHistory(token, props.coachSessions);
  const { config, loading: isConfigLoading } = useStartNowConfig(token);
  const { sessions, rounds } = history;

  // Sessions may still be unknown here; rounds that arrived first are shown without waiting for
  // them.
  const rows = useMemo(() => mergePracticeHistory(sessions ?? [], rounds), [sessions, rounds]);
  const profile = useMemo(() => sessions && buildCriteriaProfile(sessions), [sessions]);
  // The order is worked out twice: first to learn which trainers are on, then with the trainer of
  // the weakest criterion in front. The step is chosen among the enabled ones, so a trainer that
  // is off is not recommended.
  const trainers = useMemo(() => {
    const modes = practiceActions(config);
    const enabledIds = new Set(orderTrainerModes(modes).map(({ id }) => id));
    const nextStep = weakestCriterionStep(profile, enabledIds);
    return { enabledIds, nextStep, ordered: orderTrainerModes(modes, nextStep?.trainer) };
  }, [config, profile]);

  const doneToday = trainersDoneToday({ sessions: sessions ?? [], rounds, quotas: quota.quotas });
  // An extra tile needs its handler as well as its switch, since without a handler a press would
  // do nothing.
  const extraTiles = buildExtraTrainerTiles({
    enabled: {
      retell: Boolean(props.retellEnabled && props.onOpenRetell),
      voice_warmup: Boolean(props.onOpenVoiceWarmup),
      erudition: Boolean(props.eruditionEnabled && props.onOpenErudition),
    },
    quotas: quota.quotas,
    loadState: quota.state,
    offline,
    doneToday,
  });

  const newUser = isNewHubUser({
    // A list that couldn't be loaded anew says what it said.
    historyReady: sessions !== null,
    historyRows: rows.length,
    progress: week.progress,
    progressFailed: week.status === "error",
  });
  // Covers the time before newUser can be decided: the history is on its way and nothing held so
  // far shows any practice. Rows, or progress with a streak, make it false at once, even while
  // sessions load.
  const mayBeNew =
    history.status === "loading" &&
    !sessions &&
    rows.length === 0 &&
    !(week.progress && hasPracticeHistory(week.progress));
  const offersMinute = Boolean(newUser && props.firstMinuteEnabled && onOpenFirstMinute);
  const minuteRoute = useMinuteRoute(token, offersMinute);

  // An error ends the skeleton too, otherwise a failed first load would leave it up for good.
  const [weekSkeleton, onWeekShown, weekReveal] = useSkeletonHold(
    !week.progress && week.status !== "error",
  );
  const [tilesSkeleton, onTilesShown, tilesReveal] = useSkeletonHold(isConfigLoading);

  const { open: onOpenSavedResult, overlay: savedResultOverlay } = useSavedResultOverlay(token);
  // The row list is memoized by its props, so this handler keeps its identity until one of the
  // openers changes.
  const openRow = useCallback(
    (row: HistoryRow) => {
      track("hub_history_open");
      openHistoryRow(row, { onOpenImpromptuResult, onOpenCoachResult, onOpenSavedResult });
    },
    [onOpenImpromptuResult, onOpenCoachResult, onOpenSavedResult],
  );
  const { liveSpeech: hasLiveTalk } = useLiveSpeechSwitches();
  // The function is returned, not called: React runs it as the cleanup when the tab unmounts,
  // which drops a press that is still pending.
  useEffect(() => forgetLiveTalkPress, []);

  // recordMinute takes the first-minute screen only when the route allows it and its handler
  // exists; in other cases it falls back to the usual recording. The account falls back to the end
  // of the token when no subject can be read from it.
  return {
    account: tokenSubject(token) ?? token.slice(-12),
    todayKey: moscowDayKey(),
    offline,
    newUser,
    mayBeNew,
    lowerMounted: useIdleMount(),

    week,
    weekSkeleton,
    weekReveal,
    onWeekShown,

    quota,
    ...trainers,
    extraTiles,
    doneToday,
    tilesSkeleton,
    tilesReveal,
    onTilesShown,
    openTile: useTileOpener(props),
    openTrainer: props.onOpenTrainerMode,
    recordMinute: (minuteRoute === "first_minute" && onOpenFirstMinute) || props.onRecordMinute,

    history,
    profile,
    rows,
    openRow,
    savedResultOverlay,

    extraRows: extraRowsOf(props, hasLiveTalk),

    // The three loads are retried side by side, and each sets its own status to loading. The
    // trainer configuration and the first-minute check are not part of this.
    retryAll() {
      quota.retry();
      week.retry();
      history.retry();
    },
  };
}

/**
 * The order of the pushes is the order on screen. With none of the three conditions met the list
 * is empty.
 */
function extraRowsOf(props: HubLayoutProps, hasLiveTalk: boolean): HubExtraRow[] {
  const rows: HubExtraRow[] = [];
  if (props.practiceAllowed) {
    rows.push({ key: "my", label: "Моя практика", meta: null, open: props.onOpenMyPractice });
  }
  if (props.showAiMentor) {
    const { mentorLabel: meta, onOpenAiMentor: open } = props;
    rows.push({ key: "mentor", label: "AI-наставник", meta, open });
  }
  if (hasLiveTalk) {
    const meta = "Разбор выступления";
    // Wrapped once more by forMembers, so that guests are dealt with before the talk is opened.
    const open = forMembers(() => void openLiveTalk());
    rows.push({ key: "live_talk", label: "Живая речь", meta, open });
  }
  return rows;
}
