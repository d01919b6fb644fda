import { expect, test } from "vitest";
import { openTestServer } from "../testing";

test("a reminder for tomorrow is promised to those whom a message reaches", async () => {
  const { send, signUp } = await openTestServer();
  const promiseTo = async (token: string) =>
    (await send("POST /v1/me/reminder-first-hour", {}, token)).body.reminder;

  expect(await promiseTo(await signUp())).toMatchObject({ day2: "Дикция" });

  const byLetter = await signUp({ email: "vera@example.com" });
  expect(await promiseTo(byLetter)).toBeNull();
  await send("POST /v1/native/push/devices", { token: "phone", enabled: true }, byLetter);
  expect(await promiseTo(byLetter)).toMatchObject({ day2: "Дикция" });
});
