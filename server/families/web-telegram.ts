import { randomUUID } from "node:crypto";
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import { hashOf, isSecretOf, newSecret } from "../secrets";
import type { Service } from "../service";
import type { Account } from "../state";
import { assertOffered, signInOnSite } from "./web-auth";

/** A browser waits until somebody confirms in the bot. */
interface BotSignIn {
  id: string;
  /** From the link to the bot. */
  code: string;
  challenge: string;
  expiresAt: number;
  decision: null | "declined" | { accountId: string };
}

const BOT = "sanvel_bot";
const LIFE_MS = 10 * 60 * 1000;
/** So many may wait at once; more is no person. */
const MOST_AT_ONCE = 20;

export const webTelegram = defineFamily({
  name: "web-telegram",
  shared: () => ({ attempts: [] as BotSignIn[] }),
  routes(app, service) {
    app.post("/v1/web/auth/telegram/start", async (c) => {
      assertOffered(service, "telegramSignIn");
      const challenge = readChallenge(await readBody(c));
      const own = webTelegram.shared(service);
      own.attempts = own.attempts.filter(({ expiresAt }) => expiresAt > service.now());
      if (own.attempts.length >= MOST_AT_ONCE) refuse(429, "TOO_MANY_ATTEMPTS");

      const code = newSecret(24);
      const attempt: BotSignIn = {
        id: randomUUID(),
        code: hashOf(code),
        challenge,
        expiresAt: service.now() + LIFE_MS,
        decision: null,
      };
      own.attempts.push(attempt);
      return c.json({ attemptId: attempt.id, bot: BOT, code, expiresIn: LIFE_MS / 1000 });
    });

    app.post("/v1/web/auth/telegram/exchange", async (c) => {
      const { attemptId, verifier } = await readBody(c);
      const own = webTelegram.shared(service);
      const attempt = own.attempts.find(({ id }) => id === attemptId);
      if (!attempt || attempt.expiresAt <= service.now()) refuse(410, "ATTEMPT_EXPIRED");
      if (!isSecretOf(attempt.challenge, verifier)) refuse(403, "VERIFIER_WRONG");
      const { decision } = attempt;
      if (!decision) return c.json({ status: "pending" }, 202);

      own.attempts = own.attempts.filter((one) => one !== attempt);
      if (decision === "declined") refuse(409, "TELEGRAM_SIGN_IN_DECLINED");
      const account = service.accounts().find(({ id }) => id === decision.accountId);
      if (!account) refuse(409, "TELEGRAM_ACCOUNT_CLOSED");
      return c.json(signInOnSite(c, service, account));
    });
  },
});

/** The hash of a secret that the browser keeps to itself until it asks for its session. */
export function readChallenge({ codeChallenge }: Record<string, unknown>): string {
  const isHash = typeof codeChallenge === "string" && /^[\w-]{43}$/.test(codeChallenge);
  return isHash ? codeChallenge : refuse(400, "CODE_CHALLENGE_INVALID");
}

/** The sign-in that a link to the bot belongs to, while it still waits for an answer. */
const findWaiting = (service: Service, startParam: string) =>
  webTelegram
    .shared(service)
    .attempts.find(
      ({ code, decision, expiresAt }) =>
        !decision &&
        expiresAt > service.now() &&
        isSecretOf(code, startParam.replace(/^login_/, "")),
    );

export const isSignInWaiting = (service: Service, startParam: string) =>
  findWaiting(service, startParam) !== undefined;

/** What somebody pressed in the bot. Nobody means that they declined. */
export function decideInBot(service: Service, startParam: string, account: Account | null): void {
  const attempt = findWaiting(service, startParam) ?? refuse(410, "ATTEMPT_EXPIRED");
  attempt.decision = account ? { accountId: account.id } : "declined";
}
