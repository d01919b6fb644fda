/*
 * Checks that a storage key carries the token's `sub`, escaped, and that an unusable token gives
 * null instead of an error.
 */
import { expect, test } from "vitest";
import { subjectKey, tokenSubject } from "./token-subject";

/**
 * Only the middle part is real; head and signature are filler.
 */
const tokenWith = (payload: unknown) =>
  `head.${Buffer.from(JSON.stringify(payload)).toString("base64url")}.signature`;

test("a key names its account, whatever its id is made of", () => {
  expect(subjectKey("sanvel.home", tokenWith({ sub: "tg/7 ю?" }))).toBe(
    "sanvel.home:tg%2F7%20%D1%8E%3F",
  );
  expect(subjectKey("sanvel.home", "guest")).toBeNull();
});

test.each([
  null,
  "",
  "no dots",
  "a.%%%.c",
  tokenWith(null),
  tokenWith("sub"),
  tokenWith({ sub: 7 }),
  tokenWith({ sub: "" }),
  tokenWith({ sub: "я".repeat(201) }),
])("%s names nobody", (token) => {
  expect(tokenSubject(token)).toBeNull();
});
