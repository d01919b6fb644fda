/*
 * Answers three POST routes for client reports. Each looks up the account first, then checks the
 * body, and replies with a bare ok; nothing from the body is kept here.
 */
import { isCatalogueEvent } from "../../src/core/telemetry/events";
import { isRecord, readBody, refuse } from "../answers";
import { defineFamily } from "../family";

const MAX_EVENTS = 20;
const MAX_MESSAGE_LENGTH = 400;

/** The client never reads these answers. What it has sent stands in `GET /local/calls`. */
export const telemetry = defineFamily({
  name: "telemetry",
  routes(app, service) {
    app.post("/v1/user-behaviors", async (c) => {
      service.account(c);
      const body = await readBody(c);
      // A body without an events array is taken as one event itself. An empty array passes, as the
      // loop finds nothing to refuse.
      const events = Array.isArray(body.events) ? body.events : [body];
      if (events.length > MAX_EVENTS) refuse(400, "TOO_MANY_EVENTS");
      for (const event of events) {
        if (!isRecord(event) || !isCatalogueEvent(event.action)) refuse(400, "EVENT_UNKNOWN");
      }
      return c.json({ ok: true });
    });

    app.post("/v1/client-issues", async (c) => {
      service.account(c);
      const { source, code, message } = await readBody(c);
      if (!isText(source) || !isText(code) || !isText(message)) refuse(400, "ISSUE_INCOMPLETE");
      // Exactly 400 characters still pass, 401 don't.
      if (message.length > MAX_MESSAGE_LENGTH) refuse(400, "ISSUE_TOO_LONG");
      return c.json({ ok: true });
    });

    app.post("/v1/traffic-source", async (c) => {
      service.account(c);
      const { source } = await readBody(c);
      // The beginning decides, and the rest isn't looked at: "tga_spring" passes, "trainer"
      // doesn't.
      if (!isText(source) || !/^(site__|tga_)/.test(source)) refuse(400, "SOURCE_UNKNOWN");
      return c.json({ ok: true });
    });
  },
});

const isText = (value: unknown): value is string => typeof value === "string" && value !== "";
