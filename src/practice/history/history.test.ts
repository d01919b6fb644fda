/*
 * Follows past practice from stored results and the coach's items to rows, days and the screen
 * that a row opens. `item` and `round` fill in a complete record, so a test names only the fields
 * it is about, and `at` places times in minutes around one fixed noon. Expected lists are in
 * display order, so they check the sorting as well.
 */
import { expect, test, vi } from "vitest";
import type { CoachHistoryItem } from "../../api/schemas/coach-analysis";
import type { TrainerRoundRecord } from "../../api/trainers/rounds";
import { memoryStorage, signIn } from "../../core/util/testing";
import { groupRowsByDay, mergePracticeHistory, openHistoryRow } from "./history-rows";
import { type HubSession, mergeHubSessions } from "./hub-sessions";

/**
 * Noon by the device's own clock, so the day boundaries tested below lie 720 minutes away in
 * whatever time zone the tests run.
 */
const NOON = new Date(2026, 2, 9, 12).getTime();
const at = (minutes: number) => new Date(NOON + minutes * 60_000).toISOString();

const item = (id: string, fields: Partial<CoachHistoryItem> = {}): CoachHistoryItem => ({
  id,
  createdAt: at(0),
  scenarioTitle: "Собеседование",
  mode: "voice",
  score: 60,
  summary: "Мысль понятна.",
  ...fields,
});

const round = (minutes: number, fields: Partial<TrainerRoundRecord> = {}): TrainerRoundRecord => ({
  id: String(minutes),
  clientRoundId: "c",
  topicId: "cuff_general_01",
  mode: "cuff",
  completedAt: at(minutes),
  speakElapsedSec: 58,
  topicTitle: null,
  selfRating: null,
  resultHits: null,
  resultTotal: null,
  ...fields,
});

test("results that only this device has join the coach's list, each once", () => {
  const scores = { goalFit: 50, clarity: 60, structure: 70, specificity: 80, vocabulary: 93 };
  // The first entry has the title and day of the coach's item and is dropped as its copy. The
  // second has a blank title and gets the default one; its score comes from the five criteria, 353
  // / 5 = 70.6, so 71 and not the stored 1. The last two have no score to show.
  const stored = [
    { scenarioTitle: "Собеседование", completedAt: at(1), score: 60 },
    { scenarioTitle: " ", completedAt: at(2), score: 1, analysis: { scores }, draft: "Мой ответ" },
    { scenarioTitle: "Без даты", score: 40 },
    { scenarioTitle: "Без балла" },
    null,
  ];
  vi.stubGlobal(
    "localStorage",
    memoryStorage({ "sanvel.textCoach.results.v2:anna": JSON.stringify(stored) }),
  );

  const sessions = mergeHubSessions([item("a")], signIn("anna"), new Set(["a"]));
  expect(sessions).toMatchObject([
    { title: "Репетиция ситуации", score: 71, local: true, scores, draft: "Мой ответ" },
    { id: "a", impromptu: true, mode: "voice" },
    { id: expect.stringMatching(/^local-legacy-[0-9a-f]+$/), score: 40 },
  ]);
  // Stored results belong to one account: anna's don't appear for boris.
  expect(mergeHubSessions([], signIn("boris"), new Set())).toEqual([]);
});

test("a round within 15 minutes of its trainer's analysis is the same attempt", () => {
  const sessions: HubSession[] = [
    { id: "a", title: "Тема", score: 60, createdAt: at(0), impromptu: true },
    { id: "b", title: "Речь", score: 60, createdAt: at(-1), scenarioId: "speech-own" },
  ];
  // Round 15 is just within reach of the impromptu analysis and disappears; 16 is just outside.
  // The speech round stays although its analysis is two minutes away, and "never" can't be read as
  // a time.
  const rounds = [
    round(15),
    round(16),
    round(1, { mode: "speech" }),
    round(2, { topicId: "retell:1", resultHits: 4, resultTotal: 5, speakElapsedSec: 0 }),
    round(3, { completedAt: "never", topicId: "voice_warmup" }),
  ];
  expect(mergePracticeHistory(sessions, rounds)).toMatchObject([
    { id: "r:16", typeLabel: "Экспромт", duration: "0:58", result: null },
    { id: "r:2", typeLabel: "Пересказ", duration: null, result: "4 из 5" },
    { id: "r:1", typeLabel: "Выступление" },
    { id: "s:a" },
    { id: "s:b" },
  ]);
});

// The last two cases fall back to the saved view, which gets the row and so its prefixed id, while
// the other openers get the session's own.
test.each<[Partial<HubSession>, string]>([
  [{ impromptu: true }, "impromptu a Тема"],
  [{ scenarioId: "job-interview", coachTrainer: "persuasion" }, "coach a persuasion"],
  [{ coachTrainer: "persuasion", local: true }, "saved s:a"],
  [{ scenarioId: "erudition-synonyms" }, "saved s:a"],
])("a row of %o opens %s", (fields, expected) => {
  const opened: string[] = [];
  for (const row of mergePracticeHistory([{ id: "a", title: "Тема", score: 1, ...fields }], [])) {
    openHistoryRow(row, {
      onOpenImpromptuResult: (id, title) => opened.push(`impromptu ${id} ${title}`),
      onOpenCoachResult: (id, trainer) => opened.push(`coach ${id} ${trainer}`),
      onOpenSavedResult: ({ id }) => opened.push(`saved ${id}`),
    });
  }
  expect(opened).toEqual([expected]);
});

test("days are those of the device, and a row without a time is in none", () => {
  // These are 23:59 and 00:00 of 9 March, 23:59 of the 8th, and a time 50 hours before noon, on
  // the 7th.
  const rounds = [round(719), round(-720), round(-721), round(-3000)];
  const rows = mergePracticeHistory([{ id: "a", title: "Давно", score: 1 }], rounds);
  expect(
    groupRowsByDay(rows, NOON).map(({ key, label, rows }) => [key, label, rows.length]),
  ).toEqual([
    ["2026-03-09", "Сегодня", 2],
    ["2026-03-08", "Вчера", 1],
    ["2026-03-07", "7 марта", 1],
  ]);
});
