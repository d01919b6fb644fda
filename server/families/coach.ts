/*
 * Takes in recordings and typed answers, has them analysed and gives out the results as their
 * stages pass. A take is worked out whole when it arrives and stored in the account, newest first;
 * from then on `statusOf` and `sessionOf` decide by the clock how much of it may be seen.
 * `acceptTake` does the checks, the storing and the counting of uses, and the route then either
 * answers at once with 202 or holds the request until the take is ready. Practice is counted apart
 * from uses, when a finished take is first answered or looked up. Other families read and change
 * the same list of takes.
 */
import { randomUUID } from "node:crypto";
import { setTimeout as wait } from "node:timers/promises";
import type { AnalysisResponse, CoachAnalysis } from "../../src/api/schemas/coach-analysis";
import {
  ERUDITION_SCENARIO_ID,
  IMPROMPTU_MIN_ANALYSIS_SEC,
  IMPROMPTU_SCENARIO_ID,
  isSituationKey,
  SELF_INTRO_SCENARIO_ID,
} from "../../src/api/trainers/trainer-constants";
import type { AnalyzeRequest } from "../../src/voice/send/analyze-request";
import { readBody, refuse } from "../answers";
import { type Analysed, analyse, deliveryOf } from "../coach/analyse";
import { placeOf } from "../coach/place";
import { stagesOf } from "../coach/stages";
import { readTakeRequest } from "../coach/take-request";
import { type CoachTake, keepOutOfHistory, readyAt, sessionOf, statusOf } from "../coach/takes";
import coachTexts from "../content/coach.json" with { type: "json" };
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account, PlannedTake } from "../state";
import { firstMinuteReason, noteAnalysis, notePractice } from "./progress";
import { returnUse, spendUse, type UsageKey, usageCounter } from "./quotas";

/**
 * Hidden takes fill places as well, and number 301 pushes out the oldest.
 */
const KEPT_TAKES = 300;

/** Takes come in, are analysed in stages, and can be looked up by either side's id. */
export const coach = defineFamily({
  name: "coach",
  account: () => ({
    /** Newest first. */
    takes: [] as CoachTake[],
    /** Ids of takes that will be analysed whatever the counters say. */
    free: [] as string[],
  }),
  content: coachTexts,
  routes(app, service) {
    app.post("/v1/speech/analyze", async (c) => {
      const account = service.account(c);
      const request = readTakeRequest(await readBody(c));

      // Looked up before `acceptTake`, so that sending a take again neither analyses it anew nor
      // spends a second use.
      const known = findTake(account, request.clientSessionId);
      // A failed take may be sent again, and is analysed anew.
      if (known && statusOf(known, service.now()) !== "failed") {
        const { transcript, analysis } = sessionOf(known, service.now());
        // Failed takes are ruled out above, so a missing analysis means that the take is still
        // under way.
        if (!analysis) refuse(409, "COACH_SESSION_ALREADY_EXISTS");
        return c.json(fullAnswer(known, { transcript, analysis }));
      }

      const { take, result, isQueued } = acceptTake(service, account, request);
      if (isQueued) return c.json({ status: "queued", sessionId: take.sessionId }, 202);

      await untilReady(service, take, c.req.raw.signal);
      if (take.failure) {
        const { status, code } = take.failure;
        refuse(status, code, { attemptRefunded: true });
      }
      // If the client gave up early, the take may not be ready, and this does nothing; a later
      // lookup counts it then.
      countPractice(service, account, take);
      if (take.mode === "voice") c.header("x-sanvel-analysis-timed", "1");
      // Answers from `result` and not from the stored take, which has already lost its words if it
      // is kept out of the history.
      return c.json(fullAnswer(take, result));
    });

    app.get("/v1/speech/sessions/by-client/:id", (c) => {
      const account = service.account(c);
      const take = findTake(account, c.req.param("id")) ?? refuse(404, "COACH_SESSION_NOT_FOUND");
      // A queued take got its 202 long before it was ready, so its practice can only be counted
      // when somebody looks it up.
      countPractice(service, account, take);
      return c.json({ session: sessionOf(take, service.now()) });
    });

    app.get("/v1/speech/sessions/latest", (c) => {
      const { takes } = coach.of(service.account(c));
      const now = service.now();
      const scenarioId = c.req.query("scenarioId");
      // The list is newest first, so the first match is the latest kept take of the scenario.
      const take = takes.find((one) => one.saveToHistory && one.scenarioId === scenarioId);
      if (!take) return c.json({ session: null });
      const { sessionId, status, transcript, analysis } = sessionOf(take, now);
      // This answer doesn't tell `running` apart: a take that is being analysed is still shown as
      // queued.
      const plainStatus = status === "running" ? "queued" : status;
      return c.json({
        session: { sessionId, scenarioId, status: plainStatus, transcript, analysis },
      });
    });

    app.get("/v1/speech/sessions/:id", (c) => {
      const account = service.account(c);
      const take = takeById(account, c.req.param("id"));
      countPractice(service, account, take);
      return c.json({ session: sessionOf(take, service.now()) });
    });

    app.post("/v1/speech/sessions/:id/client-timing", (c) => {
      // Called only for its 404 on an unknown id; the timing that was sent isn't read.
      takeById(service.account(c), c.req.param("id"));
      return c.json({ ok: true });
    });
  },
});

