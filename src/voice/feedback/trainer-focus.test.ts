import { expect, test, vi } from "vitest";
import {
  dictionFocusLines,
  dictionRatingTally,
  retellFocusFeedback,
  storyFocusFeedback,
  synonymFocusFeedback,
  warmupFocusFeedback,
} from "./trainer-focus";

test.each<[string, boolean[], string[], string, number]>([
  ["Три мысли не прозвучали", [], [], "incomplete", 0],
  ["Две мысли потерялись", [true, false, false], ["погода"], "incomplete", 0],
  ["Лишнее уводит от сути", [true, true, true], ["—", "погода"], "long", 0],
  ["Все мысли на месте, но слов много", [true, true, true], ["—"], "long", 3],
  ["Все три мысли на месте", [true, true, true], [], "good", 3],
  ["Слова-паразиты: 3", [true, true, true], [], "excellent", 3],
  ["Все три мысли на месте — держите темп", [true, true, true], [], "excellent", 0],
])("a retelling hears «%s»", (title, factsConveyed, extras, verdict, fillers) => {
  const text = { facts: ["Раз", "Два", "Три"] };
  const focus = retellFocusFeedback({ factsConveyed, extras, verdict }, text, fillers);
  expect(focus.title).toBe(title);
});

test("a warm-up that measured nothing leads to the microphone, where this device has it", () => {
  const today = { rangeSemitones: null, steadinessPercent: null };
  expect(warmupFocusFeedback({ today }).doIt).toContain("в Telegram или браузере");
  for (const [platform, where] of [
    ["ios", "в настройках iPhone"],
    ["android", "в настройках телефона"],
  ]) {
    const phoneShell = { isNativePlatform: () => true, getPlatform: () => platform };
    vi.stubGlobal("window", { phoneShell });
    expect(warmupFocusFeedback({ today }).doIt).toContain(where);
  }
  const measured = { today: { ...today, rangeSemitones: 0 }, tip: { text: " Пойте. " } };
  expect(warmupFocusFeedback(measured)).toMatchObject({ title: null, doIt: "Пойте." });
  expect(warmupFocusFeedback({ today: null }).doIt).toBeNull();
});

test.each([
  [8, 7, 3, "Начинайте сразу со слова на букву — продолжение придёт само."],
  [8, 8, 5.1, "Попробуйте уложиться в 5 секунд на фразу."],
  [8, 8, 5, "Все фразы вовремя и быстро — держите этот темп."],
  [0, 0, null, "Все фразы вовремя и быстро — держите этот темп."],
])("a story of %i phrases, %i in time, %d s each", (total, said, averageSec, doIt) => {
  expect(storyFocusFeedback({ total, said, averageSec }).doIt).toBe(doIt);
});

test("a drill without an analysis has its own words", () => {
  expect(synonymFocusFeedback({ verdictNote: "Хороший запас." }).doIt).toBe("Хороший запас.");
  expect(dictionRatingTally([null, "clean", "blurred", "stumble"])).toEqual({
    clean: 1,
    rated: 3,
    firstHard: 2,
  });
  expect(dictionRatingTally(["clean", null]).firstHard).toBeNull();
  expect(dictionFocusLines({ summary: { fastUnlocked: true }, trouble: "скр" })).toEqual({
    trouble: "Трудное место: «скр»",
    fast: "Быстро — открыт",
  });
  expect(dictionFocusLines({ summary: null, trouble: null })).toEqual({
    trouble: null,
    fast: null,
  });
});
