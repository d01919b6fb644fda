/*
 * Runs the pictures behind Hono's `etag` in a small app and checks the first answer, the repeated
 * one and an unknown name.
 */
import { Hono } from "hono";
import { etag } from "hono/etag";
import { expect, test } from "vitest";
import type { ServerEnv } from "./answers";
import { pictures } from "./pictures";

test("a picture is drawn when it is asked for, and then only checked", async () => {
  // `etag` has to come first: it turns a matching tag into a 304 on the way back.
  const app = new Hono<ServerEnv>().use(etag()).use(pictures());
  const picture = await app.request("/calendar/next@2x.webp");
  expect([picture.status, picture.headers.get("content-type")]).toEqual([200, "image/webp"]);
  expect(picture.headers.get("cache-control")).toBe("no-cache");

  const headers = { "if-none-match": picture.headers.get("etag") ?? "" };
  expect((await app.request("/calendar/next@2x.webp", { headers })).status).toBe(304);
  expect((await app.request("/calendar/nowhere.webp")).status).toBe(404);
});
