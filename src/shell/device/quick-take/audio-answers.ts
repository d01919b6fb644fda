import * as v from "valibot";
import { errorCodeOf } from "../../../core/util/error-fields";
import { LONGEST_QUICK_TAKE_SEC, STOP_REASONS } from "./stop-reason";

/*
 * What the shell's audio plugin may answer. A recording is personal, so nothing of an answer is used
 * unless all of it is as agreed: one key too many is enough to refuse it.
 */

const PLUGIN_CODES = [
  "UNCONFIGURED",
  "AUTHENTICATION_REQUIRED",
  "INVALID_ARGUMENTS",
  "BUSY",
  "NOT_ACTIVE",
  "STALE_CAPTURE",
  "MICROPHONE_DENIED",
  "INVALID_AUDIO",
  "RECORDING_FAILED",
] as const;

export type CaptureErrorCode =
  | (typeof PLUGIN_CODES)[number]
  | "INVALID_RESPONSE"
  /** The account, or the host, is another one by now. */
  | "SESSION_RETIRED"
  /** A newer capture has replaced this one. */
  | "CAPTURE_RETIRED";

const OUTDATED = "Запись недоступна в этой версии приложения. Обновите Sanvel и попробуйте снова.";

export class NativeAudioCaptureError extends Error {
  override name = "NativeAudioCaptureError";

  constructor(readonly code: CaptureErrorCode) {
    super(code === "UNCONFIGURED" ? OUTDATED : code);
  }
}

/** Makes our error of what a refused call of the plugin threw. */
export const captureErrorOf = (error: unknown) =>
  new NativeAudioCaptureError(
    PLUGIN_CODES.find((code) => code === errorCodeOf(error)) ?? "RECORDING_FAILED",
  );

export const uuidSchema = v.pipe(v.string(), v.uuid(), v.toLowerCase());

const MAX_BYTES = 2_700_000;

const takeEntries = (longestSec: number) => ({
  handle: uuidSchema,
  captureId: uuidSchema,
  bytes: v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(MAX_BYTES)),
  durationSec: v.pipe(v.number(), v.gtValue(0), v.maxValue(longestSec)),
  codec: v.literal("aac"),
  mimeType: v.literal("audio/mp4"),
  channels: v.literal(1),
  reason: v.picklist(STOP_REASONS),
});

/** A finished recording that lies in the shell; `handle` names its audio. */
export type TakeMetadata = v.InferOutput<
  v.StrictObjectSchema<ReturnType<typeof takeEntries>, undefined>
>;

const FIELDS = Object.keys(takeEntries(1)) as (keyof TakeMetadata)[];
export const isSameTake = (one: TakeMetadata, other: TakeMetadata) =>
  FIELDS.every((field) => one[field] === other[field]);

const statusSchema = (longestSec: number) =>
  v.strictObject({
    captureId: uuidSchema,
    state: v.picklist(["requestingPermission", "recording", "stopped", "cancelled"]),
    elapsed: v.pipe(v.number(), v.minValue(0), v.maxValue(longestSec)),
    reason: v.nullable(v.picklist(STOP_REASONS)),
    take: v.nullable(v.strictObject(takeEntries(longestSec))),
  });
export type CaptureStatus = v.InferOutput<ReturnType<typeof statusSchema>>;

export function parseCaptureStatus(
  answer: unknown,
  longestSec: number,
  captureId?: string,
): CaptureStatus {
  const status = parse(statusSchema(longestSec), answer);
  const { state, reason, take, elapsed } = status;
  const hasEnded = state === "stopped" || state === "cancelled";
  assertAnswer(!captureId || status.captureId === captureId);
  assertAnswer(hasEnded === (reason !== null));
  if (take) {
    assertAnswer(state === "stopped" && take.captureId === status.captureId);
    assertAnswer(take.handle !== take.captureId);
    assertAnswer(take.reason === reason && take.durationSec === elapsed);
  }
  return status;
}

const isNotBlank = v.check((text: string) => text.trim() !== "");
const adoptedSchema = v.strictObject({
  take: v.nullable(
    v.strictObject({
      ...takeEntries(LONGEST_QUICK_TAKE_SEC),
      recordedAt: v.pipe(v.number(), v.finite(), v.gtValue(0)),
      topic: v.nullable(v.pipe(v.string(), isNotBlank, v.maxLength(140))),
    }),
  ),
});

export interface AdoptedTake {
  details: TakeMetadata;
  recordedAt: number;
  topic: string | null;
}

/** Null when no recording of the button waits. */
export function parseAdoptedTake(answer: unknown): AdoptedTake | null {
  const { take } = parse(adoptedSchema, answer);
  if (!take) return null;
  const { recordedAt, topic, ...details } = take;
  assertAnswer(details.handle !== details.captureId);
  return { details, recordedAt, topic };
}

/** The bytes of the recording that was asked for. */
export function parseAudio(answer: unknown, expected: TakeMetadata): Uint8Array<ArrayBuffer> {
  // Before anything is decoded: the length is known.
  const length = 4 * Math.ceil(expected.bytes / 3);
  const audio = parse(
    v.strictObject({
      ...takeEntries(LONGEST_QUICK_TAKE_SEC),
      base64: v.pipe(v.string(), v.length(length)),
    }),
    answer,
  );
  assertAnswer(isSameTake(audio, expected));
  const text = decode(audio.base64);
  // Encoded again it is the same, or it was never proper Base64.
  assertAnswer(text.length === expected.bytes && btoa(text) === audio.base64);
  const bytes = new Uint8Array(text.length);
  for (let index = 0; index < text.length; index += 1) bytes[index] = text.charCodeAt(index);
  return bytes;
}

export function parseNothing(answer: unknown): void {
  parse(v.strictObject({}), answer);
}

function decode(base64: string): string {
  try {
    return atob(base64);
  } catch {
    throw new NativeAudioCaptureError("INVALID_RESPONSE");
  }
}

function assertAnswer(isAsAgreed: boolean): asserts isAsAgreed {
  if (!isAsAgreed) throw new NativeAudioCaptureError("INVALID_RESPONSE");
}

function parse<Output>(schema: v.GenericSchema<unknown, Output>, answer: unknown): Output {
  const parsed = v.safeParse(schema, answer);
  if (!parsed.success || Array.isArray(answer)) {
    throw new NativeAudioCaptureError("INVALID_RESPONSE");
  }
  return parsed.output;
}
