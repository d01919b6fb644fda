/*
 * Checks the trainer's pure rules without rendering anything: reading and ordering cards, counting
 * rounds, wording labels and hints, picking a voice, reading levels out of a task and scaling a
 * waveform. Cards and items come from the shared helpers cardWith and itemWith, so a test names
 * only the fields it is about. Expected strings are the Russian texts users see, and changing a
 * label means changing them here as well.
 */
import { expect, test } from "vitest";
import { partIndexAt, readDictionDeck } from "./diction-card";
import {
  dictionRoundStep,
  ratingHint,
  remainingCardsLabel,
  repetitionsLabel,
  tilesFromOutcomes,
} from "./diction-round";
import { dictionLevelTask, taskLevels } from "./level-task";
import { pickRussianVoice } from "./take/use-card-example";
import { waveformBars } from "./take/waveform";
import { cardWith, itemWith } from "./testing";

// The place has to occur in the phrase with the same case. In the second row «клары» doesn't, so
// the place is dropped and only the advice stays. The fourth row has neither a usable place nor
// advice, which leaves the general hint.
test.each([
  ["В «Клары»: тяните «а»", "Проговорите отдельно «Клары». Тяните «а»"],
  ["В «клары»: тяните «а»", "Тяните «а»"],
  ["В «Клары»:", "Проговорите отдельно «Клары», потом всю фразу"],
  ["В «Карлы»:", "Проговорите трудное место отдельно, потом всю фразу"],
  ["не спешите", "Не спешите"],
])("a blurred take of a card with the cue %s is told what to try", (dictionCue, hint) => {
  expect(ratingHint("blurred", cardWith({ dictionCue }))).toBe(hint);
});

// The "broken" item covers the fallbacks: an empty phrase takes the title, an unknown mode becomes
// "tongue_twisters", and having no order puts it last. The two items of order 2 are settled by
// title.
test("the deck holds diction cards only, by their order and then by title", () => {
  const deck = readDictionDeck([
    itemWith({ id: "broken", dictionLevel: 9, phrase: "", dictionMode: "new" }),
    itemWith({ id: "article", type: "article" }),
    itemWith({ id: "second", title: "Жук", dictionOrder: 2 }),
    itemWith({ id: "first", title: "Ёж", dictionOrder: 2, dictionParts: ["ра", "ра"] }),
  ]);
  expect(deck.map(({ id }) => id)).toEqual(["first", "second", "broken"]);
  // Equal parts are told apart by their occurrence, which keeps the keys unique.
  expect(deck[0]?.pieces.map(({ key }) => key)).toEqual(["ра:1", "ра:2"]);
  expect(deck[2]).toMatchObject({ mode: "tongue_twisters", parts: ["Карл и Клара"], focus: null });
});

test("only audio is a card's example", () => {
  const urlOf = (mediaMimeType?: string) => cardWith({ mediaUrl: "/a", mediaMimeType }).exampleUrl;
  expect([urlOf("Audio/WAV"), urlOf("video/mp4"), urlOf()]).toEqual(["/a", null, null]);
});

// In the second list "ать" isn't in the phrase, so it is taken to fill characters 0 to 3 and the
// search goes on from 4, where "два" stands. "ещё" is missing too and follows at 7, so character 8
// falls to index 2.
test("the phone's voice is followed through the parts, also those that aren't in the phrase", () => {
  const partsAt = (parts: string[]) => [0, 4, 8].map((at) => partIndexAt("раз два три", parts, at));
  expect(partsAt(["раз два", "три"])).toEqual([0, 0, 1]);
  expect(partsAt(["ать", "два", "ещё"])).toEqual([0, 1, 2]);
});

test("the example is spoken by a Russian voice of the device, or not at all", () => {
  const voice = (lang: string, localService = true, isDefault = false) => ({
    lang,
    localService,
    default: isDefault,
  });
  expect(
    pickRussianVoice([voice("ru-RU", false), voice("rup"), voice("en", true, true)]),
  ).toBeNull();
  expect(pickRussianVoice([voice("ru"), voice("RU_ru", true, true)])?.lang).toBe("RU_ru");
});

// In the first row two of ten cards are left, so the total is 2 and not 3. In the third, the
// fourth card is already on show, which lifts the total to 4. In the fourth, an index before the
// start counts as step 0.
test.each([
  [{ index: 8, start: 8 }, [0, 2, false]],
  [{ index: 9, start: 8 }, [1, 2, true]],
  [{ index: 3, start: 0 }, [3, 4, true]],
  [{ index: 1, start: 4 }, [0, 3, false]],
  [{ index: 2, start: 2, length: 1 }, [0, 1, true]],
])("a round in a deck of ten is counted at %o", (place, [step, total, last]) => {
  expect(dictionRoundStep({ ...place, deckLength: 10 })).toEqual({ step, total, last });
});

// Nine cards are left after index 0, but the label stops at a round's three.
test("cards and repetitions are counted in words", () => {
  expect([0, 8, 9].map((index) => remainingCardsLabel(index, 10))).toEqual([
    "Ещё 3 карточки",
    "Ещё 1 карточка",
    null,
  ]);
  expect([0, 1, 2, 12].map(repetitionsLabel)).toEqual([
    "Вслух",
    "Один раз",
    "2 раза подряд",
    "12 раз подряд",
  ]);
  expect(tilesFromOutcomes([{ source: "read", rating: null, stored: false }])).toEqual([
    { rating: null, label: "Прочитано", how: "вслух" },
  ]);
});

test.each([
  ["Чёткие карточки, уровня 2–3", 2, [2, 3], "Чёткие карточки"],
  ["Тексты на уровне 4", 1, [4], "Тексты на"],
  [" Тексты целиком ", 7.4, [5], "Тексты целиком"],
  ["уровня 3 - 1", 2, [1, 2, 3], undefined],
])("the task %s names its levels, and is shown without them", (task, level, levels, shown) => {
  expect(taskLevels(task, level)).toEqual(levels);
  expect(dictionLevelTask({ task, level })?.task).toBe(shown);
});

test("a take's bars are never empty and never too high", () => {
  expect(waveformBars([])).toEqual(Array(40).fill(0.12));
  // Sets ignore how many bars each value fills. 3 is cut to 1, 0.05 is raised to 0.12 and 0.456 is
  // rounded to 0.46; NaN must end as one of these.
  expect(new Set(waveformBars([3, 0.05, 0.456, Number.NaN]))).toEqual(new Set([1, 0.12, 0.46]));
});
