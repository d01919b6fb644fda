/*
 * Checks in one pass how three lists of favourites become one: which rows stay, in what order, and
 * what each shows.
 */
import { expect, test } from "vitest";
import { favoriteRows } from "./favorite-rows";

const material = (id: string, type: string, kind: string | null = null) => ({
  id,
  contentUnitId: `unit-${id}`,
  title: id,
  summary: "",
  createdAt: "2026-03-01T10:00:00Z",
  type,
  kind,
});

test("favourites stand newest first, words last, and tongue twisters not at all", () => {
  const rows = favoriteRows({
    knowledge: [material("1", "tongue_twister"), material("2", "text", "book")],
    words: [
      {
        id: "3",
        word: "Ёмкий",
        meaning: "Короткий",
        usageHint: "",
        example: "Ёмкий ответ",
        favorited: true,
        remembered: false,
      },
    ],
    speeches: [
      { id: "4", title: "Тост", text: "Друзья!\nЗа нас.", savedAt: "2026-03-02T10:00:00Z" },
    ],
  });
  // The speech of 2 March precedes the book of 1 March, and the undated word counts as 0. Its
  // empty `usageHint` leaves no gap in the body.
  expect(rows).toMatchObject([
    { id: "s:4", detail: "Друзья!" },
    { id: "k:2", typeLabel: "Книга", place: { contentUnitId: "unit-2", tab: "books" } },
    { id: "w:3", body: "Короткий\n\nЁмкий ответ" },
  ]);
});
