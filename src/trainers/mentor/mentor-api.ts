/*
 * Client for the mentor service: scenarios, the disclosure, and a voice session from start through
 * turns to its end. Answers are checked before callers see them, partly by valibot schemas and
 * partly by hand-written readers, and an answer without its essential parts becomes a rejection. A
 * session's id from the start call goes into every later call about it. Start and turn requests
 * also carry ids chosen by the caller, which must be reused on a retry.
 */
import * as v from "valibot";
import { askCoach } from "../../api/coach/coach-endpoint";
import { COACH_PATHS } from "../../api/coach/coach-paths";
import { ask, cachedRead } from "../../api/endpoint";
import { tokenTail } from "../../api/keys";
import { asRecord, listOf, numberValue, stringValue, trimmedValue } from "../../api/readers";
import { count, positive, uuid, whole } from "../../api/schemas/atoms";
import { type CoachAnalysis, coachAnalysisSchema } from "../../api/schemas/coach-analysis";
import { MENTOR_TALK_MAX_SEC } from "../../api/trainers/trainer-constants";
import { notifyPracticeSaved } from "../../core/api/cache";
import type { AudioFormat } from "../../core/audio-format";

/** What a conversation or an analysis is about. */
export interface MentorScenario {
  id: string;
  title: string;
}

/** What there is to choose from while the server names nothing. */
export const DEFAULT_MENTOR_SCENARIOS = [
  { id: "ai-mentor-point-a", title: "Разобрать мою ситуацию" },
  { id: "ai-mentor-difficult-talk", title: "Подготовиться к сложному разговору" },
  { id: "ai-mentor-presentation", title: "Подготовиться к выступлению" },
] as const satisfies MentorScenario[];

/** The task of every written analysis. */
export const MENTOR_SITUATION_BRIEF = {
  id: "ai-mentor-point-a",
  prompt:
    "Опишите текущую ситуацию в речи и общении: что получается, что мешает, и какой разговор для вас сейчас самый важный.",
  outcome: "Спокойная оценка и 2–3 конкретных шага без давления.",
};

/**
 * Lowercase words and digits joined by single hyphens: "ai-mentor-point-a" passes, while
 * "ai-Mentor" and "ai-mentor-" don't.
 */
const SCENARIO_ID = /^ai-mentor(?:-[a-z0-9]+)*$/;

const scenarios = cachedRead({
  // The token's tail is part of the key, so that a list cached for one account isn't served to
  // another.
  key: (token) => `ai-mentor:scenarios:${tokenTail(token)}`,
  async load(token): Promise<readonly MentorScenario[]> {
    const { items } = asRecord(await ask(token, "GET /v1/ai-mentor/scenarios"));
    // Invalid items are dropped first, then repeated ids. findIndex gives the first position of an
    // id, so with two "ai-mentor" items at 0 and 1, the one at 1 is removed and the order of the
    // rest stays.
    const valid = listOf(items, readScenario).filter(
      ({ id }, index, all) => all.findIndex((one) => one.id === id) === index,
    );
    // Covers an empty list and one where nothing is valid. A request that fails isn't caught here:
    // load rejects instead of giving the defaults.
    return valid.length > 0 ? valid : DEFAULT_MENTOR_SCENARIOS;
  },
});
export const loadMentorScenarios = scenarios.get;

/**
 * Trims both values and returns null unless the id fits the pattern and the title has text. The
 * null is what makes listOf leave the item out.
 */
function readScenario(item: unknown): MentorScenario | null {
  const id = trimmedValue(asRecord(item).id);
  const title = trimmedValue(asRecord(item).title);
  return id && SCENARIO_ID.test(id) && title ? { id, title } : null;
}

/**
 * Refuses an empty string, but one made of spaces still passes.
 */
const someText = v.pipe(v.string(), v.minLength(1));
/**
 * The versions are literals: if the service announces another one, parsing throws and the
 * disclosure isn't shown. startMentorSession sends the same voice version as its consent, so the
 * two strings must change together.
 */
