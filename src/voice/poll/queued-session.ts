import * as v from "valibot";
import { accountScopedKey, onGenerationChange } from "../../core/session/scope";
import { writeStoredText } from "../../core/storage";

/** Where the analysis of a scenario's take can be fetched once it is done. */
export interface QueuedSessionRef {
  /** Whose id it is: the server's session, or the take's own. */
  kind: "server" | "client";
  id: string;
  /** When the take was sent, in milliseconds since 1970; 0 when an earlier version didn't say. */
  startedAt: number;
}

const idSchema = v.pipe(v.string(), v.uuid());
const storedSchema = v.strictObject({
  version: v.literal(1),
  kind: v.picklist(["server", "client"]),
  id: idSchema,
  startedAt: v.pipe(v.number(), v.finite(), v.gtValue(0)),
});

/** What should be stored and could not be; null was to be removed. */
const unstored = new Map<string, QueuedSessionRef | null>();
/** What was last read, for when reading fails. */
const lastRead = new Map<string, QueuedSessionRef>();

onGenerationChange(() => {
  unstored.clear();
  lastRead.clear();
});

const keyOf = (scenarioId: string) => accountScopedKey(`sanvel.coach.queued.${scenarioId}`);
/** Earlier versions stored the bare id, and the time beside it. */
const startKeyOf = (key: string) => `${key}.startedAt`;

/** Undefined when it can't be read, which is not the same as nothing there. */
function readItem(key: string): string | null | undefined {
  try {
    return localStorage.getItem(key);
  } catch {
    return undefined;
  }
}

export function readQueuedCoachSession(scenarioId: string): QueuedSessionRef | null {
  const key = keyOf(scenarioId);
  const waiting = unstored.get(key);
  if (waiting !== undefined) return waiting;

  const text = readItem(key);
  if (text === undefined) return lastRead.get(key) ?? null;
  const reference = text ? parseReference(key, text) : null;
  if (reference) lastRead.set(key, reference);
  else lastRead.delete(key);
  return reference;
}

function parseReference(key: string, text: string): QueuedSessionRef | null {
  if (v.is(idSchema, text)) return { kind: "server", id: text, startedAt: formerStart(key, text) };
  try {
    const { version: _, ...reference } = v.parse(storedSchema, JSON.parse(text));
    return reference;
  } catch {
    return null;
  }
}

function formerStart(key: string, id: string): number {
  const text = readItem(startKeyOf(key));
  if (text === undefined) {
    const known = lastRead.get(key);
    return known?.kind === "server" && known.id === id ? known.startedAt : 0;
  }
  const startedAt = Number(text);
  return Number.isFinite(startedAt) && startedAt > 0 ? startedAt : 0;
}

/** A take that is already known keeps its earlier start. */
export function writeQueuedCoachSession(
  scenarioId: string,
  { kind, id }: Pick<QueuedSessionRef, "kind" | "id">,
  now = Date.now(),
): QueuedSessionRef {
  if (!v.is(storedSchema, { version: 1, kind, id, startedAt: now })) {
    throw new TypeError("Invalid queued coach session reference");
  }
  const key = keyOf(scenarioId);
  const known = readQueuedCoachSession(scenarioId);
  const isSame = known?.kind === kind && known.id === id && known.startedAt > 0;
  const reference = { kind, id, startedAt: isSame ? Math.min(known.startedAt, now) : now };

  if (writeStoredText(key, JSON.stringify({ version: 1, ...reference }))) {
    unstored.delete(key);
    lastRead.set(key, reference);
  } else {
    unstored.set(key, reference);
  }
  writeStoredText(startKeyOf(key), null);
  return reference;
}

export const writeClientQueuedSession = (
  scenarioId: string,
  clientSessionId: string,
  now?: number,
) => writeQueuedCoachSession(scenarioId, { kind: "client", id: clientSessionId }, now);

export function clearQueuedCoachSession(scenarioId: string): void {
  const key = keyOf(scenarioId);
  lastRead.delete(key);
  if (writeStoredText(key, null)) unstored.delete(key);
  else unstored.set(key, null);
  writeStoredText(startKeyOf(key), null);
}

export const readQueuedSessionId = (scenarioId: string) =>
  readQueuedCoachSession(scenarioId)?.id ?? null;

export const readQueuedStartedAt = (scenarioId: string) =>
  readQueuedCoachSession(scenarioId)?.startedAt || null;

export const sameQueuedReference = (a: QueuedSessionRef | null, b: QueuedSessionRef | null) =>
  a?.kind === b?.kind && a?.id === b?.id && a?.startedAt === b?.startedAt;
