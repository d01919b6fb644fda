/*
 * Works the question forms in a real browser, by mouse and keyboard, and looks at what is handed
 * over. Each case draws a parsed question through show, acts on the page and compares the calls of
 * onAnswer. Further tests cover answers that are held back with an error, choices that outlive a
 * reload, and the marks after a wrong answer. The device's storage is emptied before each test,
 * since what was begun in one would otherwise turn up in the next.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { parseCourseQuestion } from "../../api/schemas/questions";
import { CourseQuestionSurface } from "./CourseQuestionSurface";
import { courseShuffleKey } from "./shuffle";

/**
 * A picture held in the address itself, twice as wide as high, so that boards get a size without
 * the network.
 */
const PICTURE =
  "data:image/svg+xml,<svg xmlns='http://www.w3.org/2000/svg' width='350' height='175'/>";
const background = { url: "https://media.test/room.svg" };
/**
 * The ids are the first letters, А, Б and В, which are what the expected answers hold.
 */
const abc = ["Альфа", "Бета", "Вега"].map((label) => ({ id: label.slice(0, 1), label }));

function ask(fields: object) {
  const question = parseCourseQuestion({ id: "q", atSec: 0, question: "Что дальше?", ...fields });
  if (!question) throw new Error("No question");
  // Swapped in after parsing, so the parser still sees an ordinary web address.
  if ("background" in question) question.background.url = PICTURE;
  return question;
}

/**
 * Draws a question and gives back the tools to work it. draw makes the same surface for another
 * attempt or for the answered state, to be passed to rerender; the attempt goes into
 * presentationKey, as it does for the choices' order.
 */
async function show(fields: object) {
  const question = ask(fields);
  const onAnswer = vi.fn();
  const draw = ({ attempt = 0, isAnswered = false } = {}) => (
    <CourseQuestionSurface
      surface="text"
      question={question}
      lessonId="lesson"
      disabled={isAnswered}
      presentationKey={courseShuffleKey("text", question, 0, attempt)}
      onAutoSubmit={onAnswer}
      onUploadEssayAttachment={vi.fn()}
      onSubmitEssay={vi.fn()}
    />
  );
  const screen = await render(draw());
  // exact keeps a name from matching longer ones, such as "Стол" in "Стол: разместить выбранный
  // объект".
  const press = (name: string | RegExp, role: "button" | "radio" | "checkbox" = "button") =>
    screen.getByRole(role, { name, exact: true }).click();
  return {
    screen,
    press,
    onAnswer,
    draw,
    answer: screen.getByRole("button", { name: "Ответить" }),
  };
}
type Shown = Awaited<ReturnType<typeof show>>;

/** What was begun of a question is kept on the device. */
beforeEach(() => localStorage.clear());

/**
 * Two zones side by side: the desk spans 0.1 to 0.4 of the width, the shelf 0.6 to 0.9. x is moved
 * from the zone into its shape.
 */
const PLACES = {
  type: "drag_drop",
  background,
  dragObjects: [
    { id: "lamp", kind: "text", label: "Лампа" },
    { id: "book", kind: "text", label: "Книга" },
  ],
  dropZones: [
    { id: "desk", label: "Стол", x: 0.1, correctObjectIds: ["lamp"] },
    { id: "shelf", label: "Полка", x: 0.6, correctObjectIds: ["book"] },
  ].map(({ x, ...zone }) => ({
    ...zone,
    shape: { kind: "rect", x, y: 0.2, width: 0.3, height: 0.5 },
  })),
};
/**
 * A circle round the middle of the board. A press at 0.25 misses it, which is fine here: the cases
 * check what is handed over, not whether it is right.
 */
const SPOT = {
  type: "hotspot",
  background,
  hotspots: [{ id: "w", label: "Окно", shape: { kind: "circle", x: 0.5, y: 0.5, radius: 0.1 } }],
};