const disclosureSchema = v.object({
  textConsentVersion: v.literal("text-ai-v1"),
  voiceConsentVersion: v.literal("voice-ai-v1"),
  processor: someText,
  processing: someText,
  history: someText,
  analysisModels: v.array(v.string()),
  transcriptionModels: v.array(v.string()),
  synthesisModels: v.array(v.string()),
  zeroDataRetentionRequested: v.boolean(),
});
/** How the mentor processes speech. */
export type MentorDisclosure = v.InferOutput<typeof disclosureSchema>;

export const loadMentorDisclosure = async (token: string): Promise<MentorDisclosure> =>
  v.parse(disclosureSchema, await askCoach(token, "GET /v1/speech/mentor-disclosure"));

/**
 * Both greeting audio fields may be null, but their keys must be present; a missing key fails the
 * parse.
 */
const sessionSchema = v.object({
  sessionId: uuid,
  remainingSec: count,
  maxSec: positive,
  softEndSec: positive,
  greeting: v.object({
    text: v.string(),
    /** An MP3. */
    audioBase64: v.nullable(v.string()),
    audioFormat: v.nullable(v.literal("mp3")),
  }),
});
/**
 * operationId stands outside the schema, so a missing one doesn't fail the start.
 */
export type MentorSession = v.InferOutput<typeof sessionSchema> & { operationId?: string };

/** A second attempt at the same start is sent unchanged, and gets the same conversation. */
export interface MentorStart {
  /**
   * Names this attempt. Keep it for a retry and make a new one for a new conversation.
   */
  clientSessionId: string;
  scenarioId?: string;
  scenarioTitle?: string;
  saveToHistory?: boolean;
  userGoal?: string;
}

/**
 * Fills in the defaults, sends the consent version along and checks the answer. Defaults apply
 * only to undefined, so an empty scenarioId or title would be sent as given.
 */
export async function startMentorSession(
  token: string,
  {
    clientSessionId,
    scenarioId = "ai-mentor-voice",
    scenarioTitle = "Диалог с наставником",
    saveToHistory = true,
    userGoal,
  }: MentorStart,
): Promise<MentorSession> {
  const answer = asRecord(
    await askCoach(token, `POST ${COACH_PATHS.sessionStart}`, {
      clientSessionId,
      scenarioId,
      scenarioTitle,
      saveToHistory,
      consentVersion: "voice-ai-v1",
      ...goalField(userGoal),
    }),
  );
  // Read from the raw answer because a valibot object drops the keys its schema doesn't name.
  return { ...v.parse(sessionSchema, answer), operationId: stringValue(answer.operationId) };
}

/**
 * Counted in UTF-16 units, as slice does, so some emoji take two or more.
 */
const GOAL_MAX_CHARS = 500;

/** The goal from the profile, as requests carry it: only when there is one. */
export function goalField(goal = ""): { userGoal?: string } {
  // Trimming comes before the cut, so leading spaces don't use up the limit: a space and 600
  // letters give 500 letters.
  const userGoal = goal.trim().slice(0, GOAL_MAX_CHARS);
  // A blank goal gives an empty object, so spreading it into a request adds no userGoal key.
  return userGoal ? { userGoal } : {};
}

/** A retried turn keeps its id, by which the service knows it. */
export type MentorTurnRequest = { turnId: string } & (
  | { audioBase64: string; audioFormat: AudioFormat; audioDurationSec: number; bargedIn: true }
  | { text: string; bargedIn: false }
);

export interface MentorTurnAnswer {
  /** What was heard; may be empty. */
  transcript: string;
  reply: { text: string; audioBase64?: string };
  /** Undefined when the service didn't say. */
  remainingSec?: number;
  softEnding: boolean;
  /**
   * Pass it to ackMentorOperation once the answer has arrived.
   */
  operationId?: string;
}

/**
 * Sends one turn and reads the answer leniently: only the reply's text is required. A missing
 * transcript becomes an empty string, and missing audio, time or operation id stay undefined.
 */
