/*
 * Renders the path sheet, the profile's level block and the ceremony overlay in a browser, and
 * checks what a person reads and presses there. Where the server matters, a spy on window.fetch
 * picks the answer and counts the calls. The overlay tests also hold the clock: celebrate fakes
 * the timers, queues a level-up and renders the host, then pass moves time on and lets React draw.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { signIn } from "../../core/util/testing";
import {
  enqueueLevelUps,
  type LevelCeremony,
  setLevelPathV2,
  setTrainerLevels,
} from "../../ui/state/levels/levels";
import { LevelCeremonyHost, LevelPathSheet, ProfileLevelsBlock } from "./level-views";
import { levelRow, SECOND_LEVEL } from "./testing";

/**
 * Counts up before each test, so no two tests sign in under the same name.
 */
let people = 0;
let token = "";

beforeEach(() => {
  people += 1;
  token = signIn(`person ${people}`);
  setTrainerLevels(true);
  setLevelPathV2(false);
});
// Gives back the clock that celebrate holds, or a later test would wait on timers that stand
// still.
afterEach(() => {
  vi.useRealTimers();
});

test("a pressed rung tells of its level until the sheet closes, and an open trial starts from it", async () => {
  setLevelPathV2(true);
  const calls: string[] = [];
  const row = levelRow({ trial: { id: "3.trial", label: "Испытание", state: "open", need: 1 } });
  const sheet = (open: boolean) => (
    <LevelPathSheet
      row={row}
      open={open}
      onClose={() => calls.push("close")}
      onStartTrial={() => calls.push("start")}
    />
  );
  const screen = await render(sheet(true));
  const ladder = screen.getByRole("region", { name: "Все уровни" });
  await ladder.getByRole("button", { name: "Мастер" }).click();
  await expect
    .element(ladder)
    .toHaveTextContent("Мастер · 35 дней практики · Две минуты, без подсказок · обычно ≈ 4 месяца");

  // onClose only records here, so the sheet stays up until the rerender below closes it.
  await screen.getByRole("button", { name: "Пройти испытание" }).click();
  expect(calls).toEqual(["close", "start"]);
  await screen.rerender(sheet(false));
  await screen.rerender(sheet(true));
  await expect.element(ladder).toHaveTextContent("Свободно · 10 дней практики");
});

test("levels that failed to load are asked for again, and each opens its own path", async () => {
  // Level 5 with both a task and a next level: the sheet has to show the way to 6, yet leave the
  // task out.
  const retell = {
    ...SECOND_LEVEL,
    trainer: "retell",
    title: "Пересказ",
    level: 5,
    tier: "Мастер",
    task: "Задание",
    next: { level: 6, tier: "Гуру" },
  };
  vi.spyOn(window, "fetch")
    .mockResolvedValueOnce(Response.json({}, { status: 400 }))
    .mockResolvedValue(Response.json({ trainers: [SECOND_LEVEL, retell] }));
  const screen = await render(<ProfileLevelsBlock accessToken={token} />);
  await screen.getByRole("button", { name: "Повторить" }).click();
  await expect.element(screen.getByText("7 из 10")).toBeVisible();

  await screen.getByRole("button", { name: /^Пересказ/ }).click();
  const sheet = screen.getByRole("dialog");
  await expect.element(sheet).toHaveTextContent("До уровня 6 · Гуру");
  await expect.element(sheet).not.toHaveTextContent("Задание уровня");
});

const RETELL: LevelCeremony = {
  trainer: "retell",
  title: "Пересказ",
  level: 3,
  tier: "Свободно",
  levels: [2, 3],
};
const overlay = () => document.querySelector<HTMLElement>("[data-level-ups]");

/** React draws in a task of its own, which the held clock doesn't run. */
async function pass(ms: number) {
  await vi.advanceTimersByTimeAsync(ms);
  // The second frame is asked for from inside the first, which gives React's own task room to
  // finish.
  await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));
}

async function celebrate(status: number) {
  // Just these two are held. requestAnimationFrame has to stay real, or pass would wait for its
  // frames forever.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  // Makes a new Response for each call, as a body can be read only once.
  const ack = vi
    .spyOn(window, "fetch")
    .mockImplementation(async () => Response.json({}, { status }));
  enqueueLevelUps([RETELL]);
  await render(<LevelCeremonyHost token={token} />);
  return ack;
}

test.each([
  [200, 1],
  [400, 2],
])(
  "two levels are one overlay for 4.7 s; an answer %i makes %i acknowledgements",
  async (status, count) => {
    const ack = await celebrate(status);
    const lines = [
      ...(overlay()?.querySelectorAll(".sv-eyebrow, h2, li > span, button") ?? []),
    ].map((line) => line.textContent);
    expect(lines).toEqual([
      "Новые уровни",
      "Пересказ",
      "Уровень 2 · Уверенно",
      "Уровень 3 · Свободно",
      "Дальше",
    ]);
    // The overlay is up at 4699 ms and gone at 4700. A refused acknowledgement goes out again 3000
    // ms after that, at 7700 in all, and not a millisecond earlier.
    await pass(4699);
    expect(overlay()).not.toBeNull();
    await pass(1);
    expect(overlay()).toBeNull();
    await pass(2999);
    expect(ack).toHaveBeenCalledTimes(1);
    await pass(1);
    expect(ack).toHaveBeenCalledTimes(count);

    // The same levels queued again bring neither an overlay nor a call, even after a refusal.
    enqueueLevelUps([RETELL]);
    await pass(60_000);
    expect(overlay()).toBeNull();
    expect(ack).toHaveBeenCalledTimes(count);
  },
);

test("a hidden page waits, and a level that came meanwhile gets an overlay of its own", async () => {
  const hidden = vi.spyOn(document, "hidden", "get").mockReturnValue(true);
  const ack = await celebrate(200);
  enqueueLevelUps([{ ...RETELL, trainer: "speech", level: 2, levels: [2] }]);
  await pass(60_000);
  // Replacing the getter fires no event, so the test sends one itself. The 60 s spent hidden don't
  // count: the first overlay still gets its full 4700 ms.
  hidden.mockReturnValue(false);
  document.dispatchEvent(new Event("visibilitychange"));
  await pass(4699);
  expect(overlay()?.dataset.levelUps).toBe("retell:3");
  await pass(1);
  expect(overlay()?.dataset.levelUps).toBe("speech:2");

  // The button ends the second overlay early, and it is acknowledged all the same: two overlays,
  // two calls.
  overlay()?.querySelector("button")?.click();
  await pass(0);
  expect(overlay()).toBeNull();
  expect(ack).toHaveBeenCalledTimes(2);
});
