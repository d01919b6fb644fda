import { coach } from "./families/coach";
import { takeOverDays } from "./families/progress";
import { signInitData, type TelegramUser } from "./init-data";
import type { Service } from "./service";
import type { Account, NewAccount } from "./state";

export interface AccountCard {
  accountId: string;
  user: TelegramUser;
  guest: boolean;
  onboarded: boolean;
  email?: string;
}

interface OpenedSession {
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
  /** A fresh token for an account, or for the one that it was linked to; undefined when there is none. */
  openSession(accountId: string): OpenedSession | undefined;
  /** Makes a guest a member. With the address they signed in by, they are found again next time. */
  promoteGuest(accountId: string, email?: string): void;
  /** Gives what a guest has done to the account that they sign in to. */
  mergeGuest(guestId: string, accountId: string): void;
  /** The server's clock, in ms. */
  now(): number;
}

const cardOf = ({ id, user, guest, status, email }: Account): AccountCard => ({
  accountId: id,
  user,
  guest,
  onboarded: status === "active",
  email,
});

export function standinTools(
  service: Service,
  clientPage: StandinTools["clientPage"],
): StandinTools {
  function find(accountId: string): Account | undefined {
    const linkedTo = service.state.accounts[accountId]?.linkedTo;
    return linkedTo ? find(linkedTo) : service.accounts().find(({ id }) => id === accountId);
  }
  return {
    signInitData(user, more) {
      const signedAt = String(Math.floor(service.now() / 1000));
      const fields = { ...more, user: JSON.stringify(user), auth_date: signedAt };
      return signInitData(fields, service.botToken);
    },
    clientPage,
    accounts: () => service.accounts().map(cardOf),
    createAccount: (wanted) => cardOf(service.createAccount(wanted)),
    openSession(accountId) {
      const account = find(accountId);
      if (!account) return undefined;
      return { accountId: account.id, guest: account.guest, ...service.openSession(account) };
    },
    promoteGuest(accountId, email) {
      const account = find(accountId);
      if (account?.guest) Object.assign(account, { guest: false, email: email ?? account.email });
    },
    mergeGuest(guestId, accountId) {
      const [guest, account] = [find(guestId), find(accountId)];
      if (guest?.guest && account) takeOverPractice(guest, account);
    },
    now: () => service.now(),
  };
}

function takeOverPractice(guest: Account, account: Account): void {
  takeOverDays(guest, account);
  coach.of(account).takes.unshift(...coach.of(guest).takes);
  if (account.status === "active") return;
  account.status = guest.status;
  account.onboarding = guest.onboarding;
}
