import { retryInBackground } from "../../core/retry-in-background";
import { holdSession } from "../../core/session/hold-session";
import { accountScopedKey, resolveSession } from "../../core/session/scope";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { answerValues, normalizeStringChoices } from "../../core/util/quiz-answers";
import { isNativeSession, send } from "../endpoint";
import { asRecord, oneOf, stringValue } from "../readers";
import { quizVersion } from "./quiz";

/** By question: the chosen options, or what was written. */
export type QuizAnswers = Record<string, string | string[]>;

export async function saveQuiz(token: string, answers: QuizAnswers): Promise<void> {
  await send(token, "PUT /v1/onboarding/quiz", { quizVersion: quizVersion(), answers });
}

/** Ends the first run without answers to the quiz. The phone shell needs no such word. */
export async function activateOnboarding(token: string): Promise<void> {
  if (!isNativeSession(token)) await send(token, "POST /v1/onboarding/activate");
}

/** Under the version of the questions that were answered; today's, unless said otherwise. */
export async function completeOnboarding(
  token: string,
  answers: QuizAnswers,
  version = quizVersion(),
): Promise<void> {
  await send(token, "POST /v1/onboarding/complete", { quizVersion: version, answers });
  clearPendingOnboarding();
}

const pendingKey = () => accountScopedKey("sanvel.pendingOnboarding");

/** Keeps answers on the device until the server has them. */
export function savePendingOnboarding(answers: QuizAnswers, token: string): void {
  try {
    resolveSession(token);
  } catch {
    return;
  }
  writeStoredJson(pendingKey(), { quizVersion: quizVersion(), answers });
}

function clearPendingOnboarding(): void {
  writeStoredJson(pendingKey(), null);
}

/** Sends what was kept. False when there was nothing, or when it must wait for another try. */
export async function flushPendingOnboarding(token: string): Promise<boolean> {
  resolveSession(token);
  const pending = readStoredJson(pendingKey(), asRecord);
  const version = stringValue(pending.quizVersion);
  if (!version) return false;
  try {
    await completeOnboarding(token, normalizeStringChoices(pending.answers), version);
    return true;
  } catch {
    return false;
  }
}

const LATER_MS = [2000, 5000, 15_000];

/**
 * The same now and a few times later; who has just failed `waitsFirst`. After that, the kept answers
 * wait for the next start.
 */
export function keepSendingOnboarding(
  token: string,
  onSent: () => void,
  { waitsFirst = false } = {},
): void {
  const sameSession = holdSession(token);
  const send = async () => {
    if (sameSession.isOver()) return;
    if (!(await flushPendingOnboarding(token))) throw new Error("the answers wait");
    if (!sameSession.isOver()) onSent();
  };
  const delays = LATER_MS.slice(waitsFirst ? 1 : 0);
  const begin = () => retryInBackground(send, { delays, maxAttempts: delays.length + 1 });
  if (waitsFirst) setTimeout(begin, LATER_MS[0]);
  else begin();
}

export const GOAL_FOCUS_OPTIONS = [
  { key: "work", label: "ясность в рабочих разговорах", shortLabel: "Рабочие разговоры" },
  { key: "public", label: "уверенные выступления", shortLabel: "Выступления" },
  { key: "personal", label: "спокойное личное общение", shortLabel: "Личное общение" },
] as const;
export type GoalKey = (typeof GOAL_FOCUS_OPTIONS)[number]["key"];

export const GOAL_FOCUS_LABELS = Object.fromEntries(
  GOAL_FOCUS_OPTIONS.map(({ key, label }) => [key, label]),
) as Record<GoalKey, string>;

/** A blog is a stage too. */
export const normalizeGoalKey = (key: unknown): GoalKey | undefined =>
  key === "blog" ? "public" : oneOf(key, ["work", "public", "personal"]);

/** The most pressing one first: it becomes the first step. */
const FRICTION_STEPS = [
  ["tension", "Стабилизируем голос и темп"],
  ["fillers", "Вычищаем слова-паразиты"],
  ["pace", "Сбавляем темп до слышимого"],
  ["words", "Убираем лишнее и уточняем формулировки"],
  ["monotone", "Возвращаем интонацию"],
  ["structure", "Собираем мысль в ясную структуру"],
] as const;

export interface OnboardingTrajectory {
  focus: string;
  duration: string;
  steps: [string, string, string];
}

/** What the quiz comes to. */
export function buildOnboardingTrajectory(answers: QuizAnswers): OnboardingTrajectory {
  const frictions = answerValues(answers.friction);
  const [, firstStep] =
    FRICTION_STEPS.find(([friction]) => frictions.includes(friction)) ?? FRICTION_STEPS[5];
  const [goal] = answerValues(answers.goal);
  const [pace = "5"] = answerValues(answers.pace);
  return {
    focus: GOAL_FOCUS_LABELS[normalizeGoalKey(goal) ?? "work"],
    duration: `${pace} минут в день`,
    steps: [
      firstStep,
      "Переносим навык в реальную ситуацию",
      "Закрепляем через короткие повторения",
    ],
  };
}
