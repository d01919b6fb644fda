/*
 * Compares two attempts in a card and, on request, opens a sheet for sharing the progress. The
 * rows are split once into a first and a second side, and the headline, the focus rows and the
 * best criterion are all derived from that pair.
 */
import { useState } from "react";
import { ProgressShareSheet } from "../../../results/share/ProgressShareSheet";
import {
  type AttemptRow,
  bestImprovedCriterion,
  compareFocusRows,
  compareHeadline,
  compareSidesFromRows,
} from "../../../voice/second-attempt/compare";
import { SecondAttemptCompareCard } from "../../../voice/second-attempt/SecondAttemptCompareCard";

interface SecondAttemptResultProps {
  rows: readonly AttemptRow[];
  score: number;
  animate: boolean;
}

/** The second attempt beside the first, and a card of it for friends. */
export function SecondAttemptResult({ rows, score, animate }: SecondAttemptResultProps) {
  const [isSharing, setSharing] = useState(false);
  const sides = compareSidesFromRows(rows);
  // Has to stay below `useState`, since hooks must run in the same order on every render, with or
  // without two sides.
  if (!sides) return null;
  const { first, second } = sides;
  // Without an overall row, or without a value before in it, the current score stands on both
  // sides: 72 then shows as 72 before and 72 after. `??` keeps a real 0.
  const before = rows.find(({ key }) => key === "overall")?.before ?? score;
  // The sheet gets this pair only if both numbers are known; a single null makes the whole pair
  // null, while 0 is passed on as a number.
  const fillers = { before: first.fillersPer100, after: second.fillersPer100 };

  return (
    <>
      <SecondAttemptCompareCard
        before={before}
        after={score}
        headline={compareHeadline(first, second)}
        rows={compareFocusRows(first, second)}
        animate={animate}
        onShare={() => setSharing(true)}
      />
      {isSharing && (
        <ProgressShareSheet
          input={{
            trainer: "impromptu",
            before,
            after: score,
            criterion: bestImprovedCriterion(first, second),
            fillersPer100:
              fillers.before === null || fillers.after === null
                ? null
                : { before: fillers.before, after: fillers.after },
          }}
          onClose={() => setSharing(false)}
        />
      )}
    </>
  );
}
