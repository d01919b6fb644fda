/*
 * Serves the stories in the content to an account, narrowed by the optional `section` and `rail`
 * query parameters.
 */
import content from "../content/stories.json" with { type: "json" };
import { defineFamily } from "../family";

/** What the home screen shows; the other sections are a tab's or a trainer's help. */
const RAIL_SECTIONS = [
  "guide",
  "about_talsa",
  "tongue",
  "faq_practice",
  "faq_knowledge",
  "faq_talsa",
  "faq_streak",
  "faq_remind",
  "news",
  "home",
];

export const stories = defineFamily({
  name: "stories",
  content,
  routes(app, service) {
    app.get("/v1/stories", (c) => {
      service.account(c);
      const { section, rail } = c.req.query();
      // A filter that is not given lets everything through, and both must hold when both are
      // given. `rail` is text, so any non-empty value turns it on, even `0`.
      const isWanted = ({ sectionKey }: { sectionKey: string }) =>
        (!section || sectionKey === section) && (!rail || RAIL_SECTIONS.includes(sectionKey));
      return c.json({ stories: stories.content(service).stories.filter(isWanted) });
    });
  },
});
