/*
 * Draws the two scores of a comparison with their difference, a sentence about them, and a row for
 * each item compared. It holds no state and works out nothing but which differences to mark as a
 * rise.
 */
import { PROGRAM_COPY } from "../../../api/practice/program-copy";
import type { ProgramComparison } from "../../../api/schemas/program";
import { signedDeltaText } from "../../../core/numbers-ru";
import { programCompareText } from "../program-view";
import "../../../ui/kit/Card.css";
import "./Comparison.css";

/** The minute that was said again, beside the first one. */
export function Comparison({ comparison }: { comparison: ProgramComparison }) {
  // The overall difference is printed whatever its sign, and marked as a rise only above 0. A row
  // is stricter: with a delta of 0 or -1 it shows both values and no difference at all.
  const { before, after, delta, rows } = comparison;
  return (
    <section className="sv-card sv-program-compare" aria-label={PROGRAM_COPY.compareTitle}>
      <h2 className="sv-eyebrow">{PROGRAM_COPY.compareTitle}</h2>
      <p className="sv-program-compare__score">
        <s>{before}</s> → <b>{after}</b>{" "}
        <em className={delta > 0 ? "is-up" : undefined}>{signedDeltaText(delta)}</em>
      </p>
      <p>{programCompareText(comparison)}</p>
      <ul>
        {rows.map((row) => (
          <li key={row.key}>
            {row.label} <s>{row.before}</s> <b>{row.after}</b>{" "}
            {row.delta > 0 && <em className="is-up">{signedDeltaText(row.delta)}</em>}
          </li>
        ))}
      </ul>
    </section>
  );
}
