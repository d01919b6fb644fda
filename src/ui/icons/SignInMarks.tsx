/* The signs of others beside the ways in that lead through them. */

export const AppleMark = () => (
  <svg viewBox="0 0 24 24" fill="currentColor" aria-hidden="true">
    <path d="M12 8.2c1-.6 2.2-1.2 3.5-1.2 1.5 0 2.8.7 3.6 1.9a4.3 4.3 0 0 0 .8 7.1c-.9 2.5-2.5 5-4.4 5-1.2 0-1.9-.7-3.3-.7s-2.2.7-3.4.7C6.1 21 4 16.7 4 13.1 4 9.5 6.2 7 8.8 7c1.2 0 2.3.7 3.2 1.2ZM11.9 6.3c0-2.4 1.7-4.3 4-4.6.2 2.5-1.7 4.6-4 4.6Z" />
  </svg>
);

/**
 * Each arc starts where the one before it ends, so the four colours join into one ring: the second
 * runs from 5.2 8.2 down 7.6 to 5.2 15.8, where the third begins.
 */
export const GoogleMark = () => (
  <svg viewBox="0 0 24 24" fill="none" strokeWidth="3.6" aria-hidden="true">
    <path stroke="#ea4335" d="M18.2 7.2A7.8 7.8 0 0 0 5.2 8.2" />
    <path stroke="#fbbc05" d="M5.2 8.2a7.8 7.8 0 0 0 0 7.6" />
    <path stroke="#34a853" d="M5.2 15.8a7.8 7.8 0 0 0 12 2" />
    <path stroke="#4285f4" d="M17.2 17.8a7.8 7.8 0 0 0 2.6-5.8H12" />
  </svg>
);

/**
 * The disc has to come first, as later shapes are painted over it.
 */
export const TelegramMark = () => (
  <svg viewBox="0 0 24 24" aria-hidden="true">
    <circle cx="12" cy="12" r="12" fill="#2aabee" />
    <path fill="#fff" d="m5 11.8 12.6-5-2 10.7-3.7-2.7-2 1.9-.4-3.5 5-4.3-6.3 3.9Z" />
  </svg>
);