export async function sendMentorTurn(
  token: string,
  sessionId: string,
  turn: MentorTurnRequest,
): Promise<MentorTurnAnswer> {
  const answer = asRecord(
    await askCoach(token, `POST ${COACH_PATHS.sessionTurn(sessionId)}`, turn),
  );
  const reply = asRecord(answer.reply);
  const text = stringValue(reply.text);
  // Without text there is no reply to show, so the turn fails even though the request succeeded.
  if (!text) throw new Error("MENTOR_TURN_WITHOUT_REPLY");
  return {
    transcript: stringValue(answer.transcript) ?? "",
    reply: { text, audioBase64: stringValue(reply.audioBase64) },
    remainingSec: numberValue(answer.remainingSec),
    softEnding: answer.softEnding === true,
    operationId: stringValue(answer.operationId),
  };
}

/** "timer": the time was over. */
export type MentorEndReason = "user" | "timer";

export interface MentorSessionResult {
  analysis: CoachAnalysis;
  elapsedSec?: number;
}

export async function endMentorSession(
  token: string,
  sessionId: string,
  { reason = "user", saveToHistory }: { reason?: MentorEndReason; saveToHistory?: boolean } = {},
): Promise<MentorSessionResult> {
  // saveToHistory has no default here, unlike at the start; it stays undefined unless the caller
  // decides.
  const body = { reason, saveToHistory };
  const answer = asRecord(await askCoach(token, `POST ${COACH_PATHS.sessionEnd(sessionId)}`, body));
  // Comes after the request, so a failed end announces nothing, and before parsing, so an
  // unreadable analysis doesn't hold the announcement back.
  notifyPracticeSaved();
  return {
    analysis: v.parse(coachAnalysisSchema, answer.analysis),
    elapsedSec: numberValue(answer.elapsedSec),
  };
}

const second = whole(0, MENTOR_TALK_MAX_SEC);
/**
 * Both times must be whole seconds from 0 to MENTOR_TALK_MAX_SEC; a value outside that range makes
 * the call reject.
 */
const activitySchema = v.object({ ok: v.literal(true), elapsedSec: second, remainingSec: second });
export type MentorActivityAnswer = v.InferOutput<typeof activitySchema>;

/**
 * Milliseconds, so five seconds for each of the two small calls below.
 */
const SHORT_CALL_MS = 5_000;

/**
 * Shared by the activity ping and the acknowledgement, which differ only in the last path segment
 * and the body. The id is encoded so that a slash or question mark in it can't change the path,
 * and the const assertion keeps the path's literal type for askCoach.
 */
async function tell(token: string, sessionId: string, call: "activity" | "ack", body: object) {
  const path = `/v1/speech/session/${encodeURIComponent(sessionId)}/${call}` as const;
  const answer = await askCoach(token, `POST ${path}`, body, { timeoutMs: SHORT_CALL_MS });
  return v.parse(activitySchema, answer);
}

/** The person is still here. */
export const pingMentorActivity = (
  token: string,
  sessionId: string,
): Promise<MentorActivityAnswer> => tell(token, sessionId, "activity", {});

/** The answer has come. */
export const ackMentorOperation = (
  token: string,
  sessionId: string,
  operationId: string,
): Promise<MentorActivityAnswer> => tell(token, sessionId, "ack", { operationId });

/**
 * Codes whose outcome is still open. The value type includes undefined because other codes have no
 * entry; a missing code is looked up as an empty string and also ends as null.
 */
const OPERATION_NOTICES: Record<string, string | undefined> = {
  MENTOR_OPERATION_PENDING:
    "Наставник ещё готовит ответ. Проверьте результат чуть позже — это та же попытка.",
  MENTOR_OPERATION_UNKNOWN:
    "Не удалось подтвердить результат этого запроса. Повторная проверка не запускает новый разбор. Если ответ не появится, вернитесь позже.",
};

/** What to say when the service can't tell yet what became of a call; else null. */
export const mentorOperationNotice = (code?: string | null): string | null =>
  OPERATION_NOTICES[code ?? ""] ?? null;
