/*
 * Loads recent coach sessions, trainer rounds and the mentor's limits for a member and puts them
 * into the shared recent state. It waits until the first data has settled, then loads again when a
 * practice step is completed, news arrives or a refresh is asked for. Each part may fail alone,
 * and a failed part leaves its former value in place.
 */
import { useEffect } from "react";
import { getProfileStats } from "../../api/account/profile";
import { getCoachLimits, listCoachSessions } from "../../api/coach/coach";
import { asRecord, numberValue } from "../../api/readers";
import { getTrainerRounds } from "../../api/trainers/rounds";
import { useNewsInTurn } from "../../core/news";
import { useStore } from "../../core/store";
import { useMyPracticeAccess } from "../../ui/switches/my-practice-access";
import { useField, useFields } from "../root/fields";
import type { RecentState } from "../root/recent-state";
import { useRoot } from "../root/root";
import { useMemberToken } from "./use-member-token";

/** What was practised lately, and what is left for today. */
export function useRecentPractice(): void {
  const root = useRoot();
  const token = useMemberToken();
  const { isDataSettled, isFinished } = useFields(root.boot);
  // The first screen's own data goes first.
  const isStarted = isDataSettled || isFinished;
  // Only a trigger: when the number of completed steps changes, the effect below runs again.
  const practicedSteps = useField(root.data, "todayPractice")?.progress.completed;
  const refreshNonce = useField(root.data, "refreshNonce");
  const hasOwnPractice = useMyPracticeAccess(token);

  const screen = useField(root.screen, "screen");
  const isShown = screen === "home" || screen === "practice_hub";
  const news = useStore(useNewsInTurn(isShown));

  // biome-ignore lint/correctness/useExhaustiveDependencies: news or a refresh bring new ones
  useEffect(() => {
    if (!token || !isStarted) return undefined;
    // Set once a newer run or an unmount has replaced this one, so a late answer, perhaps for a
    // former account, can't overwrite newer state.
    let isOver = false;
    void loadRecentPractice(token).then((recent) => {
      // isKnown says that the asking has ended. It is set even if every request failed and the
      // parts came back empty.
      if (!isOver) root.recent.set({ ...recent, isKnown: true });
    });
    return () => {
      isOver = true;
    };
  }, [root, token, isStarted, practicedSteps, news, refreshNonce]);

  useEffect(() => root.recent.set({ hasOwnPractice }), [root, hasOwnPractice]);
}

const COUNT = 20;

/** Without what didn't load: the last known then stays. */
async function loadRecentPractice(token: string): Promise<Partial<RecentState>> {
  // The profile will ask for them.
  getProfileStats(token).catch(() => {});
  const parts = await Promise.all([
    listCoachSessions(token, { limit: COUNT }).then(
      ({ items }) => ({ coachSessions: items }),
      none,
    ),
    getTrainerRounds(token, COUNT, { strict: true }).then((rounds) => ({ rounds }), none),
    getCoachLimits(token).then(readMentorLimits, none),
  ]);
  // The parts have different keys, so merging them loses nothing, and an empty part adds no key.
  return Object.assign({}, ...parts);
}

const none = () => ({});

/**
 * Without a mentor nothing is returned and the last known limits stay. With one, a missing number
 * becomes null and replaces the old: { mentor: { minutesRemaining: 12 } } gives 12 minutes and
 * null dialogs. A 0 stays 0.
 */
function readMentorLimits(limits: unknown): Partial<RecentState> {
  const { mentor } = asRecord(limits);
  if (!mentor) return {};
  const { minutesRemaining, freeDialogsRemaining } = asRecord(mentor);
  return {
    mentorMinutes: numberValue(minutesRemaining) ?? null,
    mentorFreeDialogs: numberValue(freeDialogsRemaining) ?? null,
  };
}

/** Those of the impromptu trainer, for home's count. */
export const countQuickRounds = (rounds: RecentState["rounds"]) =>
  rounds.filter(({ mode }) => mode === "cuff" || mode === "research").length;
