import type { KnowledgeItem } from "../../api/learn/knowledge";
import { DICTION_CONTRACT_MODES } from "../../api/schemas/diction";
import { readDictionCard } from "./diction-card";

/* What the tests of this folder need. No part of the app imports it. */

export const itemWith = (changes: Partial<KnowledgeItem> = {}): KnowledgeItem => ({
  id: "karl",
  type: "tongue_twister",
  title: "Карл и Клара",
  phrase: "Карл у Клары украл кораллы",
  summary: "",
  body: "",
  kind: null,
  hasPdf: false,
  pdfUrl: null,
  coverUrl: null,
  dictionMode: "tongue_twisters",
  dictionLevel: 1,
  dictionGoal: "Развести «р» и «л».",
  dictionParts: ["Карл у Клары", "украл кораллы"],
  dictionPace: "slow",
  dictionRepetitions: 3,
  dictionCue: "В «Клары»: тяните «а»",
  dictionOrder: 1,
  ...changes,
});

export const cardWith = (changes?: Partial<KnowledgeItem>) => readDictionCard(itemWith(changes));

/** One of each mode at each level, with ids such as "simple_sounds-2". */
export const ITEMS_OF_ALL_KINDS = DICTION_CONTRACT_MODES.flatMap((dictionMode) =>
  [1, 2, 3, 4, 5].map((level) =>
    itemWith({
      id: `${dictionMode}-${level}`,
      dictionMode,
      dictionLevel: level,
      dictionOrder: level,
    }),
  ),
);
