/*
 * Draws one decorative piece for each entry, hidden from screen readers, and starts the colours
 * over when the pieces outnumber them.
 */
import { ritualPalette } from "../brand/ritual-palette";
import { useFirstWeekSwitches } from "../switches/switches";
import "./Confetti.css";

/**
 * `left` is also the React key, so two pieces must not share it.
 */
export interface ConfettiPiece {
  left: string;
  delay: string;
}

/** Falls once over whatever is around it. */
export function Confetti({ pieces }: { pieces: readonly ConfettiPiece[] }) {
  const colors = ritualPalette(useFirstWeekSwitches().ritualsV2 === true);
  return (
    <div className="sv-confetti" aria-hidden="true">
      {pieces.map(({ left, delay }, index) => (
        <i
          key={left}
          style={{ left, animationDelay: delay, background: colors[index % colors.length] }}
        />
      ))}
    </div>
  );
}