// Each row has a name, the question's fields, what is done on the page and the answer that has to
// come out.
test.each<[string, object, (shown: Shown) => Promise<void>, unknown]>([
  ["one option", { options: abc, correctIds: ["Б"] }, ({ press }) => press("Вега"), "В"],
  [
    "several options, in the order of picking",
    { type: "multiple_response", options: abc, correctIds: ["Б"] },
    async ({ press, answer }) => {
      // The second press on "Альфа" takes it back, leaving "Вега" and "Бета" in the order in which
      // they were picked.
      for (const name of ["Вега", "Альфа", "Бета", "Альфа"]) await press(name);
      await answer.click();
    },
    ["В", "Б"],
  ],
  [
    "true or false",
    { type: "true_false", correctBoolean: true, falseLabel: "Нет" },
    ({ press }) => press("Нет"),
    false,
  ],
  [
    "a few words",
    { type: "short_answer", accepted: ["да"] },
    async ({ screen, answer }) => {
      await screen.getByRole("textbox").fill(" ");
      // A blank text leaves the button disabled, and Enter doesn't send the form then. The keys
      // that follow go on after the space, so the answer is " Да": it is handed over untrimmed.
      await userEvent.keyboard("{Enter}");
      await expect.element(answer).toBeDisabled();
      await userEvent.keyboard("Да{Enter}");
    },
    " Да",
  ],
  [
    "pairs, each text once",
    {
      type: "matching",
      pairs: [
        { id: "1", left: "Один", right: "one" },
        { id: "2", left: "Два", right: "two" },
      ],
      distractors: ["one", "three"],
    },
    async ({ screen, answer }) => {
      const first = screen.getByLabelText("Один");
      // "one" is on offer twice but is listed once. The three different texts and the entry for no
      // choice make four.
      expect(first.getByRole("option").elements()).toHaveLength(4);
      await first.selectOptions("one");
      await expect.element(answer).toBeDisabled();
      // Two different texts fill both rows. The answer is wrong but whole, so it is handed over.
      await screen.getByLabelText("Два").selectOptions("three");
      await answer.click();
    },
    { 1: "one", 2: "three" },
  ],
  [
    "an order, by keyboard from end to end",
    { type: "ordering", items: abc },
    async ({ screen, answer }) => {
      // Two steps down take "Альфа" from first to last, where focus passes to its other button.
      // The third Enter lifts it by one: Б, А, В.
      screen.getByRole("button", { name: "Ниже: Альфа" }).element().focus();
      await userEvent.keyboard("{Enter}{Enter}");
      await expect.element(screen.getByRole("button", { name: "Выше: Альфа" })).toHaveFocus();
      await userEvent.keyboard("{Enter}");
      await answer.click();
    },
    ["Б", "А", "В"],
  ],
  [
    "gaps, whose answers aren't shown",
    { type: "cloze", question: "Решает [один|один человек] в зале" },
    async ({ screen, answer }) => {
      // The brackets hold the accepted texts, parted by a bar. The page shows a line in their
      // place and must not give them away.
      await expect.element(screen.getByText("Решает ____ в зале")).toBeVisible();
      await expect.element(screen.getByText("один")).not.toBeInTheDocument();
      await screen.getByLabelText("Пропуск").fill("один");
      await answer.click();
    },
    { "blank-0": "один" },
  ],
  [
    "a number on a scale",
    { type: "slider", min: 1, max: 2, step: 0.1, value: 1.3 },
    async ({ screen, answer }) => {
      screen.getByRole("slider").element().focus();
      // Three steps of 0.1 from the start at 1 give 1.3, and the number handed over has no binary
      // rest.
      await userEvent.keyboard("{ArrowRight}{ArrowRight}{ArrowRight}");
      await expect.element(screen.getByRole("status")).toHaveTextContent("1.3");
      await answer.click();
    },
    1.3,
  ],
  [
    "rows with one answer each",
    { type: "matrix", columns: abc, rows: [{ id: "r", label: "Ряд", correctIds: ["А"] }] },
    async ({ press, answer }) => {
      await press("Бета", "radio");
      // A second radio button in the row replaces the first, and the row hands over a single id
      // instead of a list.
      await press("Вега", "radio");
      await answer.click();
    },
    { r: "В" },
  ],
  [
    "rows with several answers",
    {
      type: "matrix",
      columns: abc,
      rows: [{ id: "r", label: "Ряд", correctIds: ["А"] }],
      multiplePerRow: true,
    },
    async ({ press, answer }) => {
      await press("Бета", "checkbox");
      // The second press empties the row again, so the button has to be disabled. The ids then
      // come in the order of picking.
      await press("Бета", "checkbox");
      await expect.element(answer).toBeDisabled();
      for (const name of ["Вега", "Альфа"]) await press(name, "checkbox");
      await answer.click();
    },
    { r: ["В", "А"] },
  ],
  [
    "things put in their places by pressing, and moved again",
    PLACES,
    async ({ screen, press, answer }) => {
      await press("Лампа");
      await press("Стол: разместить выбранный объект");
      await expect.element(screen.getByText("Размещено: Стол")).toBeVisible();
      // Pressing an object that already has a place picks it up again, to be moved.
      await press("Лампа");
      const areas = screen.getByRole("group", { name: "Подписанные области" });
      await areas.getByRole("button", { name: "Полка" }).click();
      // "Книга" has no place yet. One zone may take both objects, as the answer shows.
      await expect.element(answer).toBeDisabled();
      await press("Книга");
      await areas.getByRole("button", { name: "Полка" }).click();
      await answer.click();
    },
    { lamp: "shelf", book: "shelf" },
  ],
  [
    "things dragged to their places",
    PLACES,
    async ({ screen, answer }) => {
      for (const [name, zone] of [
        ["Лампа", "Стол"],
        ["Книга", "Полка"],
      ] as const) {
        // More than one button can carry a zone's name; the drop goes to the first of them.
        const place = screen.getByRole("button", { name: zone, exact: true }).first();
        await userEvent.dragAndDrop(screen.getByRole("button", { name }), place);
      }
      await answer.click();
    },
    { lamp: "desk", book: "shelf" },
  ],
  [
    "a place in a picture, by finger",
    SPOT,
    async ({ screen, answer }) => {
      const board = screen.container.querySelector(".sv-spatial__board") as HTMLElement;
      const { width, height } = board.getBoundingClientRect();
      // The second press moves the point, so 0.25 counts and 0.1 is forgotten. closeTo with one
      // digit allows a difference below 0.05, which leaves room for whole pixels.
      for (const x of [0.1, 0.25]) {
        await userEvent.click(board, { position: { x: width * x, y: height / 2 } });
      }
      await answer.click();
    },
    { x: expect.closeTo(0.25, 1), y: expect.closeTo(0.5, 1) },
  ],
  [
    "a place in a picture, by its name",
    SPOT,
    async ({ screen, answer }) => {
      // Choosing a spot by its name gives the middle of its circle.
      screen.getByRole("button", { name: "Окно" }).element().focus();
      await userEvent.keyboard("{Enter}");
      await answer.click();
    },
    { x: 0.5, y: 0.5 },
  ],
])("%s", async (_name, fields, act, expected) => {
  const shown = await show(fields);
  await act(shown);
  // One call with one argument: this also shows that nothing was sent early, as by the Enter on a
  // blank text.
  expect(shown.onAnswer.mock.calls).toEqual([[expected]]);
});

