import { join } from "node:path";
import type { Size } from "./sizes.ts";

/** Holds `<walk>/<state>.<size>.png`, `….whole.png` where it scrolls, `….json`, and the sheets. */
export const SHOTS_FOLDER = join(import.meta.dirname, "../../.local/shots");

/** What is written down beside each picture. */
export interface ShotRecord {
  walk: string;
  state: string;
  /** The state's place in its walk. */
  order: number;
  size: Size;
  faults: string[];
  /** Texts that don't show whole. No fault: some are meant to be so. */
  cut: string[];
  text: string;
}

export const shotFile = (
  { walk, state, size }: Pick<ShotRecord, "walk" | "state" | "size">,
  ending: "png" | "whole.png" | "json",
) => join(SHOTS_FOLDER, walk, `${state}.${size}.${ending}`);
