import { clamp } from "../../../core/util/clamp";
import { RingArc } from "../../../ui/kit/RingArc";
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
      <RingArc size={120} radius={52} width={8} share={share} />
      <span>
        <b>{Math.max(0, Math.ceil(remaining))}</b>
        <small>{label}</small>
      </span>
    </div>
  );
}
