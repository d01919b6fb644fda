/*
 * Tries the client's account calls, with a fresh sign-in for each test. What the client reads is
 * compared with the server's own answer, ordered faults supply odd values, and the list of noted
 * calls shows what was really sent. The server's clock is moved forward where days have to pass.
 */
import { expect, test } from "vitest";
import {
  dismissFeedbackPrompt,
  getFeedbackPrompt,
  getMarketingNotificationsConsent,
  getReminderPrefs,
  reportShareXp,
  setMarketingNotificationsConsent,
  submitFeedback,
  updateReminderPrefs,
  updateTrajectory,
} from "../late";
import { signInToTestServer } from "../testing";
import { listUserConsents } from "./account";
import { getProfileStats, peekProfileStats } from "./profile";

const DAY_MS = 24 * 60 * 60 * 1000;

test("reminders are kept as the person wants them", async () => {
  const { token, send, sent, accountId } = await signInToTestServer();
  const prefs = await getReminderPrefs(token);
  expect(prefs).toEqual(await sent("GET /v1/me/reminder-prefs"));
  expect(prefs).toMatchObject({ practiceEnabled: false, localHour: 9, cadence: null });

  // The cadence was null before this switch. With it on, the word "rare" goes out and an object
  // with `mode` and `rareEveryDays` comes back.
  await send("POST /local/flags", { accountId, flags: { reminder_cadence_v1: true } });
  const change = { practiceEnabled: true, localHour: 19, cadence: "rare" } as const;
  const changed = await updateReminderPrefs(token, change);
  expect(changed).toEqual(await sent("GET /v1/me/reminder-prefs"));
  expect(changed).toMatchObject({ localHour: 19, cadence: { mode: "rare", rareEveryDays: 3 } });
  // The settings' page shows the same reminder.
  const { practiceReminders } = await sent("GET /v1/me/notification-settings");
  expect(practiceReminders).toMatchObject({ enabled: true, localHour: 19 });
});

// Each pair is a server's answer and what the client makes of it. Hour 23 is read as 20 and the
// mode "weekly" as no cadence; 9.5 becomes 9, and a bare "rare" gets its three days filled in.
test.each([
  [
    { localHour: 23, cadence: { mode: "weekly" } },
    { localHour: 20, cadence: null },
  ],
  [
    { localHour: 9.5, cadence: { mode: "rare" } },
    {
      localHour: 9,
      cadence: { mode: "rare", everyDays: null, rareEveryDays: 3, choice: "rare" },
    },
  ],
])("reads the reminder %j", async (body, expected) => {
  const { token, send } = await signInToTestServer();
  // A fault with a body alone is answered with status 200, so the client reads it as a normal
  // reply.
  await send("POST /local/faults", { path: "/v1/me/reminder-prefs", body });
  expect(await getReminderPrefs(token)).toMatchObject(expected);
});

test("the latest answer to mailings counts, and the phone's own consent doesn't change it", async () => {
  const { token, sent } = await signInToTestServer();
  expect(await getMarketingNotificationsConsent(token)).toBe(false);
  await setMarketingNotificationsConsent(token, true);
  expect(await getMarketingNotificationsConsent(token)).toBe(true);
  await setMarketingNotificationsConsent(token, false);
  const document = { documentType: "marketing_notifications", documentVersion: "1.1" };
  // Unlike the client's own call, this one names no `source`. Though it is later and says yes, the
  // refusal before it must stand.
  await sent("POST /v1/me/consents", { documents: [{ ...document, accepted: true }] });
  expect(await getMarketingNotificationsConsent(token)).toBe(false);
  expect(await listUserConsents(token)).toEqual((await sent("GET /v1/me/consents")).items);
});

test("people are asked what they think after some days, until they have said it", async () => {
  const { token, send } = await signInToTestServer();
  expect(await getFeedbackPrompt(token)).toMatchObject({ shouldAsk: false, dayAge: 0 });
  // The age goes from 0 to 4 days with no real waiting.
  await send("POST /local/clock", { advanceMs: 4 * DAY_MS });
  const eligible = { shouldAsk: true, reason: "eligible", dayAge: 4 };
  expect(await getFeedbackPrompt(token)).toEqual(eligible);
  await dismissFeedbackPrompt(token);
  expect(await getFeedbackPrompt(token)).toMatchObject({ reason: "dismissed" });

  const { ticketId } = await submitFeedback(token, { message: "Дикция помогает!" });
  expect(await getFeedbackPrompt(token)).toMatchObject({ reason: "already_submitted" });
  const body = { kind: "review", message: "Дикция помогает!" };
  // No `kind` was passed to `submitFeedback`, so this also checks that "review" is filled in.
  expect((await send("GET /local/calls?path=/v1/me/feedback")).body).toMatchObject([{ body }]);
  expect(ticketId).toEqual(expect.any(String));
});

test("the phone shell asks nothing by itself", async () => {
  const { token, send } = await signInToTestServer({ provider: "native" });
  expect(await getFeedbackPrompt(token)).toEqual({
    shouldAsk: false,
    reason: "native_shell",
    dayAge: 0,
  });
  expect(await dismissFeedbackPrompt(token)).toEqual({});
  await reportShareXp(token);
  // `reportShareXp` swallows its errors, so its returning proves nothing; the empty list shows
  // that no call went out.
  expect((await send("GET /local/calls?path=/v1/*")).body).toEqual([]);
});

test("a new goal drops the cached statistics", async () => {
  const { token } = await signInToTestServer();
  // Fills the cache first. Without this, the empty peek below would pass even if nothing were
  // dropped.
  await getProfileStats(token);
  expect(await updateTrajectory(token, "public")).toEqual({ focusKey: "public" });
  expect(peekProfileStats(token)).toBeUndefined();
  expect(await getProfileStats(token)).toMatchObject({ focusKey: "public" });
});
