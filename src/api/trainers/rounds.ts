import { invalidateCache, notifyPracticeSaved } from "../../core/api/cache";
import { ask, cachedRead, jsonOrNull, readShape, send } from "../endpoint";
import { coursesListCacheKey, dictionSummaryCacheKey, knowledgeItemsCacheKey } from "../keys";
import { dropPracticeFigures } from "../practice/figures";
import { asRecord, listOf, numberValue, oneOf, stringValue } from "../readers";
import {
  type DICTION_CONTRACT_TEMPOS,
  type DictionAttemptReply,
  type DictionMode,
  type DictionRating,
  type DictionSummary,
  dictionAttemptReplySchema,
  dictionSummarySchema,
} from "../schemas/diction";
import { TRAINER_ROUND_XP } from "./trainer-constants";
import { amendUnsentReport, sendReport, sendUnsentReports } from "./unsent-reports";

const ROUND_MODES = ["cuff", "research", "text", "voice", "speech"] as const;
type RoundMode = (typeof ROUND_MODES)[number];

/** What a trainer tells of a round that has ended. */
export interface TrainerRound {
  topicId: string;
  mode: RoundMode;
  speakElapsedSec: number;
  /** A UUID that the trainer made, so that a round sent twice counts once. */
  clientRoundId: string;
  /** 1 to 5. */
  selfRating?: number;
  topicTitle?: string;
  speechFormat?: string;
  roleId?: string;
  prepSec?: number;
  resultHits?: number;
  resultTotal?: number;
  /** How the teleprompter showed the text. */
  prompter?: string;
  estimatedSec?: number;
  resultAvgSec?: number;
  readToEnd?: boolean;
}

/** What later versions of the server have learned, newest first. */
const NEWER_FIELDS: (keyof TrainerRound)[][] = [
  ["readToEnd"],
  ["prompter", "estimatedSec", "resultAvgSec"],
  ["speechFormat", "roleId", "prepSec", "resultHits", "resultTotal"],
];

/** The round, and what is left of it for servers that refuse newer fields. */
function shrinkingBodies(round: TrainerRound): object[] {
  let fields = Object.entries(round).filter(([, value]) => value != null && value !== "");
  const bodies = [Object.fromEntries(fields)];
  for (const newer of NEWER_FIELDS) {
    const known = fields.filter(([name]) => !newer.includes(name as keyof TrainerRound));
    if (known.length < fields.length) bodies.push(Object.fromEntries(known));
    fields = known;
  }
  return bodies;
}

export interface TrainerRoundResult {
  /** False when the server had the round already. */
  created: boolean;
  xpApplied: boolean;
  xpGained: number;
  totalXp: number | null;
  totalRounds: number;
}

/** Null when the server hasn't taken the round, at least not yet; never fails. */
export async function reportTrainerRound(
  token: string,
  round: TrainerRound,
): Promise<TrainerRoundResult | null> {
  try {
    const response = await sendReport(token, {
      call: "POST /v1/trainer/rounds",
      id: round.clientRoundId,
      bodies: shrinkingBodies(round),
    });
    dropPracticeFigures(token);
    notifyPracticeSaved();
    const answer = asRecord(await response.json());
    const xpApplied = answer.xpApplied === true;
    return {
      created: answer.created === true,
      xpApplied,
      xpGained: xpApplied ? TRAINER_ROUND_XP : 0,
      totalXp: numberValue(answer.totalXp) ?? null,
      totalRounds: numberValue(answer.totalRounds) ?? 0,
    };
  } catch {
    return null;
  }
}

/** Adds the person's own rating to a round that was reported. False when it could not be kept. */
export async function patchTrainerRoundRating(
  token: string,
  { clientRoundId, selfRating }: { clientRoundId: string; selfRating: number },
): Promise<boolean> {
  try {
    await send(token, "PATCH /v1/trainer/rounds/rating", { clientRoundId, selfRating });
    return true;
  } catch {
    return amendUnsentReport(token, clientRoundId, { selfRating });
  }
}

