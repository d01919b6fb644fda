import "./RunLink.css";

/** A quiet way on. Without `onClick` it isn't offered. */
export function RunLink({ label, onClick }: { label: string; onClick?: (() => void) | false }) {
  return onClick ? (
    <button type="button" className="sv-link sv-run-link" onClick={() => onClick()}>
      {label}
    </button>
  ) : null;
}
