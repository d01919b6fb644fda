/** Pictures that exist only as drawings, though their addresses in content name the photo format. */
const DRAWN = [
  ["/course-art-portal.webp", "/course-art-portal.svg"],
  ["/course-art-tools.webp", "/course-art-tools.svg"],
  ["/course-art-ornament.webp", "/course-art-ornament.svg"],
  ["/course-art-column.webp", "/course-art-column.svg"],
  ["/highlights/faq-streak-cover.png", "/highlights/faq-streak-cover.svg"],
  ["/highlights/faq-practice-cover.png", "/highlights/faq-practice-cover.svg"],
  ["/highlights/faq-knowledge-cover.png", "/highlights/faq-knowledge-cover.svg"],
  ["/highlights/faq-remind-cover.png", "/highlights/faq-remind-cover.svg"],
] as const;

/** The address to load a picture from. Whole addresses and queries are understood. */
export function resolveArtFallback(path: string): string {
  const file = path.split("?", 1)[0] ?? "";
  return DRAWN.find(([raster]) => file.endsWith(raster))?.[1] ?? path;
}