export interface TrainerRoundRecord {
  id: string;
  topicId: string;
  mode: RoundMode;
  clientRoundId: string;
  completedAt: string;
  speakElapsedSec: number;
  topicTitle: string | null;
  selfRating: 1 | 2 | 3 | 4 | 5 | null;
  resultHits: number | null;
  resultTotal: number | null;
}

function readRound(value: unknown): TrainerRoundRecord | undefined {
  const round = asRecord(value);
  const id = stringValue(round.id);
  const topicId = stringValue(round.topicId);
  const mode = oneOf(round.mode, ROUND_MODES);
  const clientRoundId = stringValue(round.clientRoundId);
  const completedAt = stringValue(round.completedAt);
  if (!id || !topicId || !mode || !clientRoundId || !completedAt) return undefined;
  return {
    id,
    topicId,
    mode,
    clientRoundId,
    completedAt,
    speakElapsedSec: numberValue(round.speakElapsedSec) ?? 0,
    topicTitle: stringValue(round.topicTitle) ?? null,
    selfRating: oneOf(numberValue(round.selfRating), [1, 2, 3, 4, 5]) ?? null,
    resultHits: numberValue(round.resultHits) ?? null,
    resultTotal: numberValue(round.resultTotal) ?? null,
  };
}

/** The latest rounds. Unless `strict`, a failure looks like somebody who hasn't practised yet. */
export async function getTrainerRounds(
  token: string,
  limit = 5,
  { strict = false } = {},
): Promise<TrainerRoundRecord[]> {
  try {
    const { items } = asRecord(await ask(token, `GET /v1/me/trainer-rounds?limit=${limit}`));
    return listOf(items, readRound);
  } catch (error) {
    if (strict) throw error;
    return [];
  }
}

/** A diction card that was spoken, and how the person found it. */
export interface DictionAttempt {
  /** A UUID: sent twice, counted once. */
  clientAttemptId: string;
  cardId: string;
  mode: DictionMode;
  tempo: (typeof DICTION_CONTRACT_TEMPOS)[number];
  selfRating: DictionRating;
  /** Whole seconds, when it was recorded. */
  durationSec?: number;
}

const dictionSummary = cachedRead({
  key: dictionSummaryCacheKey,
  ttlMs: 60_000,
  load: async (token) => {
    const response = await send(token, "GET /v1/diction/attempts/summary");
    const answer = await jsonOrNull(response);
    const mismatch = "Invalid diction summary reply";
    return readShape(dictionSummarySchema, answer, mismatch, undefined, response.status);
  },
});
export const getDictionSummary = (token: string): Promise<DictionSummary> =>
  dictionSummary.get(token);

export async function postDictionAttempt(
  token: string,
  attempt: DictionAttempt,
): Promise<DictionAttemptReply> {
  const response = await sendReport(token, {
    call: "POST /v1/diction/attempts",
    id: attempt.clientAttemptId,
    bodies: [attempt],
  });
  invalidateCache(dictionSummaryCacheKey(token));
  dropPracticeFigures(token);
  const answer = await jsonOrNull(response);
  const mismatch = "Invalid diction attempt reply";
  const reply = readShape(dictionAttemptReplySchema, answer, mismatch, undefined, response.status);
  dictionSummary.put(token, reply.summary);
  notifyPracticeSaved();
  return reply;
}

/** Reports what somebody has practised while the server was out of reach. */
export async function reportUnsentPractice(token: string): Promise<void> {
  if (!(await sendUnsentReports(token))) return;
  for (const keyOf of [dictionSummaryCacheKey, coursesListCacheKey, knowledgeItemsCacheKey]) {
    invalidateCache(keyOf(token));
  }
  dropPracticeFigures(token);
  notifyPracticeSaved();
}

/** For answers that are checked by the screen that asks. */
export const getMeJson = (token: string, path: `/v1/${string}`): Promise<unknown> =>
  ask(token, `GET ${path}`);
