/*
 * Renders the results of the drills and games in a real browser and checks their Russian texts,
 * buttons and callbacks. A table test goes through the prepared cases by name; the tests after it
 * render a component with their own props, or a special case, to reach single states such as a
 * spent quota or a full library. The looks are state outside the components, so they are set
 * before each test, and a test that needs the classic look switches it before it renders.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import cases from "../../../dev/results/cases/Drills";
import { setTrainerLooks } from "../../../ui/switches/trainer-looks";
import "../../../ui/tokens.css";
import "../../../ui/base.css";
import { DictionDoneV2 } from "./DictionDoneV2";
import { SynonymResultV2 } from "./SynonymResultV2";

const UNIFIED = { trainer_result_v2: true, trainer_round_v11: true, results_unified_v1: true };
/**
 * Differs from the unified set in one switch only, so a test under it still gets the second
 * version of the results.
 */
const CLASSIC = { ...UNIFIED, results_unified_v1: false };
// Runs before each test, which also undoes the classic look that some tests leave behind.
beforeEach(() => setTrainerLooks(UNIFIED));

const show = (name: keyof typeof cases) => render(cases[name].draw());

// Each row holds a case name, the text of what was done, the exact name of the button for the next
// step, and one more line. `as const` keeps the names literal, so a name that isn't among the
// cases fails the type check.
test.each([
  ["diction", "2 из 3", "Повторить трудную", "Трудное место: «Карл у Клары»"],
  ["diction-read", "2 /3", "Ещё 3 карточки", "прочитано вслух"],
  ["diction-unrated", "Скороговорки", "Повторить эту карточку", "здесь появится трудное место."],
  ["synonyms", "3 синонима", "Ещё слово", "на «С» к слову «умный»"],
  ["story", "3 из 4", "Ещё раз", "в среднем 3,8 с на фразу"],
  ["retell", "2 из 3", "Ещё один текст", "«Отлично» на уровне 1: 1 из 3"],
  [
    "speech",
    "Текст прочитан",
    "Сохранить текст",
    "Сохраните текст — он появится в «Прошлых текстах».",
  ],
  ["warmup", "Дней подряд: 4", "Готово", "11,5 полутона · 78% ровность · 3 цикла дыхания"],
  [
    "warmup-unmeasured",
    "Разминка без измерений голоса",
    "Повторить с микрофоном",
    "Не удалось поделиться. Попробуйте ещё раз.",
  ],
] as const)(
  "%s: what was done, what to do next, and one thing more",
  async (name, count, action, line) => {
    const screen = await show(name);
    // The match is exact because a name matches by substring otherwise: «Ещё раз» would also be
    // found in «Ещё раз эти 3».
    await expect.element(screen.getByRole("button", { name: action, exact: true })).toBeVisible();
    // Texts may hold no-break spaces, which are not equal to plain ones in a comparison; after the
    // swap "2 из 3" matches either way.
    const textOf = () => screen.container.textContent?.replaceAll("\u00a0", " ");
    // The count is polled until it appears; the line after it is then checked once, without
    // waiting.
    await vi.waitFor(() => expect(textOf()).toContain(count));
    expect(textOf()).toContain(line);
  },
);

test("a hard card is repeated by its place in the round", async () => {
  const onRepeat = vi.fn();
  const onRepeatHard = vi.fn();
  const props = {
    modeTitle: null,
    modeDigest: null,
    ratings: ["clean", "blurred", "stumble"] as const,
    onRepeat,
    onOtherExercise: vi.fn(),
  };
  const screen = await render(<DictionDoneV2 {...props} onRepeatHard={onRepeatHard} />);
  await screen.getByRole("button", { name: "Повторить трудную" }).click();
  // The index counts from zero: among clean, blurred, stumble the first card that isn't clean is
  // the blurred one, at 1. The stumble at 2 doesn't take precedence.
  expect(onRepeatHard).toHaveBeenCalledWith(1);
  // Without `onRepeatHard` a single card can't be repeated, so the button offers the whole round
  // of 3 and calls `onRepeat` instead.
  await screen.rerender(<DictionDoneV2 {...props} />);
  await screen.getByRole("button", { name: "Ещё раз эти 3" }).click();
  expect(onRepeat).toHaveBeenCalledOnce();
});

test("words that weren't counted are named where they belong, and can be marked as said", async () => {
  setTrainerLooks(CLASSIC);
  const onSelfReport = vi.fn();
  const props = {
    score: { missed: ["сметливый", "смекалистый"] },
    tally: { bank: ["смышлёный"], ai: [], self: ["сметливый"], count: 2 },
    onSelfReport,
    named: { unlisted: ["странный"], other: Array.from({ length: 15 }, (_, i) => `слово${i}`) },
    letter: "С",
    word: "умный",
    verdict: null,
    analysis: null,
    notice: null,
    onAgain: vi.fn(),
    onBack: vi.fn(),
  };
  const screen = await render(<SynonymResultV2 {...props} aiChecked={false} />);
  // Finds the list by its heading: the items are taken from the heading's parent element, so
  // heading and list must share that parent. The text of an item includes its button, hence
  // "сметливый ×" for a word marked by hand.
  const group = (title: string) => {
    const heading = screen.getByRole("heading", { name: title, exact: true }).element();
    return [...(heading.parentElement?.querySelectorAll("li") ?? [])].map((li) => li.textContent);
  };
  await expect.element(screen.getByText(/посчитали только список/)).toBeVisible();
  expect(group("Нет в нашем списке")).toEqual(["странный"]);
  expect(group("Вы отметили")).toEqual(["сметливый ×"]);
  await screen.getByRole("button", { name: "Засчитать: смекалистый" }).click();
  expect(onSelfReport).toHaveBeenCalledWith("смекалистый");

  // Once the AI has judged, the same unlisted word is no longer "not in our list" but "not
  // counted", and it moves under the details button, which has to be opened first.
  await screen.rerender(<SynonymResultV2 {...props} aiChecked />);
  await expect.element(screen.getByText("Нет в нашем списке")).not.toBeInTheDocument();
  await screen.getByRole("button", { name: "Подробнее" }).click();
  expect(group("Не засчитали")).toEqual(["странный"]);
  expect(group("Ещё услышали")).toHaveLength(12);
});

test("a day without retellings left offers none, and says why there are no words", async () => {
  setTrainerLooks(CLASSIC);
  const screen = await show("retell-spent");
  await expect.element(screen.getByText("На сегодня пересказы закончились.")).toBeVisible();
  // The harder level stays in view but disabled, whereas the button for one more text must be gone
  // altogether.
  await expect.element(screen.getByRole("button", { name: "Сложнее" })).toBeDisabled();
  await expect
    .element(screen.getByRole("button", { name: "Ещё один текст" }))
    .not.toBeInTheDocument();
  await screen.getByRole("button", { name: "Что вы сказали и образец" }).click();
  await expect.element(screen.getByText(/история выключена в настройках/)).toBeVisible();
});

test("a full library asks what the new text may replace", async () => {
  const screen = await show("speech-full");
  // The dialog is sought from the base element, as it stands outside the rendered container; the
  // last check proves that its text isn't in the container.
  const sheet = screen.baseElement.querySelector('[role="dialog"]');
  expect(sheet?.textContent).toContain("Замените один из сохранённых текстов.");
  expect(sheet?.textContent).toContain("Заменить: Отчёт за квартал");
  expect(screen.container.textContent).not.toContain("Замените один");
});
