/*
 * Keeps the reminder choices of an account and serves them in two forms, each with its own range
 * of hours. Both forms are checked against a schema and then stored by the same change function,
 * which also stamps updatedAt. The offer after a first practice reads that stamp, so it does not
 * override a choice already made. Consent to news lives with the account's consents, and the
 * phones registered here decide the channel that is shown.
 */
import * as v from "valibot";
import { whole } from "../../src/api/schemas/atoms";
import {
  SETTINGS_REMINDER_HOURS as HOURS,
  REMINDER_HOURS,
} from "../../src/api/schemas/reminder-hours";
import { clamp } from "../../src/core/util/clamp";
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { account as accounts, noteConsent } from "./account";

/**
 * Intl throws a RangeError for a zone it does not know. Catching it here keeps such a name out of
 * the state, where hourIn would throw on it later.
 */
function isTimeZone(name: string): boolean {
  try {
    return Boolean(new Intl.DateTimeFormat("en", { timeZone: name }));
  } catch {
    return false;
  }
}

const timezone = v.optional(v.pipe(v.string(), v.check(isTimeZone)));
const isOn = v.optional(v.boolean());

/**
 * v.object drops keys it does not list. That matters because change copies what is left straight
 * onto the state, where phones and updatedAt live too.
 */
const prefsSchema = v.object({
  practiceEnabled: isOn,
  localHour: v.optional(whole(REMINDER_HOURS.min, REMINDER_HOURS.max)),
  timezone,
  cadence: v.optional(v.picklist(["daily", "rare"])),
});

const settingsSchema = v.object({
  practiceReminders: v.optional(
    v.object({ enabled: isOn, localHour: v.optional(whole(HOURS.min, HOURS.max)), timezone }),
  ),
  news: v.optional(v.object({ enabled: isOn })),
});

const firstHourSchema = v.object({ timezone });

const RARE_DAYS = 3;
/**
 * News consent is written and looked up under this same name.
 */
const MAILINGS = "marketing_notifications";

/** One reminder, which older and newer screens ask for in two forms. */
export const reminders = defineFamily({
  name: "reminders",
  // These defaults hold until something is chosen; updatedAt stays null up to then.
  account: () => ({
    practiceEnabled: false,
    localHour: 9,
    timezone: "Europe/Moscow",
    cadence: "daily" as "daily" | "rare",
    updatedAt: null as string | null,
    /** The phones that notifications reach, by their addresses. */
    phones: {} as Record<string, { enabled: boolean }>,
  }),
  routes(app, service) {
    function change(account: Account, changes: v.InferOutput<typeof prefsSchema>): void {
      // A field left out arrives as undefined and would overwrite the stored value if it were
      // copied.
      const given = Object.entries(changes).filter(([, value]) => value !== undefined);
      // A body that changes nothing must not set updatedAt, or it would pass for a choice.
      if (given.length === 0) return;
      const own = reminders.of(account);
      // Changes the stored object in place, so a caller holding it sees the new values.
      Object.assign(own, Object.fromEntries(given), { updatedAt: service.isoNow() });
    }

    app.get("/v1/me/reminder-prefs", (c) => c.json(prefsOf(service, service.account(c))));

    app.put("/v1/me/reminder-prefs", async (c) => {
      const account = service.account(c);
      change(account, accept(prefsSchema, await readBody(c)));
      return c.json(prefsOf(service, account));
    });

    app.get("/v1/me/notification-settings", (c) => c.json(settingsOf(service, service.account(c))));

    app.put("/v1/me/notification-settings", async (c) => {
      const account = service.account(c);
      // Both parts are checked before either is stored, so a bad one leaves everything as it was.
      const { practiceReminders, news } = accept(settingsSchema, await readBody(c));
      // Without a practice section all of these are undefined, and change then does nothing.
      const { enabled: practiceEnabled, ...when } = practiceReminders ?? {};
      change(account, { practiceEnabled, ...when });
      if (news?.enabled !== undefined) {
        noteConsent(service, account, {
          documentType: MAILINGS,
          documentVersion: "1.1",
          accepted: news.enabled,
          source: "user",
        });
      }
      return c.json(settingsOf(service, account));
    });

    app.post("/v1/native/push/devices", async (c) => {
      // This is the stored record itself, so setting a key on it below is what saves the phone.
      const { phones } = reminders.of(service.account(c));
      const { token, enabled } = await readBody(c);
      if (typeof token !== "string") refuse(400, "PUSH_TOKEN_REQUIRED");
      // Without a word about it, a phone stays as it was.
      const isOn = typeof enabled === "boolean" ? enabled : (phones[token]?.enabled ?? false);
      // A phone not seen before, and sent without a word on it, starts switched off.
      phones[token] = { enabled: isOn };
      return c.json({ device: phones[token] });
    });

    app.delete("/v1/native/push/devices", async (c) => {
      const { phones } = reminders.of(service.account(c));
      // Removing an address that is not there changes nothing and still answers ok, so the call
      // can be repeated.
      delete phones[String((await readBody(c)).token)];
      return c.json({ ok: true });
    });

    // After a first practice the app promises to remind of the next, at about the same time.
    app.post("/v1/me/reminder-first-hour", async (c) => {
      const account = service.account(c);
      const own = reminders.of(account);
      const { timezone = own.timezone } = accept(firstHourSchema, await readBody(c));
      // Only the first choice is made here; later calls just report what is stored.
      if (!own.updatedAt) {
        // An hour outside the allowed range moves to its nearest end.
        const localHour = clamp(
          hourIn(timezone, service.now()),
          REMINDER_HOURS.min,
          REMINDER_HOURS.max,
        );
        change(account, { practiceEnabled: true, localHour, timezone });
      }
      // Read from own after the change, so the answer shows the new hour and zone.
      return c.json({
        reminder: {
          localHour: own.localHour,
          timezone: own.timezone,
          hours: REMINDER_HOURS,
          // What home opens on the second day of practice.
          day2: "Дикция",
        },
      });
    });
  },
});

