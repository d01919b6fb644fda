/*
 * Checks what needs no rendering: the grouping by day, where a notice leads, the line about the
 * news and the reporting of the device's time zone. The first three work on plain values; the last
 * goes through the settings port to a test server and counts the updates on the way.
 */
import { expect, test, vi } from "vitest";
import { signInToTestServer } from "../../api/testing";
import { PRODUCT_DOMAIN } from "../../core/domains";
import { groupNotificationsByDay } from "./centre/model";
import { notificationDestination } from "./list/destination";
import { loadSettingsWithDeviceZone, SETTINGS_PORT } from "./settings/device-zone";
import { newsChangeLine } from "./settings-copy";

/**
 * Local noon on New Year's Day, as months count from 0, so yesterday already lies in another month
 * and year.
 */
const now = new Date(2026, 0, 1, 12);

test("notices are grouped by the device's day, and those without a date come last", () => {
  // Built from local parts, so the expected days and times don't depend on the zone of the machine
  // that runs the test.
  const dates = [new Date(2026, 0, 1, 9, 5), new Date(2025, 11, 31, 23), new Date(2025, 11, 30)];
  // `never` is no date and stands first, so its last place in the result comes from the grouping
  // and not from the order given.
  const list = ["never", ...dates.map((date) => date.toISOString())].map((createdAt) => {
    return { id: createdAt, title: "", type: "", body: "", href: null, readAt: null, createdAt };
  });
  const days = groupNotificationsByDay(list, now).map(({ label, items }) => [
    label,
    items[0]?.time,
  ]);
  expect(days).toEqual([
    ["Сегодня", "09:05"],
    ["Вчера", "23:00"],
    ["30 декабря 2025", "00:00"],
    ["Раньше", null],
  ]);
});

// `speech_diagnosis` passes unchanged here because only `coach_analysis_ready` is redirected. The
// upper-case scheme in the last row checks that an outside link is recognised whatever its case.
test.each([
  ["support_answer", null, true, "support"],
  ["support_answer", null, false, null],
  ["coach_analysis_ready", "situation__7", true, "coach_history__persuasion"],
  ["generic", "speech_diagnosis", true, "speech_diagnosis"],
  ["generic", `HTTPS://${PRODUCT_DOMAIN}/terms`, true, null],
])("a %s notice with the link %s", (type, href, supportChat, destination) => {
  expect(notificationDestination({ type, href }, supportChat)).toBe(destination);
});

// A day in the year of `now` is written without the year, one from the year before with it. The
// epoch counts as no date and gives no line.
test.each([
  ["user", false, "2026-01-15T12:00:00", "Вы выключили 15 января"],
  ["automatic", true, "2025-03-09T12:00:00", "Включены автоматически 9 марта 2025"],
  [null, true, "1970-01-01T00:00:00Z", null],
] as const)("news switched by %s", (source, enabled, changedAt, line) => {
  expect(newsChangeLine({ source, enabled, changedAt }, now)).toBe(line);
});

test("the server learns each zone once, also one that the device comes back to", async () => {
  const { token } = await signInToTestServer();
  const update = vi.fn(SETTINGS_PORT.update);
  const loadIn = (zone: string) =>
    loadSettingsWithDeviceZone(token, { ...SETTINGS_PORT, update, zone: () => zone });

  // Started together, so the second load begins before the first can have finished its update.
  await Promise.all([loadIn("Asia/Omsk"), loadIn("Asia/Omsk")]);
  expect(update).toHaveBeenCalledOnce();
  await loadIn("Asia/Tomsk");
  // Skipping every zone that was ever sent would leave the server at the zone before this one.
  await loadIn("Asia/Omsk");
  expect((await SETTINGS_PORT.get(token)).practiceReminders.timezone).toBe("Asia/Omsk");
});
