import { clamp } from "../core/util/clamp";
import { classNames } from "../ui/class-names";
import { scoreBarStyle, targetBand } from "../voice/feedback/criteria";
import "./FillBar.css";

interface FillBarProps {
  /** 0 to 1. */
  share: number;
  /** A score: it has the colour of its band, and a mark at the target. */
  scored?: boolean;
  /** Stands at its length from the start. */
  still?: boolean;
}

/** A thin bar that grows once. What it shows is said in words beside it. */
export const FillBar = ({ share, scored = false, still = false }: FillBarProps) => (
  <span
    className={classNames("sv-fill-bar", scored && `is-scored is-${targetBand(share * 100)}`)}
    style={scored ? scoreBarStyle(share * 100) : undefined}
    aria-hidden="true"
  >
    <span
      className={still ? undefined : "practice-v11-fill"}
      style={{ width: `${clamp(share, 0, 1) * 100}%` }}
    />
  </span>
);
