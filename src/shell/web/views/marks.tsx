/**
 * Draws an outlined envelope in the colour of the surrounding text, hidden from screen readers, so
 * the button needs its own label.
 */
export const EnvelopeMark = () => (
  <svg
    viewBox="0 0 24 24"
    fill="none"
    stroke="currentColor"
    strokeWidth="1.75"
    strokeLinecap="round"
    strokeLinejoin="round"
    aria-hidden="true"
  >
    <rect x="4" y="6" width="16" height="12" rx="2.4" />
    <path d="m4.8 7.6 7.2 5.6 7.2-5.6" />
  </svg>
);
