/*
 * Draws the small shield as a brand picture, with an inline SVG for its fallback.
 */
import { BrandPicture } from "../../ui/brand/BrandPicture";

/** The streak would forgive a missed day. */
export const StreakShieldMark = () => (
  <BrandPicture retina="/home/streak-shield" size={16} fallback={<DrawnShield />} />
);

/**
 * The stroke takes the colour of the text around it. It is hidden from screen readers, so whoever
 * shows it must say it in words.
 */
const DrawnShield = () => (
  <svg
    width="16"
    height="16"
    viewBox="0 0 24 24"
    fill="none"
    stroke="currentColor"
    strokeWidth="1.75"
    strokeLinecap="round"
    strokeLinejoin="round"
    aria-hidden="true"
  >
    <path d="M12 3l7.5 2.6v5.6c0 4.6-3 8-7.5 9.8-4.5-1.8-7.5-5.2-7.5-9.8V5.6z" />
    <path d="M8.7 11.9l2.3 2.3 4.3-4.5" />
  </svg>
);
