import type { HomeBlockKey, HomeLayoutBlock } from "../../api/home/home";

/** The lower blocks, and the piece of the server's layout that places each. */
const LOWER_BLOCKS = [
  ["word", "word_of_day"],
  ["offer", "course_promo"],
  ["calendar", "calendar"],
  ["footer", "support"],
] as const satisfies [string, HomeBlockKey][];

export type LowerBlock = (typeof LOWER_BLOCKS)[number][0];

/** Where the server names no place, they follow in their own order. */
export function homeSectionOrder(layout: readonly HomeLayoutBlock[]): LowerBlock[] {
  const placed = LOWER_BLOCKS.map(([name, key], index) => ({
    name,
    position: layout.find((block) => block.key === key)?.position ?? 10_000 + index,
  }));
  return placed.sort((a, b) => a.position - b.position).map(({ name }) => name);
}
