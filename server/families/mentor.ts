/*
 * Runs short talks with a mentor: a session is started, takes typed or spoken turns, and is ended
 * with an analysis. The client's own ids make starting and answering repeatable, so a request sent
 * again finds the earlier result. Turns collect on the session until end turns them into an
 * analysis, stores that as a take among the coach's takes and empties them. Time is measured from
 * startedAt on the server until elapsedSec is set, which also closes the session.
 */
import { randomUUID } from "node:crypto";
import { setTimeout as wait } from "node:timers/promises";
import * as v from "valibot";
import type { CoachAnalysis } from "../../src/api/schemas/coach-analysis";
import { MENTOR_LINE_MAX, MENTOR_LINE_MIN } from "../../src/api/text-limits";
import { MENTOR_SOFT_END_SEC, MENTOR_TALK_MAX_SEC } from "../../src/api/trainers/trainer-constants";
import { type Call, readBody, refuse } from "../answers";
import { keepOutOfHistory } from "../coach/takes";
import mentorTexts from "../content/mentor.json" with { type: "json" };
import { defineFamily } from "../family";
import { speak } from "../media/spoken";
import {
  analyseTalk,
  answerSpoken,
  answerTyped,
  greet,
  type Talk,
  type Turn,
} from "../mentor/talk";
import type { Service } from "../service";
import type { Account } from "../state";
import { coach, findTake, keepTake } from "./coach";
import { noteAnalysis, notePractice } from "./progress";

/** What was said in time may arrive a little later. */
const GRACE_SEC = 10;
/** Nobody says anything in less. */
const SHORTEST_TURN_SEC = 0.7;
/** Answers come after a moment, as from somebody who thinks. */
const THINKING_MS = 700;
/**
 * The oldest talks beyond this drop out, and their ids then answer 404.
 */
const KEPT_SESSIONS = 20;

/**
 * An open talk has no elapsedSec. Once that is set, no turn is taken and turns is empty.
 */
interface MentorSession extends Talk {
  id: string;
  clientSessionId: string;
  scenarioTitle: string;
  saveToHistory: boolean;
  startedAt: number;
  greeting: string;
  /** Once it has ended; what came of it lies with the takes. */
  elapsedSec?: number;
}

/**
 * consentVersion must match exactly, so a start with any other version is refused as invalid.
 */
const startSchema = v.object({
  clientSessionId: v.pipe(v.string(), v.uuid()),
  scenarioId: v.pipe(v.string(), v.maxLength(120)),
  scenarioTitle: v.pipe(v.string(), v.maxLength(200)),
  saveToHistory: v.boolean(),
  consentVersion: v.literal("voice-ai-v1"),
  userGoal: v.optional(v.pipe(v.string(), v.maxLength(500))),
});

const turnId = v.pipe(v.string(), v.uuid());
/**
 * bargedIn goes with the kind of turn: true for sound, false for text. Text is trimmed before its
 * length is checked, so spaces alone don't pass. Sound under 0.4 seconds is an invalid request,
 * while 0.5 passes here and is refused in answer as an empty turn.
 */
const turnSchema = v.union([
  v.object({
    turnId,
    audioBase64: v.pipe(v.string(), v.minLength(16)),
    audioFormat: v.picklist(["webm", "m4a", "ogg", "mp3", "wav", "flac"]),
    audioDurationSec: v.pipe(v.number(), v.minValue(0.4)),
    bargedIn: v.literal(true),
  }),
  v.object({
    turnId,
    text: v.pipe(v.string(), v.trim(), v.minLength(MENTOR_LINE_MIN), v.maxLength(MENTOR_LINE_MAX)),
    bargedIn: v.literal(false),
  }),
]);

/**
 * The sound is made afresh on each call, as sessions keep only the text.
 */
const voiced = (text: string) => ({
  text,
  audioBase64: speak(text).toString("base64"),
  audioFormat: "mp3",
});

