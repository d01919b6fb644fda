import { type ComponentProps, useEffect } from "react";
import { createPortal } from "react-dom";
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { setAnalysisAsk } from "../../../core/device/analysis-ask";
import { signIn } from "../../../core/util/testing";
import { NEAR, TRANSCRIPT } from "../../../dev/results/analyses";
import { useInResultDetails, useResultPortals } from "../../../ui/kit/result-details";
import { setTrainerLooks } from "../../../ui/switches/trainer-looks";
import { compareAttemptRows } from "../../../voice/second-attempt/compare";
import { scoresOf } from "../../../voice/testing";
import "../../../ui/tokens.css";
import "../../../ui/base.css";
import { ImpromptuResultV2 } from "./ImpromptuResultV2";

const UNIFIED = { trainer_result_v2: true, trainer_round_v11: true, results_unified_v1: true };
/**
 * 4240 ms is shown as "4,2 с" in the first test.
 */
const RESULT = { sessionId: "take-1", analysis: NEAR, transcript: TRANSCRIPT, analysisMs: 4240 };

/** The trainer's panel, as far as the result sees it. */
function Panel() {
  const portals = useResultPortals();
  const isInDetails = useInResultDetails();
  // The report becomes the caption of the figures row. `portals` is a new object whenever a row's
  // element mounts, so the effect runs again; a repeated text leaves the facts as they were, which
  // keeps this from looping.
  useEffect(() => portals?.report("numbers", "128 слов в минуту"), [portals]);
  return (
    <>
      {isInDetails ? "Пять оценок" : "Слушаем запись"}
      {portals?.numbers && createPortal("Две паузы", portals.numbers)}
    </>
  );
}

/**
 * By default a take without a result that isn't waiting either; the given props are spread last
 * and override these.
 */
const view = (props: Partial<ComponentProps<typeof ImpromptuResultV2>>) => (
  <ImpromptuResultV2
    accessToken={signIn("anna")}
    result={null}
    analysis={<Panel />}
    waiting={false}
    meta="Вы говорили 17 секунд"
    onRepeat={vi.fn()}
    onNewTopic={vi.fn()}
    onShare={vi.fn()}
    {...props}
  />
);
const namesOf = (container: Element, selector: string) =>
  [...container.querySelectorAll(selector)].map(({ textContent }) => textContent);

beforeEach(() => {
  setTrainerLooks(UNIFIED);
  setAnalysisAsk(false);
  localStorage.clear();
});

test("a take says where one stands and what to do better, in its own rows", async () => {
  const screen = await render(view({ result: RESULT }));
  const { container } = screen;
  await expect.element(screen.getByText("Почти у цели")).toBeVisible();
  await expect.element(screen.getByText("64", { exact: true })).toBeVisible();
  // The score is 64 and good begins at 70, so 6 points are left.
  expect(container.textContent).toContain("из 100 · до «хорошо» 6 баллов");
  const point = screen.getByRole("region", { name: "Главная точка роста · Примеры" });
  await expect.element(point).toHaveTextContent("Примеры 52 · хорошо от 70");
  expect(container.textContent).toContain("Разбор за 4,2 с");

  // Rows come in the order of `unifiedRows`. There is no «Было → стало» without a comparison.
  expect(namesOf(container, "[data-result-row]:not([hidden]) .sv-row-text b")).toEqual([
    "Цифры речи",
    "Ваша речь с метками",
    "Подробный разбор",
    "Как сказать сильнее",
    "Поделиться",
  ]);
  // The button's name joins the row's title with the caption that the panel reported, though the
  // details row, where the panel stands, hasn't been opened.
  const numbers = screen.getByRole("button", { name: "Цифры речи 128 слов в минуту" });
  await numbers.click();
  await expect.element(screen.getByText("Две паузы")).toBeVisible();
  // One link is left: the repeat is the primary button, and sharing has a row.
  expect(namesOf(container, ".sv-link")).toEqual(["Новая тема"]);
});

test("the question whether it helped stands in a row, or as a card under the main point", async () => {
  const inRow = await render(view({ result: RESULT }));
  await expect
    .element(
      inRow.getByRole("region", { name: "Разбор помог?" }).getByRole("button", { name: "Да" }),
    )
    .toBeVisible();
  // The first view is removed before the setting changes, so that only the second one is on the
  // page.
  await inRow.unmount();
  setAnalysisAsk(true);
  const { container } = await render(view({ result: RESULT }));
  expect(namesOf(container, "[data-analysis-ask] button")).toEqual(["Да", "Не очень"]);
  expect(container.querySelector("[data-result-row=rate]")).toBeNull();
});

test("a second attempt is set beside the first, and never wears the third look", async () => {
  // The third look is on and the unified one off, so the comparison alone keeps `ReadyImpromptu`
  // from choosing the third look.
  setTrainerLooks({ ...UNIFIED, results_unified_v1: false, result_v3: true });
  const side = (score: number) => ({ scores: scoresOf(score), fillersPer100: null, hedges: null });
  const comparison = compareAttemptRows(side(50), side(64));
  const screen = await render(view({ result: RESULT, comparison, onAgain: vi.fn() }));
  await expect.element(screen.getByRole("heading", { name: "Вторая попытка" })).toBeInTheDocument();
  // 50 comes from the overall row of the comparison, 64 from the analysis itself; the gain is 64 −
  // 50 = 14.
  await expect
    .element(screen.getByRole("region", { name: "Сравнение попыток" }))
    .toHaveTextContent("Первая попытка 50, вторая 64, лучше на 14");
});

test("the third look marks one's fillers and masks what shouldn't be read", async () => {
  setTrainerLooks({ ...UNIFIED, results_unified_v1: false, result_v3: true });
  const screen = await render(view({ result: RESULT }));
  const speech = screen.getByRole("region", { name: "Ваша речь" });
  // The swear word is masked in the text on show, while the fillers are wrapped in `mark`
  // elements.
  await expect.element(speech).toHaveTextContent("Раньше я, б***, соглашался");
  expect(namesOf(speech.element(), "mark")).toEqual(["Ну", "Э-э"]);
});

test("while the take is on its way, one can go on; what to do moves out of the panel's way", async () => {
  const primary = ".sv-button-primary";
  const waiting = await render(view({ waiting: true }));
  expect(waiting.container.querySelector(".sv-skel")).not.toBeNull();
  expect(namesOf(waiting.container, primary)).toEqual(["Повторить эту тему"]);
  expect(waiting.container.textContent).toContain("Вы говорили 17 секунд");

  // The earlier view is still mounted, so these checks look only inside their own container. With
  // the panel acting there is no primary button, and the repeat becomes the first link.
  const acting = await render(view({ panelActs: true }));
  expect(namesOf(acting.container, primary)).toEqual([]);
  expect(namesOf(acting.container, ".sv-link")).toEqual([
    "Повторить эту тему",
    "Новая тема",
    "Поделиться",
  ]);

  // With the newer wait the panel brings a whole screen of its own, so both the skeleton and the
  // line with the speaking time give way.
  setTrainerLooks({ ...UNIFIED, trainer_wait_v11: true });
  const { container } = await render(view({ waiting: true }));
  expect(container.querySelector(".sv-skel")).toBeNull();
  expect(container.textContent).not.toContain("Вы говорили 17 секунд");
});
