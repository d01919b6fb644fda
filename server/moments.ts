import { MOSCOW_AHEAD_MS } from "../src/core/app-day";
import type { Service } from "./service";
import type { ServerState } from "./state";

/*
 * Content stays fresh: it says "in five days at nine" instead of a date. `offsetsFrom` in it says
 * from where such a moment counts, from today's midnight in Moscow or from now.
 */

interface Moment {
  days: number;
  minutes: number;
}

/** Content with times in place of its moments. */
type Dated<Content> = Content extends Moment
  ? string
  : Content extends object
    ? { [Name in keyof Content]: Dated<Content[Name]> }
    : Content;

const MINUTE_MS = 60 * 1000;
const DAY_MS = 24 * 60 * MINUTE_MS;

/** When a state was first asked for a time. Counted anew each time, what is read would be unread. */
const beginnings = new WeakMap<ServerState, number>();

export function withTimes<Content extends { offsetsFrom?: string }>(
  service: Service,
  content: Content,
): Dated<Content> {
  const now = beginnings.get(service.state) ?? service.now();
  beginnings.set(service.state, now);
  const midnight = now - ((now + MOSCOW_AHEAD_MS) % DAY_MS);
  return place(content, content.offsetsFrom === "now" ? now : midnight) as Dated<Content>;
}

function place(value: unknown, from: number): unknown {
  if (typeof value !== "object" || value === null) return value;
  if (Array.isArray(value)) return value.map((item) => place(item, from));
  const { days, minutes } = value as Partial<Moment>;
  if (typeof days === "number" && typeof minutes === "number") {
    return new Date(from + days * DAY_MS + minutes * MINUTE_MS).toISOString();
  }
  return Object.fromEntries(Object.entries(value).map(([name, one]) => [name, place(one, from)]));
}
