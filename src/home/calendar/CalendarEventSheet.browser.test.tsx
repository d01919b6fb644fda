/*
 * Renders the event sheet in a browser against a fake network and, in the last test, a stubbed
 * phone shell. The tests follow what the sheet offers for an event: sign-up, the promise of a
 * reminder, the link and the phone's calendar. Event times are relative to the present, because
 * the sheet compares them with the clock.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { CalendarEvent } from "../../api/home/content";
import { fakeNetwork, type Outcome } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { CalendarEventSheet } from "./CalendarEventSheet";
import { eventWith as anyEventWith } from "./testing";

/**
 * Negative minutes lie in the past: -120 is two hours ago.
 */
const inMinutes = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();
/**
 * An event starts in an hour unless the change says otherwise, so time doesn't rule out sign-up by
 * default.
 */
const eventWith = (change: Partial<CalendarEvent> = {}) =>
  anyEventWith({ startsAt: inMinutes(60), ...change });

/**
 * Set anew before each test and read when sheet is called, so sheet must be called inside a test.
 */
let token = "";
beforeEach(() => {
  token = signIn("anna");
});

const sheet = (event: CalendarEvent) => (
  <CalendarEventSheet accessToken={token} event={event} onClose={vi.fn()} />
);

test("people sign up, and the next event knows nothing of it", async () => {
  // The network handler reads this variable at each request, so assigning it later lets the second
  // press succeed on the same sheet.
  let answer: Outcome = 500;
  const calls = fakeNetwork(() => answer);
  const screen = await render(sheet(eventWith({ id: "a/1" })));
  const signUp = screen.getByRole("button", { name: "Записаться" });
  await signUp.click();
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Не удалось записаться");

  answer = Response.json({});
  await signUp.click();
  await expect.element(screen.getByText(/^Вы записаны\. Напомним в боте/)).toBeVisible();
  // The slash in the id has to be escaped, or it would split the path into one more segment.
  expect(calls.at(-1)?.url).toContain("/v1/calendar/a%2F1/register");

  // Another id gives the details another key, so the finished sign-up is dropped with the old
  // ones.
  await screen.rerender(sheet(eventWith({ id: "2" })));
  await expect.element(signUp).toBeVisible();
  expect(screen.getByText(/^Вы записаны/).elements()).toHaveLength(0);
});

test("nobody signs up for what is over, or is promised a reminder of it", async () => {
  const startsAt = inMinutes(-120);
  const endsAt = inMinutes(-60);
  const screen = await render(sheet(eventWith({ startsAt, endsAt })));
  const signUp = screen.getByRole("button", { name: "Записаться" });
  await expect.element(screen.getByRole("dialog")).toBeVisible();
  expect(signUp.elements()).toHaveLength(0);

  // The person is registered, but the event is over, so the line with the reminder must be missing
  // as well.
  await screen.rerender(sheet(eventWith({ id: "2", startsAt, endsAt, registered: true })));
  expect(screen.getByText(/^Вы записаны/).elements()).toHaveLength(0);
  // One that is under way can still be joined.
  await screen.rerender(sheet(eventWith({ id: "3", startsAt, endsAt: inMinutes(1) })));
  await expect.element(signUp).toBeVisible();
});

test("an event of a course says so and needs no sign-up", async () => {
  // The event is neither a webinar nor visible to all, and one of the two is needed for sign-up.
  const ofCourse = { type: "zoom", courseId: "1", cohortNumber: 3, visibility: "entitled" };
  const screen = await render(sheet(eventWith({ ...ofCourse, meetLocked: true })));
  await expect.element(screen.getByText("Курс · Поток №3")).toBeVisible();
  await expect.element(screen.getByText("Мероприятие курса.")).toBeVisible();
  await expect.element(screen.getByText("Ссылка появится ближе к старту.")).toBeVisible();
  expect(screen.getByRole("button", { name: "Записаться" }).elements()).toHaveLength(0);
  // There is no phone shell in this test, so the button for its calendar isn't offered.
  expect(screen.getByRole("button", { name: "В календарь" }).elements()).toHaveLength(0);
});

// Each row gives the platform, the plugin's reply and the expected line. A denied calendar names
// the way through the settings, which differs by platform; an error without that code gets the
// general line.
test.each([
  ["ios", async () => ({ added: true }), "Событие в вашем календаре."],
  ["ios", () => Promise.reject({ code: "CALENDAR_DENIED" }), /iPhone: Sanvel → Календари/],
  ["android", () => Promise.reject({ code: "CALENDAR_DENIED" }), /Sanvel → Разрешения/],
  ["ios", () => Promise.reject(new Error()), "Не получилось открыть календарь."],
])("an %s phone's calendar tells how it went", async (platform, addEvent, line) => {
  // Stubbed before rendering, because the sheet asks about its shell while it renders.
  vi.stubGlobal("phoneShell", {
    isNativePlatform: () => true,
    getPlatform: () => platform,
    Plugins: { SanvelNativeCalendar: { addEvent } },
  });
  const screen = await render(sheet(eventWith()));
  await screen.getByRole("button", { name: "В календарь" }).click();
  // Failures are read from the status too: they arrive as a line of text from an action that
  // succeeded, not as a failed one.
  await expect.element(screen.getByRole("status")).toHaveTextContent(line);
});
