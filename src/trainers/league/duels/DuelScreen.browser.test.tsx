import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { fakeNetwork } from "../../../core/api/testing";
import { signIn } from "../../../core/util/testing";
import { DuelScreen } from "./DuelScreen";

test("a round that was left can be begun anew for as long as it says, and not a second more", async () => {
  vi.useFakeTimers({ toFake: ["Date", "setInterval", "clearInterval"] });
  const now = Date.now();
  const at = (ms: number) => new Date(now + ms).toISOString();
  const duel = {
    id: "7",
    game: "synonyms",
    status: "open",
    createdAt: at(0),
    expiresAt: at(48 * 3_600_000),
    you: { side: "challenger", nickname: "Анна" },
    round: { game: "synonyms", word: "смелый", letter: "о" },
    attempt: { issuedAt: at(0), deadline: at(83_000), submitted: false },
  };
  fakeNetwork(() => Response.json(duel));
  const screen = await render(
    <DuelScreen
      token={signIn("anna")}
      target={{ duelId: "7" }}
      onClose={vi.fn()}
      onOpenDuel={vi.fn()}
      onToast={vi.fn()}
    />,
  );
  await expect.element(screen.getByText("Начать можно ещё 3 секунды.")).toBeVisible();
  vi.advanceTimersByTime(1000);
  await expect.element(screen.getByText("Начать можно ещё 2 секунды.")).toBeVisible();
  vi.advanceTimersByTime(3000);
  await expect.element(screen.getByText("Раунд не засчитан: время вышло")).toBeVisible();
  await expect
    .element(screen.getByRole("button", { name: "Продолжить раунд" }))
    .not.toBeInTheDocument();
  vi.useRealTimers();
});
