/*
 * Checks which reminder channel the settings name for accounts with a messenger, an e-mail address
 * or both.
 */
import { expect, test } from "vitest";
import { ANNA } from "../ready-member";
import { openTestServer } from "../testing";

test("the bot reminds whoever has the messenger, with an e-mail address or without", async () => {
  const { send, signUp } = await openTestServer();
  const channelOf = async (account: object) => {
    const token = await signUp(account);
    return (await send("GET /v1/me/notification-settings", undefined, token)).body.channel;
  };
  // No phone is registered here, so the messenger alone decides between "telegram" and null.
  expect(await channelOf({ email: ANNA.email, telegramId: ANNA.telegramId })).toBe("telegram");
  expect(await channelOf({ name: "Вера" })).toBe("telegram");
  expect(await channelOf({ email: "vera@example.com" })).toBeNull();
});