function accept<Schema extends v.GenericSchema>(
  schema: Schema,
  body: unknown,
): v.InferOutput<Schema> {
  const parsed = v.safeParse(schema, body);
  return parsed.success ? parsed.output : refuse(400, "REMINDER_INVALID");
}

/**
 * h23 gives a bare hour from 0 to 23. In the usual English form it would be "9 AM", which Number
 * turns into NaN.
 */
const hourIn = (timeZone: string, time: number) =>
  Number(
    new Intl.DateTimeFormat("en", { timeZone, hour: "numeric", hourCycle: "h23" }).format(time),
  );

function prefsOf(service: Service, account: Account) {
  // phones is taken out so that the push addresses do not go into the answer.
  const { cadence: choice, phones, ...prefs } = reminders.of(account);
  const cadence = {
    mode: choice,
    everyDays: choice === "daily" ? 1 : RARE_DAYS,
    rareEveryDays: RARE_DAYS,
    choice,
  };
  // With the flag off the client gets null, while the stored choice stays.
  return { ...prefs, cadence: service.isOn(account, "reminder_cadence_v1") ? cadence : null };
}

function settingsOf(service: Service, account: Account) {
  const { practiceEnabled, localHour, timezone, phones } = reminders.of(account);
  const messenger = service.hasMessenger(account) ? "telegram" : null;
  // A phone that is registered but switched off does not count.
  const hasPhone = Object.values(phones).some(({ enabled }) => enabled);
  const news = accounts.of(account).consents.find(({ documentType }) => documentType === MAILINGS);
  // An enabled phone takes over the channel, and newsChannel then names the messenger. Without
  // such a phone the spread of false adds no key at all.
  return {
    practiceReminders: { enabled: practiceEnabled, hours: HOURS, localHour, timezone },
    quietHours: { from: "22:00", to: "09:00", timezone },
    news: {
      enabled: news?.accepted ?? false,
      source: news?.source ?? null,
      changedAt: news?.acceptedAt ?? null,
    },
    channel: hasPhone ? "iphone" : messenger,
    ...(hasPhone && { newsChannel: messenger }),
  };
}
