import type { BrandIconId } from "../../ui/brand/brand-icon-id";
import { isWithheldBrandIcon } from "../../ui/brand/icons";
import type { ResultRowIconName } from "./props";

/** From the bottom up; the last one moves. */
export const ROW_ICON_LAYERS = ["glow", "base", "move"] as const;

/** The point about which each icon's upper layer moves. */
export const ROW_ICON_PIVOTS: Readonly<Record<ResultRowIconName, string>> = {
  numbers: "50% 57.5%",
  facts: "50% 50%",
  speech: "32.5% 50%",
  compare: "35% 65%",
  details: "60% 52%",
  examples: "70% 30%",
  prep: "45% 75%",
  rate: "35% 70%",
  share: "50% 50%",
  save: "50% 45%",
  expert: "50% 40%",
  listen: "50% 60%",
  path: "66% 27%",
  guest: "80% 52%",
};

export const rowIconPath = (name: ResultRowIconName, layer: (typeof ROW_ICON_LAYERS)[number]) =>
  `/result/row-${name}-${layer}.webp`;

/** Null for rows without an animated icon. */
export function rowBrandIconId(name: ResultRowIconName): BrandIconId | null {
  if (name === "expert" || isWithheldBrandIcon(`row-${name}`)) return null;
  return `row-${name}`;
}
