import { useState } from "react";
import type { RetellLevel, RetellState } from "../../../api/schemas/retell";
import { useAnswer } from "../../../core/session/use-answer";
import { tokenSubject } from "../../../core/token-subject";
import { useTrainerEntryV2, useTrainerEntryV11 } from "../../../ui/switches/trainer-looks";
import {
  fetchRetellTexts,
  findRetellText,
  type RetellTextItem,
  retellLevelLabel,
} from "../../framework/catalog/retell-entry";
import { readRetellPracticeText, writeRetellPracticeText } from "./practice-text";

const NO_TEXTS: readonly RetellTextItem[] = [];

export type RetellTexts = ReturnType<typeof useRetellTexts>;

/** The texts that the entry offers, and the one that was chosen: on the reels, or for practice. */
export function useRetellTexts(token: string, state: RetellState | null) {
  const account = tokenSubject(token);
  const hasEntry = useTrainerEntryV2();
  const on = useTrainerEntryV11() && hasEntry;

  // A level that has just opened brings texts along.
  const openLevels = state?.levels.filter(({ available }) => available).length ?? 0;
  const [knownLevels, setKnownLevels] = useState(0);
  if (knownLevels === 0 && openLevels > 0) setKnownLevels(openLevels);
  const opened = knownLevels > 0 ? openLevels - knownLevels : 0;
  const [answer] = useAnswer(token, `${on} ${opened}`, async () =>
    on ? fetchRetellTexts(token) : null,
  );
  const list = answer.stage === "ready" ? answer.data : null;
  const texts = list?.texts ?? NO_TEXTS;

  const [values, setValues] = useState<readonly string[]>([]);
  const [practiceId, setPracticeId] = useState(() => readRetellPracticeText(account));
  const practiceTexts = texts.filter((text) =>
    state?.levels.some(({ level, available }) => available && level === text.level),
  );

  return {
    on,
    isLoading: on && answer.stage === "loading",
    texts,
    counts: list?.counts,
    values,
    setValues,
    titleOf: (id: string) => texts.find((text) => text.id === id)?.title,

    /** What the reels name. One reel stands beside the level that is set already. */
    pick: (shown: readonly string[], level: RetellLevel) =>
      findRetellText(texts, shown.length === 1 ? [retellLevelLabel(level), ...shown] : shown),

    practiceTexts,
    practiceId,
    practiceText: practiceTexts.find(({ id }) => id === practiceId) ?? null,
    choosePractice(id: string): RetellTextItem | null {
      const text = practiceTexts.find((one) => one.id === id) ?? null;
      setPracticeId(text?.id ?? null);
      if (text) writeRetellPracticeText(account, text.id);
      return text;
    },
    /** Nothing is chosen any more; the stored choice stays, unless its text is gone. */
    clearPractice({ isGone = false } = {}) {
      setPracticeId(null);
      if (isGone) writeRetellPracticeText(account, null);
    },
  };
}
