/*
 * Pins down which nicknames `validateNickname` refuses and for what reason, and how an accepted
 * one reads once cleaned.
 */
import { expect, test } from "vitest";
import { validateNickname } from "./league-nickname";

// In a row the first string is the expected reason; the rest are nicknames that must each give it.
test.each([
  ["length", "Я", "Двадцать один знак тут"],
  ["at", "ivan@mail.ru"],
  ["link", "vk.com", "ivan.ru", "ivan.pro", "Я в t.me"],
  ["contact", "ivan123456", "иван１２３４５６"],
  ["characters", "Иван!", "1234", "Иван 😀"],
  ["reserved", "Admin", "Аdmin", "м0дератор", "sanvel_fan"],
  ["profanity", "дебил", "suka", "s h i t", "х.у.й", "fu ck", "motherfucker"],
])("a nickname is refused for its %s", (reason, ...nicknames) => {
  const reasons = nicknames.map((nickname) => validateNickname(nickname).rejection);
  expect(reasons).toEqual(nicknames.map(() => reason));
});

test("a nickname is kept as it is read", () => {
  expect(validateNickname("  Ив \u200bан ")).toEqual({ nickname: "Ив ан", isDefault: false });
  expect(validateNickname("участник")).toMatchObject({ isDefault: true });
  // "ad min" passes because short words are glued together for the profanity check, not for
  // reserved names.
  const accepted = ["ad min", "ivan.proper", "ivan12345", "Двадцать ровно знак", "Оля из 5Б"];
  expect(accepted.map((nickname) => validateNickname(nickname).rejection)).toEqual(
    accepted.map(() => undefined),
  );
});
