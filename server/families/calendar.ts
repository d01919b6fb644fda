import { refuse } from "../answers";
import content from "../content/calendar.json" with { type: "json" };
import { defineFamily } from "../family";
import { withTimes } from "../moments";

export const calendar = defineFamily({
  name: "calendar",
  account: () => ({ registered: [] as string[] }),
  content,
  routes(app, service) {
    const events = () => withTimes(service, calendar.content(service)).items;

    app.get("/v1/calendar", (c) => {
      const { registered } = calendar.of(service.account(c));
      const { from = "", to = "" } = c.req.query();
      const isBetween = ({ startsAt }: { startsAt: string }) =>
        (!from || Date.parse(startsAt) >= Date.parse(from)) &&
        (!to || Date.parse(startsAt) <= Date.parse(to));
      const items = events().filter(isBetween);
      return c.json({
        items: items.map((event) => ({
          ...event,
          registered: event.registered || registered.includes(event.id),
        })),
      });
    });

    app.post("/v1/calendar/:id/register", (c) => {
      const { registered } = calendar.of(service.account(c));
      const id = c.req.param("id");
      if (!events().some((event) => event.id === id)) refuse(404, "EVENT_UNKNOWN");
      if (!registered.includes(id)) registered.push(id);
      return c.json({ ok: true });
    });
  },
});
