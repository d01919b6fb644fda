/*
 * Drives the whole retelling screen in a real browser against a fake network and checks three
 * promises: a discarded recording is not sent later, a spent day opens again when the date
 * changes, and the start button looks busy while consent is pending. Each test signs in under its
 * own name and enters through the choice of game or practice.
 */
import * as v from "valibot";
import { expect, onTestFinished, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { aiConsentBeforeStart } from "../../api/coach/ai-consent";
import { fakeNetwork } from "../../core/api/testing";
import { DAY_MS } from "../../core/app-day";
import { forgetServerTime, noteServerTime } from "../../core/server-time";
import { pause } from "../../core/util/pause";
import { signIn } from "../../core/util/testing";
import { createHeldTake } from "../framework/round/held-take";
import { RetellScreen } from "./RetellScreen";

// With spy, the module keeps its real behaviour, and a single test can still replace one call.
vi.mock("../../api/coach/ai-consent", { spy: true });

const TEXT = {
  id: "8a1b7a5e-00aa-4000-8000-000000000001",
  level: 1,
  title: "Репей",
  body: "Инженер пришёл с прогулки в репьях и рассмотрел их под микроскопом.",
  facts: ["Пришёл в репьях", "Рассмотрел их", "Придумал застёжку"],
};

/**
 * Only level 1 is open; levels 2 and 3 come back as locked.
 */
const levels = [1, 2, 3].map((level) => ({
  level,
  available: level === 1,
  reason: level === 1 ? "ok" : "locked",
  excellent: 0,
}));

test("a kept retelling that is thrown away with the change of experience is never sent", async () => {
  const accessToken = signIn("anna");
  const take = { audioBase64: "AAAA", format: "webm", seconds: 20 } as const;
  const id = "8a1b7a5e-00aa-4000-8000-000000000002";
  // Stored before the screen renders, so the game finds a recording left over from earlier.
  createHeldTake("retell", v.unknown()).keep({ id, ...take, task: { text: TEXT } });
  // Sending fails with 500, which leaves the recording on the device and the resend button on
  // screen.
  const calls = fakeNetwork(({ url }) => (url.includes("/analyze") ? 500 : 404));
  const sent = () => calls.filter(({ url }) => url.includes("/analyze")).length;

  const screen = await render(<RetellScreen accessToken={accessToken} onBack={vi.fn()} />);
  const button = (name: string | RegExp) => screen.getByRole("button", { name });
  await button(/^Игра/).click();
  await expect.element(button("Повторить отправку")).toBeVisible();
  // Counted after the first failed sending, so the comparison at the end sees only requests made
  // after the deletion.
  const before = sent();
  await button(/сменить режим/).click();
  await button("Удалить").click();
  await button(/^Практика/).click();
  // An unwanted sending would start without a click, so the test has to leave it time to happen.
  await pause(300);
  expect(sent()).toBe(before);
});

test("a day whose retellings are over ends, also on a screen that stays open over night", async () => {
  // Registered first, so the shifted clock is reset even if an expectation below fails.
  onTestFinished(forgetServerTime);
  // Read anew on each request: 0 answers with a spent quota and one round done, 1 with an open
  // quota and none done.
  let remaining = 0;
  fakeNetwork(({ url }) => {
    if (!url.includes("/retell/state")) return 404;
    const quota = { allowed: remaining > 0, remaining, limit: 1 };
    return Response.json({ levels, quota, todayRounds: 1 - remaining });
  });
  const screen = await render(<RetellScreen accessToken={signIn("vera")} onBack={vi.fn()} />);
  await screen.getByRole("button", { name: /^Игра/ }).click();
  const start = screen.getByRole("button", { name: "Начать", exact: true });
  await expect.element(screen.getByText(/^На сегодня всё/).first()).toBeVisible();
  await expect.element(start).not.toBeInTheDocument();
  remaining = 1;
  // Moves the server's clock on by one day. Nothing is clicked after this, so the screen has to
  // fetch the new standing by itself.
  noteServerTime(Date.now() + DAY_MS);
  await expect.element(start).toBeVisible();
});

test("a press to begin shows while the phone still asks about the consent", async () => {
  // A promise that never settles holds the start at the consent step, so the busy state can't pass
  // before it is checked.
  vi.mocked(aiConsentBeforeStart).mockReturnValueOnce(new Promise(() => {}));
  const quota = { allowed: true, remaining: 1, limit: 1 };
  fakeNetwork(({ url }) =>
    url.includes("/retell/state") ? Response.json({ levels, quota, todayRounds: 0 }) : 404,
  );
  const screen = await render(<RetellScreen accessToken={signIn("boris")} onBack={vi.fn()} />);
  await screen.getByRole("button", { name: /^Игра/ }).click();
  const begin = screen.getByRole("button", { name: "Начать", exact: true });
  await begin.click();
  await expect.element(begin).toHaveAttribute("aria-busy", "true");
});
