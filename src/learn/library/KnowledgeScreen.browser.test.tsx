import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { fakeNetwork } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { KnowledgeScreen } from "./KnowledgeScreen";
import "../../ui/tokens.css";
import "../../ui/base.css";

test("whoever searches sees the first result above the keyboard of a small phone", async () => {
  const items = ["Пауза", "Голос", "Взгляд", "Жест"].map((title, index) => ({
    ...{ id: title, title, type: "card" },
    progressStatus: index === 3 ? "viewed" : null,
  }));
  fakeNetwork(({ url }) => Response.json({ items: url.includes("/knowledge/items") ? items : [] }));
  await page.viewport(320, 568);
  const screen = await render(
    <KnowledgeScreen
      accessToken={signIn("reader")}
      materialsReader
      videoResume={false}
      showHelp={false}
      onTabChange={vi.fn()}
      onOpenCourses={vi.fn()}
      onOpenTongueDeck={vi.fn()}
      onRegisterBackHandler={vi.fn()}
      onOverlayActiveChange={vi.fn()}
      onProgressRitual={vi.fn()}
    />,
  );
  await expect.element(screen.getByText("Продолжить")).toBeVisible();
  await screen.getByRole("searchbox").fill("жест");
  const found = screen.getByRole("listitem");
  await expect.element(found).toHaveTextContent("Жест");
  expect(found.element().getBoundingClientRect().bottom).toBeLessThan(568 - 260);

  await screen.getByRole("button", { name: "Очистить поиск" }).click();
  await expect.element(screen.getByText("Продолжить")).toBeVisible();
});
