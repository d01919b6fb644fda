/*
 * Browser tests for two blocks of the result screen: the semantics block, reached through its lazy
 * slot, and the card that compares two attempts. They check what is visible together with what a
 * screen reader or keyboard user gets: the focus, the spoken sentences and the names of regions.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { SecondAttemptCompareCard } from "../second-attempt/SecondAttemptCompareCard";
import { analysisWith } from "../testing";
import { AnalysisSemanticsSlot } from "./AnalysisSemanticsSlot";

test("the second example opens by a button and gets the focus", async () => {
  // The slot loads its code on demand, so the checks below must wait for the text instead of
  // reading it right after the render.
  const screen = await render(
    <AnalysisSemanticsSlot
      analysis={analysisWith({
        semantics: {
          coverage: "none",
          core: "",
          missing: "сука",
          fragments: [],
          unclear: 2,
          examples: [
            { label: "Прямо", text: "Я помогаю." },
            { label: "С примером", text: "Вчера я помог." },
          ],
        },
      })}
    />,
  );
  await expect.element(screen.getByText("Не хватило: с***.")).toBeVisible();
  await expect.element(screen.getByText("плохо слышно")).toBeVisible();
  await expect.element(screen.getByText("«Я помогаю.»")).toBeVisible();

  const more = screen.getByRole("button", { name: "Ещё вариант" });
  await more.click();
  await expect.element(more).not.toBeInTheDocument();
  // The button disappears with the focus on it. The exact text, label and quote alone, proves that
  // the focus went to the new example and not to the body, which holds more.
  await expect.poll(() => document.activeElement?.textContent).toBe("С примером«Вчера я помог.»");
});

test("an analysis that says nothing of its topic shows no block", async () => {
  const screen = await render(<AnalysisSemanticsSlot analysis={analysisWith({})} />);
  // Without semantics the slot returns null before any loading starts, so the empty container can
  // be checked at once.
  expect(screen.container.innerHTML).toBe("");
});

test("two attempts stand side by side, for eyes and for ears", async () => {
  const share = vi.fn();
  const notificationOccurred = vi.fn();
  // The haptic goes through the global Telegram object; the stub has just the one function that
  // the card is expected to call.
  vi.stubGlobal("Telegram", { WebApp: { HapticFeedback: { notificationOccurred } } });
  const rows = [{ key: "clarity", label: "Ясность", before: "60", after: "68", delta: "+8" }];
  // A function of the second score, so that the same card can be rendered again with a worse
  // result.
  const card = (after: number) => (
    <SecondAttemptCompareCard
      before={62}
      after={after}
      headline="Совет сработал: ясность +8"
      rows={rows}
      animate
      haptic
      onShare={share}
    />
  );
  const screen = await render(card(70.4));
  const region = screen.getByRole("region", { name: "Сравнение попыток" });
  // 70.4 is shown as 70, and the difference matches the shown numbers: 70 - 62 = 8.
  await expect.element(region).toHaveTextContent("62 → 70 +8");
  await expect.element(region).toHaveTextContent("Первая попытка 62, вторая 70, лучше на 8");
  await expect.element(screen.getByRole("definition")).toHaveTextContent("было 60, стало 68");
  await expect.poll(() => notificationOccurred).toHaveBeenCalledExactlyOnceWith("success");

  await screen.getByRole("button", { name: "Поделиться прогрессом" }).click();
  expect(share).toHaveBeenCalledOnce();

  await screen.rerender(card(57));
  // The second score is now lower: 57 - 62 = -5, written with a true minus sign (U+2212), not a
  // hyphen.
  await expect.element(region).toHaveTextContent("62 → 57 \u22125");
  await expect.element(region).toHaveTextContent("вторая 57, ниже на 5");
});
