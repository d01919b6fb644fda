/*
 * Signs a browser in by a letter that carries a link. `start` keeps a Letter in the shared list,
 * with only the hash of the token that it mails. `open` takes that token once: the browser that
 * holds the matching verifier is signed in, any other is given a code to show. `code` lets the
 * asking browser finish with that code. Both ways end in signInByLetter, which spends the letter
 * and opens a session or hands out a ticket for linking.
 */
import { randomInt, randomUUID } from "node:crypto";
import { type Call, readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import { hashOf, isSecretOf, newSecret } from "../secrets";
import type { Service } from "../service";
import { assertOffered, signInOnSite } from "./web-auth";
import { type Identity, offerToLink, ownerOf } from "./web-links";
import { readChallenge } from "./web-telegram";

/** A browser has asked for a letter. */
interface Letter {
  id: string;
  address: string;
  challenge: string;
  /** What the letter's link carries. */
  token: string;
  isOpened: boolean;
  /** For the browser that asked, when the letter was opened in another. */
  code: string | null;
  triesLeft: number;
  expiresAt: number;
}

/** `shell/web/copy.ts` names it too. */
const LIFE_MS = 15 * 60 * 1000;
const CODE_TRIES = 5;
/** Each letter gives five more guesses at a code, so there can't be many of them. */
const MOST_LETTERS = 5;

export const webEmail = defineFamily({
  name: "web-email",
  shared: () => ({ letters: [] as Letter[] }),
  routes(app, service) {
    app.post("/v1/web/auth/email/start", async (c) => {
      assertOffered(service, "emailSignIn");
      const body = await readBody(c);
      const challenge = readChallenge(body);
      // Lower case matters twice: letters to one address are counted by exact match, and ownerOf
      // compares this key with the account's email in lower case.
      const address = String(body.email ?? "")
        .trim()
        .toLowerCase();
      if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(address) || address.length > 254) {
        refuse(400, "EMAIL_INVALID");
      }
      const own = webEmail.shared(service);
      // Expired letters leave before the count, so the limit covers the last 15 minutes. Letters
      // already used count too until they expire.
      own.letters = own.letters.filter(({ expiresAt }) => expiresAt > service.now());
      const toSame = own.letters.filter((one) => one.address === address);
      if (toSame.length >= MOST_LETTERS) refuse(429, "TOO_MANY_LETTERS");

      const token = newSecret();
      const letter: Letter = {
        id: randomUUID(),
        address,
        challenge,
        token: hashOf(token),
        isOpened: false,
        code: null,
        triesLeft: CODE_TRIES,
        expiresAt: service.now() + LIFE_MS,
      };
      own.letters.push(letter);
      // The token stands behind `#`, which browsers don't send when they load the page, so it
      // reaches the server only when it is posted to `open`.
      const link = `${c.req.header("origin") ?? new URL(c.req.url).origin}/#email-sign-in=${token}`;
      service.sendLetter({ to: address, subject: "Вход в Sanvel", link });
      return c.json({ attemptId: letter.id, expiresIn: LIFE_MS / 1000 });
    });

    /** Only the browser that asked is signed in by the link. Any other is shown a code for it. */
    app.post("/v1/web/auth/email/open", async (c) => {
      const { token, verifier } = await readBody(c);
      const letter = webEmail
        .shared(service)
        .letters.find((one) => !one.isOpened && isSecretOf(one.token, token));
      // The list is only cleaned when another letter is asked for, so an expired letter may still
      // be found here.
      if (!letter || letter.expiresAt <= service.now()) refuse(410, "EMAIL_LINK_EXPIRED");
      letter.isOpened = true;
      if (isSecretOf(letter.challenge, verifier)) return signInByLetter(c, service, letter);
      // Drawn from 0 to 999999 and padded to six digits: 42 becomes "000042".
      const code = String(randomInt(1_000_000)).padStart(6, "0");
      letter.code = hashOf(code);
      return c.json({ status: "code", code });
    });

    app.post("/v1/web/auth/email/code", async (c) => {
      const { attemptId, verifier, code } = await readBody(c);
      const letter = webEmail.shared(service).letters.find(({ id }) => id === attemptId);
      const isAsker = letter && isSecretOf(letter.challenge, verifier);
      // An unknown attempt, a wrong verifier, an expired letter and a spent one all get the same
      // answer.
      if (!isAsker || letter.expiresAt <= service.now() || letter.triesLeft === 0) {
        refuse(410, "EMAIL_ATTEMPT_EXPIRED");
      }
      if (!letter.code) refuse(409, "EMAIL_LINK_NOT_OPENED");
      if (isSecretOf(letter.code, code)) return signInByLetter(c, service, letter);

      // Five wrong codes are the end: the first leaves 4 and answers 400, the fifth leaves 0 and
      // answers 410.
      letter.triesLeft -= 1;
      const { triesLeft } = letter;
      if (triesLeft === 0) refuse(410, "EMAIL_ATTEMPT_EXPIRED");
      refuse(400, "EMAIL_CODE_WRONG", { triesLeft });
    });
  },
});

/** Neither the link nor the code works a second time. */
function signInByLetter(c: Call, service: Service, letter: Letter): Response {
  // Comes first because offerToLink never returns: the letter must be spent also when no account
  // is found.
  letter.triesLeft = 0;
  const { address } = letter;
  const identity: Identity = { provider: "email", key: address, hint: address };
  const account = ownerOf(service, identity) ?? offerToLink(service, identity);
  return c.json(signInOnSite(c, service, account));
}
