/*
 * Lists the figures of two attempts with their change. The arrow follows the sign of `delta`,
 * while the class and the hidden word follow `better`, so a figure that fell can still count as an
 * improvement. A null `better` gives neither judgement.
 */
import {
  type AttemptRow,
  formatCompareNumber,
  formatSignedDelta,
} from "../../../voice/second-attempt/compare";

/** Both attempts, figure by figure. */
export const AttemptRows = ({ rows }: { rows: readonly AttemptRow[] }) => (
  <ul className="sv-attempt-rows">
    {rows.map(({ key, label, before, after, delta, better }) => (
      <li key={key} className={toneOf(better)}>
        {label}
        <b>{`${formatCompareNumber(before)} → ${formatCompareNumber(after)}`}</b>
        <small>
          {delta !== 0 && <span aria-hidden="true">{delta > 0 ? "↑ " : "↓ "}</span>}
          {formatSignedDelta(delta)}
          {better !== null && <span className="sv-sr-only">{better ? ", лучше" : ", хуже"}</span>}
        </small>
      </li>
    ))}
  </ul>
);

function toneOf(better: boolean | null): string | undefined {
  if (better === null) return undefined;
  return better ? "is-better" : "is-worse";
}
