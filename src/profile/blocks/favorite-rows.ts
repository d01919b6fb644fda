/*
 * Turns three lists of favourites into one list of uniform rows, and words the subtitle of the
 * entry that leads there. Materials carry a `place` to go to, words and speeches a `body` to
 * unfold. Each kind is mapped on its own, then all are sorted together by date.
 */
import { dateOf } from "../../core/dates-ru";
import { lookupTable } from "../../core/util/lookup-table";
import type { Favorites } from "../data/use-favorites";
import type { KnowledgePlace } from "../profile-props";

export type FavoriteLists = Pick<Favorites, "knowledge" | "words" | "speeches">;

/** A material leads to its place; a word or a speech unfolds its body. */
export interface FavoriteRow {
  /**
   * The prefix keeps equal ids from different lists apart: `k:1`, `w:1`, `s:1`.
   */
  id: string;
  title: string;
  detail: string;
  typeLabel: string;
  /**
   * Milliseconds, or null where no date is known.
   */
  at: number | null;
  place?: KnowledgePlace;
  body?: string;
}

const TABS = lookupTable<KnowledgePlace["tab"]>({
  book: "books",
  podcast: "podcasts",
  practice: "practices",
});
const TAB_LABELS = {
  materials: "Материал",
  books: "Книга",
  podcasts: "Подкаст",
  practices: "Практика",
};

const timeOf = (text: string) => dateOf(text)?.getTime() ?? null;

export function favoriteRows({ knowledge, words, speeches }: FavoriteLists): FavoriteRow[] {
  const rows: FavoriteRow[] = [
    ...knowledge
      .filter(({ type }) => type !== "tongue_twister")
      .map(({ id, title, summary, type, kind, createdAt, contentUnitId }) => {
        // The type decides first, then the kind: "text" with kind "book" gives "books". With
        // neither in the table it is "materials".
        const tab = TABS[type] ?? TABS[kind ?? ""] ?? "materials";
        return {
          id: `k:${id}`,
          title,
          detail: summary,
          typeLabel: TAB_LABELS[tab],
          at: timeOf(createdAt),
          place: { contentUnitId, tab },
        };
      }),
    ...words.map(({ id, word, meaning, usageHint, example }) => ({
      id: `w:${id}`,
      title: word,
      detail: meaning,
      typeLabel: "Слово дня",
      at: null,
      body: [meaning, usageHint, example].filter(Boolean).join("\n\n"),
    })),
    ...speeches.map(({ id, title, text, savedAt }) => ({
      id: `s:${id}`,
      title,
      detail: text.split("\n", 1)[0] ?? "",
      typeLabel: "Моя речь",
      at: timeOf(savedAt),
      body: text,
    })),
  ];
  // Null counts as 0, so words fall below everything dated after 1970.
  return rows.sort((a, b) => (b.at ?? 0) - (a.at ?? 0));
}

export function favoritesRowSubtitle(count: number, hasFailed: boolean): string {
  if (hasFailed)
    return count > 0 ? `Сохранено ${count} · загрузилось не всё` : "Не получилось загрузить";
  return count > 0
    ? `Сохранено ${count}: материалы, слова дня, мои речи`
    : "Материалы, слова дня, мои речи";
}
