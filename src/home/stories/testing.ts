import type { Story } from "../../api/home/home";

/** For tests: a story of the news, unless the change says otherwise. */
export const storyWith = (change: Partial<Story> = {}): Story => ({
  id: "1",
  title: "Пауза",
  sectionKey: "news",
  body: "",
  teaser: null,
  coverGradient: null,
  imageUrl: null,
  railLabel: null,
  href: null,
  ctaLabel: null,
  position: 1,
  updatedAt: null,
  ...change,
});
