/*
 * Mounts the first run in a real browser and checks what survives a reload, and who is named as
 * asking for the microphone. The reload tests sign in, answer `fetch` with a fixed session and
 * write a saved state to local storage before they render the host. That order matters, because
 * the host is meant to find the saved run when it mounts. The last test needs none of this and
 * renders the how-to page alone.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { SELF_INTRO_SCENARIO_ID } from "../../api/trainers/trainer-constants";
import { randomUuid } from "../../core/util/random-uuid";
import { signIn } from "../../core/util/testing";
import { type CoachAttempt, writeCoachAttempt } from "../../voice/poll/coach-attempt";
import { analysisWith } from "../../voice/testing";
import { FirstRunT10Host } from "./FirstRunT10Host";
import { T10HowTo } from "./questions/T10HowTo";
import { writeT10State } from "./run/saved-run";
import { createT10State } from "./run/state";

/**
 * The screen and the input are both "text", as they are for someone who chose to type instead of
 * speak.
 */
const typedAt = (screen: "text") => ({ ...createT10State(1), screen, input: "text" }) as const;

test("a typed phrase outlasts a reload", async () => {
  const accessToken = signIn("anna");
  // A new `Response` is made for each call, since a response body can be read only once.
  vi.spyOn(window, "fetch").mockImplementation(async () => Response.json({ session: null }));
  writeT10State("anna", typedAt("text"), localStorage);
  const open = () =>
    render(
      <FirstRunT10Host
        platform="telegram"
        accountId="anna"
        accessToken={accessToken}
        replay={false}
        leavable
        onFinish={vi.fn()}
      />,
    );
  const first = await open();
  await first.getByRole("textbox").fill("Меня зовут Анна, я рисую карты.");
  // Unmounting plays the part of the reload: component state is lost, while local storage stays
  // for the second mount.
  await first.unmount();

  const second = await open();
  await expect.element(second.getByRole("textbox")).toHaveValue("Меня зовут Анна, я рисую карты.");
});

test("an analysis that comes after a reload opens where the take would be made anew", async () => {
  const accessToken = signIn("olga");
  const scenarioId = SELF_INTRO_SCENARIO_ID;
  // The server already has the finished analysis, while the saved state still stands on the
  // waiting screen.
  const session = {
    ...{ sessionId: randomUuid(), scenarioId, status: "succeeded", transcript: "Я Ольга." },
    analysis: analysisWith({}),
  };
  vi.spyOn(window, "fetch").mockImplementation(async () => Response.json({ session }));
  writeT10State("olga", { ...createT10State(1), screen: "analysis" }, localStorage);
  const sent = { clientSessionId: randomUuid(), scenarioId, startedAt: Date.now(), mode: "voice" };
  // The attempt is stored under the same scenario as the session above, so the host has a sent
  // take to ask about.
  writeCoachAttempt(accessToken, sent as CoachAttempt, scenarioId);
  const { getByRole } = await render(
    <FirstRunT10Host
      platform="telegram"
      accountId="olga"
      accessToken={accessToken}
      replay={false}
      leavable
      onFinish={vi.fn()}
    />,
  );
  await expect.element(getByRole("button", { name: "Сказать сильнее" })).toBeVisible();
});

// The platform passed is "telegram", yet the text must name the browser: the page goes by the
// microphone adapter's host and not by this prop.
test("it is the browser that asks for the microphone in a browser", async () => {
  const on = { onNext: vi.fn(), onBack: vi.fn() };
  const screen = await render(<T10HowTo platform="telegram" still {...on} />);
  await expect.element(screen.getByText(/^Браузер спросит про микрофон/)).toBeVisible();
});
