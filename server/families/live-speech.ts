/*
 * Registers the routes that take a long speech from consent through start, minute uploads and
 * transcription to finish or cancel. An account's recordings lie newest first in its own state,
 * and the routes change those objects in place. Consent has to come before a new recording, and
 * chunks before finish, since a recording without chunks ends as a failure. The analysis is made
 * at finish, but a recording's status isn't stored: viewOf works it out on each read from the
 * clock, the finish time and any failure reason. stateOf holds the daily limits, both for showing
 * them and for enforcing them in begin.
 */
import { randomUUID } from "node:crypto";
import * as v from "valibot";
import {
  LIVE_TALK_MARKS_MAX,
  LIVE_TALK_MAX_MINUTES,
} from "../../src/api/trainers/trainer-constants";
import { DAY_MS } from "../../src/core/app-day";
import { type Call, readBody, refuse } from "../answers";
import liveTexts from "../content/live-speech.json" with { type: "json" };
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { coach } from "./coach";
import { notePractice } from "./progress";
import { isOwnUpload, openUpload, removeUpload } from "./uploads";

/**
 * Also the key under which analyse finds its prepared analyses, so a new mode needs content as
 * well as an entry in startSchema.
 */
type Mode = "my_speech" | "talk";

/**
 * Made in one go when a recording finishes well, then kept on it; viewOf holds it back until the
 * waiting time is over.
 */
interface LiveAnalysis {
  summary: string;
  strengths: string[];
  focus: { title: string; tip: string; quote: string | null };
  /**
   * atSec counts whole seconds from the start of this recording.
   */
  moments: { atSec: number; quote: string; note: string }[];
  metrics: {
    words: number;
    wordsPerMinute: number;
    fillerCount: number;
    speechPercent: number;
  };
}

interface Recording {
  id: string;
  clientRecordingId: string;
  mode: Mode;
  createdAt: number;
  /** The minutes that have come, and where those lie that nobody has written down yet. */
  chunks: Record<number, { durationSec: number; assetId?: string }>;
  /**
   * Stays 0 until finish copies in the client's figure, so a recording still under way adds
   * nothing to the minutes of the day.
   */
  durationSec: number;
  chunkCount: number;
  marks: number[];
  /**
   * Set by finish or cancel; from then on no more chunks are taken.
   */
  finishedAt?: number;
  /**
   * Holds the reasons from finish and cancel. "EXPIRED" is never stored here, as viewOf derives it
   * from the age.
   */
  failureReason?: string;
  analysis?: LiveAnalysis;
}

/** People see that an analysis takes time, and not for long. */
const ANALYSIS_MS = 7000;
/**
 * The bound itself passes: 5 seconds are analysed, 4 are not.
 */
const SHORTEST_SPEECH_SEC = 5;
const KEPT_RECORDINGS = 50;
const CANCEL_REASONS = ["CANCELLED", "NO_AUDIO"];

const startSchema = v.object({
  clientRecordingId: v.pipe(v.string(), v.uuid()),
  mode: v.picklist(["my_speech", "talk"]),
  plannedMinutes: v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(LIVE_TALK_MAX_MINUTES)),
});
/**
 * Whole seconds from 0 to the longest talk. The schemas below pipe it into narrower bounds, and
 * then both sets hold.
 */
const second = v.pipe(
  v.number(),
  v.integer(),
  v.minValue(0),
  v.maxValue(LIVE_TALK_MAX_MINUTES * 60),
);
/**
 * Indexes start at 0 and the upper bound is included, so a limit of 10 minutes would allow 11
 * chunks, 0 to 10.
 */
