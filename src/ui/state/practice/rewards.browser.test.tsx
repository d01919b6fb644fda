/*
 * Runs the reward queue hook in a browser with small substitute rules, and checks the helpers that
 * name and select rituals. A pushed ritual goes through the rules into the pending list, an empty
 * push acknowledges the first one, and its keys go to localStorage under the account. The rules
 * are plugged in once and stay for the whole module, so the tests depend on their order.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { slowAnswer } from "../../../core/util/testing";
import {
  isRewardEventSeen,
  type ProgressRitual,
  type ProgressRitualQueue,
  plugInRitualRules,
  progressRitualKeys,
  shouldShowProgressRitual,
  useRewardQueue,
} from "./rewards";

const ritual = (changes: Partial<ProgressRitual> = {}): ProgressRitual => ({
  xpGained: 10,
  totalXp: 110,
  rankKey: "novice",
  previousRankKey: "novice",
  achievementsUnlocked: [],
  ...changes,
});
const award = { code: "streak_7", title: "Неделя", xpAwarded: 50 };

const append = (queue: ProgressRitualQueue, next: ProgressRitual) => ({
  ...queue,
  pending: [...queue.pending, next],
});
/**
 * Both single versions append. The list version reverses first, so a result in reverse order
 * proves that the hook took the newer way.
 */
const rules = {
  enqueueProgressRitual: append,
  enqueueProgressRitualV2: append,
  enqueueProgressRitualsV2: (queue: ProgressRitualQueue, rituals: ProgressRitual[]) =>
    [...rituals].reverse().reduce(append, queue),
};
const rulesAnswer = slowAnswer<typeof rules>();

// A new queue reads its seen keys from storage, and several tests share the account "anna".
beforeEach(() => localStorage.clear());

const openQueue = (accountId = "anna", ritualsV2 = false) =>
  renderHook((props = { accountId, ritualsV2 }) => useRewardQueue(props.accountId, props), {
    initialProps: { accountId, ritualsV2 },
  });

// First in this file: from then on the rules are here.
test("what waits for the rules is not shown to the next account", async () => {
  plugInRitualRules(() => rulesAnswer.answer);
  const { result, rerender, act } = await openQueue("anna");
  // No rules yet: this push waits, bound to Anna's queue. The rerender makes another queue for
  // Boris, and his push waits for the same answer.
  result.current[1](ritual({ headline: "Анне" }));
  await rerender({ accountId: "boris", ritualsV2: false });
  result.current[1](ritual({ headline: "Борису" }));

  await act(() => rulesAnswer.give(rules));
  await vi.waitFor(() => expect(result.current[0]?.headline).toBe("Борису"));
  // One acknowledgement empties Boris's queue. Had Anna's ritual slipped in, it would show now.
  await act(() => result.current[1]());
  expect(result.current[0]).toBeNull();
});

test("celebrations come one after the other, and a seen one is remembered over a reload", async () => {
  const { result, act } = await openQueue();
  await act(() => result.current[1]([ritual({ eventId: "e1" }), ritual({ ritualKey: "day" })]));
  expect(result.current[0]?.eventId).toBe("e1");
  // Being on the screen is not enough: the key is written only when the ritual is acknowledged.
  expect(isRewardEventSeen("anna", "e1")).toBe(false);

  await act(() => result.current[1]());
  expect(result.current[0]?.ritualKey).toBe("day");
  expect(isRewardEventSeen("anna", "e1")).toBe(true);
  expect(isRewardEventSeen("boris", "e1")).toBe(false);

  // The first call acknowledges "day", the second finds nothing pending and must leave the seen
  // keys as they are.
  await act(() => result.current[1]());
  await act(() => result.current[1]());
  expect(JSON.parse(localStorage.getItem("sanvel.reward-seen.v1:anna") ?? "")).toEqual([
    "event:e1",
    "day",
  ]);
});

test("the newer rules order a list by themselves", async () => {
  const { result, rerender, act } = await openQueue();
  // The account stays the same, so the queue does too; only the flag that the next push reads has
  // changed.
  await rerender({ accountId: "anna", ritualsV2: true });
  await act(() => result.current[1]([ritual({ eventId: "small" }), ritual({ eventId: "big" })]));
  expect(result.current[0]?.eventId).toBe("big");
});

test("a ritual counts as seen with all that it has taken in", () => {
  const ranked = { rankKey: "speaker", achievementsUnlocked: [award] };
  expect(progressRitualKeys(ritual(ranked))).toEqual(["achievement:streak_7", "rank:speaker"]);
  // An event id stands in for the ritual's own award and rank, so "event:e1" comes without them.
  // Names follow, then the absorbed rituals, then those behind, each by the same rule. The award
  // and rank in the list come from the inner ritual, which has no event id.
  expect(
    progressRitualKeys(
      ritual({
        ...ranked,
        eventId: "e1",
        ritualKey: "lesson",
        absorbs: ["practice"],
        absorbed: [ritual({ eventId: "e2" })],
        more: [ritual({ ...ranked, more: [ritual({ ritualKey: "visit" })] })],
      }),
    ),
  ).toEqual([
    "event:e1",
    "lesson",
    "practice",
    "event:e2",
    "achievement:streak_7",
    "rank:speaker",
    "visit",
  ]);
});

test("points alone are no reason for a sheet", () => {
  expect(shouldShowProgressRitual(ritual())).toBe(false);
  expect(shouldShowProgressRitual(ritual(), { allowCompact: true })).toBe(true);
  expect(shouldShowProgressRitual(ritual({ rankKey: "speaker" }))).toBe(true);
  expect(shouldShowProgressRitual(ritual({ achievementsUnlocked: [award] }))).toBe(true);
});
