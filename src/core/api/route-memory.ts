import * as v from "valibot";
import {
  localStorageOrNull,
  readStoredJson,
  sessionStorageOrNull,
  writeStoredJson,
} from "../storage";
import { reportClientIssue } from "../telemetry/issues";
import { parseUrl } from "../util/parse-url";
import { isAllowedOrigin, type Service } from "./origins";

/**
 * Which addresses of the services have worked. What worked lately is asked first, also after the page
 * was closed: whoever lives behind a blocked domain shouldn't wait for it at every start.
 */

const MINUTE_MS = 60_000;
const PIN_MS = 30 * MINUTE_MS;
const KEEP_MS = 4 * 60 * MINUTE_MS;
const RETRY_PRIMARY_MS = 10 * MINUTE_MS;
const MAX_CONFIGURED = 4;

type PerService<T> = Partial<Record<Service, T>>;

interface RouteMemory {
  /** The server has switched the search for other ways off. */
  off?: boolean;
  /** Further addresses from the server. */
  hosts?: PerService<string[]>;
  kept?: PerService<[origin: string, expiresAt: number]>;
}

type RoutePins = PerService<[origin: string, expiresAt: number, pinnedSince: number]>;

const perService = <Schema extends v.GenericSchema>(schema: Schema) =>
  v.object({ api: v.optional(schema), coach: v.optional(schema) });

const memorySchema = v.object({
  off: v.optional(v.boolean()),
  hosts: v.optional(perService(v.array(v.string()))),
  kept: v.optional(perService(v.tuple([v.string(), v.number()]))),
});
const pinsSchema = perService(v.tuple([v.string(), v.number(), v.number()]));

/** Read once; from then on the page's own copy counts, also where nothing can be stored. */
function storedRecord<T extends object>(
  key: string,
  schema: v.GenericSchema<unknown, T>,
  storage: () => Storage | null,
) {
  let record: T | undefined;
  return {
    read(): T {
      record ??= readStoredJson(key, (stored) => v.parse(schema, stored ?? {}), storage());
      return record;
    },
    write(next: T) {
      record = next;
      writeStoredJson(key, next, storage());
    },
  };
}

const memory = storedRecord<RouteMemory>("sanvel.route.v1", memorySchema, localStorageOrNull);
const pins = storedRecord<RoutePins>("sanvel.route.s1", pinsSchema, sessionStorageOrNull);

/** What this page has seen for itself. */
const good = new Set<string>();
const failed = new Set<string>();
const preferred = new Map<Service, string>();
const reported = new Set<Service>();

export const isKnownGood = (origin: string) => good.has(origin);
export const hasFailed = (origin: string) => failed.has(origin);
export const preferredOrigin = (service: Service) => preferred.get(service);
export const isSmartRoutingOff = () => memory.read().off === true;

export function configuredOrigins(service: Service): string[] {
  return memory.read().hosts?.[service] ?? [];
}

export function pinnedOrigin(service: Service): string | undefined {
  const choices = [pins.read()[service], keptRoute(service)];
  return choices.find((choice) => choice && choice[1] > Date.now())?.[0];
}

const keptRoute = (service: Service) => memory.read().kept?.[service];

/** Takes over the server's switch, and up to four more addresses for each service. */
export function applySmartRouteSwitch(flag: unknown, config: unknown): void {
  if (typeof flag !== "boolean") return;
  if (!flag) {
    memory.write({ off: true });
    return;
  }
  const hostsOf = (service: Service) => {
    const origins: unknown = (config as PerService<unknown> | null | undefined)?.[service];
    const allowed = (Array.isArray(origins) ? origins : []).filter((origin) =>
      isAllowedOrigin(service, origin),
    );
    return allowed.slice(0, MAX_CONFIGURED);
  };
  memory.write({
    kept: memory.read().kept,
    hosts: { api: hostsOf("api"), coach: hostsOf("coach") },
  });
}

/** A page in the background is cut off by the phone; that says nothing about the way. */
export function markOriginFailed(service: Service, origin: string, reason: string): void {
  if (globalThis.document?.hidden || failed.has(origin)) return;
  good.delete(origin);
  failed.add(origin);
  const host = hostOf(origin);
  reportSwitch(service, `${reason} ${host}`, { route: host, reason });
}

export interface RaceStats {
  elapsedMs: number;
  /** How many addresses were asked. */
  tried: number;
  /** What the answer says about the way it took. */
  via?: string | null;
}

/**
 * Notes that an address answered. One that is not persisted is preferred on this page only: that a
 * server is alive doesn't yet say that it does what it is asked.
 */
export function recordRouteWinner(
  service: Service,
  winner: string,
  primary: string,
  { stats, isPersisted = true }: { stats?: RaceStats; isPersisted?: boolean } = {},
): void {
  good.add(winner);
  failed.delete(winner);
  if (!isPersisted) preferred.set(service, winner);
  else if (preferred.get(service) !== winner) preferred.delete(service);

  const isNewWay = winner !== primary && winner !== keptRoute(service)?.[0];
  if ((isNewWay || (stats && stats.tried > 1)) && !reported.has(service)) {
    reported.add(service);
    reportSwitch(service, hostOf(winner), {
      route: hostOf(winner),
      from: hostOf(primary),
      winner: winner === primary ? "primary" : "fallback",
      ...(stats && { winMs: Math.round(stats.elapsedMs / 100) * 100, tried: stats.tried }),
      ...(KNOWN_VIA.includes(stats?.via ?? "") && { via: stats?.via }),
    });
  }
  if (isPersisted) keepRoute(service, winner === primary ? null : winner);
}

const KNOWN_VIA = ["node", "vercel-direct", "vercel-app"];

function keepRoute(service: Service, origin: string | null): void {
  const pin = pins.read()[service];
  // The primary answers most calls, and there is mostly nothing to forget.
  if (!origin && !pin && !keptRoute(service)) return;

  const now = Date.now();
  const pinnedSince = pin?.[0] === origin ? pin[2] : now;
  const { kept, ...others } = memory.read();
  pins.write({
    ...pins.read(),
    [service]: origin ? [origin, now + PIN_MS, pinnedSince] : undefined,
  });
  memory.write({
    ...others,
    kept: { ...kept, [service]: origin ? [origin, now + KEEP_MS] : undefined },
  });
}

/** True once every ten minutes while another address than the primary is in use. */
export function isPrimaryDue(service: Service, primary: string): boolean {
  const origin = pinnedOrigin(service);
  const pinnedSince = pins.read()[service]?.[2] ?? Infinity;
  const now = Date.now();
  if (!origin || origin === primary || now - pinnedSince < RETRY_PRIMARY_MS) return false;
  pins.write({ ...pins.read(), [service]: [origin, now + PIN_MS, now] });
  return true;
}

function reportSwitch(service: Service, what: string, context: Record<string, unknown>): void {
  const message = `route ${service} ${what}`;
  reportClientIssue({ source: service, code: "route_switch", message, context });
}

const hostOf = (origin: string) => parseUrl(origin)?.host ?? "";
