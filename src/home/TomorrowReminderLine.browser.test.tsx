/*
 * Checks the line about tomorrow's reminder against a host made of mocks: changing the hour,
 * failing to save, an hour outside the choices, and telling an account only once. The last test
 * skips the component and checks which request a saved hour becomes. Tests install their host
 * before rendering, and it is removed again after each one.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { signIn } from "../core/util/testing";
import {
  setTomorrowReminderHost,
  type TomorrowReminder,
} from "../ui/state/home/tomorrow-reminder-host";
import { isOptInUnasked } from "../ui/state/seen-marks";
import { TomorrowReminderLine } from "./TomorrowReminderLine";
import { saveTomorrowReminderHour } from "./tomorrow-reminder";

/**
 * With the device's own zone the hours need no shifting, so 19 reads as 19:00 wherever the tests
 * run.
 */
const deviceZone = Intl.DateTimeFormat().resolvedOptions().timeZone;
/**
 * Both bounds can be chosen: the tests pick 08:00 as well as 20:00.
 */
const reminder: TomorrowReminder = {
  localHour: 19,
  timezone: deviceZone,
  hours: { min: 8, max: 20 },
  day2: "Экспромт",
};

beforeEach(() => {
  localStorage.clear();
  // Vitest runs a function returned from beforeEach as the cleanup after each test.
  return () => setTomorrowReminderHost(null);
});

/**
 * The changes come last and replace the defaults, and the returned host holds the very mocks the
 * component will call.
 */
function offer(changes = {}) {
  const host = {
    accountId: "anna",
    channel: "telegram" as const,
    load: vi.fn(async (): Promise<TomorrowReminder | null> => reminder),
    save: vi.fn(async () => {}),
    ...changes,
  };
  setTomorrowReminderHost(host);
  return host;
}

// The first choice fails and the second succeeds, in the same open picker.
test("another hour is chosen on the spot, also after it couldn't be saved", async () => {
  const { save } = offer();
  const screen = await render(<TomorrowReminderLine />);
  await expect.element(screen.getByText(/^Завтра в 19:00 напишу в боте/)).toBeVisible();
  await screen.getByRole("button", { name: "Другое время" }).click();

  const hour = screen.getByLabelText("Во сколько напомнить завтра");
  // Only the next call is rejected; after that the mock saves again.
  save.mockRejectedValueOnce(new Error("no network"));
  await hour.selectOptions("08:00");
  await expect
    .element(screen.getByRole("alert"))
    .toHaveTextContent("Не получилось сохранить. Попробуйте ещё раз");
  // The failed save left the reminder alone, so the picker is back at its hour.
  await expect.element(hour).toHaveValue("19");

  await hour.selectOptions("20:00");
  await expect.element(screen.getByText(/^Завтра в 20:00/)).toBeVisible();
  // The second argument is still the untouched reminder with 19, as the failed 8 never replaced
  // it.
  expect(save).toHaveBeenLastCalledWith(20, reminder);
  await expect.element(hour).not.toBeInTheDocument();
});

// 21 lies outside 8 to 20, so the picker stands on its empty entry. That makes 20 a real change,
// which the browser reports.
test("told an hour that isn't offered, the nearest one can be chosen", async () => {
  const late = { ...reminder, localHour: 21 };
  const { save } = offer({ load: async () => late });
  const screen = await render(<TomorrowReminderLine />);
  await screen.getByRole("button", { name: "Другое время" }).click();

  const hour = screen.getByLabelText("Во сколько напомнить завтра");
  await expect.element(hour).toHaveValue("");
  await hour.selectOptions("20:00");
  expect(save).toHaveBeenCalledExactlyOnceWith(20, late);
});

// The first load gives null and doesn't count as telling. The second shows the line and settles
// the question, so the third render shows nothing and the load count stays at two.
test("an account is told once, and then needs no other offer", async () => {
  const { load } = offer({ load: vi.fn().mockResolvedValueOnce(null).mockResolvedValue(reminder) });
  const first = await render(<TomorrowReminderLine />);
  await vi.waitFor(() => expect(load).toHaveBeenCalledOnce());
  expect(isOptInUnasked()).toBe(true);
  await first.unmount();

  const second = await render(
    <TomorrowReminderLine promiseText={(hour) => `Напомню в боте в ${hour}:00`} />,
  );
  await expect.element(second.getByText("Напомню в боте в 19:00")).toBeVisible();
  expect(isOptInUnasked()).toBe(false);
  await second.unmount();

  const third = await render(<TomorrowReminderLine />);
  expect(load).toHaveBeenCalledTimes(2);
  expect(third.container).toBeEmptyDOMElement();
});

// Both rows save the hour 10. Hours up to 20 lead to a flat body, and hours up to 22 to one nested
// under practiceReminders.
test.each([
  [20, "/v1/me/reminder-prefs", { localHour: 10, timezone: deviceZone }],
  [
    22,
    "/v1/me/notification-settings",
    { practiceReminders: { localHour: 10, timezone: deviceZone } },
  ],
])("with hours until %i, the new one goes to %s", async (max, path, body) => {
  // Each call makes its own Response, since a response body can be read only once.
  const fetched = vi.spyOn(window, "fetch").mockImplementation(async () => Response.json({}));
  await saveTomorrowReminderHour(signIn("anna"), 10, { ...reminder, hours: { min: 9, max } });
  // The fallback lets a missing request fail at the path check instead of at the destructuring.
  const [url, init] = fetched.mock.calls[0] ?? [];
  expect(String(url)).toContain(path);
  expect(JSON.parse(String(init?.body))).toEqual(body);
});