// The two values are used in turn: the first has to be held back, the second mends the answer.
test.each<[string, object, (shown: Shown, value: string) => Promise<void>, string[], RegExp]>([
  [
    "a number with a comma",
    { type: "short_answer", numericTarget: 1.5, tolerance: 0 },
    ({ screen }, value) => screen.getByRole("textbox").fill(value),
    ["1,5", "1.5"],
    /^Нужно число/,
  ],
  [
    "one text for two pairs",
    {
      type: "matching",
      pairs: [
        { id: "1", left: "Один", right: "one" },
        { id: "2", left: "Два", right: "two" },
      ],
    },
    async ({ screen }, value) => {
      // The first row gets "one" both times. "one" in the second row is then used up, since no
      // distractor repeats it; "two" is free.
      await screen.getByLabelText("Один").selectOptions("one");
      await screen.getByLabelText("Два").selectOptions(value);
    },
    ["one", "two"],
    /^Этот вариант уже выбран/,
  ],
])(
  "%s is no answer, and the field says why until it is mended",
  async (_name, fields, write, values, error) => {
    const shown = await show(fields);
    // The defaults keep both typed as strings.
    const [wrong = "", right = ""] = values;
    await write(shown, wrong);
    await shown.answer.click();
    await expect.element(shown.screen.getByRole("alert")).toHaveTextContent(error);
    expect(shown.onAnswer).not.toHaveBeenCalled();
    await write(shown, right);
    // The message has to go with the edit itself, before the button is pressed again.
    await expect.element(shown.screen.getByRole("alert")).not.toBeInTheDocument();
    await shown.answer.click();
    expect(shown.onAnswer).toHaveBeenCalledOnce();
  },
);