/** Three minutes of talk with somebody who asks, answers aloud, and sums up. */
export const mentor = defineFamily({
  name: "mentor",
  account: () => ({
    /** Newest first. */
    sessions: [] as MentorSession[],
    count: 0,
  }),
  content: mentorTexts,
  routes(app, service) {
    app.get("/v1/ai-mentor/scenarios", (c) => {
      service.account(c);
      const items = mentor.content(service).scenarios.map(({ id, title }) => ({ id, title }));
      return c.json({ items });
    });

    app.get("/v1/speech/mentor-disclosure", (c) => {
      service.account(c);
      const { queue: _queue, ...disclosure } = coach.content(service).disclosure;
      return c.json({
        ...disclosure,
        textConsentVersion: "text-ai-v1",
        voiceConsentVersion: "voice-ai-v1",
        synthesisModels: ["Напев Sanvel на этом компьютере"],
      });
    });

    app.post("/v1/speech/session/start", async (c) => {
      const account = service.account(c);
      const session = startOnce(service, account, await readAs(startSchema, c));
      return c.json({
        sessionId: session.id,
        remainingSec: timeOf(service, session).remainingSec,
        maxSec: MENTOR_TALK_MAX_SEC,
        softEndSec: MENTOR_SOFT_END_SEC,
        greeting: voiced(session.greeting),
      });
    });

    app.post("/v1/speech/session/:id/turn", async (c) => {
      const session = find(service, c);
      const request = await readAs(turnSchema, c);
      // A turn sent again gets its kept reply, without a new wait and without counting twice.
      const known = session.turns.find((turn) => turn.turnId === request.turnId);
      const turn = known ?? (await answer(service, session, request));
      // Read after the answer, so the time spent waiting for it is already taken off.
      const { remainingSec } = timeOf(service, session);
      return c.json({
        transcript: turn.transcript,
        reply: voiced(turn.reply),
        remainingSec,
        softEnding: remainingSec <= MENTOR_SOFT_END_SEC,
        operationId: turn.turnId,
      });
    });

    app.post("/v1/speech/session/:id/end", async (c) => {
      const account = service.account(c);
      const session = find(service, c);
      const { reason } = await readBody(c);
      if (reason !== "user" && reason !== "timer") refuse(400, "MENTOR_REASON_INVALID");
      // The right side runs only while elapsedSec is unset, so a repeated end neither analyses nor
      // notes the practice again. An elapsed time of 0 counts as set.
      session.elapsedSec ??= end(service, account, session);
      const { silent } = mentor.content(service);
      // Read back from the takes, so first and repeated calls give the same analysis. A talk
      // without turns left no take and gets the silent one.
      const analysis = findTake(account, session.clientSessionId)?.analysis ?? silent;
      return c.json({ analysis, elapsedSec: session.elapsedSec });
    });

    // Both calls only read the time; neither prolongs the talk.
    for (const call of ["activity", "ack"]) {
      app.post(`/v1/speech/session/:id/${call}`, (c) =>
        c.json({ ok: true, ...timeOf(service, find(service, c)) }),
      );
    }
  },
});

async function readAs<Schema extends v.GenericSchema>(schema: Schema, c: Call) {
  const body = v.safeParse(schema, await readBody(c));
  return body.success ? body.output : refuse(400, "INVALID_MENTOR_REQUEST");
}

const find = (service: Service, c: Call): MentorSession =>
  mentor.of(service.account(c)).sessions.find(({ id }) => id === c.req.param("id")) ??
  refuse(404, "MENTOR_SESSION_NOT_FOUND");

function timeOf(service: Service, session: MentorSession) {
  const passedSec = (service.now() - session.startedAt) / 1000;
  // An ended talk keeps its stored time, so its clock stands still. The cap keeps remainingSec
  // from going below 0. With a limit of 180, 75.9 seconds passed give 75 elapsed and 105
  // remaining.
  const elapsedSec = Math.min(MENTOR_TALK_MAX_SEC, Math.floor(session.elapsedSec ?? passedSec));
  return { elapsedSec, remainingSec: MENTOR_TALK_MAX_SEC - elapsedSec };
}

/** The same attempt, sent again, is the same talk. */
function startOnce(
  service: Service,
  account: Account,
  { userGoal, consentVersion: _, ...request }: v.InferOutput<typeof startSchema>,
): MentorSession {
  const own = mentor.of(account);
  const known = own.sessions.find((one) => one.clientSessionId === request.clientSessionId);
  // A retry returns the talk as it was first made, even if its title or goal now differs.
  if (known) return known;
  // The goal only shapes the greeting and, like the consent version, isn't kept on the session.
  const session: MentorSession = {
    ...request,
    id: randomUUID(),
    talk: own.count,
    turns: [],
    startedAt: service.now(),
    greeting: greet(mentor.content(service), request.scenarioId, own.count, userGoal),
  };
  // Counts on after old sessions drop out, which the length of the list wouldn't do, so each new
  // talk gets its own number.
  own.count += 1;
  own.sessions = [session, ...own.sessions].slice(0, KEPT_SESSIONS);
  return session;
}

