/*
 * Keeps the content of home in one state object, filled first from what is cached and then by a
 * separate request for each part. Each answer is merged in by itself, so a slow or failed part
 * doesn't hold up the others. A new token or nonce loads again, and answers to the earlier round
 * are dropped. For guests nothing is loaded, and a view that counts as ready is laid over the
 * state.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { getProfileStats } from "../../api/account/profile";
import {
  getHomeLayout,
  getStories,
  getWordOfDayToday,
  type HomeLayoutBlock,
  peekHomeLayout,
  peekPersistedHomeLayout,
  peekStories,
  type Story,
  type WordOfDay,
} from "../../api/home/home";
import { listCourses, peekCourses } from "../../api/learn/courses";
import { getQuotas, type UsageCounters } from "../../api/trainers/usage";
import { settleInSession } from "../../core/session/hold-session";
import { type CohortRange, cohortRangesOf } from "../calendar/cohorts";

/** What home loads by itself. Each part comes when it comes, and a failed one leaves what there was. */
export interface HomeContent {
  goalPercent: number;
  stories: Story[];
  storiesReady: boolean;
  layout: HomeLayoutBlock[];
  layoutReady: boolean;
  word: WordOfDay | null;
  wordReady: boolean;
  cohortRanges: CohortRange[];
  quotas: UsageCounters | null;
  quotasReady: boolean;
}

interface ContentOptions {
  token: string;
  refreshNonce: number;
  /** Guests have none of it. */
  isGuest: boolean;
  /** Counters that came with the start. */
  initialQuotas: UsageCounters | null;
}

const RAIL = { rail: true } as const;

function contentAtHand(token: string): HomeContent {
  const stories = peekStories(token, RAIL);
  // The first peek goes before the persisted copy; with neither, the layout starts empty and not
  // ready.
  const layout = peekHomeLayout(token) ?? peekPersistedHomeLayout(token);
  return {
    goalPercent: 0,
    stories: stories ?? [],
    storiesReady: stories !== undefined,
    layout: layout ?? [],
    layoutReady: layout !== undefined,
    word: null,
    wordReady: false,
    cohortRanges: cohortRangesOf(peekCourses(token) ?? []),
    quotas: null,
    quotasReady: false,
  };
}

const FOR_GUESTS: Partial<HomeContent> = {
  stories: [],
  storiesReady: true,
  layoutReady: true,
  wordReady: true,
  quotasReady: true,
};

export function useHomeContent({ token, refreshNonce, isGuest, initialQuotas }: ContentOptions) {
  const [content, setContent] = useState(() => contentAtHand(token));
  const hasQuotas = initialQuotas !== null;

  // Merges into the latest state: the answers come in any order, and a spread of the rendered
  // `content` would undo those that came in between.
  const put = (part: Partial<HomeContent>) => setContent((known) => ({ ...known, ...part }));
  const load = useEffectEvent((isOver: () => boolean) => {
    async function take<T>(
      ask: (token: string) => Promise<T>,
      read: (answer: T) => Partial<HomeContent>,
      otherwise: Partial<HomeContent> = {},
    ) {
      const end = await settleInSession(token, () => ask(token));
      // Without an `end`, or once the round is over, nothing changes. A failure puts `otherwise`,
      // which, where given, raises just the ready flag: the screen stops waiting and the older
      // data stay.
      if (end && !isOver()) put(end.stage === "ready" ? read(end.data) : otherwise);
    }
    void take(getHomeLayout, (layout) => ({ layout, layoutReady: true }), { layoutReady: true });
    if (!hasQuotas) {
      void take(getQuotas, (quotas) => ({ quotas, quotasReady: true }), {
        quotasReady: true,
      });
    }
    void take(
      (own) => getStories(own, RAIL),
      (stories) => ({ stories, storiesReady: true }),
      { storiesReady: true },
    );
    void take(getWordOfDayToday, (word) => ({ word, wordReady: true }), { wordReady: true });
    void take(listCourses, (courses) => ({ cohortRanges: cohortRangesOf(courses) }));
    void take(getProfileStats, ({ goalPercent }) => ({ goalPercent }));
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: a refresh loads everything anew
  useEffect(() => {
    if (isGuest) return undefined;
    let isOver = false;
    load(() => isOver);
    // Ends this round before the next one begins, so a late answer can't overwrite newer content.
    return () => {
      isOver = true;
    };
  }, [token, refreshNonce, isGuest]);

  const shown = isGuest ? { ...content, ...FOR_GUESTS } : content;
  // Counters that came with the start outrank loaded ones; while they are there, `load` doesn't
  // ask for quotas either.
  return {
    ...shown,
    quotas: initialQuotas ?? shown.quotas,
    quotasReady: hasQuotas || shown.quotasReady,
    /** The way to a new goal begins at its beginning; the server may already see further. */
    async beginNewGoal() {
      // Zero is shown at once, and it stays if the request fails.
      put({ goalPercent: 0 });
      const end = await settleInSession(token, () => getProfileStats(token));
      if (end?.stage === "ready") put({ goalPercent: end.data.goalPercent });
    },
  };
}
