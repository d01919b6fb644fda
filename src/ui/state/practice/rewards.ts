import { useCallback, useEffect, useMemo, useRef } from "react";
import type { RitualOutcome } from "../../../api/practice/rituals";
import { listOf, stringValue } from "../../../api/readers";
import { createLateModule } from "../../../core/late-module";
import { readStoredJson, writeStoredJson } from "../../../core/storage";
import { createStore, useStore } from "../../../core/store";

/** How much room a celebration takes. The last two are big ones. */
export type RitualLevel = "small" | "medium" | "large" | "rare";

/** One celebration of what practice has earned. */
export interface ProgressRitual extends RitualOutcome {
  /** The server's event behind it. */
  eventId?: string;
  /** A name of its own, by which a bigger one can take it in. */
  ritualKey?: string;
  level?: RitualLevel;
  headline?: string;
  /** Names of the smaller ones that it takes in. */
  absorbs?: string[];
  absorbed?: ProgressRitual[];
  /** Those that are shown behind it, one after the other. */
  more?: ProgressRitual[];
  visitAchievementCode?: string;
}

export interface ProgressRitualQueue {
  /** The first one is on the screen. */
  pending: ProgressRitual[];
  /** Keys of what was celebrated, on any day. */
  seen: string[];
}

/** How celebrations make way for each other. The rules belong to practice and come when needed. */
interface RitualRules {
  enqueueProgressRitual: (
    queue: ProgressRitualQueue,
    ritual: ProgressRitual,
  ) => ProgressRitualQueue;
  enqueueProgressRitualV2: RitualRules["enqueueProgressRitual"];
  enqueueProgressRitualsV2: (
    queue: ProgressRitualQueue,
    rituals: ProgressRitual[],
  ) => ProgressRitualQueue;
}

const ritualRules = createLateModule<RitualRules>();
export const plugInRitualRules = ritualRules.plugIn;

const seenKeyOf = (accountId: string | null | undefined) =>
  `sanvel.reward-seen.v1:${accountId || "guest"}`;

const readSeenRewardKeys = (storageKey: string): string[] =>
  readStoredJson(storageKey, (keys) => listOf(keys, stringValue));

export const isRewardEventSeen = (accountId: string | null | undefined, eventId: string): boolean =>
  readSeenRewardKeys(seenKeyOf(accountId)).includes(`event:${eventId}`);

/** An award's own event may come long after the answer that told of it. */
export const isAwardSeen = (accountId: string | null | undefined, code: string): boolean =>
  readSeenRewardKeys(seenKeyOf(accountId)).includes(`achievement:${code}`);

export const hasNewRank = ({ rankKey, previousRankKey }: RitualOutcome) =>
  rankKey !== previousRankKey;

/** What will count as seen once this ritual was shown. */
export function progressRitualKeys(ritual: ProgressRitual): string[] {
  const { eventId, achievementsUnlocked, ritualKey, absorbs = [] } = ritual;
  const earned = achievementsUnlocked.map(({ code }) => `achievement:${code}`);
  if (hasNewRank(ritual)) earned.push(`rank:${ritual.rankKey}`);
  return [
    ...(eventId ? [`event:${eventId}`] : earned),
    ...(ritualKey ? [ritualKey] : []),
    ...absorbs,
    ...[...(ritual.absorbed ?? []), ...(ritual.more ?? [])].flatMap(progressRitualKeys),
  ];
}

/** What the server should hear of once this ritual was shown. */
export function ritualAcks(ritual: ProgressRitual) {
  const withInner = (one: ProgressRitual): ProgressRitual[] => [
    one,
    ...[...(one.more ?? []), ...(one.absorbed ?? [])].flatMap(withInner),
  ];
  const all = withInner(ritual);
  const distinct = (ids: (string | undefined)[]) =>
    [...new Set(ids.filter((id) => id))] as string[];
  return {
    eventIds: distinct(all.map(({ eventId }) => eventId)),
    visitAchievementCodes: distinct(all.map(({ visitAchievementCode }) => visitAchievementCode)),
  };
}

/** Points alone are worth a sheet only where the caller says so. */
export const shouldShowProgressRitual = (
  ritual: RitualOutcome,
  { allowCompact }: { allowCompact?: boolean } = {},
): boolean => hasNewRank(ritual) || ritual.achievementsUnlocked.length > 0 || allowCompact === true;

function createRewardQueue(storageKey: string) {
  const queue = createStore<ProgressRitualQueue>({
    pending: [],
    seen: readSeenRewardKeys(storageKey),
  });

  return {
    ...queue,

    add(rituals: ProgressRitual | ProgressRitual[], rules: RitualRules, isV2: boolean): void {
      const { enqueueProgressRitual, enqueueProgressRitualV2, enqueueProgressRitualsV2 } = rules;
      if (!Array.isArray(rituals)) {
        const enqueue = isV2 ? enqueueProgressRitualV2 : enqueueProgressRitual;
        queue.set(enqueue(queue.get(), rituals));
      } else if (isV2) {
        queue.set(enqueueProgressRitualsV2(queue.get(), rituals));
      } else {
        queue.set(rituals.reduce(enqueueProgressRitual, queue.get()));
      }
    },

    /** What is on the screen was seen, and never comes again. */
    acknowledge(): void {
      const [shown, ...pending] = queue.get().pending;
      const keys = shown ? progressRitualKeys(shown) : [];
      const seen = [...new Set([...queue.get().seen, ...keys])];
      queue.set({ pending, seen });
      writeStoredJson(storageKey, seen);
    },
  };
}

/**
 * The celebrations of an account: the one to show now, and `push`. With rituals it queues them,
 * without any it acknowledges the one that was shown.
 */
export function useRewardQueue(
  accountId: string | null | undefined,
  { ritualsV2 }: { ritualsV2: boolean },
) {
  const storageKey = seenKeyOf(accountId);
  // A push that still waits for the rules ends up in the queue of its own account.
  const queue = useMemo(() => createRewardQueue(storageKey), [storageKey]);
  const isV2 = useRef(ritualsV2);

  useEffect(() => {
    isV2.current = ritualsV2;
  }, [ritualsV2]);

  useEffect(() => void ritualRules.load().catch(() => {}), []);

  const push = useCallback(
    (rituals?: ProgressRitual | ProgressRitual[] | null) => {
      if (!rituals) return queue.acknowledge();
      const add = (rules: RitualRules) => queue.add(rituals, rules, isV2.current);
      const rules = ritualRules.loaded();
      if (rules) return add(rules);
      // Without them the points are earned all the same; only their celebration is missed.
      ritualRules.load().then(add, () => {});
    },
    [queue],
  );

  return [useStore(queue).pending[0] ?? null, push] as const;
}
