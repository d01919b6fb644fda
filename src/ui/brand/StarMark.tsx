import { trainerArtSources } from "./art-sources";
import "./StarMark.css";

/** One star of a rating. */
export const StarMark = ({ on, size = 24 }: { on: boolean; size?: number }) => (
  <img
    {...trainerArtSources(on ? "/rating/star-on" : "/rating/star-off")}
    className="sv-star-mark"
    alt=""
    width={size}
    height={size}
    decoding="async"
    draggable={false}
  />
);
