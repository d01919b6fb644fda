import type { DictionMode } from "../../../api/schemas/diction";
import type { ReelColumn } from "../../framework/entry/props";
import { cardsOfMode, type DictionCard } from "../diction-card";
import { DICTION_MODE_SHORT_LABELS, DICTION_MODES } from "../diction-modes";

/** Under this key the entry finds the reels of mode and first card as they were left. */
export const LIBRARY_REEL_KEY = "tongue:v11";

const WHOLE_LABEL_LENGTH = 24;
const CUT_LABEL_LENGTH = 22;

/** The beginning of a phrase, short enough for a reel's window. */
export function shortCardLabel(text: string): string {
  const [line = ""] = text.trim().split("\n");
  const [clause = ""] = line.split(/[,:;—–.!?]|[.…]+$/);
  const label = clause.trim();
  if (label.length <= WHOLE_LABEL_LENGTH) return label || line.trim();

  const words = label.split(/\s+/);
  while (words.join(" ").length > CUT_LABEL_LENGTH) words.pop();
  while (words.length > 2 && (words.at(-1)?.length ?? 0) <= 2) words.pop();
  return words.join(" ") || label.slice(0, CUT_LABEL_LENGTH);
}

export interface DictionReelModel {
  columns: [ReelColumn, ReelColumn];
  pick(values: readonly string[]): DictionCard | undefined;
  valuesOf(mode: DictionMode, cardId?: string): string[] | undefined;
}

/** Two reels: a mode, and the card to begin with. Of cards with one label, the first is on the reel. */
export function dictionReelModel(cards: readonly DictionCard[]): DictionReelModel {
  const reels = DICTION_MODES.map(({ id: mode }) => {
    const labelled = cardsOfMode(cards, mode)
      .map((card) => ({ card, label: shortCardLabel(card.phrase) }))
      .filter(({ label }) => label);
    const labels = [...new Set(labelled.map(({ label }) => label))];
    return { mode, name: DICTION_MODE_SHORT_LABELS[mode], labelled, labels };
  }).filter(({ labels }) => labels.length > 0);

  return {
    columns: [
      { label: "Режим", items: reels.map(({ name }) => name) },
      {
        label: "Первая карточка",
        items: [...new Set(reels.flatMap(({ labels }) => labels))],
        pairedWith: Object.fromEntries(reels.map(({ name, labels }) => [name, labels])),
      },
    ],
    pick([name, label]) {
      const reel = reels.find((one) => one.name === name);
      return reel?.labelled.find((one) => one.label === label)?.card;
    },
    valuesOf(mode, cardId) {
      const reel = reels.find((one) => one.mode === mode);
      const shown = reel?.labelled.find(({ card }) => card.id === cardId) ?? reel?.labelled[0];
      return reel && shown && [reel.name, shown.label];
    },
  };
}
