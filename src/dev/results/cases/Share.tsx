/*
 * Draws the sheet for sharing progress, with a gain, no change and a loss between two scores.
 */
import { ProgressShareSheet } from "../../../results/share/ProgressShareSheet";
import type { ProgressShareInput } from "../../../results/share/progress-card";
import type { ResultCases } from "../result-case";

const share = (title: string, input: Partial<ProgressShareInput>) => ({
  title: `Карточка прогресса: ${title}`,
  // Closing moves to an empty hash, which leaves the case without reloading the page.
  draw: () => (
    <ProgressShareSheet
      input={{
        trainer: "impromptu",
        before: 40,
        after: 55,
        criterion: { key: "specificity", delta: 22 },
        fillersPer100: { before: 5.1, after: 2 },
        ...input,
      }}
      onClose={() => window.location.assign("#")}
    />
  ),
});

/**
 * The default goes from 40 to 55; the others stay at 100 or fall from 71 to 64.
 */
export default {
  share: share("лучше", {}),
  "share-best": share("сто баллов", { trainer: "persuasion", before: 100, after: 100 }),
  "share-bare": share("без подробностей", {
    trainer: "diagnosis",
    before: 71,
    after: 64,
    criterion: null,
    fillersPer100: null,
  }),
} satisfies ResultCases;
