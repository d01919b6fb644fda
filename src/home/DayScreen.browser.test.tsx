/*
 * Tests the day's screen in a real browser, from the streak and the week's goal to the reminder
 * asked for in the first week. `momentWith` builds the model with the app's own builder, while
 * `serve`, `openInMessenger` and the phone shell stand in for the world outside. They must be set
 * up before the screen is rendered. The spies in `ways` are shared by the tests and cleared before
 * each.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { signIn } from "../core/util/testing";
import { DayScreen } from "./DayScreen";
import { buildDayCountedMoment, type DayCountedMoment } from "./day-counted";
import { progressWith } from "./sample-progress";

const dayKey = "2026-03-13";

/**
 * Practice on days 0 to 3 becomes 0 to 4, Monday to Friday, and Friday the 13th is the day that
 * counts. `changes` are laid over the finished model, so nothing that depends on them is worked
 * out anew.
 */
function momentWith(changes: Partial<DayCountedMoment> = {}): DayCountedMoment {
  const moment = buildDayCountedMoment({
    before: progressWith({ practiced: [0, 1, 2, 3] }),
    after: progressWith({ practiced: [0, 1, 2, 3, 4], streak: { current: 5 } }),
    dayKey,
    now: new Date("2026-03-13T12:00:00Z"),
  });
  // Narrows the type for the spread below, and stops with a clear message if the builder finds no
  // moment.
  if (!moment) throw new Error("the day should count");
  return { ...moment, ...changes };
}

const ways = { onHome: vi.fn(), onMore: vi.fn(), onClose: vi.fn() };
const firstWeek = { days: ["2026-03-11", "2026-03-12", dayKey] };

// Without this, a click on the way home in an earlier test would break a later
// `toHaveBeenCalledOnce`.
beforeEach(() => {
  for (const way of Object.values(ways)) way.mockClear();
});
// A left-over global would make the next test look as if it ran in the messenger or the phone app.
afterEach(() => {
  window.Telegram = undefined;
  window.phoneShell = undefined;
});

test("the day is named, ticked and read out, and two ways lead on", async () => {
  const screen = await render(
    <DayScreen {...ways} model={momentWith()} token={null} momentFrom={null} />,
  );
  await expect.element(screen.getByRole("dialog", { name: "5 дней подряд" })).toBeVisible();
  await expect.element(screen.getByRole("heading")).toHaveFocus();
  const days = screen.getByRole("list", { name: "Неделя" }).getByRole("listitem");
  // An item's label and its spoken text have no space between them, so they read as one run, such
  // as "Пнзасчитан". The weekend is still ahead.
  expect(days.elements().map((day) => day.textContent)).toEqual([
    ...["Пн", "Вт", "Ср", "Чт", "Пт"].map((label) => `${label}засчитан`),
    "Сбне засчитан",
    "Всне засчитан",
  ]);
  await screen.getByRole("button", { name: "На главную" }).click();
  expect(ways.onHome).toHaveBeenCalledOnce();
  await screen.getByRole("button", { name: "Ещё тренажёр" }).click();
  expect(ways.onMore).toHaveBeenCalledOnce();
});

// The goal is passed (6 of 5), met exactly (3 of 3) and still open (2 of 3). The last row turns
// `goalMet` off itself, because a changed number of days doesn't recompute it.
test.each([
  [
    { practicedDays: 6, goalDays: 5 },
    "Цель недели выполнена: уже 6 дней",
    "1 неделя подряд с целью",
  ],
  [
    { practicedDays: 3, goalDays: 3, weeksGoalStreak: 2 },
    "Цель недели выполнена: 3 из 3",
    "2 недели подряд с целью",
  ],
  [
    { practicedDays: 2, goalDays: 3, goalMet: false },
    "2 из 3 дней на этой неделе",
    "Цель недели — ещё на шаг ближе",
  ],
])("the week's goal: %o", async (changes, goal, note) => {
  const screen = await render(
    <DayScreen {...ways} model={momentWith(changes)} token={null} momentFrom={null} />,
  );
  await expect.element(screen.getByText(goal, { exact: true })).toBeVisible();
  await expect.element(screen.getByText(note, { exact: true })).toBeVisible();
});

interface Reminders {
  enabled: boolean;
  localHour?: number;
  hours?: { min: number; max: number };
}

