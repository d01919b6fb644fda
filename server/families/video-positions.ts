/*
 * Remembers for each account where it stopped in a film, for course lessons and knowledge items
 * alike. The path of the request is the key, so GET and POST meet at the same entry and a lesson
 * can't clash with an item.
 */
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";

interface Position {
  positionSec: number | null;
  durationSec: number | null;
}

const NOWHERE: Position = { positionSec: null, durationSec: null };

/** The credits are no place to come back to. */
const ENDED_FROM = 0.95;

export const videoPositions = defineFamily({
  name: "video-positions",
  /** By the path under which the place in a film is asked for. */
  account: () => ({ positions: {} as Record<string, Position> }),
  routes(app, service) {
    for (const path of [
      "/v1/courses/:course/lessons/:lesson/video-position",
      "/v1/knowledge/items/:item/video-position",
    ]) {
      app.get(path, (c) =>
        c.json(videoPositions.of(service.account(c)).positions[c.req.path] ?? NOWHERE),
      );

      app.post(path, async (c) => {
        const { positions } = videoPositions.of(service.account(c));
        const { positionSec, durationSec, ended } = await readBody(c);
        if (typeof positionSec !== "number") refuse(400, "POSITION_INVALID");
        // An unusable duration becomes null; then only the ended flag can finish the film.
        const duration = typeof durationSec === "number" && durationSec > 0 ? durationSec : null;
        // Of 200 seconds, 190 counts as over and 189 doesn't.
        const isOver = ended === true || (duration && positionSec >= ENDED_FROM * duration);
        // A finished film reads like one that was never begun.
        positions[c.req.path] = isOver ? NOWHERE : { positionSec, durationSec: duration };
        return c.json({ ok: true });
      });
    }
  },
});
