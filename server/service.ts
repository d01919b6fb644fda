import { randomUUID } from "node:crypto";
import { DAY_MS, HOUR_MS, moscowDayKey } from "../src/core/app-day";
import { type Call, isRecord, refuse } from "./answers";
import { type Features, GUEST_FLAGS, PRESETS, type Preset } from "./flags";
import { isOpenToGuests } from "./guests";
import type { TelegramUser } from "./init-data";
import { hashOf, newSecret } from "./secrets";
import {
  type Account,
  type Letter,
  type NewAccount,
  newState,
  type PlannedTake,
  type ServerState,
} from "./state";

const TOKEN_LIFE_MS = HOUR_MS;

/** An expired token still buys a new one, so that someone who was away for weeks stays signed in. */
const RENEWAL_MS = 30 * DAY_MS;

const KEPT_ANSWERS = 500;

/** The messenger's own ids are lower. Whoever came another way must not share one with its users. */
const FIRST_OTHER_ID = 2 ** 52;

/** The running server as the handlers see it: who calls, what time it is, what is switched on. */
export class Service {
  constructor(
    public state: ServerState,
    readonly botToken: string,
  ) {}

  /** The server's clock in ms. It can be set, so nothing here asks the machine for the time. */
  now(): number {
    return Date.now() + this.state.clockAheadMs;
  }

  isoNow(): string {
    return new Date(this.now()).toISOString();
  }

  /** The app day, "2026-03-09". */
  today(at = this.now()): string {
    return moscowDayKey(new Date(at));
  }

  /**
   * Who calls. Ends the call with 401 when the token is missing, unknown or too old, and with 403
   * when it is a guest who has to sign in for this.
   */
  account(c: Call): Account {
    const account = this.bearer(c, 0);
    if (account.guest && !isOpenToGuests(c.req.method, c.req.path)) {
      refuse(403, "GUEST_SIGN_IN_REQUIRED");
    }
    return account;
  }

  /** Who calls, also with a token that has lately expired. */
  accountToRenew(c: Call): Account {
    return this.bearer(c, RENEWAL_MS);
  }

  private bearer(c: Call, graceMs: number): Account {
    const token = c.req.header("authorization")?.match(/^Bearer (\S+)$/i)?.[1];
    if (!token) refuse(401, "AUTHENTICATION_REQUIRED");
    const kept = this.state.tokens[hashOf(token)];
    const account = this.state.accounts[kept?.accountId ?? ""];
    if (!kept || !account || account.status === "deleted") refuse(401, "TOKEN_UNKNOWN");
    // Browsers renew by their cookie; a token that was traded for another would outlive it.
    if (graceMs > 0 && kept.browser) refuse(401, "TOKEN_UNKNOWN");
    if (kept.expiresAt + graceMs <= this.now()) refuse(401, "TOKEN_EXPIRED");
    return account;
  }

  /** `browser`: the web session that the token ends with. */
  openSession(account: Account, browser?: string): { accessToken: string; expiresIn: number } {
    const now = this.now();
    for (const [hash, { expiresAt }] of Object.entries(this.state.tokens)) {
      if (expiresAt + RENEWAL_MS <= now) delete this.state.tokens[hash];
    }
    // The app keeps the accounts of one device apart by the name in the token. Its end is the secret.
    const owner = Buffer.from(JSON.stringify({ sub: account.id })).toString("base64url");
    const accessToken = `local.${owner}.${newSecret()}`;
    this.state.tokens[hashOf(accessToken)] = {
      accountId: account.id,
      expiresAt: now + TOKEN_LIFE_MS,
      browser,
    };
    return { accessToken, expiresIn: TOKEN_LIFE_MS / 1000 };
  }

  /** Ends the tokens of a browser that has signed out. */
  closeSessions(browser: string): void {
    for (const [hash, token] of Object.entries(this.state.tokens)) {
      if (token.browser === browser) delete this.state.tokens[hash];
    }
  }

