/*
 * Checks in a real browser when the comparison wait offers a way out, and how the phrase game
 * scores its turns. The upload stage is mocked through a mutable object, so a test can set it
 * before rendering. Fake timers skip the long waits, and the cleanup restores both clock and stage
 * between tests.
 */
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { T10Compare } from "./T10Compare";
import { T10PhraseGame } from "./T10PhraseGame";

/**
 * vi.mock is moved above the imports, so the object its factory reads has to be hoisted as well.
 */
const take = vi.hoisted(() => ({ stage: null as string | null }));
vi.mock("../../../first-take/use-first-take", () => ({ useFirstTakeStage: () => take.stage }));

afterEach(() => {
  vi.useRealTimers();
  take.stage = null;
});

test("a wait that began before a reload offers its way out at once, until the analysis comes", async () => {
  const on = { onGuess: vi.fn(), onOpen: vi.fn(), onSkip: vi.fn(), onBack: vi.fn() };
  const take = { isWritten: false, isUnkept: false };
  // Seventy seconds is past the one-minute limit counted from sending, so the exit is there on the
  // first render without moving the clock.
  const wait = { still: true, guess: null, startedAt: Date.now() - 70_000, ...take, ...on };
  const screen = await render(<T10Compare {...wait} ready={false} />);
  const skip = screen.getByRole("button", { name: "Продолжить без разбора" });
  await expect.element(screen.getByText("разбор появится в «Самопрезентации»")).toBeVisible();
  await screen.rerender(<T10Compare {...wait} isUnkept ready={false} />);
  await expect.element(screen.getByText("Если связь прервётся, она пропадёт.")).toBeVisible();
  await skip.click();
  expect(on.onSkip).toHaveBeenCalledOnce();

  // The start time is unchanged and still long ago, which shows that readiness takes precedence
  // over the long wait.
  await screen.rerender(<T10Compare {...wait} ready />);
  await expect.element(screen.getByRole("button", { name: "Смотреть" })).toBeVisible();
  await expect.element(skip).not.toBeInTheDocument();
  await expect.element(screen.getByText("Ещё пара секунд…")).not.toBeInTheDocument();
});

test.each([
  ["uploading", 1],
  ["analyzing", 0],
])("after 28 seconds of a take that is %s, ways on: %i", async (stage, exits) => {
  // Date is faked along with the timers because the elapsed time is compared with Date.now.
  vi.useFakeTimers({ toFake: ["Date", "setTimeout", "clearTimeout"] });
  take.stage = stage;
  const on = { onGuess: vi.fn(), onOpen: vi.fn(), onSkip: vi.fn(), onBack: vi.fn() };
  const sent = { startedAt: Date.now(), isWritten: false, isUnkept: false, ready: false };
  const screen = await render(<T10Compare still guess={null} {...sent} {...on} />);
  // At 28 seconds the one-minute limit is not reached, so an exit can come only from the take
  // being held up.
  vi.advanceTimersByTime(28_000);
  // Real timers return before the short pause; a faked setTimeout would never fire here, and React
  // needs the time to commit its update.
  vi.useRealTimers();
  await new Promise((resolve) => setTimeout(resolve, 50));
  const exit = screen.getByRole("button", { name: "Продолжить без разбора" });
  expect(exit.elements()).toHaveLength(exits);
  expect(screen.container).not.toHaveTextContent("Сравнение идёт дольше");
});

test("the game counts the stronger phrase, and changes its place with every turn", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const screen = await render(<T10PhraseGame />);
  // Locators look the button up again on each use, so the same two places also serve the next
  // turn.
  const [first, second] = [0, 1].map((place) => screen.getByRole("button").nth(place));
  await second?.click();
  expect(screen.container).toHaveTextContent("Да! «Ну» и «в общем» прячут суть.");
  expect(first?.element()).toBeDisabled();

  await vi.advanceTimersByTimeAsync(1100);
  // The same place is clicked again, but the stronger phrase is now first. The answer is therefore
  // wrong and the score stays at 1.
  await second?.click();
  expect(screen.container).toHaveTextContent(
    /Счёт\s1.*Сильнее первая: Уверенно и с первым шагом\./,
  );
});
