import "./ShareBar.css";

/** How much of something is done, from 0 to 1. The numbers beside it say it in words. */
export const ShareBar = ({ share }: { share: number }) => (
  <span className="sv-share-bar" aria-hidden="true">
    <i style={{ transform: `scaleX(${Math.min(1, Math.max(0, share))})` }} />
  </span>
);
