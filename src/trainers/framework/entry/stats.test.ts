/*
 * Follows practice from the server to the entry screen. The first test sends rounds and attempts
 * to a test server and reads them back as statistics; the others build statistics by hand from an
 * empty set and check the words of the track and the marks of the library.
 */
import { expect, test } from "vitest";
import { signInToTestServer } from "../../../api/testing";
import type { EntryStats } from "../../../api/trainers/entry-stats";
import { randomUuid } from "../../../core/util/random-uuid";
import { buildEntryLibrary } from "./library";
import type { EntryLibrary } from "./props";
import { emptyEntryStats, getEntryStats } from "./stats";
import { entryStatsTrack } from "./track";

test("what was practised comes back with the entry", async () => {
  const { token, sent, send } = await signInToTestServer();
  expect(await getEntryStats(token, "trainer")).toEqual(emptyEntryStats("trainer"));

  const round = (fields: object) =>
    send("POST /v1/trainer/rounds", { clientRoundId: randomUuid(), ...fields }, token);
  await round({ topicId: "cuff_work_07", mode: "cuff", speakElapsedSec: 55 });
  const scene = "Командир: Шторм по курсу";
  await round({ topicId: scene, mode: "speech", roleId: "captain", speakElapsedSec: 95 });
  const card = { cardId: "1", mode: "simple_sounds", tempo: "slow", selfRating: "clean" };
  for (const clientAttemptId of ["a", "b", "c"]) {
    await send("POST /v1/diction/attempts", { clientAttemptId, ...card }, token);
  }

  // The round named no group, yet its topic comes back under `work`, in the same "group · item"
  // form that the library marks are matched by.
  expect(await getEntryStats(token, "trainer")).toMatchObject({
    streak: 1,
    done: ["work · cuff_work_07"],
    doneGroups: ["work"],
  });
  // For a speech the last value is the speaking time in seconds, with nothing to measure it
  // against, and the role serves as the group.
  expect(await getEntryStats(token, "speech")).toMatchObject({
    last: { value: 95, of: null },
    done: [`captain · ${scene}`],
  });
  // Three attempts with different ids, all rated clean, give 3 of 3, but their shared mode and
  // tempo make one entry in `done`.
  expect(await getEntryStats(token, "tongue")).toMatchObject({
    last: { value: 3, of: 3 },
    done: ["simple_sounds · slow"],
  });

  const answer = await sent("GET /v1/trainer/entry-stats?trainer=speech");
  expect(await getEntryStats(token, "speech")).toEqual(answer);
  // Differs from the answer accepted above in the streak alone, so the rejection hangs on that
  // negative number.
  const body = { ...answer, streak: -1 };
  await send("POST /local/faults", { path: "/v1/trainer/entry-stats", body });
  await expect(getEntryStats(token, "speech")).rejects.toMatchObject({ status: 503 });
});

const stats = (changes: Partial<EntryStats>): EntryStats => ({
  ...emptyEntryStats("trainer"),
  ...changes,
});

// The rows cover the Russian plural forms (1 день, 3 дня, 11 дней), the decimal comma, and a dash
// where no value exists yet. The warm-up shows its best evenness in place of the 3 of 12 that is
// passed to every row.
test.each([
  [
    "trainer",
    { last: { value: 42, of: 50 }, streak: 1 },
    "42 из 50 балл в прошлый раз, 3 из 12 тем пройдено, 1 день подряд",
  ],
  [
    "retell",
    { last: { value: 4.5, of: null }, streak: 3 },
    "4,5 мыслей в прошлый раз, 3 из 12 текстов пройдено, 3 дня подряд",
  ],
  [
    "speech",
    { last: { value: 95, of: null }, streak: 11 },
    "95 с читали в прошлый раз, 3 из 12 ролей сыграно, 11 дней подряд",
  ],
  [
    "voice_warmup",
    { last: { value: 21.6, of: null }, best: 88, streak: 2 },
    "21,6 полутона — диапазон, 88% лучшая ровность, 2 разминки подряд",
  ],
  ["voice_warmup", {}, "— полутонов — диапазон, — лучшая ровность, 0 разминок подряд"],
] as const)("%s counts in its own words", (trainer, changes, words) => {
  const cells = entryStatsTrack(trainer, stats(changes), { done: 3, total: 12 });
  expect(cells.map(({ value, label }) => `${value} ${label}`).join(", ")).toBe(words);
});

test("the library marks what is done, new and locked", () => {
  const library: EntryLibrary = {
    intro: "",
    countBy: "items",
    groups: [
      {
        id: "a",
        label: "А",
        cover: "",
        items: [
          { id: "1", label: "Раз" },
          { id: "2", label: "Два", minLevel: 3 },
        ],
      },
      {
        id: "b",
        label: "Б",
        cover: "",
        count: 12,
        minLevel: 2,
        items: [{ id: "1", label: "Раз" }],
      },
      { id: "c", label: "В", cover: "", lockText: "Скоро", items: [{ id: "1", label: "Раз" }] },
    ],
    onPick: () => undefined,
  };
  const work = stats({ done: ["a · 1"], doneGroups: ["b"] });

  const marks = buildEntryLibrary(library, work, 1);
  // The total is 2 listed items + 12 + 1 = 15: a group's `count` goes before the length of its
  // list. Item id 1 occurs in all three groups, but is done in the first alone, since the key
  // includes the group.
  expect(marks).toMatchObject({ done: 1, total: 15, known: true });
  // Being locked and being practised are independent: at level 1 the second group is closed by its
  // `minLevel` of 2 and still counts as practised.
  expect(marks.groups.map(({ locked, practised }) => [locked, practised])).toEqual([
    [false, true],
    [true, true],
    [true, false],
  ]);
  expect(marks.groups[0]?.items.map(({ locked, done }) => [locked, done])).toEqual([
    [false, true],
    [true, false],
  ]);

  // Counted by groups, the first is done through its item and the second through `doneGroups`,
  // which makes 2 of 3.
  expect(buildEntryLibrary({ ...library, countBy: "groups" }, work, 1)).toMatchObject({
    done: 2,
    total: 3,
  });
  // Without a level `minLevel` locks nothing, while `lockText` still does.
  const withoutLevels = buildEntryLibrary(library, undefined, null);
  expect(withoutLevels).toMatchObject({ done: 0, known: false });
  expect(withoutLevels.groups.map(({ locked }) => locked)).toEqual([false, false, true]);
});
