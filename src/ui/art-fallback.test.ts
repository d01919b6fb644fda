/*
 * Checks that listed pictures turn into the site-relative address of their drawing, and that an
 * unlisted address comes back whole, with its query.
 */
import { expect, test } from "vitest";
import { resolveArtFallback } from "./art-fallback";

test.each([
  ["/course-art-tools.webp?v=2", "/course-art-tools.svg"],
  ["https://sanvel.example/highlights/faq-remind-cover.png", "/highlights/faq-remind-cover.svg"],
  ["/empty/offline.webp?v=2", "/empty/offline.webp?v=2"],
])("%s is loaded from %s", (path, address) => {
  expect(resolveArtFallback(path)).toBe(address);
});
