import * as v from "valibot";
import { stringValue } from "../../../api/readers";
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import { MENTOR_TEXT_MAX_CHARS, MENTOR_TEXT_MIN_CHARS } from "../../../api/text-limits";
import { isAiConsentDeclined, isApiError } from "../../../core/api/errors";
import { hapticImpact, hapticNotify } from "../../../core/bridge/haptics";
import { createKeptDraft } from "../../../core/session/kept-draft";
import { StaleSessionError } from "../../../core/session/scope";
import { createStore } from "../../../core/store";
import { shortenTitle } from "../../../core/truncate";
import { errorCodeOf } from "../../../core/util/error-fields";
import { lookupTable } from "../../../core/util/lookup-table";
import { randomUuid } from "../../../core/util/random-uuid";
import { playGoodSound } from "../../../ui/sound/cues";
import { unlockUiAudio } from "../../../ui/sound/ui-audio";
import { mentorConsentRequired } from "../../../ui/state/trainers/mentor-consent";
import { readTrainerPrefs } from "../../../ui/state/trainers/trainer-prefs";
import { analyzeTake, isKnownTake, isQueuedAnalyzeResult } from "../../../voice/send/analyze";
import type { TextAnalyzeRequest } from "../../../voice/send/analyze-request";
import {
  goalField,
  MENTOR_SITUATION_BRIEF,
  type MentorScenario,
  mentorOperationNotice,
} from "../mentor-api";

const keptSchema = v.object({
  text: v.string(),
  saveToHistory: v.boolean(),
  /** What was sent last. The same content after a reload is the same attempt, and costs nothing. */
  sent: v.nullable(
    v.object({
      content: v.string(),
      clientSessionId: v.string(),
      scenario: v.object({ id: v.string(), title: v.string() }),
    }),
  ),
});
type KeptSituation = v.InferOutput<typeof keptSchema>;

function readKept(stored: unknown): KeptSituation | null {
  // Earlier versions kept the text alone.
  const text = stringValue(stored);
  if (text !== undefined) return { text, saveToHistory: true, sent: null };
  const read = v.safeParse(keptSchema, stored);
  return read.success ? read.output : null;
}

const situationDraft = createKeptDraft("mentor.situation", readKept);
const UNTITLED = "Разбор ситуации";

export interface WrittenState {
  draft: string;
  /** Whether the analysis will stand in the profile. */
  saveToHistory: boolean;
  isAnalyzing: boolean;
  notice: string | null;
  /** The analyses are used up. */
  isLimitReached: boolean;
  /** While there is one, it is shown in place of the draft. */
  analysis: CoachAnalysis | null;
  title: string;
}

const AT_FIRST: WrittenState = {
  draft: "",
  saveToHistory: true,
  isAnalyzing: false,
  notice: null,
  isLimitReached: false,
  analysis: null,
  title: UNTITLED,
};

/** The goal names an analysis, else the first line of what was written, else the next drill. */
export function buildMentorSessionTitle({
  userGoal = "",
  draft = "",
  nextDrill = "",
}: {
  userGoal?: string;
  draft?: string;
  nextDrill?: string;
}): string {
  const lines = [userGoal, ...draft.split("\n"), nextDrill];
  return shortenTitle(lines.find((line) => line.trim()) ?? UNTITLED);
}

const LIMIT_REACHED = "COACH_LIMIT_REACHED";
const QUEUED = "Разбор ещё готовится. Повторная проверка использует эту же попытку.";
const FAILURES = lookupTable({
  // The refusal doesn't say whether there will be more tomorrow.
  [LIMIT_REACHED]: "Разборы закончились. Можно потренироваться без подсказки.",
  COACH_NOT_CONFIGURED: "Наставник сейчас недоступен. Попробуйте позже.",
});

function textAnalysisFailureText(error: unknown): string {
  const code = String(errorCodeOf(error));
  return (
    mentorOperationNotice(code) ??
    FAILURES[code] ??
    "Сейчас не удалось получить разбор. Текст сохранён у вас на экране — попробуйте ещё раз чуть позже."
  );
}

