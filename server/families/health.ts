/*
 * Answers liveness and health probes with a fixed ok.
 */
import { defineFamily } from "../family";

export const health = defineFamily({
  name: "health",
  routes(app) {
    app.get("/live", (c) => c.json({ ok: true }));
    app.get("/health", (c) => c.json({ ok: true }));
  },
});