/** By the id that the client gave it. */
export const findTake = (account: Account, clientSessionId: string): CoachTake | undefined =>
  coach.of(account).takes.find((take) => take.clientSessionId === clientSessionId.toLowerCase());

/** By the coach's own id. */
export const takeById = (account: Account, id: string): CoachTake =>
  coach.of(account).takes.find(({ sessionId }) => sessionId === id.toLowerCase()) ??
  refuse(404, "COACH_SESSION_NOT_FOUND");

/** Lets a take that hasn't come in yet be analysed without a use of its trainer. */
export function grantTake(account: Account, clientSessionId: string): void {
  // Stored in lower case because `isGrantedTake` compares ids as they are.
  coach.of(account).free.push(clientSessionId.toLowerCase());
}

export const isGrantedTake = (account: Account, clientSessionId: string): boolean =>
  coach.of(account).free.includes(clientSessionId);

/**
 * The checks come first, so a take refused by them uses up no planned outcome, is not stored and
 * spends nothing. Only then is it analysed, stored, linked to its first attempt and counted.
 */
function acceptTake(service: Service, account: Account, request: AnalyzeRequest) {
  const own = coach.of(account);
  const place = placeOf(own.takes, request, service.now());
  assertWanted(service, account, request);
  // A repeated attempt has no counter, so it passes even when the limit is reached.
  const counter = place.attempt > 1 ? undefined : counterFor(account, request);
  if (counter && !usageCounter(service, account, counter).allowed) {
    refuse(429, "COACH_LIMIT_REACHED");
  }

  const planned = service.nextPlannedTake();
  const result = analyse(coach.content(service), request, place, planned);
  const failure = failureOf(request, planned);
  const take: CoachTake = {
    sessionId: randomUUID(),
    clientSessionId: request.clientSessionId,
    mode: request.mode,
    scenarioId: request.scenarioId,
    scenarioTitle: request.scenarioTitle,
    context: {
      scenarioPrompt: request.scenarioPrompt,
      targetOutcome: request.targetOutcome,
      userGoal: request.userGoal,
    },
    entrySetting: request.entrySetting,
    training: place.training,
    firstRunAttempt: request.firstRunFlow && (request.firstRunAttempt ?? 1),
    speaker: result.speaker,
    arrivedAt: service.now(),
    ...stagesOf(request.mode, result, planned),
    failure,
    saveToHistory: request.saveToHistory,
    practice: practiceOf(request),
    scores: result.analysis.scores,
    delivery: deliveryOf(result),
    transcript: result.transcript,
    analysis: result.analysis,
  };
  // Done before the take is stored, while `result` keeps the words for the one answer to this
  // sending.
  if (!request.saveToHistory) keepOutOfHistory(take);
  keepTake(account, take);
  if (place.first) {
    // The first take may have no `training` yet. Fields it already has win over the default role.
    place.first.training = { role: "first", ...place.first.training };
    place.first.training.childClientSessionId = take.clientSessionId;
  }

  // Typed answers of the text coach are counted by the app itself.
  const isCountedHere = counter && (take.mode === "voice" || counter === "speech");
  // A typed `persuasion` take was held to the limit above but adds nothing here, whereas a typed
  // `speech` one does.
  if (isCountedHere) spendUse(service, account, counter);
  // Spent and given back in one go, so a failed take leaves the count as it was.
  if (failure && isCountedHere) returnUse(service, account, counter);
  if (!failure) {
    // Noted on arrival, with the time at which the take will be ready. A hidden take hands over
    // its scores but no quote.
    noteAnalysis(service, account, {
      scores: result.analysis.scores,
      quote: take.saveToHistory ? quoteOf(result.analysis) : undefined,
      readyAt: readyAt(take),
      isFirstMinute: request.training?.firstMinute,
    });
  }
  // A planned `queuedMs` of 0 counts as queued too, because only a missing one makes the request
  // wait.
  return { take, result, isQueued: planned?.queuedMs !== undefined };
}

/** Many leave the coach after the analysis, and end no round: a take is a practice by itself. */
function practiceOf(request: AnalyzeRequest): CoachTake["practice"] {
  const { scenarioId, firstRunPhrase, training } = request;
  const seconds = request.mode === "voice" ? request.audioDurationSec : 0;
  // Has to precede the scenarios: a first minute can be a self-introduction and would otherwise go
  // to `diagnosis`.
  if (firstRunPhrase || training?.firstMinute) return { trainer: "first_minute", seconds };
  if (scenarioId === SELF_INTRO_SCENARIO_ID) return { trainer: "diagnosis", seconds };
  return isSituationKey(scenarioId) ? { trainer: "persuasion", seconds } : undefined;
}

