import type { CSSProperties } from "react";
import { share } from "./share";

/** The bars of a voice; the second layer is what has been heard. */
export function Bars({ count, played }: { count: number; played?: number }) {
  const bars = Array.from({ length: count }, (_, index) => {
    const height = 0.25 + 0.7 * Math.abs(Math.sin(index * 1.7) * Math.sin(index * 0.43 + 0.6));
    // biome-ignore lint/suspicious/noArrayIndexKey: the bars never change their order
    return <i key={index} style={{ "--h": height.toFixed(2) } as CSSProperties} />;
  });
  return (
    <span className="sv-bars" aria-hidden="true">
      <span>{bars}</span>
      {played !== undefined && (
        <span className="is-played" style={share(played)}>
          {bars}
        </span>
      )}
    </span>
  );
}