async function answer(
  service: Service,
  session: MentorSession,
  request: v.InferOutput<typeof turnSchema>,
): Promise<Turn> {
  // The clock shown to the client stops at the limit, but a turn is still taken for 10 seconds
  // after it.
  const isLate = service.now() > session.startedAt + (MENTOR_TALK_MAX_SEC + GRACE_SEC) * 1000;
  if (session.elapsedSec !== undefined || isLate) refuse(409, "MENTOR_SESSION_EXPIRED");

  const planned = service.nextPlannedTake();
  const thinkingMs = planned ? 0 : THINKING_MS;
  // A planned take replaces the usual pause with its own stages: 300 and 500 ms make 800, no
  // stages make 0. Without a plan it is 700.
  await wait((planned?.stages ?? []).reduce((sum, { ms }) => sum + ms, thinkingMs));
  // Refused turns, here and below, are never added to the session, so the same turnId can be tried
  // again.
  if (planned?.outcome === "failed") refuse(503, "MENTOR_TURN_FAILED");

  const texts = mentor.content(service);
  let turn: Turn;
  if ("text" in request) {
    // Measured after the wait, so a reply can already be a closing one though the turn was sent
    // before the soft end.
    const isSoftEnding = timeOf(service, session).remainingSec <= MENTOR_SOFT_END_SEC;
    const reply = answerTyped(texts, session, request.text, isSoftEnding);
    turn = { turnId: request.turnId, isTyped: true, transcript: request.text, reply };
  } else {
    const isEmpty = request.audioDurationSec < SHORTEST_TURN_SEC;
    if (isEmpty || planned?.outcome === "not_heard") refuse(422, "MENTOR_TURN_EMPTY");
    // The recorded sound isn't handed on: transcript and reply both come from the prepared texts
    // and the state of the talk.
    turn = { turnId: request.turnId, isTyped: false, ...answerSpoken(texts, session) };
  }
  session.turns.push(turn);
  return turn;
}

/** Gives how long it lasted. Its words stay with the analysis alone. */
function end(service: Service, account: Account, session: MentorSession): number {
  // Capped, so a talk left open for an hour counts as one of full length.
  const elapsedSec = Math.min(MENTOR_TALK_MAX_SEC, (service.now() - session.startedAt) / 1000);
  if (session.turns.length > 0) {
    const analysis = analyseTalk(mentor.content(service), coach.content(service), session);
    keepAnalysis(service, account, session, analysis);
    notePractice(service, account, { trainer: "ai_mentor", seconds: elapsedSec, xp: 10 });
    // Must come last, since both the analysis and the take are made from the turns.
    session.turns = [];
  }
  return elapsedSec;
}

/** The talk stands in the history beside the analysed takes. */
function keepAnalysis(
  service: Service,
  account: Account,
  { id, clientSessionId, scenarioId, scenarioTitle, saveToHistory, turns }: MentorSession,
  analysis: CoachAnalysis,
): void {
  // One spoken turn is enough to make the whole talk a "voice" take. It arrives with its analysis
  // ready, hence no queue time and no stages.
  const take = {
    sessionId: id,
    clientSessionId,
    mode: turns.some(({ isTyped }) => !isTyped) ? ("voice" as const) : ("text" as const),
    scenarioId,
    scenarioTitle,
    context: { scenarioPrompt: scenarioTitle, targetOutcome: "" },
    arrivedAt: service.now(),
    queuedMs: 0,
    stages: [],
    saveToHistory,
    scores: analysis.scores,
    transcript: turns.map(({ transcript }) => transcript).join("\n"),
    analysis,
  };
  // Even a talk that stays out of the history is kept as a take, because the end route looks its
  // analysis up there.
  if (!saveToHistory) keepOutOfHistory(take);
  keepTake(account, take);
  noteAnalysis(service, account, { scores: analysis.scores });
}
