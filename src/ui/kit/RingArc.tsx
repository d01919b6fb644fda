import "../patterns/Ring.css";

interface RingArcProps {
  /** The side of the drawing's square. The circle and the width of its line are in the same unit. */
  size: number;
  radius: number;
  width: number;
  /** How much of the ring is full, from 0 to 1. */
  share: number;
  arcClass?: string;
}

/** The two circles inside an element with the class `sv-ring`. */
export function RingArc({ size, radius, width, share, arcClass }: RingArcProps) {
  const length = 2 * Math.PI * radius;
  const circle = { cx: size / 2, cy: size / 2, r: radius };
  return (
    <svg viewBox={`0 0 ${size} ${size}`} strokeWidth={width} aria-hidden="true">
      <circle {...circle} />
      {/* Its round ends would leave a dot of nothing. */}
      {share > 0 && (
        <circle
          {...circle}
          className={arcClass}
          strokeDasharray={length.toFixed(2)}
          strokeDashoffset={(length * (1 - share)).toFixed(2)}
        />
      )}
    </svg>
  );
}
