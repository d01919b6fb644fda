import * as v from "valibot";
import { ask, send } from "../../api/endpoint";
import { asRecord, numberValue } from "../../api/readers";
import { createKeptDraft } from "../../core/session/kept-draft";
import { resolveSession } from "../../core/session/scope";

/** What a place in a film belongs to. */
export type VideoResumeTarget =
  { kind: "lesson"; courseId: string; lessonId: string } | { kind: "material"; id: string };

export interface VideoPosition {
  positionSec: number;
  durationSec: number | null;
  ended?: true;
}

function videoPositionPath(target: VideoResumeTarget) {
  const id = encodeURIComponent;
  return target.kind === "lesson"
    ? (`/v1/courses/${id(target.courseId)}/lessons/${id(target.lessonId)}/video-position` as const)
    : (`/v1/knowledge/items/${id(target.id)}/video-position` as const);
}

export const videoResumeKey = (target: VideoResumeTarget) =>
  target.kind === "lesson"
    ? `lesson:${target.courseId}:${target.lessonId}`
    : `material:${target.id}`;

/** Where films were left since the page was loaded; undefined for one that was watched to its end. */
const leftAt = new Map<string, number | undefined>();

function cacheKey(token: string, target: VideoResumeTarget): string | null {
  try {
    const session = resolveSession(token);
    return session && `${session.provider}:${session.accountId}:${videoResumeKey(target)}`;
  } catch {
    return null;
  }
}

const Answer = v.strictObject({
  positionSec: v.nullable(v.pipe(v.number(), v.minValue(0))),
  durationSec: v.nullable(v.pipe(v.number(), v.gtValue(0))),
});

/** What the server may not have heard of: the line was gone, or the page. By `videoResumeKey`. */
const unsent = createKeptDraft("films", asRecord);

function keepUnsent(target: VideoResumeTarget, positionSec: number | undefined): void {
  const { [videoResumeKey(target)]: _, ...others } = unsent.load() ?? {};
  const all =
    positionSec === undefined ? others : { ...others, [videoResumeKey(target)]: positionSec };
  unsent.save(Object.keys(all).length > 0 ? all : null);
}

const unsentOf = (target: VideoResumeTarget) =>
  numberValue(unsent.load()?.[videoResumeKey(target)]);

/** The further one: the film may have gone on elsewhere. */
function furthest(target: VideoResumeTarget, told: number | null): number | undefined {
  return Math.max(unsentOf(target) ?? 0, told ?? 0) || undefined;
}

/** Nothing when there is no place to go back to, and when nobody could tell. */
export async function fetchVideoPosition(
  token: string,
  target: VideoResumeTarget,
  signal: AbortSignal,
): Promise<number | undefined> {
  const key = cacheKey(token, target);
  if (key && leftAt.has(key)) return leftAt.get(key);
  try {
    const call = `GET ${videoPositionPath(target)}` as const;
    const options = { cache: "no-store", signal, silent: true } as const;
    const answer = v.parse(Answer, await ask(token, call, undefined, options));
    return furthest(target, answer.positionSec);
  } catch {
    return furthest(target, null);
  }
}

/** The next save makes up for one that is lost. */
export function saveVideoPosition(
  token: string,
  target: VideoResumeTarget,
  position: VideoPosition,
  keepalive: boolean,
): void {
  const key = cacheKey(token, target);
  if (key) leftAt.set(key, isVideoPositionEnded(position) ? undefined : position.positionSec);
  const call = `POST ${videoPositionPath(target)}` as const;
  const options = { cache: "no-store", keepalive, silent: true, transientRetries: 0 } as const;
  keepUnsent(target, position.positionSec);
  send(token, call, position, options).then(
    () => unsentOf(target) === position.positionSec && keepUnsent(target, undefined),
    () => {},
  );
}

/** The credits are no place to come back to. */
const ENDED_FROM = 0.95;

export function isVideoPositionEnded({ positionSec, durationSec, ended }: VideoPosition): boolean {
  return (
    ended === true || (Number(durationSec) > 0 && positionSec >= Number(durationSec) * ENDED_FROM)
  );
}

/** Where to go on; nothing where it is as easy to begin anew. */
export function resumeStartFor(saved: number | undefined, duration: number): number | undefined {
  if (saved === undefined || !Number.isFinite(saved)) return undefined;
  if (!Number.isFinite(duration) || duration <= 0) return undefined;
  return saved > 5 && saved < duration - 10 ? saved : undefined;
}

export function formatVideoClock(seconds: number): string {
  const whole = Number.isFinite(seconds) ? Math.max(0, Math.floor(seconds)) : 0;
  const twoDigits = (value: number) => String(value).padStart(2, "0");
  const clock = `${twoDigits(Math.floor(whole / 60) % 60)}:${twoDigits(whole % 60)}`;
  return whole < 3600 ? clock : `${Math.floor(whole / 3600)}:${clock}`;
}
