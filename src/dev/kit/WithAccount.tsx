import { type ReactNode, useEffect, useState } from "react";
import { setCurrentSession } from "../../core/session/scope";

async function signIn(): Promise<string> {
  const answer = await fetch("/local/accounts", {
    method: "POST",
    headers: { "content-type": "application/json" },
    body: JSON.stringify({ name: "Анна", onboarded: true }),
  });
  const { accountId, accessToken } = await answer.json();
  setCurrentSession({ provider: "telegram", accountId, accessToken, expiresIn: 3600 });
  return accessToken;
}

/** The same for all pieces of the page: only one account can be signed in. */
let token: Promise<string> | undefined;

/** For pieces that ask the local server something. */
export function WithAccount({ children }: { children: (accessToken: string) => ReactNode }) {
  const [accessToken, setAccessToken] = useState<string>();
  useEffect(() => {
    token ??= signIn();
    token.then(setAccessToken, console.error);
  }, []);
  return accessToken && children(accessToken);
}
