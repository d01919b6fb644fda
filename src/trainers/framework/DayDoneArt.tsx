/** The day's work is done: a medal on its steps. */
export const DayDoneArt = () => (
  <svg
    className="sv-day-done"
    viewBox="0 0 200 160"
    width={200}
    height={160}
    fill="none"
    aria-hidden="true"
  >
    <defs>
      <linearGradient id="sv-day-done-light" x2="0" y2="1">
        <stop stopColor="#f6dfa4" />
        <stop offset="1" stopColor="#dfb162" />
      </linearGradient>
    </defs>
    <ellipse cx="100" cy="141" rx="84" ry="13" fill="var(--sv-gold-warm)" opacity=".38" />
    <ellipse cx="100" cy="131" rx="58" ry="10" fill="var(--sv-gold-warm)" />
    <ellipse cx="100" cy="128" rx="58" ry="10" fill="var(--sv-gold-light)" />
    <circle cx="100" cy="70" r="54" fill="url(#sv-day-done-light)" />
    <circle cx="100" cy="70" r="42" stroke="var(--sv-gold-deep)" strokeWidth="2" opacity=".6" />
    <path
      d="m80 71 14 14 27-30"
      stroke="var(--sv-primary-deep)"
      strokeWidth="8"
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </svg>
);