// Each case only makes the choice; the answer is sent after the second drawing.
test.each<[string, object, (shown: Shown) => Promise<void>, unknown]>([
  [
    "options",
    { type: "multiple_response", options: abc, correctIds: ["Б"] },
    ({ press }) => press("Вега"),
    ["В"],
  ],
  [
    "words in gaps",
    { type: "cloze", question: "Сначала [вдох], потом [пауза]." },
    async ({ screen }) => {
      await screen.getByRole("textbox").first().fill("вдох");
      await screen.getByRole("textbox").nth(1).fill("пауза");
    },
    { "blank-0": "вдох", "blank-1": "пауза" },
  ],
  [
    "an order",
    { type: "ordering", items: abc },
    ({ press }) => press("Выше: Вега"),
    ["А", "В", "Б"],
  ],
  [
    "things in their places",
    PLACES,
    async ({ press, screen }) => {
      // Here objects are placed by pressing, and last() takes the last of the buttons with the
      // zone's name.
      for (const [name, zone] of [
        ["Лампа", "Стол"],
        ["Книга", "Полка"],
      ] as const) {
        await press(name);
        await screen.getByRole("button", { name: zone, exact: true }).last().click();
      }
    },
    { lamp: "desk", book: "shelf" },
  ],
])("%s are still chosen after a reload", async (_name, fields, choose, expected) => {
  const before = await show(fields);
  await choose(before);
  // Unmounting stands for the reload. The second show has the same question and attempt, hence the
  // same key, and has to find what was chosen without touching the fields.
  await before.screen.unmount();
  const after = await show(fields);
  await after.answer.click();
  expect(after.onAnswer.mock.calls).toEqual([[expected]]);
});

test("a wrong answer is marked, a hint doesn't give the right one away, and the next attempt begins anew", async () => {
  // Marks in the order of abc, not of the page, so the shuffling doesn't matter to the
  // comparisons.
  const kinds = (screen: Shown["screen"]) =>
    abc.map(({ label }) => {
      const { classList } = screen.getByRole("button", { name: label }).element();
      return ["is-right", "is-wrong"].find((kind) => classList.contains(kind)) ?? null;
    });
  // With incorrectFeedback the wrong option is marked but the right one isn't, so that another
  // attempt still makes sense.
  const hinted = await show({ options: abc, correctIds: ["Б"], incorrectFeedback: "Подумайте" });
  const before = hinted.screen
    .getByRole("button")
    .elements()
    .map((one) => one.textContent);
  await hinted.press("Вега");
  await hinted.screen.rerender(hinted.draw({ isAnswered: true }));
  expect(kinds(hinted.screen)).toEqual([null, null, "is-wrong"]);
  // A new attempt has a new key: the marks are gone and nothing is chosen.
  await hinted.screen.rerender(hinted.draw({ attempt: 1 }));
  expect(kinds(hinted.screen)).toEqual([null, null, null]);
  const after = hinted.screen
    .getByRole("button")
    .elements()
    .map((one) => one.textContent);
  // The options have moved on by one place: the first is now the last.
  expect(after).toEqual([...before.slice(1), before[0]]);
  // Taken away first, or the next drawing would put a second button with each name on the page.
  await hinted.screen.unmount();

  // Without a hint, the right option is shown along with the wrong one.
  const plain = await show({ options: abc, correctIds: ["Б"] });
  await plain.press("Вега");
  await plain.screen.rerender(plain.draw({ isAnswered: true }));
  expect(kinds(plain.screen)).toEqual([null, "is-right", "is-wrong"]);
});
