import type { TelegramUser } from "./init-data";

/** What `POST /local/accounts` takes. */
export interface NewAccount {
  name?: string;
  /** Whether the first run lies behind them; true unless said otherwise. */
  onboarded?: boolean;
  guest?: boolean;
  email?: string;
  telegramId?: number;
}

export interface AccountCard {
  accountId: string;
  user: TelegramUser;
  guest: boolean;
  onboarded: boolean;
  email?: string;
}

export interface OpenedSession {
  accountId: string;
  accessToken: string;
  expiresIn: number;
  guest: boolean;
}

/**
 * What the local server lends the messenger's and the phone shell's stand-ins.
 * Their `standinPages(tools)` answers a Hono app with whole paths: `/local/messenger`, `/local/shell`
 * and whatever lies below them.
 */
export interface StandinTools {
  /** Start data as the messenger signs it, dated by the server's clock. `more`: `start_param`, … */
  signInitData(user: TelegramUser, more?: Record<string, string>): string;
  /** The client's `index.html` for this path, as the server would send it (in dev through Vite). */
  clientPage(url: string): Promise<string>;
  /** Everyone there is, newest first. */
  accounts(): AccountCard[];
  createAccount(account: NewAccount): AccountCard;
  /** A fresh token for an account; undefined when there is no such account. */
  openSession(accountId: string): OpenedSession | undefined;
  /** The server's clock, in ms. */
  now(): number;
}
