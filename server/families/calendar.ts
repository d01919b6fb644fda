/*
 * Lists events within a span of time and signs people up for them. The events come from the
 * content and are shared, while an account holds just the ids of those it is registered for. Both
 * the list and its "registered" marks are worked out from these ids at each call.
 */
import { refuse } from "../answers";
import content from "../content/calendar.json" with { type: "json" };
import { defineFamily } from "../family";
import { withTimes } from "../moments";
import type { Service } from "../service";
import type { Account } from "../state";

type Event = ReturnType<typeof eventsOf>[number];

const eventsOf = (service: Service) => withTimes(service, calendar.content(service)).items;

/** The content marks the events of somebody who learns with a group and has been around for a while. */
export function signUpForPlannedEvents(service: Service, account: Account): void {
  // Here "registered" is the mark from the content, not yet anything about this account.
  const planned = eventsOf(service).filter(({ registered }) => registered);
  calendar.of(account).registered.push(...planned.map(({ id }) => id));
}

export const calendar = defineFamily({
  name: "calendar",
  account: () => ({ registered: [] as string[] }),
  content,
  routes(app, service) {
    const events = () => eventsOf(service);

    app.get("/v1/calendar", (c) => {
      const { registered } = calendar.of(service.account(c));
      const { from = "", to = "" } = c.req.query();
      // Both ends are included, and a missing one leaves that side open. The start alone decides:
      // an event that began before "from" is left out even if it is still going on.
      const isBetween = ({ startsAt }: Event) =>
        (!from || Date.parse(startsAt) >= Date.parse(from)) &&
        (!to || Date.parse(startsAt) <= Date.parse(to));
      // An "entitled" event shows up just for those who are registered for it.
      const isShown = ({ id, visibility }: Event) =>
        visibility !== "entitled" || registered.includes(id);
      const items = events().filter((event) => isBetween(event) && isShown(event));
      // The account's own state overwrites the mark from the content.
      return c.json({
        items: items.map((event) => ({ ...event, registered: registered.includes(event.id) })),
      });
    });

    app.post("/v1/calendar/:id/register", (c) => {
      const { registered } = calendar.of(service.account(c));
      const id = c.req.param("id");
      const event = events().find((one) => one.id === id) ?? refuse(404, "EVENT_UNKNOWN");
      // An event under way can still be joined. Without an end it counts as over from the moment
      // it starts.
      if (Date.parse(event.endsAt ?? event.startsAt) <= service.now()) refuse(409, "EVENT_OVER");
      // Signing up twice is answered with ok and adds no second id.
      if (!registered.includes(id)) registered.push(id);
      return c.json({ ok: true });
    });
  },
});