const chunkSchema = v.object({
  index: v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(LIVE_TALK_MAX_MINUTES)),
  mimeType: v.pipe(v.string(), v.regex(/^audio\/(webm|mp4|ogg)(;\s*codecs=[\w.,"]+)?$/)),
  byteSize: v.number(),
  checksumSha256: v.string(),
  durationSec: v.pipe(second, v.minValue(1), v.maxValue(60)),
});
/**
 * The extra one in chunkCount matches the highest index that chunkSchema lets through.
 */
const finishSchema = v.object({
  durationSec: v.pipe(second, v.minValue(1)),
  chunkCount: v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(LIVE_TALK_MAX_MINUTES + 1)),
  marks: v.pipe(v.array(second), v.maxLength(LIVE_TALK_MARKS_MAX)),
});

/** Speech of up to an hour that comes minute by minute, and is analysed as a whole. */
export const liveSpeech = defineFamily({
  name: "live-speech",
  account: () => ({
    isAccepted: false,
    /** Newest first. */
    recordings: [] as Recording[],
  }),
  content: liveTexts,
  routes(app, service) {
    app.get("/v1/live-speech/state", (c) => c.json(stateOf(service, service.account(c))));

    app.post("/v1/live-speech/consent", async (c) => {
      const account = service.account(c);
      const { accepted, version } = await readBody(c);
      // Consent counts only for the wording now in force; a client showing another version is
      // refused before anything changes.
      if (version !== liveSpeech.content(service).consent.version) refuse(409, "CONSENT_OUTDATED");
      // Anything but a literal true withdraws the consent.
      liveSpeech.of(account).isAccepted = accepted === true;
      return c.json({ ok: true });
    });

    app.post("/v1/live-speech/recordings", async (c) => {
      const account = service.account(c);
      const recording = begin(service, account, await readAs(startSchema, c));
      return c.json({ recording: viewOf(service, recording) });
    });

    app.get("/v1/live-speech/recordings", (c) => {
      const { recordings } = liveSpeech.of(service.account(c));
      return c.json({ items: recordings.map((one) => viewOf(service, one)) });
    });

    app.get("/v1/live-speech/recordings/:id", (c) => c.json(viewOf(service, find(service, c))));

    app.post("/v1/live-speech/recordings/:id/chunks", async (c) => {
      const account = service.account(c);
      const recording = find(service, c);
      if (recording.finishedAt) refuse(409, "RECORDING_FINISHED");
      // What remains in file is the MIME type, size and checksum, which openUpload takes as the
      // description of the sound.
      const { index, durationSec, ...file } = await readAs(chunkSchema, c);
      const former = recording.chunks[index]?.assetId;
      // A minute may be sent again under its index. The earlier upload goes first, because its id
      // is overwritten below and nothing here would lead to it any more.
      if (former) removeUpload(account, former);
      const slot = openUpload(c, service, account, file, [file.mimeType]);
      // The minute is entered as soon as its slot is open, so from here on finish no longer sees
      // an empty recording.
      recording.chunks[index] = { durationSec, assetId: slot.assetId };
      return c.json({
        index,
        path: `live/${recording.id}/${index}`,
        uploadUrl: `${slot.uploadUrl}?token=${slot.token}`,
        token: slot.token,
      });
    });

    // Once a minute is written down, its sound goes.
    app.post("/v1/live-speech/recordings/:id/chunks/:index/transcribe", (c) => {
      const account = service.account(c);
      // The index arrives as text. One that is no number becomes NaN, finds no chunk and ends in
      // the same 404.
      const chunk = find(service, c).chunks[Number(c.req.param("index"))];
      if (!chunk) refuse(404, "CHUNK_NOT_FOUND");
      // A minute already written down has no assetId, so a repeated call passes this check and
      // gets the same ok.
      if (chunk.assetId && !isOwnUpload(account, chunk.assetId)) refuse(409, "CHUNK_NOT_STORED");
      writeDown(account, chunk);
      return c.json({ ok: true });
    });

    app.post("/v1/live-speech/recordings/:id/finish", async (c) => {
      const account = service.account(c);
      const recording = find(service, c);
      const whole = await readAs(finishSchema, c);
      // A repeated finish must still be valid but changes nothing. Object.assign writes into the
      // stored recording itself, and since v.object drops unknown keys, only durationSec,
      // chunkCount and marks can be overwritten.
      if (!recording.finishedAt) finish(service, account, Object.assign(recording, whole));
      return c.json(viewOf(service, recording));
    });

    app.post("/v1/live-speech/recordings/:id/cancel", async (c) => {
      const account = service.account(c);
      const recording = find(service, c);
      const { reason } = await readBody(c);
      if (!CANCEL_REASONS.includes(String(reason))) refuse(400, "REASON_INVALID");
      for (const chunk of Object.values(recording.chunks)) writeDown(account, chunk);
      // Cancelling twice keeps the first time and the first reason.
      recording.finishedAt ??= service.now();
      recording.failureReason ??= String(reason);
      return c.json({ ok: true });
    });

    app.post("/v1/live-speech/recordings/:id/forget", (c) => {
      const recording = find(service, c);
      // Only the analysis goes. A finished recording stays in the list as "done", with hasText
      // false.
      recording.analysis = undefined;
      return c.json(viewOf(service, recording));
    });
  },
});

async function readAs<Schema extends v.GenericSchema>(schema: Schema, c: Call) {
  const body = v.safeParse(schema, await readBody(c));
  return body.success ? body.output : refuse(400, "INVALID_LIVE_SPEECH_REQUEST");
}

/**
 * Looks only among the caller's own recordings, so somebody else's id gets the same 404 as an
 * unknown one.
 */
const find = (service: Service, c: Call): Recording =>
  liveSpeech.of(service.account(c)).recordings.find(({ id }) => id === c.req.param("id")) ??
  refuse(404, "RECORDING_NOT_FOUND");

function stateOf(service: Service, account: Account) {
  const { modes, consent, limits } = liveSpeech.content(service);
  const { isAccepted, recordings } = liveSpeech.of(account);
  // A window that slides with the clock, not a calendar day: a recording leaves it once it is
  // DAY_MS old.
  const today = recordings.filter(({ createdAt }) => createdAt > service.now() - DAY_MS);
  // Each recording is rounded up by itself, so two of 61 seconds count as 4 minutes, not 3.
  const minutes = today.reduce((sum, { durationSec }) => sum + Math.ceil(durationSec / 60), 0);
  // With 30 minutes allowed and 25 used, 5 are left. With 33 used this is -3, which maxPlan below
  // lifts to 0. Once the number of recordings is used up, leftover minutes don't help.
  const left = today.length < limits.recordings ? limits.minutes - minutes : 0;
  return {
    modes,
    consent: { ...consent, accepted: isAccepted },
    minutes: { maxPlan: Math.max(0, Math.min(LIVE_TALK_MAX_MINUTES, left)) },
    today: {
      recordings: today.length,
      recordingsLimit: limits.recordings,
      minutes,
      minutesLimit: limits.minutes,
    },
  };
}

/** The same attempt, sent again, is the same recording. */
function begin(
  service: Service,
  account: Account,
  { clientRecordingId, mode, plannedMinutes }: v.InferOutput<typeof startSchema>,
): Recording {
  const own = liveSpeech.of(account);
  // Looked up before consent and limits, so a retry gets its recording even when the first attempt
  // used up the day.
  const known = own.recordings.find((one) => one.clientRecordingId === clientRecordingId);
  if (known) return known;

  const { consent, minutes, today } = stateOf(service, account);
  if (!consent.accepted) refuse(403, "CONSENT_REQUIRED");
  // Has to precede the minutes: at this limit maxPlan is 0 too, and the client would be given the
  // wrong reason.
  if (today.recordings >= today.recordingsLimit) refuse(429, "DAILY_RECORDINGS");
  if (plannedMinutes > minutes.maxPlan) refuse(429, "DAILY_MINUTES");
  const recording: Recording = {
    id: randomUUID(),
    clientRecordingId,
    mode,
    createdAt: service.now(),
    chunks: {},
    durationSec: 0,
    chunkCount: 0,
    marks: [],
  };
  // The new one goes in front, and the oldest beyond 50 drops off the end.
  own.recordings = [recording, ...own.recordings].slice(0, KEPT_RECORDINGS);
  return recording;
}

/**
 * The chunk's entry stays without its sound, so finish still sees that the minute came. Clearing
 * the id makes a second call do nothing.
 */
function writeDown(account: Account, chunk: Recording["chunks"][number]): void {
  if (chunk.assetId) removeUpload(account, chunk.assetId);
  chunk.assetId = undefined;
}

/**
 * Callers must check finishedAt first, since a second run would note the same practice again.
 */
function finish(service: Service, account: Account, recording: Recording): void {
  const { chunks, durationSec } = recording;
  recording.finishedAt = service.now();
  for (const chunk of Object.values(chunks)) writeDown(account, chunk);
  // Tested before the length, so 3 seconds without a chunk are reported as "NO_AUDIO".
  if (Object.keys(chunks).length === 0) recording.failureReason = "NO_AUDIO";
  else if (durationSec < SHORTEST_SPEECH_SEC) recording.failureReason = "TOO_LITTLE_SPEECH";
  else {
    recording.analysis = analyse(service, account, recording);
    notePractice(service, account, { trainer: "live_talk", seconds: durationSec, xp: 10 });
  }
}

/** Nobody listens to recordings here: a prepared analysis is spread over the length of this one. */
function analyse(
  service: Service,
  account: Account,
  { mode, durationSec }: Recording,
): LiveAnalysis {
  const analyses = liveSpeech.content(service).analyses[mode];
  // Prepared analyses take turns by how many this mode already has. With 3 prepared and 4 earlier,
  // 4 % 3 gives index 1, the second. Forgotten ones don't count. The list must not be empty: a
  // remainder by zero finds nothing, and the cast hides that from the type checker.
  const earlier = liveSpeech
    .of(account)
    .recordings.filter((one) => one.mode === mode && one.analysis);
  const prepared = analyses[earlier.length % analyses.length] as (typeof analyses)[number];
  // Not rounded, so 90 seconds at 120 words a minute give 1.5 * 120 = 180 words. Moments scale
  // with the length too: at 0.5 of 125 seconds, atSec is 62.
  const minutes = durationSec / 60;
  const { wordsPerMinute, speechPercent } = prepared;
  return {
    summary: `${coach.content(service).prepared.summary} ${prepared.summary}`,
    strengths: prepared.strengths,
    focus: prepared.focus,
    moments: prepared.moments.map(({ at, quote, note }) => ({
      atSec: Math.floor(at * durationSec),
      quote,
      note,
    })),
    metrics: {
      words: Math.round(wordsPerMinute * minutes),
      wordsPerMinute,
      fillerCount: Math.round(prepared.fillersPerMinute * minutes),
      speechPercent,
    },
  };
}

function viewOf(service: Service, recording: Recording) {
  const { id, mode, durationSec, chunkCount, marks, createdAt, finishedAt } = recording;
  // Only a recording that was never finished can expire.
  const isForgotten = !recording.finishedAt && service.now() > createdAt + DAY_MS;
  const failureReason = recording.failureReason ?? (isForgotten ? "EXPIRED" : null);
  const isDone = finishedAt !== undefined && service.now() >= finishedAt + ANALYSIS_MS;
  // Failure is asked first, so a failed recording shows at once and never as "processing".
  const status = () => {
    if (failureReason) return failureReason === "EXPIRED" ? "expired" : "failed";
    if (finishedAt === undefined) return "recording";
    return isDone ? "done" : "processing";
  };
  const analysis = status() === "done" ? (recording.analysis ?? null) : null;
  // The finishedAt given out is when the analysis became ready, 7 seconds after the stored time,
  // and null until then.
  return {
    id,
    mode,
    status: status(),
    durationSec,
    chunkCount,
    marks,
    failureReason,
    createdAt: new Date(createdAt).toISOString(),
    finishedAt: isDone ? new Date(finishedAt + ANALYSIS_MS).toISOString() : null,
    analysis,
    hasText: analysis !== null,
  };
}

/** Gives how many had a text to forget. */
export function forgetLiveTalks(account: Account): number {
  // The list is gathered before anything is cleared, so the count holds; a second call gives 0.
  const withText = liveSpeech.of(account).recordings.filter(({ analysis }) => analysis);
  for (const recording of withText) recording.analysis = undefined;
  return withText.length;
}
