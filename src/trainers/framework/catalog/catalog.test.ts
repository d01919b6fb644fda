/*
 * Checks what the trainer catalogues offer in their two forms: the columns of a reel and the
 * groups of a library. The tests cover which items a level opens, how the titles drawn on a reel
 * lead back to an entry, and how progress and locks are counted. Most expectations are the texts
 * people see, so rewording a catalogue means changing them here as well. One test turns a shared
 * switch on and has to turn it off again.
 */
import { expect, test, vi } from "vitest";
import type { EntryStats } from "../../../api/trainers/entry-stats";
import { MORE_SYNONYM_WORDS } from "../../../api/trainers/synonym-words";
import { signIn } from "../../../core/util/testing";
import { setPracticeContentMore } from "../../../ui/switches/switches";
import { buildEntryLibrary } from "../entry/library";
import { dialogScenarioMinLevel } from "./dialog-levels";
import { PERSUASION_CHARACTERS, persuasionMinLevel } from "./persuasion";
import { findCharacterByTitle, persuasionLibrary, persuasionReelColumns } from "./persuasion-entry";
import { findResonanceById, findResonanceByTitle, findResonanceExercise } from "./resonance";
import {
  fetchRetellTexts,
  findRetellText,
  retellLevelFromLabel,
  retellLibrary,
  retellReelColumns,
} from "./retell-entry";
import { listenerLine, SELF_INTRO_LISTENERS, SELF_INTRO_SITUATIONS } from "./self-intro";
import {
  findSelfIntroPair,
  selfIntroLandedLine,
  selfIntroLibrary,
  selfIntroReelColumns,
} from "./self-intro-entry";
import { resonanceReelColumns, voiceWarmupLibrary } from "./voice-warmup-entry";

/**
 * The libraries ask for a function to call on a pick; nothing is picked in these tests.
 */
const ignorePick = () => undefined;
const itemsOf = (columns: { items: readonly string[] }[]) => columns.map(({ items }) => items);

test("every situation names listeners that exist, and all 36 meetings stand in the library", () => {
  const known = new Set(SELF_INTRO_LISTENERS.map(({ id }) => id));
  const named = SELF_INTRO_SITUATIONS.flatMap(({ listeners }) => listeners);
  // Keeps the ids that no listener has, so a failure names them.
  expect(named.filter((id) => !known.has(id))).toEqual([]);
  expect(selfIntroLibrary(ignorePick).intro).toBe(
    "10 ситуаций и 36 встреч: кому и где вы представляетесь.",
  );
  // The second argument adds the closing sentence about levels.
  expect(selfIntroLibrary(ignorePick, true).intro).toMatch(/открываются с уровнем\.$/);
});

test("at the first level a person meets those who are open to it", () => {
  const columns = selfIntroReelColumns(1);
  expect(itemsOf(columns)).toEqual([
    ["Знакомство в компании", "Созвон с клиентом", "Встреча с наставником"],
    ["Новая команда", "Коллеги из других отделов", "Наставник", "Клиент"],
  ]);
  // The pairing hangs on the second column and is keyed by titles of the first, so a drawn
  // situation narrows the listeners it can meet.
  expect(columns[1]?.pairedWith?.["Созвон с клиентом"]).toEqual(["Клиент"]);
  // Without a level nothing is held back: 10 situations and 14 listeners, against 3 and 4 at level
  // 1.
  expect(itemsOf(selfIntroReelColumns(null)).map(({ length }) => length)).toEqual([10, 14]);
});

test("a pair is found whatever the level, and nothing for values that no longer exist", () => {
  // "Партнёр" isn't in the column for level 1 above, yet the lookup takes no level and finds the
  // pair.
  expect(findSelfIntroPair(["Созвон с клиентом", "Партнёр"])?.listener.id).toBe("partner");
  expect(findSelfIntroPair(["Созвон с клиентом", "Жюри"])).toBeNull();
  expect(selfIntroLandedLine(["Созвон с клиентом", "Партнёр"])).toBe(
    "Слушатели: партнёр · 1\u00a0мин",
  );
  // The listener's title loses its capital inside the line, as "партнёр" does above, but an
  // abbreviation keeps its own.
  expect(selfIntroLandedLine(["Встреча с наставником", "HR-директор"])).toContain("HR-директор");
  expect(selfIntroLandedLine([])).toBe("1 минута");
});

// The verbs follow the listener's number: one client "слушает" and "хочет", several colleagues
// "слушают" and "хотят".
test.each([
  ["client", /^Слушает: клиент — хочет /],
  ["colleagues", /^Слушают: коллеги из других отделов — хотят /],
  ["hr-director", /^Слушает: HR-директор — хочет /],
])("%s stands in its sentence as one says it", (id, line) => {
  const listener = SELF_INTRO_LISTENERS.find((listener) => listener.id === id);
  // An id that finds no listener gives undefined here, which fails the match and doesn't pass
  // silently.
  expect(listener && listenerLine(listener)).toMatch(line);
});

