/*
 * Talks to the live speech endpoints and checks their answers before anyone uses them. The usual
 * order is consent, start, then for each minute a slot, an upload and a transcription, and at last
 * finish, after which the recording is fetched until its analysis is there. Answers pass through
 * valibot schemas, from which the exported types are inferred, so a schema and its type can't
 * drift apart. The upload alone bypasses the session's client, since it goes to a storage with a
 * ready URL.
 */
import * as v from "valibot";
import { askCoach } from "../../api/coach/coach-endpoint";
import { ask, type Call, readShape } from "../../api/endpoint";
import { asRecord } from "../../api/readers";
import { count, listOf, text, url, uuid, whole } from "../../api/schemas/atoms";
import { LIVE_TALK_MAX_MINUTES } from "../../api/trainers/trainer-constants";
import { ApiRequestError } from "../../core/api/errors";
import { CHUNK_REFUSED } from "./live-talk-model";

/* A talk of up to an hour: its minutes go to a storage one by one, and the coach makes one analysis of all. */

const mode = v.picklist(["my_speech", "talk"]);
/** One's own speech, or a conversation. */
export type LiveSpeechMode = v.InferOutput<typeof mode>;

/**
 * At least one mode has to be there: an empty list is refused like any other wrong shape.
 */
const stateSchema = v.object({
  modes: v.pipe(v.array(mode), v.minLength(1)),
  consent: v.object({
    accepted: v.boolean(),
    version: v.string(),
    title: v.string(),
    body: v.nullable(v.string()),
  }),
  /** The longest recording that is possible now; 0 means none. */
  minutes: v.object({ maxPlan: count }),
  today: v.object({
    recordings: count,
    recordingsLimit: count,
    minutes: count,
    minutesLimit: count,
  }),
});
export type LiveSpeechState = v.InferOutput<typeof stateSchema>;

/**
 * The bounds are part of the contract: a fourth strength, a ninth moment or a moment past the
 * longest talk makes the whole answer invalid, not just that item.
 */
const analysisSchema = v.object({
  summary: text(1, 500),
  strengths: listOf(text(1, 240), 0, 3),
  focus: v.object({
    title: text(1, 120),
    tip: text(1, 360),
    quote: v.nullable(text(0, 240)),
  }),
  moments: listOf(
    v.object({
      atSec: whole(0, LIVE_TALK_MAX_MINUTES * 60),
      quote: text(0, 240),
      note: text(1, 240),
    }),
    0,
    8,
  ),
  metrics: v.object({
    words: count,
    wordsPerMinute: count,
    fillerCount: count,
    speechPercent: whole(0, 100),
  }),
});
export type LiveSpeechAnalysis = v.InferOutput<typeof analysisSchema>;

/**
 * Analysis is null until there is one and again after its text was deleted; hasText tells a
 * deleted text apart while the status stays as it was.
 */
const recordingSchema = v.object({
  id: uuid,
  mode,
  status: v.picklist(["recording", "uploaded", "processing", "done", "failed", "expired"]),
  durationSec: count,
  chunkCount: count,
  /** Seconds from the start at which the speaker marked something. */
  marks: v.array(count),
  failureReason: v.nullable(v.string()),
  createdAt: v.string(),
  finishedAt: v.nullable(v.string()),
  analysis: v.nullable(analysisSchema),
  /** False once the text of the analysis was deleted. */
  hasText: v.boolean(),
});
export type LiveSpeechRecording = v.InferOutput<typeof recordingSchema>;

const slotSchema = v.object({
  index: count,
  path: text(1, 2000),
  uploadUrl: url,
  token: v.string(),
});
/** Where one minute goes. */
export type LiveSpeechChunkSlot = v.InferOutput<typeof slotSchema>;

/**
 * A mismatch is thrown with the code LIVE_SPEECH_SHAPE and status 503, which isRetryableLiveError
 * takes for something that may pass.
 */
const readAs = <Schema extends v.GenericSchema>(schema: Schema, answer: unknown) =>
  readShape(schema, answer, "Live speech answer shape mismatch", "LIVE_SPEECH_SHAPE");

const RECORDINGS = "/v1/live-speech/recordings";
/**
 * The id is encoded so that it stays one segment of the path, whatever characters it has.
 */
const pathOf = (id: string) => `${RECORDINGS}/${encodeURIComponent(id)}` as const;

const askRecording = async (token: string, call: Call, body?: unknown, timeoutMs?: number) =>
  readAs(recordingSchema, await askCoach(token, call, body, { timeoutMs }));

