import { type CSSProperties, useMemo } from "react";
import { rewardSparks } from "./reward-sparks";
import "./RewardBurst.css";

/** Sparks that fly out from behind a reward. A number of the reward itself, such as its level, is a good seed. */
export function RewardBurst({ seed = 0 }: { seed?: number }) {
  const sparks = useMemo(() => rewardSparks(seed), [seed]);
  return (
    <span className="sv-reward-burst" aria-hidden="true">
      {sparks.map(({ x, y }, index) => (
        <i
          // biome-ignore lint/suspicious/noArrayIndexKey: the sparks never change places
          key={index}
          className="sv-reward-burst__spark"
          style={{ "--sv-spark-x": `${x}px`, "--sv-spark-y": `${y}px` } as CSSProperties}
        />
      ))}
    </span>
  );
}
