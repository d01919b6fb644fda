/*
 * Pins down how takes are grouped into trainings, which status each group gets and when a second
 * take is offered. The takes are built from raw data through the real reader, so they have the
 * same defaults as those that were loaded. Each case states only what differs from a finished
 * spoken first take.
 */
import { expect, test } from "vitest";
import { analysisWith } from "../../voice/testing";
import { groupTrainingCycles, resumableSecondAttempt } from "./training-cycles";
import { readTrainingSession, type TrainingHistorySession } from "./training-session";

/**
 * The reader gives null only without an id, and there is one here, which is what the cast relies
 * on.
 */
const sessionOf = (changes: object): TrainingHistorySession =>
  readTrainingSession({
    id: "first",
    mode: "voice",
    status: "succeeded",
    transcript: "Прошу поднять оклад.",
    analysis: analysisWith({}),
    training: { role: "first" },
    createdAt: "2026-03-09T09:00:00Z",
    ...changes,
  }) as TrainingHistorySession;

const first = (changes = {}) => sessionOf(changes);
/**
 * The changes are spread last, so even the id can be replaced, as the case with a "third" take
 * does.
 */
const second = (changes = {}) =>
  sessionOf({ id: "second", training: { role: "second", firstSessionId: "first" }, ...changes });
/**
 * A first take for which the client already keeps the id of a second one.
 */
const REPLACED = { role: "first", childClientSessionId: "child" };

// Two rows look alike but differ in their ids. second() given twice has one id, counts once and
// leaves the training finished with 2 of 2. A further take with the id "third" makes three
// members, so the training no longer counts as finished.
test.each<[string, TrainingHistorySession[]]>([
  ["Первая запись недоступна · статус цикла неизвестен", [second()]],
  ["Отдельный разбор готов", [first({ mode: "text" })]],
  ["Отдельный разбор не завершён", [first({ training: null, status: "failed" })]],
  ["Разбираем первую запись · готово 0 из 2", [first({ status: "queued" })]],
  ["Первая запись не разобрана · готово 0 из 2", [first({ status: "cancelled" })]],
  ["Готова первая запись · 1 из 2", [first()]],
  ["Разбираем вторую запись · готово 1 из 2", [second({ status: "running" }), first()]],
  ["Вторую запись не удалось разобрать · готово 1 из 2", [first(), second({ status: "failed" })]],
  ["Вторая запись отменена · готово 1 из 2", [first(), second({ status: "cancelled" })]],
  ["Тренировка завершена · готово 2 из 2", [first(), second(), second()]],
  ["Вторая запись недоступна · статус цикла неизвестен", [first({ training: REPLACED })]],
  [
    "Вторая запись недоступна · статус цикла неизвестен",
    [first({ training: REPLACED }), second(), second({ id: "third" })],
  ],
])("%s", (status, sessions) => {
  expect(groupTrainingCycles(sessions).map((cycle) => cycle.status)).toEqual([status]);
});

test("the newest training stands first, by its first take", () => {
  const later = first({ id: "later", createdAt: "2026-03-10T09:00:00Z" });
  // Newer than both others on purpose: if the cycle were sorted by its latest take, "first" would
  // come before "later".
  const lateSecond = second({ createdAt: "2026-03-11T09:00:00Z" });
  const cycles = groupTrainingCycles([lateSecond, first(), later]);
  expect(cycles.map(({ entry, submittedCount }) => [entry.id, submittedCount])).toEqual([
    ["later", 1],
    ["first", 2],
  ]);
});

test("a second take can be recorded once, and again after a failure", () => {
  const offer = (changes: object, ...linkedSessions: TrainingHistorySession[]) => {
    // The takes are linked to the first one here, since that is where the function looks for a
    // second take.
    const resumable = resumableSecondAttempt(first({ ...changes, linkedSessions }));
    // null stays null for "no offer", and "new" stands for an offer that has no earlier id to take
    // over.
    return resumable && (resumable.childClientSessionId ?? "new");
  };
  expect(offer({})).toBe("new");
  // Only a failed second take gives its id to the next one; one that is still queued blocks the
  // offer.
  expect(offer({ training: REPLACED }, second({ status: "failed" }))).toBe("child");
  expect(offer({ training: REPLACED }, second({ status: "queued" }))).toBeNull();
  // The id is kept but its take isn't among the linked ones, so its fate is unknown and nothing is
  // offered.
  expect(offer({ training: REPLACED })).toBeNull();
  expect(offer({ transcript: " " })).toBeNull();
  expect(offer({ mode: "text" })).toBeNull();
});
