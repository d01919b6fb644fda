import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { signIn } from "../../../core/util/testing";
import { SELF_INTRO_STATS, SelfIntroEntry } from "../../../dev/entries/SelfIntroEntry";
import { setTrainerLooks } from "../../../ui/switches/trainer-looks";
import { loadLeverEntry } from "../entry-code";
import "../../../ui/tokens.css";
import "../../../ui/base.css";
import "../../../app/frame/AppFrame.css";

vi.mock("../entry-code", async (original) => ({
  ...(await original<typeof import("../entry-code")>()),
  loadLeverEntry: Object.assign(vi.fn(), { loaded: () => undefined }),
}));

beforeEach(() => {
  document.documentElement.dataset.motion = "off";
  vi.spyOn(window, "fetch").mockImplementation(async () => Response.json(SELF_INTRO_STATS));
  return () => {
    delete document.documentElement.dataset.motion;
  };
});

const open = (entry: React.ReactNode) =>
  render(
    <div className="app-shell">
      <main className="app-surface">{entry}</main>
    </div>,
  );

test("where the newer entry doesn't come, the classic one goes on as a game", async () => {
  setTrainerLooks({ trainer_entry_v2: true, trainer_entry_v3: true });
  vi.mocked(loadLeverEntry).mockRejectedValue(new TypeError("Failed to fetch"));
  const { getByRole, getByText } = await open(<SelfIntroEntry start="practice" />);

  await expect.element(getByText("Коротко о себе — по делу")).toBeVisible();
  await expect.element(getByRole("button", { name: "Говорить" })).toBeEnabled();
  expect(getByRole("radio").query()).toBeNull();
});

test("the classic entry draws, is set by hand and from the library, and says what was done", async () => {
  setTrainerLooks({ trainer_entry_v2: true, trainer_entry_v11: true });
  const onClick = vi.fn();
  const { getByRole, getByText } = await open(
    <SelfIntroEntry accessToken={signIn("anna")} action={{ label: "Говорить", onClick }} />,
  );
  await expect.element(getByText("3 из 36")).toBeVisible();

  await getByRole("button", { name: "Выбрать самому: ситуация" }).click();
  await getByRole("button", { name: "Созвон с клиентом" }).click();
  expect(getByText("Коснитесь колонки, чтобы выбрать самому").query()).toBeNull();
  await getByRole("button", { name: "Говорить" }).click();
  expect(onClick.mock.lastCall?.[0][0]).toBe("Созвон с клиентом");

  await getByRole("button", { name: "Все сценарии" }).click();
  await getByRole("button", { name: /Питч проекта/ }).click();
  await getByRole("button", { name: /Инвестор/ }).click();
  await expect.element(getByRole("button", { name: "Все сценарии" })).toHaveFocus();
  await getByRole("button", { name: "Говорить" }).click();
  expect(onClick).toHaveBeenLastCalledWith(["Питч проекта", "Инвестор"]);
});

test("on a small phone the row that was drawn comes out from behind the action", async () => {
  setTrainerLooks({ trainer_entry_v2: true });
  await page.viewport(320, 500);
  const { container, getByRole } = await open(<SelfIntroEntry />);
  await getByRole("button", { name: "Говорить" }).findElement();
  await vi.waitFor(() => {
    const bottomOf = (selector: string, edge: "top" | "bottom") =>
      container.querySelector(selector)?.getBoundingClientRect()[edge] ?? 0;
    expect(bottomOf("[data-reel-line]", "bottom")).toBeLessThan(
      bottomOf("[data-entry-action]", "top"),
    );
  });
});
