import { createHmac, timingSafeEqual } from "node:crypto";
import { DAY_MS } from "../src/core/app-day";

/** A person as the messenger describes them. */
export interface TelegramUser {
  id: number;
  first_name: string;
  last_name?: string;
  username?: string;
  language_code?: string;
  is_premium?: boolean;
  photo_url?: string;
  allows_write_to_pm?: boolean;
}

export type InitDataCheck =
  | { ok: true; user: TelegramUser; fields: Record<string, string> }
  | { ok: false; code: "INIT_DATA_INVALID" | "INIT_DATA_EXPIRED" };

/** The messenger hands a page its data once, when it opens; a page may well stay open for a day. */
const MAX_AGE_MS = DAY_MS;

function signatureOf(fields: [name: string, value: string][], botToken: string): Buffer {
  const lines = fields.map(([name, value]) => `${name}=${value}`).sort();
  const secret = createHmac("sha256", "WebAppData").update(botToken).digest();
  return createHmac("sha256", secret).update(lines.join("\n")).digest();
}

/** Signs a mini app's start data as the messenger does. `user` goes in as JSON, `auth_date` in seconds. */
export function signInitData(fields: Record<string, string>, botToken: string): string {
  const entries = Object.entries(fields);
  const hash = signatureOf(entries, botToken).toString("hex");
  return new URLSearchParams([...entries, ["hash", hash]]).toString();
}

/** Says who opened the mini app, if the bot's token signed it less than a day before `now` (ms). */
export function checkInitData(text: string, botToken: string, now: number): InitDataCheck {
  const entries = [...new URLSearchParams(text)];
  const fields = Object.fromEntries(entries);
  const signed = entries.filter(([name]) => name !== "hash");
  const hash = Buffer.from(fields.hash ?? "", "hex");
  const expected = signatureOf(signed, botToken);
  const isGenuine = hash.length === expected.length && timingSafeEqual(hash, expected);
  const user = isGenuine ? readUser(fields.user) : undefined;
  if (!user) return { ok: false, code: "INIT_DATA_INVALID" };

  const signedAt = Number(fields.auth_date) * 1000;
  if (!(now - signedAt <= MAX_AGE_MS)) return { ok: false, code: "INIT_DATA_EXPIRED" };
  return { ok: true, user, fields };
}

function readUser(text = ""): TelegramUser | undefined {
  try {
    const user = JSON.parse(text);
    const isPerson =
      Number.isInteger(user?.id) && user.id > 0 && typeof user.first_name === "string";
    return isPerson ? user : undefined;
  } catch {
    return undefined;
  }
}
