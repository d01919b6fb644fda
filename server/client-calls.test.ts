/*
 * Searches the client's sources for the calls written in them and checks that the server's router
 * has a handler for each. Calls are found by their text alone, so only those written as a method
 * and path in one string are covered.
 */
import { readdirSync, readFileSync } from "node:fs";
import { Hono } from "hono";
import { expect, test } from "vitest";
import type { ServerEnv } from "./answers";
import { families } from "./families";
import { Service } from "./service";
import { newState } from "./state";

/** "POST /v1/notes", or `GET /v1/notes/${id}` up to its query. */
const CALL = /[`"](GET|POST|PUT|PATCH|DELETE) ((?:\/(?:\$\{[^}]*\}|[\w-]+))+)/g;

/** As the client's endpoints write them, with some value in each gap. */
function callsOfClient(): Set<string> {
  const code = readdirSync("src", { recursive: true, encoding: "utf8" })
    .filter((file) => /\.tsx?$/.test(file) && !/\.test\.|testing\.ts|-operations\.ts/.test(file))
    .map((file) => readFileSync(`src/${file}`, "utf8"));
  const calls = code.flatMap((text) => [...text.matchAll(CALL)]);
  return new Set(
    calls.map(([, method, path = ""]) => {
      // A gap at the very start stands for the version, so it is filled before the others become
      // "1": `/${v}/notes/${id}` turns into `/v1/notes/1`.
      const withVersion = path.replace(/^\/\$\{[^}]*\}/, "/v1");
      return `${method} ${withVersion.replace(/\$\{[^}]*\}/g, "1")}`;
    }),
  );
}

test("every call of the client has its answer here", () => {
  const app = new Hono<ServerEnv>();
  for (const family of families) family.routes(app, new Service(newState(), ""));
  const calls = [...callsOfClient()];
  // Without a call known to exist, a pattern that found nothing would pass the test.
  expect(calls).toContain("GET /v1/me/theme");
  const unanswered = calls.filter((call) => {
    const [method = "", path = ""] = call.split(" ");
    return app.router.match(method, path)[0].length === 0;
  });
  expect(unanswered).toEqual([]);
});
