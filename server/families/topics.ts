import { defineFamily } from "../family";

/** The client has topics of its own. Ten or more of these would take their place. */
export const topics = defineFamily({
  name: "topics",
  content: { items: [] as object[], categories: [] as object[] },
  routes(app, service) {
    app.get("/v1/trainer/topics", (c) => {
      service.account(c);
      return c.json(topics.content(service));
    });
  },
});
