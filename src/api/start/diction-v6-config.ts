import { asRecord } from "../readers";

/** How the newer diction cards look: the settings of the switch `diction_v6`. */
export interface DictionV6Config {
  /** A card that was only read aloud keeps its rating too. */
  readRatingsCount: boolean;
  /** "b" moves tempo and format into a sheet. */
  layout: "a" | "b";
  helpInHeader: boolean;
  fastDistinctCards: boolean;
}

/** Each setting of a wrong type takes its default, whatever the others are. */
export function readDictionV6Config(value: unknown): DictionV6Config {
  const config = asRecord(value);
  return {
    readRatingsCount: config.readRatingsCount === true,
    layout: config.layout === "b" ? "b" : "a",
    helpInHeader: config.helpInHeader !== false,
    fastDistinctCards: config.fastDistinctCards === true,
  };
}
