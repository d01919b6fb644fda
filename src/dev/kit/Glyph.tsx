/**
 * Draws small line icons from a table of SVG path data. The keys of the table double as the type
 * of the `name` prop, so a new entry can be used at once and a misspelt name fails the type check.
 * Paths are laid out on a 24 by 24 grid. Segments such as `h.01` are almost without length and
 * show as dots because of the round line caps.
 */
const GLYPHS = {
  arrowUp: "M12 19V5.5M6 11l6-6 6 6",
  back: "m14.5 5-7 7 7 7",
  bell: "M6.2 16.2h11.6c-1.2-1.5-1.6-2.8-1.6-5.4 0-2.7-1.6-4.8-4.2-4.8s-4.2 2.1-4.2 4.8c0 2.6-.4 3.9-1.6 5.4ZM10.3 19h3.4M12 4v2",
  book: "M12 7c-1.8-1.4-4.3-1.9-7.6-1.7v12c3.3-.2 5.8.3 7.6 1.7 1.8-1.4 4.3-1.9 7.6-1.7v-12C16.3 5.1 13.8 5.6 12 7ZM12 7v12",
  check: "m5.5 12.5 4.2 4.2L18.5 8",
  clip: "m18.5 11.5-6.7 6.7a4.2 4.2 0 0 1-6-6l7.4-7.3a2.8 2.8 0 0 1 4 4l-7.3 7.2a1.4 1.4 0 0 1-2-2l6.2-6.1",
  close: "m6.5 6.5 11 11M17.5 6.5l-11 11",
  home: "M4.5 10.8 12 4.6l7.5 6.2v7.4a1.6 1.6 0 0 1-1.6 1.6H6.1a1.6 1.6 0 0 1-1.6-1.6ZM9.8 19.8v-5h4.4v5",
  info: "M20 12a8 8 0 1 1-16 0 8 8 0 0 1 16 0ZM12 11.2v4.6M12 8.2h.01",
  lock: "M8.4 11h7.2a2.4 2.4 0 0 1 2.4 2.4v3.7a2.4 2.4 0 0 1-2.4 2.4H8.4A2.4 2.4 0 0 1 6 17.1v-3.7A2.4 2.4 0 0 1 8.4 11ZM8.6 11V8.6a3.4 3.4 0 0 1 6.8 0V11",
  mic: "M12 3.5a3.3 3.3 0 0 1 3.3 3.3v4.4a3.3 3.3 0 0 1-6.6 0V6.8A3.3 3.3 0 0 1 12 3.5ZM5.6 11.5a6.4 6.4 0 0 0 12.8 0M12 18v2.8M9 20.8h6",
  more: "M6 12h.01M12 12h.01M18 12h.01",
  next: "m9 5 7 7-7 7",
  offline: "M7.5 18h9a3.8 3.8 0 0 0 .6-7.5A5.3 5.3 0 0 0 7 9.9 4.1 4.1 0 0 0 7.5 18ZM5 4.5l14 15",
  search: "M16.8 10.8a6 6 0 1 1-12 0 6 6 0 0 1 12 0ZM15.4 15.4l4.1 4.1",
  star: "m12 2.6 2.9 5.9 6.5.9-4.7 4.6 1.1 6.5-5.8-3.1-5.8 3.1 1.1-6.5-4.7-4.6 6.5-.9Z",
  warning: "M12 5 3.8 19h16.4ZM12 10.5v4M12 16.7h.01",
};

/** Stand-in drawings for this page alone; screens take their icons from the kit. */
export function Glyph({ name, size = 24 }: { name: keyof typeof GLYPHS; size?: number }) {
  // The viewBox stays fixed while `size` scales it: at 48 the 1.75 stroke comes out 3.5 pixels
  // wide. The star is filled instead of stroked. The drawing is hidden from screen readers, so a
  // button holding nothing else needs its own label.
  return (
    <svg
      viewBox="0 0 24 24"
      width={size}
      height={size}
      fill={name === "star" ? "currentColor" : "none"}
      stroke="currentColor"
      strokeWidth={name === "star" ? 0 : 1.75}
      strokeLinecap="round"
      strokeLinejoin="round"
      aria-hidden="true"
    >
      <path d={GLYPHS[name]} />
    </svg>
  );
}