/** A server that knows these settings, and what it was sent. */
function serve(practiceReminders: Reminders, channel: "telegram" | "iphone" | null) {
  const sent: { path: string; body: unknown }[] = [];
  vi.spyOn(window, "fetch").mockImplementation(async (input, init) => {
    const { pathname } = new URL(String(input), location.href);
    // Reads are left out, so `sent` holds writes alone. A read has to name GET outright: otherwise
    // it would count as a write, and its absent body would fail to parse.
    if (init?.method !== "GET") sent.push({ path: pathname, body: JSON.parse(String(init?.body)) });
    // Every path gets the same answer, which holds both the settings and the device. A write
    // doesn't change it.
    return Response.json({ practiceReminders, channel, device: { enabled: true } });
  });
  return sent;
}

/**
 * Unlike the tests above, this one passes a token and a first week, which together bring out the
 * reminder.
 */
function showFirstWeekDay(provider: "telegram" | "native" = "telegram") {
  return render(
    <DayScreen
      {...ways}
      model={momentWith()}
      token={signIn("anna", { provider })}
      momentFrom={{ firstWeek, todayKey: dayKey }}
    />,
  );
}

function openInMessenger(isAllowed: boolean) {
  // Answers through the callback at once, as if the person had decided immediately.
  const requestWriteAccess = vi.fn((done?: (answer: boolean) => void) => done?.(isAllowed));
  window.Telegram = { WebApp: { initData: "signed", requestWriteAccess } };
}

test("in the messenger, reminders are switched on at an hour that the server allows", async () => {
  openInMessenger(true);
  // The settings have no hour of their own. With no limits the reminder lands on 19:00, as in the
  // phone test below; here the latest allowed hour makes it 18:00.
  const sent = serve({ enabled: false, hours: { min: 9, max: 18 } }, "telegram");
  const screen = await showFirstWeekDay();
  await screen.getByRole("button", { name: "Напомнить завтра" }).click();

  const tomorrow = screen.getByRole("button", { name: "Завтра — Экспромт" });
  await expect.element(tomorrow).toHaveTextContent("Напомню завтра в 18:00");
  await expect.element(screen.getByRole("button", { name: "На главную" })).toBeVisible();
  // Taken from the browser, so that the test holds in any time zone.
  const { timeZone: timezone } = Intl.DateTimeFormat().resolvedOptions();
  expect(sent).toEqual([
    {
      path: "/v1/me/notification-settings",
      body: { practiceReminders: { enabled: true, localHour: 18, timezone } },
    },
  ]);
});

test("reminders that are on already are only spoken of", async () => {
  openInMessenger(true);
  serve({ enabled: true, localHour: 20 }, "telegram");
  const screen = await showFirstWeekDay();
  await expect.element(screen.getByText("Напомню в 20:00")).toBeVisible();
  // The card for tomorrow is a way home too.
  await screen.getByRole("button", { name: "Завтра — Экспромт" }).click();
  expect(ways.onHome).toHaveBeenCalledOnce();
});

test("the phone app asks softly first; a refusal of the system leaves the way home", async () => {
  // The shell's answer reads this variable at each request, so assigning it later changes what the
  // system says.
  let permission = "denied";
  const token = "a".repeat(64);
  window.phoneShell = {
    isNativePlatform: () => true,
    Plugins: { SanvelNativePush: { requestPush: async () => ({ permission, token }) } },
  };
  const sent = serve({ enabled: false }, null);
  const screen = await showFirstWeekDay("native");
  const offer = screen.getByRole("button", { name: "Напомнить завтра" });
  await offer.click();
  await page.getByRole("button", { name: "Не сейчас" }).click();
  // "Не сейчас" closed the question but kept the offer, so it can be pressed again. This time the
  // answer is yes, and it is the system that refuses.
  await offer.click();
  await page.getByRole("button", { name: "Напомнить", exact: true }).click();
  await expect.element(screen.getByRole("button", { name: "На главную" })).toBeVisible();
  expect(sent).toEqual([]);
  // A fresh screen is needed, because the first one has already moved on from the offer to the way
  // home.
  await screen.unmount();

  permission = "granted";
  const again = await showFirstWeekDay("native");
  await again.getByRole("button", { name: "Напомнить завтра" }).click();
  await page.getByRole("button", { name: "Напомнить", exact: true }).click();
  await expect.element(again.getByText("Напомню завтра в 19:00")).toBeVisible();
  // Nothing was sent before the permission was granted, so the first write is the device's
  // registration.
  expect(sent[0]).toEqual({
    path: "/v1/native/push/devices",
    body: { token, environment: "production", enabled: true },
  });
});
