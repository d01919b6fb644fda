/*
 * Checks what the screen says when a recording from an earlier visit still lies on the device.
 * Each test sets up the fake network, then stores a take with its attempt under a signed-in name,
 * and renders last, so the screen finds both when it starts. The cases differ in how the network
 * behaves: no line, a refused sign-in, or an analysis request that gets no answer.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { SELF_INTRO_SCENARIO_ID } from "../../api/trainers/trainer-constants";
import { fakeNetwork } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { flushQueuedTakesIfListed } from "../../voice/offline/offline-take-flush";
import { keepTake } from "../../voice/offline/offline-takes";
import { writeCoachAttempt } from "../../voice/poll/coach-attempt";
import { recordedRequest } from "../../voice/testing";
import { FirstMinuteScreen } from "./FirstMinuteScreen";

/** The screen, with a minute of an earlier visit that still lies on the device. */
async function openWithKeptMinute(name: string) {
  const accessToken = signIn(name);
  const request = recordedRequest({
    scenarioId: SELF_INTRO_SCENARIO_ID,
    training: { firstMinute: true },
  });
  // The attempt reuses the ids of the request, so the kept take and the written attempt speak of
  // the same session.
  const { clientSessionId, scenarioId } = request;
  // 180 000 ms, so the attempt is already three minutes old when the screen opens.
  const startedAt = Date.now() - 180_000;
  const attempt = { clientSessionId, scenarioId, startedAt, mode: "voice" } as const;
  await keepTake(accessToken, request, attempt);
  writeCoachAttempt(accessToken, attempt, scenarioId);
  // Rendering is left to the caller, because one test has to start the sending before the screen
  // exists.
  const open = () =>
    render(
      <FirstMinuteScreen
        accessToken={accessToken}
        entry="home"
        onClose={vi.fn()}
        onFallbackTrainer={vi.fn()}
      />,
    );
  return { accessToken, open };
}

test.each([
  { when: "without a line", isOnline: false, notice: "отправим, когда появится сеть" },
  {
    when: "while the sign-in is refused",
    isOnline: true,
    notice: "отправим, когда вход восстановится",
  },
])("a minute that has waited for long $when goes on saying so", async ({ isOnline, notice }) => {
  vi.spyOn(navigator, "onLine", "get").mockReturnValue(isOnline);
  fakeNetwork(() => (isOnline ? 401 : "offline"));
  // The name differs by case, anna-false and anna-true, so the two cases don't sign in under the
  // same one.
  const { open } = await openWithKeptMinute(`anna-${isOnline}`);
  const screen = await open();
  await expect.element(screen.getByText(notice)).toBeVisible();
  await expect.element(screen.getByRole("list").getByText("Запись ждёт отправки")).toBeVisible();
});

test("a kept minute that is being sent doesn't say that nobody answered", async () => {
  const calls = fakeNetwork(({ url }) => (url.endsWith("/analyze") ? "silent" : 404));
  const { accessToken, open } = await openWithKeptMinute("berta");
  // Not awaited, since the analysis request stays silent and waiting for the flush could hold up
  // the test.
  void flushQueuedTakesIfListed(accessToken);
  // The screen may open once the request is out; earlier it could still meet a take that waits to
  // be sent.
  await expect.poll(() => calls.some(({ url }) => url.endsWith("/analyze"))).toBe(true);
  const screen = await open();
  await expect.element(screen.getByText("Разбираем вашу минуту")).toBeVisible();
  await expect.element(screen.getByText(/Запись сохранена|ждёт отправки/)).not.toBeInTheDocument();
});