/** A situation that is described in writing, and its analysis. It outlives a look at the other format. */
export function createWrittenAnalysis({ token, userGoal }: { token: string; userGoal?: string }) {
  const kept = situationDraft.load();
  const { text: draft = "", saveToHistory = true } = kept ?? {};
  const state = createStore({ ...AT_FIRST, draft, saveToHistory });
  const show = (change: Partial<WrittenState>) => state.set({ ...state.get(), ...change });
  const { soundEnabled } = readTrainerPrefs();

  /** The attempts by what was sent: the same once more is the same attempt. */
  const attempts = new Map<string, string>();
  let sent = kept?.sent ?? null;
  if (sent) attempts.set(sent.content, sent.clientSessionId);
  /** The newest request; the answer to an older one is dropped. */
  let awaited: object | null = null;

  function keepDraft() {
    const { draft: text, saveToHistory } = state.get();
    situationDraft.save(text ? { text, saveToHistory, sent } : null);
  }

  function forgetAttempts() {
    attempts.clear();
    sent = null;
    keepDraft();
  }

  function requestOf(scenario: MentorScenario): TextAnalyzeRequest {
    const { draft, saveToHistory } = state.get();
    const content = {
      mode: "text",
      text: draft.trim(),
      scenarioId: scenario.id,
      scenarioTitle: scenario.title,
      scenarioPrompt: `${MENTOR_SITUATION_BRIEF.prompt} Фокус: ${scenario.title}.`,
      targetOutcome: MENTOR_SITUATION_BRIEF.outcome,
      saveToHistory,
      ...goalField(userGoal),
    } as const;
    const key = JSON.stringify(content);
    const clientSessionId = attempts.get(key) ?? randomUuid();
    attempts.set(key, clientSessionId);
    const { id, title } = scenario;
    sent = { content: key, clientSessionId, scenario: { id, title } };
    keepDraft();
    const consent = mentorConsentRequired() && ({ consentVersion: "text-ai-v1" } as const);
    return { ...content, clientSessionId, ...consent };
  }

  async function request(scenario: MentorScenario): Promise<void> {
    const { draft } = state.get();
    if (draft.trim().length < MENTOR_TEXT_MIN_CHARS || awaited) return;
    const own = {};
    awaited = own;
    unlockUiAudio();
    hapticImpact("medium");
    const title = buildMentorSessionTitle({ userGoal, draft });
    show({ isAnalyzing: true, notice: null, isLimitReached: false, title });

    let change: Partial<WrittenState>;
    try {
      const answer = await analyzeTake(token, requestOf(scenario));
      if (awaited !== own) return;
      if (isQueuedAnalyzeResult(answer)) change = { notice: QUEUED };
      else {
        const { analysis } = answer;
        sent = null;
        situationDraft.save(null);
        const { nextDrill } = analysis;
        change = { analysis, title: buildMentorSessionTitle({ userGoal, draft, nextDrill }) };
        playGoodSound(soundEnabled);
        hapticNotify("success");
      }
    } catch (error) {
      if (awaited !== own || error instanceof StaleSessionError) return;
      // The coach had this attempt, and its analysis is gone by now: the next press begins another.
      if (isKnownTake(error)) forgetAttempts();
      if (isAiConsentDeclined(error)) change = {};
      else {
        const isLimitReached = isApiError(error, { code: LIMIT_REACHED });
        change = { notice: textAnalysisFailureText(error), isLimitReached };
        hapticNotify("error");
      }
    }
    awaited = null;
    show({ ...change, isAnalyzing: false });
  }

  /** Another format is chosen, or the screen goes: what is still to come is dropped. */
  function leave() {
    awaited = null;
    show({ isAnalyzing: false, notice: null, isLimitReached: false });
  }

  return {
    state,
    /** What the kept situation was sent for. */
    keptScenario: kept?.sent?.scenario ?? null,
    request,
    leave,
    write(text: string) {
      show({ draft: text.slice(0, MENTOR_TEXT_MAX_CHARS) });
      keepDraft();
    },
    keepInHistory(saveToHistory: boolean) {
      show({ saveToHistory });
      keepDraft();
    },
    startAnew() {
      attempts.clear();
      hapticImpact("light");
      show({ ...AT_FIRST, saveToHistory: state.get().saveToHistory });
    },
  };
}

export type WrittenAnalysis = ReturnType<typeof createWrittenAnalysis>;
