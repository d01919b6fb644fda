import * as v from "valibot";

const someText = v.pipe(v.string(), v.minLength(1));

/** A messenger user as the messenger describes them. */
export const telegramUserSchema = v.object({
  id: v.pipe(v.number(), v.integer(), v.minValue(1)),
  first_name: someText,
  last_name: v.optional(v.string()),
  username: v.optional(v.string()),
  language_code: v.optional(v.string()),
  is_premium: v.optional(v.boolean()),
  photo_url: v.optional(v.pipe(v.string(), v.url())),
  allows_write_to_pm: v.optional(v.boolean()),
});

/** What every way of signing in answers, in the messenger and in the browser. */
export const telegramAuthResponseSchema = v.object({
  accessToken: someText,
  /** Seconds. */
  expiresIn: v.pipe(v.number(), v.integer(), v.minValue(1)),
  user: telegramUserSchema,
  profileExists: v.boolean(),
  profile: v.object({
    id: v.pipe(v.string(), v.uuid()),
    status: v.picklist(["onboarding", "active", "deleted"]),
    locale: v.picklist(["ru", "en"]),
  }),
});

export type TelegramAuthResponse = v.InferOutput<typeof telegramAuthResponseSchema>;
