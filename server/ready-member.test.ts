/*
 * Signs in as the ready member under both presets and checks that two weeks of practice are there,
 * untouched by what was planned or replaced for today.
 */
import { expect, test } from "vitest";
import { openTestServer } from "./testing";

test.each(["newest", "classic"])("Анна has practised for two weeks (%s)", async (preset) => {
  const { send, url } = await openTestServer();
  await send("POST /local/reset", { preset });
  // What a test has planned or put in place is for today.
  await send("POST /local/takes", { outcome: "failed" });
  await send("PUT /local/content/quotas", { persuasion: { limit: 0, period: "day" } });

  const page = await fetch(`${url}/local/sign-in`);
  // Only the name and value of the cookie go back, without its attributes.
  const cookie = page.headers.get("set-cookie")?.split(";")[0] ?? "";
  const session = await send("POST /v1/web/auth/refresh", undefined, undefined, { cookie });
  const ask = async (path: string) =>
    (await send(`GET ${path}`, undefined, session.body.accessToken)).body;

  // One day for each entry of `EVENINGS`; a new entry changes this number.
  expect((await ask("/v1/me/progress")).streak.current).toBe(14);
  expect((await ask("/v1/me/visit-streak")).streak).toBe(14);
  expect((await ask("/v1/speech/sessions")).items.length).toBeGreaterThan(7);
  expect((await ask("/v1/me/achievement-events")).events).toEqual([]);
  // The failed take from above is still waiting, so this one makes two.
  expect((await send("POST /local/takes", {})).body).toEqual({ waiting: 2 });
});
