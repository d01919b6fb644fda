/*
 * Leaves the queue screen open overnight and expects the note about a spent day to go once the
 * clock has passed into the next day.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { fakeNetwork } from "../../../core/api/testing";
import { signIn } from "../../../core/util/testing";
import { DuelQueueScreen } from "./DuelQueueScreen";

test("the day's duels are there again in the morning, on a page that stays open", async () => {
  let usedToday = 3;
  fakeNetwork(({ url }) => {
    if (url.endsWith("/v2/duels")) return Response.json({ duels: [], perDay: 3, usedToday });
    return Response.json({ ticket: null });
  });
  // Only the date and the intervals are faked, so promises and the waiting inside expect.element
  // still run in real time.
  vi.useFakeTimers({ toFake: ["Date", "setInterval", "clearInterval"] });
  vi.setSystemTime("2026-03-09T20:00:00Z");
  const screen = await render(
    <DuelQueueScreen token={signIn("anna")} enabled onClose={() => {}} onToast={() => {}} />,
  );
  const dayIsOver = screen.getByText("На сегодня всё.");
  await expect.element(dayIsOver).toBeVisible();

  // The fake server reads this variable at each request, so the next list of duels carries the new
  // quota.
  usedToday = 0;
  vi.setSystemTime("2026-03-10T02:00:00Z");
  vi.advanceTimersByTime(60_000);
  await expect.element(dayIsOver).not.toBeInTheDocument();
});
