import { clamp } from "../../../core/util/clamp";
import "../../../ui/patterns/Ring.css";
import "./MiniRing.css";

interface MiniRingProps {
  /** Seconds; fractions move the arc. */
  remaining: number;
  total: number;
  /** Stands under the number: "сек", "читайте". */
  label: string;
  ariaLabel: string;
  /** "record" while a recording runs. */
  tone?: "primary" | "record";
}

/** Seconds that run out. */
export function MiniRing({ remaining, total, label, ariaLabel, tone = "primary" }: MiniRingProps) {
  const share = total > 0 ? clamp(remaining / total, 0, 1) : 0;
  return (
    <div className={`sv-ring sv-mini-ring is-${tone}`} role="timer" aria-label={ariaLabel}>
      <svg viewBox="0 0 120 120" strokeWidth="8" aria-hidden="true">
        <circle cx="60" cy="60" r="52" />
        {/* Its round ends would leave a dot of nothing. */}
        {share > 0 && (
          <circle
            cx="60"
            cy="60"
            r="52"
            pathLength={1}
            strokeDasharray={1}
            strokeDashoffset={1 - share}
          />
        )}
      </svg>
      <span>
        <b>{Math.max(0, Math.ceil(remaining))}</b>
        <small>{label}</small>
      </span>
    </div>
  );
}
