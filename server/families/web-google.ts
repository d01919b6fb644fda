/*
 * Signs a browser in with a Google token made for a challenge of this server. `challenge` keeps a
 * nonce under an id and sends both. `exchange` takes that challenge out of the shared list, hands
 * its nonce to readGoogleToken, and opens a session when the identity has an account. Otherwise
 * offerToLink ends the call with a ticket.
 */
import { randomUUID } from "node:crypto";
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import { readGoogleToken } from "../google-token";
import { newSecret } from "../secrets";
import { assertOffered, signInOnSite, webAuth } from "./web-auth";
import { type Identity, offerToLink, ownerOf } from "./web-links";

interface Challenge {
  id: string;
  nonce: string;
  expiresAt: number;
}

const LIFE_MS = 10 * 60 * 1000;

/** Offered once `googleSignIn` stands in the content of "web-auth". */
export const webGoogle = defineFamily({
  name: "web-google",
  shared: () => ({ challenges: [] as Challenge[] }),
  routes(app, service) {
    app.post("/v1/web/auth/challenge", async (c) => {
      assertOffered(service, "googleSignIn");
      const own = webGoogle.shared(service);
      const challenge = {
        id: randomUUID(),
        nonce: newSecret(),
        expiresAt: service.now() + LIFE_MS,
      };
      own.challenges = own.challenges.filter(({ expiresAt }) => expiresAt > service.now());
      own.challenges.push(challenge);
      return c.json({ challengeId: challenge.id, nonce: challenge.nonce });
    });

    app.post("/v1/web/auth/exchange", async (c) => {
      assertOffered(service, "googleSignIn");
      const { googleSignIn } = webAuth.content(service);
      const { idToken, challengeId } = await readBody(c);
      const own = webGoogle.shared(service);
      const challenge = own.challenges.find(({ id }) => id === challengeId);
      // Taken out before the checks and before the next await, so a challenge serves one try, even
      // a failed one, and two calls at once can't share it.
      own.challenges = own.challenges.filter((one) => one !== challenge);
      if (!challenge || challenge.expiresAt <= service.now()) refuse(410, "CHALLENGE_EXPIRED");

      const person = await readGoogleToken(String(idToken), {
        clientId: googleSignIn?.clientId ?? "",
        keysUrl: googleSignIn?.keysUrl,
        nonce: challenge.nonce,
        now: service.now(),
      });
      if (!person) refuse(401, "GOOGLE_TOKEN_INVALID");
      const { id, email } = person;
      // The key is Google's id and not the address, so the account is still found after the
      // address changes.
      const identity: Identity = { provider: "google", key: id, hint: email ?? "" };
      const account = ownerOf(service, identity);
      if (account) return c.json(signInOnSite(c, service, account));
      // An account with the same email is only suggested: nobody is signed in here, and the
      // identity is joined when the ticket is used.
      const match = email && ownerOf(service, { provider: "email", key: email, hint: email });
      return offerToLink(service, identity, match || undefined);
    });
  },
});