  /** Everyone who has not deleted their account, newest first. */
  accounts(): Account[] {
    return Object.values(this.state.accounts)
      .filter((account) => account.status !== "deleted")
      .reverse();
  }

  createAccount(wanted: NewAccount & { id?: string; user?: TelegramUser }): Account {
    const others = this.accounts();
    const takenIds = others.map((account) => account.user.id);
    const telegramId =
      wanted.user?.id ?? wanted.telegramId ?? Math.max(FIRST_OTHER_ID, ...takenIds) + 1;
    if (takenIds.includes(telegramId)) refuse(409, "TELEGRAM_ID_TAKEN");
    if (wanted.email && others.some(({ email }) => email === wanted.email)) {
      refuse(409, "EMAIL_TAKEN");
    }
    const isOnboarded = wanted.onboarded ?? true;
    const createdAt = this.isoNow();
    const account: Account = {
      id: wanted.id ?? randomUUID(),
      createdAt,
      status: isOnboarded ? "active" : "onboarding",
      locale: "ru",
      user: wanted.user ?? {
        id: telegramId,
        first_name: wanted.name ?? (wanted.guest ? "" : "Анна"),
        language_code: "ru",
      },
      email: wanted.email,
      guest: wanted.guest ?? false,
      onboarding: isOnboarded
        ? { quizVersion: "onboarding-v1", answers: {}, completedAt: createdAt }
        : null,
      ...(wanted.firstRunReoffer && { firstRunReoffer: true }),
      flags: {},
      config: {},
      families: {},
    };
    this.state.accounts[account.id] = account;
    return account;
  }

  /** Whether the bot can write to them. */
  hasMessenger = ({ email, user }: Account) => !email || user.id < FIRST_OTHER_ID;

  /** Leaves nothing of a person. Their tokens are worth nothing from now on. */
  deleteAccount(id: string): void {
    delete this.state.accounts[id];
    for (const archived of Object.values(this.state.accounts)) {
      if (archived.linkedTo === id) this.deleteAccount(archived.id);
    }
    for (const name of Object.keys(this.state.answers)) {
      if (name.startsWith(id)) delete this.state.answers[name];
    }
  }

  /** What is switched on: the preset, then what was changed for all, then for this account. */
  features(account?: Account): Features {
    const preset = PRESETS[this.state.preset];
    const guestFlags = account?.guest ? GUEST_FLAGS : {};
    return {
      flags: { ...preset.flags, ...guestFlags, ...this.state.flags, ...account?.flags },
      config: { ...preset.config, ...this.state.config, ...account?.config },
    };
  }

  isOn(account: Account, flag: string): boolean {
    return this.features(account).flags[flag] === true;
  }

  /**
   * Does something once for each key and gives the same result again afterwards.
   * Calls with an `idempotency-key` header are looked after already; this is for keys in a body.
   */
  once<Result>(account: Account, key: string, act: () => Result): Result {
    const name = `${account.id} ${key}`;
    const kept = this.state.answers[name];
    if (kept) return JSON.parse(kept.body);
    const result = act();
    this.keepAnswer(name, 200, JSON.stringify(result));
    return result;
  }

  keepAnswer(name: string, status: number, body: string): void {
    const { answers } = this.state;
    answers[name] = { status, body };
    const [oldest] = Object.keys(answers);
    if (oldest && Object.keys(answers).length > KEPT_ANSWERS) delete answers[oldest];
  }

  /** What the coach was told to make of the take that has just come in, if anything. */
  nextPlannedTake(): PlannedTake | undefined {
    return this.state.takes.shift();
  }

  /** No letter leaves this machine; they are read at `/local/mail`. */
  sendLetter(letter: Letter): void {
    this.state.letters.unshift(letter);
  }

  reset(preset?: Preset): void {
    this.state = newState(preset);
  }

  /** A family's content: its own, or what was put in its place. */
  content<Content extends object>(family: string, own: Content): Content {
    const put = this.state.content[family] as Content | undefined;
    return isRecord(own) && put ? { ...own, ...put } : (put ?? own);
  }
}
