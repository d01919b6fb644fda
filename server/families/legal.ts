/*
 * Answers with the legal documents, narrowed by locale and document type where the query asks for
 * it.
 */
import content from "../content/legal.json" with { type: "json" };
import { defineFamily } from "../family";

/** Open to everybody: people read these before they sign in. */
export const legal = defineFamily({
  name: "legal",
  content,
  routes(app, service) {
    app.get("/v1/legal", (c) => {
      const { locale, documentType } = c.req.query();
      // A filter that is absent or empty lets everything through; where both are given, both must
      // match.
      const items = legal
        .content(service)
        .items.filter(
          (document) =>
            (!locale || document.locale === locale) &&
            (!documentType || document.documentType === documentType),
        );
      return c.json({ items });
    });
  },
});
