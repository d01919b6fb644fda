import { clamp } from "../../../../core/util/clamp";
import "./ShareBar.css";

/** How much of something is done, from 0 to 1. The numbers beside it say it in words. */
export const ShareBar = ({ share }: { share: number }) => (
  <span className="sv-share-bar" aria-hidden="true">
    <i style={{ transform: `scaleX(${clamp(share, 0, 1)})` }} />
  </span>
);
