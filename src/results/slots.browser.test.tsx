/*
 * Draws result slots in a browser, with the loaders of late code replaced by ones whose outcome a
 * flag decides. It follows a slot from a failed load through the retry to a second mount, checks
 * the readiness rule by itself, and looks at the frame around a pending take.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { setTrainerLooks } from "../ui/switches/trainer-looks";
import { analysisWith } from "../voice/testing";
import "../ui/tokens.css";
import "../ui/base.css";
import { CoachResultSlot, isResultSlotReady, ResultSlotFrame } from "./slots";

/**
 * The mock's factory is moved above the imports, so the flag has to be hoisted too. It is an
 * object because the loader reads `isOn` at each import: a test can switch it after the failure.
 */
const network = vi.hoisted(() => ({ isOn: true }));
vi.mock("./late-code", async () => {
  const { preloadableImport } = await import("../ui/lazy/preloadable-import");
  return {
    loadWaitGame: preloadableImport(() => import("./wait-game/wait-game")),
    loadResultViews: preloadableImport(() =>
      network.isOn ? import("./result-views") : Promise.reject(new Error("offline")),
    ),
  };
});

test("views that don't come are offered again, and then stand without a placeholder", async () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  network.isOn = false;
  const result = <CoachResultSlot hue="persuasion" analysis={analysisWith({})} />;
  const screen = await render(result);
  await expect
    .element(screen.getByRole("alert"))
    .toHaveTextContent("Не удалось показать результат. Проверьте связь.");

  network.isOn = true;
  await screen.getByRole("button", { name: "Повторить" }).click();
  await expect.element(screen.getByRole("heading", { name: "Разбор готов" })).toBeInTheDocument();
  await screen.unmount();

  // The views are loaded by now. `elements()` looks once, without waiting, so a skeleton on the
  // first render would give 0 headings instead of 1.
  const next = await render(result);
  expect(next.getByRole("heading", { name: "Разбор готов" }).elements()).toHaveLength(1);
});

test.each([
  [{}, true],
  [{ waiting: false, result: {} }, true],
  [{ waiting: true, result: {} }, false],
  [{ waiting: false, result: null }, false],
])("a wait game is handed over once the result is here: %j", (props, isReady) => {
  expect(isResultSlotReady(props)).toBe(isReady);
});

test("a pending take shows the shape of its result, unless nothing is analysed", async () => {
  setTrainerLooks({ trainer_result_v2: true });
  const draw = async (active: boolean) => {
    const { container } = await render(
      <ResultSlotFrame label="Проверяем пересказ…" active={active}>
        <p>Слушаем</p>
      </ResultSlotFrame>,
    );
    return [container.textContent, container.querySelector(".sv-skel") !== null];
  };
  // The text is "Слушаем" alone both times: the skeleton adds a shape, but not its label.
  expect(await draw(true)).toEqual(["Слушаем", true]);
  expect(await draw(false)).toEqual(["Слушаем", false]);
});
