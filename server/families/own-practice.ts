import { defineFamily } from "../family";

/** Practices that a person makes for themselves. Nobody has them yet. */
export const ownPractice = defineFamily({
  name: "own-practice",
  routes(app, service) {
    app.get("/v1/my-practice/access", (c) => {
      service.account(c);
      return c.json({ enabled: false });
    });
  },
});
