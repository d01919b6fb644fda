/*
 * Checks how celebrations are queued: which are dropped as already known, which take others in,
 * which merge, and in what order they end up. Most tests build rituals from one plain base, pass
 * them through the enqueue functions, and compare the pending list that comes back. Where nothing
 * should change they compare with toBe, so the rules must return the very same queue object and
 * not an equal copy. The last test covers what is reported to the server once a merged ritual has
 * been shown.
 */
import { expect, test } from "vitest";
import {
  type ProgressRitual,
  type ProgressRitualQueue,
  progressRitualKeys,
  ritualAcks,
} from "../../ui/state/practice/rewards";
import {
  enqueueProgressRitual,
  enqueueProgressRitualsV2,
  enqueueProgressRitualV2,
  progressRitualLevel,
  ritualSteps,
} from "./progress-ritual-rules";

/**
 * With no changes this has no award, no new rank, no event id and no key, so its level works out
 * as medium.
 */
const ritual = (changes: Partial<ProgressRitual> = {}): ProgressRitual => ({
  xpGained: 10,
  totalXp: 110,
  rankKey: "novice",
  previousRankKey: "novice",
  achievementsUnlocked: [],
  ...changes,
});
const award = (code: string) => ({ code, title: code, xpAwarded: 0 });
const awarded = (...codes: string[]) => ({ achievementsUnlocked: codes.map(award) });
const promoted = (rankKey: string) => ({ rankKey });

const queueOf = (...pending: ProgressRitual[]): ProgressRitualQueue => ({ pending, seen: [] });
const EMPTY = queueOf();
const WAYS = { first: enqueueProgressRitual, newer: enqueueProgressRitualV2 };

test.each(Object.entries(WAYS))("the %s way celebrates what is new, and once", (_, enqueue) => {
  // Nothing is pending here, so whatever the rules recognise must come from the seen list alone.
  const known = { pending: [], seen: ["achievement:streak_3", "rank:speaker", "event:e1"] };
  const later = enqueue(
    known,
    ritual({ ...awarded("streak_3", "streak_7"), ...promoted("speaker") }),
  );
  // Only streak_7 survives, because streak_3 was seen. The known rank is neutralised by setting
  // previousRankKey to the same "speaker", so it no longer counts as a promotion.
  expect(later.pending).toEqual([
    ritual({ ...awarded("streak_7"), rankKey: "speaker", previousRankKey: "speaker" }),
  ]);

  // streak_7 is refused because it is already pending, not because it was seen. Event e1 is
  // refused by its id even with a new award, e2 brings no news, and the plain ritual is taken only
  // while the queue is empty.
  const old: Partial<ProgressRitual>[] = [
    awarded("streak_3"),
    awarded("streak_7"),
    promoted("speaker"),
    { eventId: "e1", ...awarded("lesson_10") },
    { eventId: "e2" },
    {},
  ];
  for (const changes of old) expect(enqueue(later, ritual(changes))).toBe(later);

  // An event of its own says that it was earned again.
  expect(enqueue(known, ritual({ eventId: "e2", ...awarded("streak_3") })).pending).toHaveLength(1);
  expect(enqueue(known, ritual()).pending).toHaveLength(1);
});

// The older way wants an award or a rank from any ritual with keys, so it refuses this one. In the
// newer queue a repeated "day" is refused by its key, even though it brings streak_3.
test("the newer queue takes a ritual that has only a key, and each key once", () => {
  const named = ritual({ ritualKey: "day" });
  expect(enqueueProgressRitual(EMPTY, named)).toBe(EMPTY);
  const queue = enqueueProgressRitualV2(EMPTY, named);
  expect(queue.pending).toEqual([named]);
  expect(enqueueProgressRitualV2(queue, ritual({ ritualKey: "day", ...awarded("streak_3") }))).toBe(
    queue,
  );
});

test("a ritual absorbs the smaller ones that it lists, and those without a key", () => {
  const head = ritual({ ritualKey: "head" });
  // It goes because it is small, waits behind the first place, and its key is in the absorbs list
  // of "day".
  const step = ritual({ ritualKey: "step", level: "small", visitAchievementCode: "visit_7" });
  const other = ritual({ ritualKey: "other", level: "small" });
  const points = ritual({ level: "small" });
  const day = ritual({ ritualKey: "day", absorbs: ["step", "head"] });

  // "head" is listed too but stays: it is first, and its medium weight of 1 is not below that of
  // "day". "other" has a key that is not listed, while the keyless points need no listing.
  const { pending } = enqueueProgressRitualV2(queueOf(head, step, other, points), day);
  expect(pending).toEqual([head, other, { ...day, absorbed: [step, points] }]);
  expect(progressRitualKeys(pending[2] as ProgressRitual)).toContain("step");
});

test("two big celebrations become one, and the bigger leads unless the other is on the screen", () => {
  const small = ritual({ ritualKey: "small" });
  // A new rank weighs 2 and an award 3. Both count as big, while the ritual keyed "small" has no
  // level of its own and weighs 1.
  const rank = ritual(promoted("speaker"));
  const next = ritual({ eventId: "e1", ...awarded("streak_7") });
  const third = ritual({ eventId: "e2", ...awarded("lesson_10") });
  const add = enqueueProgressRitualV2;

  expect(add(queueOf(small), rank).pending).toEqual([small, rank]);
  // With one ritual pending, the rank is on the screen and keeps the lead, although the award
  // outweighs it.
  expect(add(queueOf(rank), next).pending).toEqual([{ ...rank, more: [next] }]);
  // Here the rank waits in second place, so the award with 3 against 2 may take the lead. On equal
  // weight, as with the third ritual, the newcomer goes to the end of the list.
  const led = add(queueOf(small, rank), next);
  expect(led.pending).toEqual([small, { ...next, more: [rank] }]);
  const [, merged] = add(led, third).pending;
  expect(ritualSteps(merged as ProgressRitual)).toEqual([next, rank, third]);
  expect(ritualAcks(merged as ProgressRitual).eventIds).toEqual(["e1", "e2"]);
});

// A level that is set wins over one worked out from awards. The batch is sorted to rare, large,
// medium before queueing, so the large one joins the rare one and the medium one waits behind.
test("of several at once the biggest comes first", () => {
  const medium = ritual({ ritualKey: "medium" });
  const [rare, large] = [ritual(awarded("streak_7")), ritual(promoted("speaker"))];
  expect([medium, rare, large].map(progressRitualLevel)).toEqual(["medium", "rare", "large"]);
  expect(progressRitualLevel({ ...rare, level: "small" })).toBe("small");
  expect(enqueueProgressRitualsV2(EMPTY, [medium, rare, large]).pending).toEqual([
    { ...rare, more: [large] },
    medium,
  ]);
});

test("the server hears once of everything that was shown", () => {
  const visit = { visitAchievementCode: "visit_7" };
  // The repeated e1 and the second visit_7 must each be reported once. The ids of the following
  // steps come before those of absorbed rituals, hence e1, e3, e2.
  const shown = ritual({
    eventId: "e1",
    absorbed: [ritual({ eventId: "e2", ...visit })],
    more: [ritual({ eventId: "e3", absorbed: [ritual(visit)] }), ritual({ eventId: "e1" })],
  });
  expect(ritualAcks(shown)).toEqual({
    eventIds: ["e1", "e3", "e2"],
    visitAchievementCodes: ["visit_7"],
  });
});
