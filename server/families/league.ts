import { defineFamily } from "../family";

/** Nobody can join yet, so the practice tab's card always invites. */
export const league = defineFamily({
  name: "league",
  routes(app, service) {
    app.get("/v1/league", (c) => {
      service.account(c);
      return c.json({
        rulesVersion: 1,
        week: { status: "not_member" },
        eligibility: { canJoin: false },
        emblems: [],
      });
    });
  },
});