test("persuasion pairs anybody with anything, and counts situations", () => {
  // At level 2 three of the eight characters are open, and the situation passed in doesn't narrow
  // them.
  expect(itemsOf(persuasionReelColumns(["Сложный вопрос"], 2))).toEqual([
    ["Сложный вопрос"],
    ["Дружелюбный", "Спешит", "Считает цифры"],
  ]);
  expect(findCharacterByTitle("Жёсткий")?.id).toBe("tough");
  expect(findCharacterByTitle("Добрый")).toBeNull();
  // An id without an entry counts as open from level 1.
  expect([persuasionMinLevel("salary-negotiation"), persuasionMinLevel("new")]).toEqual([4, 1]);
  expect(dialogScenarioMinLevel("relations-renovation-their-way")).toBe(4);

  const situations = [
    { id: "new-contact", title: "Новое знакомство" },
    { id: "salary-negotiation", title: "Разговор о повышении" },
  ];
  const library = persuasionLibrary(situations, ignorePick, true, true);
  expect(library.intro).toBe(
    "2 ситуации и 8 характеров собеседника. Сложные ситуации и характеры открываются с уровнем.",
  );
  // `done` names a situation with a character, `doneGroups` a whole situation.
  const stats = { done: ["new-contact · hurry"], doneGroups: ["salary-negotiation"] };
  const marked = buildEntryLibrary(library, stats as EntryStats, 2);
  // Counted by situation and not by pair, so the total is 2 and not 16. One pair is enough for the
  // first, and the second counts although it is locked.
  expect([marked.done, marked.total]).toEqual([2, 2]);
  // The person is at level 2, and "salary-negotiation" opens at 4.
  expect(marked.groups.map(({ locked }) => locked)).toEqual([false, true]);
  expect(PERSUASION_CHARACTERS).toHaveLength(8);
});

test("the warm-up gets its second ten of sounds with their switch", () => {
  // A function, because the library has to be built anew to show the state of the switch: 3 + 3 +
  // 3 + 1 makes 10, and later 6 + 6 + 6 + 2 makes 20.
  const sizes = () => voiceWarmupLibrary(ignorePick).groups.map(({ items }) => items.length);
  expect(sizes()).toEqual([3, 3, 3, 1]);
  expect(findResonanceById("buzz-v")).toBeUndefined();

  setPracticeContentMore(true);
  expect(sizes()).toEqual([6, 6, 6, 2]);
  expect(voiceWarmupLibrary(ignorePick).intro).toMatch(/вы: 20 упражнений\.$/);
  expect(findResonanceByTitle("«Бом-бом» — колокол")?.id).toBe("bom-bom");
  // This lookup finds nothing for the id even while the switch is on.
  expect(findResonanceExercise("buzz-v")).toBeUndefined();
  expect(resonanceReelColumns(1)[0]?.items).toHaveLength(6);
  // The switch outlives the test, so later ones would see the longer lists without this.
  setPracticeContentMore(false);
});

/**
 * The labels below speak of 60 and 120 words, while these texts have 58 and 121.
 */
const TEXTS = [
  { id: "11111111-1111-4111-8111-111111111111", level: 1, title: "Письмо", words: 58 },
  { id: "22222222-2222-4222-8222-222222222222", level: 2, title: "Отчёт", words: 121 },
] as const;

test("retelling draws a level that has texts, and keeps closed levels in sight", () => {
  // There is no text of level 3, so the column has no row for it.
  const columns = retellReelColumns(TEXTS);
  expect(itemsOf(columns)).toEqual([
    ["1 · 60 слов", "2 · 120 слов"],
    ["Письмо", "Отчёт"],
  ]);
  expect(findRetellText(TEXTS, ["2 · 120 слов", "Отчёт"])).toBe(TEXTS[1]);
  // The text exists, but at level 2: both drawn values have to agree.
  expect(findRetellText(TEXTS, ["1 · 60 слов", "Отчёт"])).toBeNull();
  expect(retellLevelFromLabel("4 · 240 слов")).toBeNull();

  // These entries decide the groups: the text of level 1 gets none, as its level isn't listed.
  // Level 3 has no texts here, so its total of 12 comes from `count`.
  const levels = [
    { level: 2, available: true, lockText: "Никогда" },
    { level: 3, available: false, lockText: "Ещё два «отлично»", count: 12 },
  ] as const;
  const { groups } = buildEntryLibrary(retellLibrary(TEXTS, levels, ignorePick), undefined, null);
  expect(groups).toMatchObject([
    { label: "Уровень 2 · 120 слов", locked: false, total: 1 },
    { locked: true, total: 12, done: 0 },
  ]);
});

test("a list of texts that can't be read fails, and titles lose the blanks around them", async () => {
  const token = signIn("anna");
  // Handed out one for each request: first a valid list with blanks around the title, then a text
  // that has nothing but an id.
  const answers = [{ texts: [{ ...TEXTS[0], title: " Письмо " }] }, { texts: [{ id: "1" }] }];
  vi.stubGlobal("fetch", async () => Response.json(answers.shift()));
  expect(await fetchRetellTexts(token)).toEqual({ texts: [TEXTS[0]] });
  // One malformed text rejects the whole answer; it isn't quietly dropped from the list.
  await expect(fetchRetellTexts(token)).rejects.toThrow();
});

test("each of the further words has five letters with three synonyms or more", () => {
  for (const { word, byLetter } of MORE_SYNONYM_WORDS) {
    const groups = Object.entries(byLetter);
    // The second argument names the word in the failure message, as the loop would otherwise hide
    // which one it was.
    expect(groups, word).toHaveLength(5);
    for (const [letter, synonyms] of groups) {
      expect(synonyms.length, `${word}, ${letter}`).toBeGreaterThanOrEqual(3);
      // Collects the synonyms that don't begin with the letter they are filed under. Only the
      // synonym is raised to upper case, so the letters themselves have to be capitals.
      expect(synonyms.filter((synonym) => synonym[0]?.toUpperCase() !== letter)).toEqual([]);
    }
  }
});