export const getLiveSpeechState = async (token: string): Promise<LiveSpeechState> =>
  readAs(stateSchema, await askCoach(token, "GET /v1/live-speech/state"));

export async function acceptLiveSpeechConsent(token: string, version: string): Promise<void> {
  await askCoach(token, "POST /v1/live-speech/consent", { accepted: true, version });
}

export async function startLiveRecording(
  token: string,
  plan: { clientRecordingId: string; mode: LiveSpeechMode; plannedMinutes: number },
): Promise<LiveSpeechRecording> {
  // The start wraps its recording in an object, unlike the calls that go through askRecording, so
  // it is unwrapped before the check.
  const answer = asRecord(await askCoach(token, `POST ${RECORDINGS}`, plan));
  return readAs(recordingSchema, answer.recording);
}

/**
 * Describes the very bytes that are uploaded next: size and checksum have to be taken from the
 * same blob.
 */
export interface ChunkInfo {
  index: number;
  mimeType: string;
  byteSize: number;
  checksumSha256: string;
  durationSec: number;
}

export const requestChunkSlot = async (
  token: string,
  id: string,
  chunk: ChunkInfo,
): Promise<LiveSpeechChunkSlot> =>
  readAs(slotSchema, await ask(token, `POST ${pathOf(id)}/chunks`, chunk));

/**
 * Finds a reason that contains "exist" but means the opposite. "The bucket does not exist" and
 * "doesn't exist" match; "The resource already exists" doesn't.
 */
const DENIES_EXISTENCE = /(\bnot|n['’]t|\bno longer)\s+exist/i;

/** To the storage, which is another's: it gets the sound and nothing that says whose it is. */
export async function uploadLiveChunk(
  uploadUrl: string,
  bytes: Blob,
  mimeType: string,
): Promise<void> {
  const answer = await fetch(uploadUrl, {
    method: "PUT",
    headers: { "content-type": mimeType },
    credentials: "omit",
    body: bytes,
  });
  if (answer.ok) return;
  // A minute whose answer was lost on the way is there already.
  if (answer.status === 400 || answer.status === 409) {
    // A body that can't be read becomes an empty reason, which proves nothing, so the upload
    // counts as failed.
    const reason = await answer.text().catch(() => "");
    if (/exist|duplicate/i.test(reason) && !DENIES_EXISTENCE.test(reason)) return;
  }
  // The storage's status is kept, but under a code of its own: isLineLost would otherwise read a
  // 401 from here as a lapsed sign-in.
  throw new ApiRequestError(answer.status, "Chunk upload failed", CHUNK_REFUSED);
}

const TRANSCRIBE_MS = 45_000;
/**
 * Longer than for one minute's transcription, as this call closes the whole talk. Its answer may
 * still say "processing".
 */
const FINISH_MS = 115_000;

export async function transcribeLiveChunk(token: string, id: string, index: number): Promise<void> {
  const call = `POST ${pathOf(id)}/chunks/${index}/transcribe` as const;
  await askCoach(token, call, {}, { timeoutMs: TRANSCRIBE_MS });
}

/**
 * Also the form in which ended-talks.ts keeps an end that the server hasn't confirmed, so a new
 * field has to be added to the schema there.
 */
export interface FinishedTalk {
  durationSec: number;
  chunkCount: number;
  marks: readonly number[];
}

export const finishLiveRecording = (token: string, id: string, talk: FinishedTalk) =>
  askRecording(token, `POST ${pathOf(id)}/finish`, talk, FINISH_MS);

export const getLiveRecording = (token: string, id: string) =>
  askRecording(token, `GET ${pathOf(id)}`);

export async function listLiveRecordings(token: string): Promise<LiveSpeechRecording[]> {
  // One malformed recording refuses the whole list.
  const schema = v.object({ items: v.array(recordingSchema) });
  return readAs(schema, await askCoach(token, `GET ${RECORDINGS}`)).items;
}

/**
 * The reason comes back as the recording's failureReason, which liveTalkFailureText turns into
 * words; NO_AUDIO tells a lost recording from one the speaker gave up.
 */
export async function cancelLiveRecording(
  token: string,
  id: string,
  reason: "CANCELLED" | "NO_AUDIO" = "CANCELLED",
): Promise<void> {
  await askCoach(token, `POST ${pathOf(id)}/cancel`, { reason });
}

/** Has the text of the analysis deleted. */
export const forgetLiveRecording = (token: string, id: string) =>
  askRecording(token, `POST ${pathOf(id)}/forget`, {});
