/*
 * Checks the scoring of spoken answers: which listed synonyms a transcript contains, which other
 * words deserve a second look, whether story phrases are found, and how the sources add up to a
 * tally. The cases fix the borders between a form, a mishearing and a different word, so a
 * matching rule made too loose can show up here as a wrong hit.
 */
import { expect, test } from "vitest";
import { ERUDITION_WORDS, MORE_SYNONYM_WORDS } from "../../api/trainers/synonym-words";
import { checkStoryPhrases } from "./story-check";
import { scoreSynonyms, splitUnlistedWords } from "./synonym-score";
import { eruditionTier, tallySynonyms } from "./synonym-tally";

const score = (word: string, synonyms: string[], transcript: string) =>
  scoreSynonyms({ word, synonyms, transcript });

test("counts each synonym once, whatever its form, and keeps the other words", () => {
  // Громадная and громадный are one hit, and грандиозно counts for грандиозный, which makes three
  // hits. The filler «ну» must not turn up among the extras.
  const transcript =
    "Громадная, гигантский… ну большущий, грандиозно, громадный, головокружительный";
  const { matched, missed, extras, hits } = score(
    "большой",
    ["громадный", "гигантский", "грандиозный"],
    transcript,
  );

  expect([matched, missed, hits]).toEqual([["громадный", "гигантский", "грандиозный"], [], 3]);
  expect(extras).toEqual(["большущий", "головокружительный"]);
  // Головокружительный starts with the task's letter and большущий doesn't.
  expect(splitUnlistedWords({ word: "большой", letter: "Г", extras })).toEqual({
    unlisted: ["головокружительный"],
    other: ["большущий"],
  });
});

// The refused rows mark the limits: стремительность has the ending of an abstract noun, and опасаю
// lacks the reflexive ending of опасаться. Стримительный passes with one letter misheard.
test.each([
  ["быстрый", "стремительный", "стримительный", true],
  ["быстрый", "стремительный", "стремительно", true],
  ["быстрый", "стремительный", "стремительность", false],
  ["думать", "соображать", "соображаю", true],
  ["думать", "соображать", "сообразила", true],
  ["бояться", "опасаться", "опасаюсь", true],
  ["бояться", "опасаться", "опасаю", false],
  ["злой", "ярый", "ярее", true],
  ["говорить", "шептать", "шепчу", true],
  ["идти", "брести", "бреду", true],
  ["думать", "вникать", "вник", true],
])("to «%s», the listed «%s» is heard in «%s»: %s", (word, synonym, said, isHeard) => {
  // A word that isn't matched must come back among the extras just as it was said.
  const { hits, extras } = score(word, [synonym], said);
  expect([hits, extras]).toEqual(isHeard ? [1, []] : [0, [said]]);
});

// Runs over both word lists, so a new entry whose own spelling the matcher misses fails here, and
// the message names the pair.
test("every listed synonym counts as it stands in the list", () => {
  for (const { word, byLetter } of [...ERUDITION_WORDS, ...MORE_SYNONYM_WORDS]) {
    for (const synonyms of Object.values(byLetter)) {
      for (const synonym of synonyms) {
        const { matched } = scoreSynonyms({ word, synonyms, transcript: synonym });
        expect(matched, `${word}: ${synonym}`).toContain(synonym);
      }
    }
  }
});

test("forms of the task's own word are no answer", () => {
  // Forms of идти, the prefixed пойти among them, vanish from the extras. Найти stays there, yet
  // isn't offered as unlisted although it starts with Н.
  const { extras } = score("идти", ["топать"], "иду шёл пошла, и пойти. Найти!");
  expect(extras).toEqual(["найти"]);
  expect(splitUnlistedWords({ word: "идти", letter: "Н", extras }).unlisted).toEqual([]);
});

test("only what may be a synonym on the letter is offered for a second look", () => {
  const extras =
    "мощь мощная мощности могучесть массивный моего мужественный по-мужски немощный мощнее";
  const split = splitUnlistedWords({ word: "сильный", letter: "М", extras: extras.split(" ") });
  // The right letter isn't enough: the noun мощь, the pronoun моего and the adverb по-мужски go to
  // other. Немощный goes there too, starting with another letter.
  expect(split).toEqual({
    unlisted: ["мощная", "массивный", "мужественный", "мощнее"],
    other: ["мощь", "мощности", "могучесть", "моего", "по-мужски", "немощный"],
  });
});

// In the second row «Синего трамвая» has the right words, but its sentence begins with С where the
// task asks for В, so that phrase fails while the inflected чемодан passes.
test.each([
  [
    "Сегодня я нашёл старый чемодан. Вдруг приехал синий трамвай! Тише, это чей-то смех за стеной.",
    [true, true, true],
  ],
  ["Старого чемодана нет. Синего трамвая тоже. Чей-то смех за стеной тут.", [true, false, true]],
  // The second phrase stands before the first: once the first is found, it is passed.
  ["Вдруг приехал синий трамвай. Сегодня я нашёл старый чемодан.", [true, false, false]],
  ["Старый чемодан тут. Вот и синий трамвай.", [false, true, false]],
  ["", [false, false, false]],
])("finds the phrases of «%s»", (transcript, expected) => {
  const tasks = [
    { letter: "С", fragment: "старый чемодан" },
    { letter: "В", fragment: "синий трамвай" },
    { letter: "Т", fragment: "чей-то смех за стеной" },
  ];
  expect(checkStoryPhrases(tasks, [true, true, true], transcript)).toEqual(expected);
  // With each flag off, the same transcript must yield no found phrase.
  expect(checkStoryPhrases(tasks, [false, false, false], transcript)).not.toContain(true);
});

test("marks and the coach's words count beside the list, each once", () => {
  const tally = tallySynonyms({
    score: { matched: ["а"], missed: ["б", "в"] },
    selfReported: ["в", "в", "х"],
    aiAccepted: ["у", "а", "в"],
  });
  // В is reported twice by the player and once by the coach but counts once, under self; х isn't
  // among the missed words and drops out. One word from each source makes 3.
  expect(tally).toEqual({ bank: ["а"], self: ["в"], ai: ["у"], count: 3 });
  // The tier changes between 3 and 4, and again between 6 and 7.
  expect([3, 4, 6, 7].map((count) => eruditionTier(count).kind)).toEqual([
    "start",
    "good",
    "good",
    "excellent",
  ]);
});
