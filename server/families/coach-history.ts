/*
 * Serves the takes an account has kept: it lists them, hides one for good, shows attempts with
 * their linked ones, stores a rating and picks a next action. The takes live in the state of the
 * `coach` family, newest first, and the handlers reach them through `keptTakes` or by id.
 * `keptTake` answers for a hidden take as for an unknown one, while hiding and rating go through
 * `takeById`, which finds hidden takes as well. What a take shows depends on the service's clock,
 * so status and session are worked out anew for each request.
 */
import * as v from "valibot";
import { VOTE_COMMENT_MAX } from "../../src/api/text-limits";
import { isSituationKey, SELF_INTRO_SCENARIO_ID } from "../../src/api/trainers/trainer-constants";
import { analysisHistoryDigest, chooseNextAction } from "../../src/voice/feedback/analysis";
import { readBody, refuse } from "../answers";
import { type CoachTake, forgetWords, sessionOf, statusOf } from "../coach/takes";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { coach, quoteOf, takeById } from "./coach";
import { progress } from "./progress";

/** Why somebody found an analysis useless. */
const VOTE_REASONS = [
  "generic_advice",
  "wrong_quote",
  "off_topic",
  "too_long",
  "unclear_action",
] as const;

/**
 * `reasons` may be left out but not be null, while `comment` may be either.
 */
export const voteSchema = v.object({
  helpful: v.boolean(),
  reasons: v.optional(v.array(v.picklist(VOTE_REASONS))),
  comment: v.nullish(v.pipe(v.string(), v.maxLength(VOTE_COMMENT_MAX))),
});

/** Past takes, as far as people let them be kept. */
export const coachHistory = defineFamily({
  name: "coach-history",
  routes(app, service) {
    app.get("/v1/speech/sessions", (c) => {
      const now = service.now();
      const limit = Number(c.req.query("limit")) || 20;
      // Filtering comes before the cut, so `limit` counts finished takes and not those still under
      // way.
      const items = keptTakes(service.account(c))
        .filter((take) => statusOf(take, now) === "succeeded")
        .slice(0, limit)
        .map(historyRow);
      return c.json({ items });
    });

    app.patch("/v1/speech/sessions/:id", async (c) => {
      const account = service.account(c);
      const take = takeById(account, c.req.param("id"));
      const { saveToHistory } = await readBody(c);
      // Once hidden, it can't come back: its words are gone.
      if (saveToHistory !== false) refuse(400, "HISTORY_CHANGE_INVALID");
      // The quote has to be read before `forgetWords`, since it is the key to the copy that
      // progress holds.
      const quote = quoteOf(take.analysis);
      // Copies are matched by their text. Only the quote goes; the entry itself stays in the list
      // with its scores.
      for (const analysis of progress.of(account).analyses) {
        if (analysis.quote === quote) analysis.quote = undefined;
      }
      forgetWords(take);
      return c.json({ id: take.sessionId, saveToHistory: take.saveToHistory });
    });

    app.get("/v1/speech/training-history", (c) => {
      const trainer = c.req.query("trainer");
      const limit = Number(c.req.query("limit")) || 50;
      // Statuses aren't filtered here, so queued and failed takes are listed too. A trainer name
      // that `trainerOf` doesn't return gives an empty list.
      const items = keptTakes(service.account(c))
        .filter(({ scenarioId }) => trainerOf(scenarioId) === trainer)
        .slice(0, limit)
        .map((take) => trainingSession(service, take));
      return c.json({ items });
    });

    app.get("/v1/speech/training-history/:id", (c) => {
      const account = service.account(c);
      const take = keptTake(account, c.req.param("id"));
      const cycle = cycleOf(take);
      const linkedSessions = keptTakes(account)
        .filter((other) => other !== take && cycleOf(other) === cycle)
        .map((other) => trainingSession(service, other));
      return c.json({ session: { ...trainingSession(service, take), linkedSessions } });
    });

    app.post("/v1/speech/training-history/:id/rating", async (c) => {
      const take = takeById(service.account(c), c.req.param("id"));
      const vote = v.safeParse(voteSchema, await readBody(c));
      if (!vote.success) refuse(400, "RATING_INVALID");
      // A later rating replaces the earlier one whole, its reasons and comment included.
      take.vote = { ...vote.output, ratedAt: service.isoNow() };
      return c.json({ rating: take.vote });
    });

    app.post("/v1/speech/training-recommendation/:id", (c) => {
      const take = keptTake(service.account(c), c.req.param("id"));
      const { analysis } = sessionOf(take, service.now());
      // `sessionOf` gives no analysis until the take is ready, though the take already holds one.
      if (!analysis) refuse(409, "ANALYSIS_NOT_READY");
      return c.json({ recommendation: chooseNextAction(analysis) });
    });
  },
});

/**
 * Reads the analysis straight from the take, where it lies from arrival on. The caller must have
 * filtered by `succeeded`, or results would show before their time.
 */
function historyRow(take: CoachTake) {
  const { sessionId: id, arrivedAt, scenarioId, scenarioTitle, mode, analysis, scores } = take;
  const createdAt = new Date(arrivedAt).toISOString();
  const digest = analysisHistoryDigest(analysis);
  const { scoreReasons } = analysis;
  return { id, createdAt, scenarioId, scenarioTitle, mode, ...digest, scores, scoreReasons };
}

/**
 * Goes through `sessionOf`, so a take under way can be shown without giving away its result.
 * `helpful` is null when nobody has rated it, and a rating of false stays false.
 */
function trainingSession(service: Service, take: CoachTake) {
  const { status, transcript, analysis } = sessionOf(take, service.now());
  return {
    id: take.sessionId,
    scenarioId: take.scenarioId,
    scenarioTitle: take.scenarioTitle,
    createdAt: new Date(take.arrivedAt).toISOString(),
    status,
    mode: take.mode,
    summary: analysis?.summary,
    transcript,
    analysis,
    helpful: take.vote?.helpful ?? null,
    training: take.training,
    context: take.context,
  };
}

const keptTakes = (account: Account) =>
  coach.of(account).takes.filter(({ saveToHistory }) => saveToHistory);

function keptTake(account: Account, id: string): CoachTake {
  const take = takeById(account, id);
  return take.saveToHistory ? take : refuse(404, "COACH_SESSION_NOT_FOUND");
}

/**
 * Gives both attempts one key: a first take A has no `firstSessionId` and yields A, and its repeat
 * points to A and yields A too.
 */
const cycleOf = ({ sessionId, training }: CoachTake) => training?.firstSessionId ?? sessionId;

function trainerOf(scenarioId: string): "diagnosis" | "persuasion" | undefined {
  if (scenarioId === SELF_INTRO_SCENARIO_ID) return "diagnosis";
  return isSituationKey(scenarioId) ? "persuasion" : undefined;
}