/** It counts once, as soon as the person has the analysis. */
function countPractice(service: Service, account: Account, take: CoachTake): void {
  if (!take.practice || statusOf(take, service.now()) !== "succeeded") return;
  notePractice(service, account, take.practice);
  // Clearing the field is what marks the take as counted, so later lookups stop at the check
  // above.
  take.practice = undefined;
}

/** Puts a take on top of the others. One that failed before gives way. */
export function keepTake(account: Account, take: CoachTake): void {
  const own = coach.of(account);
  const others = own.takes.filter((one) => one.clientSessionId !== take.clientSessionId);
  // The older take with the same client id is dropped, so each client id occurs once in the list
  // and `findTake` can't meet a stale one.
  own.takes = [take, ...others].slice(0, KEPT_TAKES);
}

/** The words that the weekly report may repeat. */
export const quoteOf = ({ highlights, evidence }: CoachAnalysis) =>
  highlights.find(({ kind }) => kind === "confident")?.phrase ?? evidence.at(-1)?.quote;

function assertWanted(service: Service, account: Account, request: AnalyzeRequest): void {
  if (request.training?.firstMinute) {
    const reason = firstMinuteReason(service, account);
    if (reason === "flag_off") refuse(403, "FIRST_MINUTE_DISABLED");
    // Every reason other than `ok` and `flag_off` ends in the same 409.
    if (reason !== "ok") refuse(409, "FIRST_MINUTE_NOT_ELIGIBLE");
  }
  // Holds for recordings only; a typed impromptu answer needs neither the flag nor a length. A
  // recording of exactly the minimum is accepted.
  if (request.scenarioId === IMPROMPTU_SCENARIO_ID && request.mode === "voice") {
    if (!service.isOn(account, "impromptu_ai")) refuse(403, "IMPROMPTU_AI_DISABLED");
    if (request.audioDurationSec < IMPROMPTU_MIN_ANALYSIS_SEC) refuse(400, "COACH_AUDIO_TOO_SHORT");
  }
}

/** The counter that a first take uses up; the first steps of newcomers are free. */
function counterFor(account: Account, request: AnalyzeRequest): UsageKey | undefined {
  const { scenarioId, firstRunPhrase, training, clientSessionId } = request;
  // Checked before the scenarios, since a free take may well belong to one that has a counter.
  // Undefined means that no limit applies.
  if (isGrantedTake(account, clientSessionId) || firstRunPhrase || training?.firstMinute)
    return undefined;
  if (scenarioId === IMPROMPTU_SCENARIO_ID) return "impromptu";
  if (scenarioId === SELF_INTRO_SCENARIO_ID) return "diagnosis";
  if (scenarioId === ERUDITION_SCENARIO_ID) return "erudition";
  if (scenarioId === "speech-structure-review") return "speech";
  return isSituationKey(scenarioId) ? "persuasion" : undefined;
}

/**
 * A plan outranks the recording: with an empty plan even a silent recording succeeds, and without
 * one its signal decides.
 */
function failureOf(request: AnalyzeRequest, planned?: PlannedTake): CoachTake["failure"] {
  const isSilent =
    request.mode === "voice" && request.audioFeatures?.reliability === "insufficient_signal";
  if (planned?.outcome === "not_heard" || (!planned && isSilent)) {
    return { status: 422, code: "COACH_SPEECH_NOT_HEARD" };
  }
  if (planned?.outcome !== "failed") return undefined;
  return { status: 503, code: "COACH_TEMPORARILY_UNAVAILABLE" };
}

/** The answer stays open meanwhile. A client that has given up is not waited for. */
async function untilReady(service: Service, take: CoachTake, client: AbortSignal): Promise<void> {
  // Sleeps in short steps, since the service's clock can be moved and the client can leave
  // meanwhile. With 120 ms to go it waits 50, 50 and 20. `ref: false` keeps the timer from holding
  // the process open.
  while (service.now() < readyAt(take) && !client.aborted) {
    await wait(Math.min(50, readyAt(take) - service.now()), undefined, { ref: false });
  }
}

/**
 * The transcript and analysis are passed in, because a new take answers from its result and a
 * known one from what `sessionOf` allows. The latency comes from the take's own times, so a
 * repeated answer shows the same number.
 */
const fullAnswer = (
  take: CoachTake,
  { transcript, analysis }: Pick<Analysed, "analysis"> & { transcript: string | null },
): AnalysisResponse => ({
  sessionId: take.sessionId,
  mode: take.mode,
  transcript,
  analysis,
  usage: {
    model: "sanvel-local",
    transcriptionModel: take.mode === "voice" ? "sanvel-local" : null,
    inputTokens: null,
    outputTokens: null,
    costUsd: null,
    latencyMs: readyAt(take) - take.arrivedAt,
  },
  privacy: { zeroDataRetention: true, rawAudioStored: false, historySaved: take.saveToHistory },
});
