/*
 * Checks the loading and saving of notification settings against a test server, and the list of
 * hours built from a range.
 */
import { expect, test } from "vitest";
import { signInToTestServer } from "../api/testing";
import {
  hourRange,
  loadNotificationSettings,
  saveNotificationSettings,
} from "./notification-settings";

test("a phone that notifications reach is where reminders come from then on", async () => {
  const { token, sent } = await signInToTestServer();
  expect((await loadNotificationSettings(token)).channel).toBe("telegram");
  // Registering the phone is what moves the channel, so the first read has to come before it.
  await sent("POST /v1/native/push/devices", { token: "phone-1", enabled: true });
  expect(await loadNotificationSettings(token)).toMatchObject({
    channel: "iphone",
    newsChannel: "telegram",
  });
});

test("settings are saved and read as the server has them", async () => {
  const { token, sent } = await signInToTestServer();
  const change = { enabled: true, localHour: 18, timezone: "Asia/Yekaterinburg" };
  const saved = await saveNotificationSettings(token, { practiceReminders: change });
  // Compared with the server's raw answer, so reading may neither lose nor add a field here.
  expect(saved).toEqual(await sent("GET /v1/me/notification-settings"));
  expect(saved.practiceReminders).toMatchObject(change);
  expect(await loadNotificationSettings(token)).toEqual(saved);
  // 11 - 9 + 1 gives three hours.
  expect(hourRange({ min: 9, max: 11 })).toEqual([9, 10, 11]);
});
