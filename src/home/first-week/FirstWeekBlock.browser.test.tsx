/*
 * Renders FirstWeekBlock in a real browser together with useFirstWeekTelegramAsks, so a click runs
 * through the block, the hook and the network layer. The messenger is a stub on window.Telegram,
 * and the server is a fake that records its calls for the tests to read. Home wires the two
 * together the way a page would, always with the large card on.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { fakeNetwork, type SentCall } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { ALL_TRAINERS } from "../v3/testing";
import { FirstWeekBlock } from "./FirstWeekBlock";
import { buildFirstWeek } from "./first-week";
import { useFirstWeekTelegramAsks } from "./use-first-week-telegram-asks";

/**
 * What the fake server answers until something is changed. The range ends at 18, so REMINDER_HOUR,
 * which is 19, does not fit in it.
 */
const reminders = { enabled: false, localHour: 9, hours: { min: 9, max: 18 } };
/**
 * The stub's answer about writing. beforeEach does not reset it, so a test that presses the
 * reminder button sets it first.
 */
let mayWrite = true;
let calls: SentCall[];

beforeEach(() => {
  localStorage.clear();
  window.Telegram = {
    WebApp: {
      initData: "user=anna",
      version: "8.0",
      // Answers at once and reads mayWrite at the moment of the call, not at setup.
      requestWriteAccess: (answer: (isAllowed: boolean) => void) => answer(mayWrite),
    },
  } as unknown as typeof window.Telegram;
  calls = fakeNetwork(({ method, body }) => {
    const change = method === "PUT" ? (body as { practiceReminders: object }) : undefined;
    // A PUT is answered with its own fields laid over the defaults. Nothing is kept, so a later
    // GET would show the defaults again.
    const practiceReminders = { ...reminders, ...change?.practiceReminders };
    return Response.json({ channel: "telegram", practiceReminders });
  });
});
afterEach(() => {
  window.Telegram = undefined;
});

interface HomeProps {
  token: string;
  isDone: boolean;
  active?: boolean;
}

/**
 * The one practised day is 2 March. With isDone today is that same day, so the day counts as done;
 * without it today is 3 March and practice is still due.
 */
function Home({ token, isDone, active = true }: HomeProps) {
  const week = buildFirstWeek({
    firstWeek: { days: ["2026-03-02"] },
    todayKey: isDone ? "2026-03-02" : "2026-03-03",
    trainers: ALL_TRAINERS,
    firstMinute: false,
    voiceWarmup: false,
    pendingImpromptu: false,
    d2: true,
    streak: 1,
  });
  const telegram = useFirstWeekTelegramAsks({
    accessToken: token,
    active,
    day: 1,
    notifyPrivacy: true,
  });
  return (
    week && (
      <FirstWeekBlock
        week={week}
        unlocks={{ league: false, year: false, trials: false, weekly: true }}
        telegram={telegram}
        onStart={vi.fn()}
        onMore={vi.fn()}
        extra={null}
        tryToday={false}
        compare={null}
        wow
        goal={null}
      />
    )
  );
}

// The messenger asks once for each page, so the refusal comes first.
test("where the bot may not write, the reminder says so and stays off", async () => {
  mayWrite = false;
  const screen = await render(<Home token={signIn("boris")} isDone={false} />);
  await screen.getByRole("button", { name: "Да" }).click();
  await expect.element(screen.getByText(/^Sanvel пока не может вам писать/)).toBeVisible();
  // The refusal ends the matter on the client: the settings were read, and no PUT followed.
  expect(calls.map(({ method }) => method)).toEqual(["GET"]);
});

test("a day that is done asks to be reminded, at an hour at which reminders may come", async () => {
  mayWrite = true;
  const screen = await render(<Home token={signIn("anna")} isDone />);
  await screen.getByRole("button", { name: "Напомнить завтра в 18:00" }).click();
  await expect.element(screen.getByText("Напомню в 18:00")).toBeVisible();
  // The whole body is compared, so an extra field would fail the test. The time zone depends on
  // the machine, so any string will do.
  expect(calls.at(-1)?.body).toEqual({
    practiceReminders: { enabled: true, localHour: 18, timezone: expect.any(String) },
  });
});

test("the question about reminders stays while home is hidden, so that home comes back whole", async () => {
  const token = signIn("vera");
  const screen = await render(<Home token={token} isDone={false} />);
  await expect.element(screen.getByRole("button", { name: "Да" })).toBeVisible();
  // Same token, only active changes, so this is the same mounted Home being hidden and not a new
  // one.
  await screen.rerender(<Home token={token} isDone={false} active={false} />);
  await expect.element(screen.getByRole("button", { name: "Да" })).toBeVisible();
});
