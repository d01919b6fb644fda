/*
 * Searches, filters and orders the list of materials. A material has to pass both the chosen
 * filter and the text query, and the survivors are then sorted by a number that the chosen order
 * assigns to each. Lengths and progress are judged by the shared material helpers, so the list
 * agrees with the labels shown elsewhere.
 */
import type { KnowledgeItem } from "../../api/learn/knowledge";
import { normalizeForMatch } from "../../core/stem-ru";
import {
  isCompletedMaterial,
  isShortMaterial,
  isViewedMaterial,
  materialMinutes,
} from "./material";

export type MaterialFilter = "all" | "incomplete" | "short" | "favorite";
export type MaterialSort = "new" | "short";

export const MATERIAL_SORT_OPTIONS: { id: MaterialSort; label: string }[] = [
  { id: "new", label: "Новое" },
  { id: "short", label: "Короткое" },
];

/** Every word of the query must begin, end or stand somewhere in the title or the tags. */
export function matchesMaterialQuery({ title, tags = [] }: KnowledgeItem, query: string): boolean {
  const text = normalizeForMatch([title, ...tags].join(" "));
  // An empty query splits into one empty word, which any text includes, so everything matches.
  return normalizeForMatch(query)
    .split(" ")
    .every((word) => text.includes(word));
}

export interface MaterialQuery {
  query: string;
  filter: MaterialFilter;
  sort: MaterialSort;
  favoriteIds: ReadonlySet<string>;
}

export function queryMaterials(
  list: readonly KnowledgeItem[],
  {
    query = "",
    filter = "all",
    sort = "new",
    favoriteIds = new Set(),
  }: Partial<MaterialQuery> = {},
): KnowledgeItem[] {
  const passes: Record<MaterialFilter, (material: KnowledgeItem) => boolean> = {
    all: () => true,
    incomplete: (material) => !isCompletedMaterial(material),
    short: isShortMaterial,
    favorite: ({ id }) => favoriteIds.has(id),
  };
  const place: Record<MaterialSort, (material: KnowledgeItem) => number> = {
    new: ({ isNew }) => (isNew ? 0 : 1),
    // Unknown lengths get the largest place and go to the end.
    short: (material) => materialMinutes(material) ?? Number.MAX_SAFE_INTEGER,
  };
  // filter makes a new array, so sort leaves the caller's list alone. The sort is stable: equal
  // places keep their order.
  return list
    .filter((material) => passes[filter](material) && matchesMaterialQuery(material, query))
    .sort((a, b) => place[sort](a) - place[sort](b));
}

/** What was begun and not finished. */
export const firstViewedMaterial = (list: readonly KnowledgeItem[]) => list.find(isViewedMaterial);
