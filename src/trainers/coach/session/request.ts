/*
 * Turns a run into what is sent to the coach. A caller first looks for an id that the content has
 * already, makes an attempt from it or from a new one, and then builds the request from the run,
 * that attempt and the scenario's setting. A training from the history overrides the present
 * scenario and notes with the stored ones, so it is judged by the same task as before. Nothing
 * here changes the run.
 */
import { nativeTextConsent } from "../../../api/coach/ai-consent";
import { readAudioBase64 } from "../../../voice/mic/audio";
import type { CoachAttempt } from "../../../voice/poll/coach-attempt";
import type { AnalyzeRequest, EntrySetting } from "../../../voice/send/analyze-request";
import { scenarioTargetOutcome, type TextCoachScenario } from "../scenarios";
import { stripClarifySuffix, withClarifySuffix } from "./clarify";
import { type CoachRun, isSentAlready, type RunOrigin, secondAttemptOf } from "./run";

/** A training of the history keeps the task that it had then. */
export function scenarioAsOf(scenario: TextCoachScenario, origin: RunOrigin | null) {
  if (!origin) return scenario;
  const { scenarioTitle, context } = origin.session;
  return {
    ...scenario,
    title: scenarioTitle || scenario.title,
    prompt: stripClarifySuffix(context?.scenarioPrompt || scenario.prompt),
    outcome: context?.targetOutcome || scenario.outcome,
  };
}

/**
 * The lines keep the order role, context, listener, purpose. If all are blank the result is "",
 * and the request then has no goal at all.
 */
export const userGoalOf = ({ context, listener, purpose }: CoachRun, role = ""): string =>
  Object.entries({ Роль: role, Контекст: context, Слушатель: listener, Цель: purpose })
    .filter(([, text]) => text.trim() !== "")
    .map(([label, text]) => `${label}: ${text.trim()}`)
    .join("\n");

/** The id that what is on the screen has already; null when it needs a new one. */
export function knownClientId(run: CoachRun): string | null {
  // Content that was sent before comes first, so trying again after a failure doesn't look like a
  // new answer.
  if (run.lastRequest && isSentAlready(run)) return run.lastRequest.clientSessionId;
  // The two sources don't mix: a second attempt never takes the id of a challenge, nor a first one
  // that of a failed second recording.
  return (run.isSecondAttempt ? run.origin?.secondClientId : run.challenge?.takeId) ?? null;
}

export function attemptOf(run: CoachRun, clientSessionId: string, now: number): CoachAttempt {
  const firstSessionId = secondAttemptOf(run);
  // The second attempt within a repeat is tied to its own first session and not to the training
  // that is repeated.
  const repeated = !run.isSecondAttempt && run.origin?.kind === "repeat" && run.origin.session;
  // Optional fields are left out and not set to undefined or null. saveToHistory appears only when
  // it is false, so its absence means that the training is saved.
  return {
    clientSessionId,
    scenarioId: run.scenarioId,
    startedAt: now,
    mode: run.inputMode,
    ...(firstSessionId && { firstSessionId }),
    ...(repeated && { repeatOfSessionId: repeated.id }),
    ...(!run.saveToHistory && { saveToHistory: false }),
  };
}

/** The coach refuses a longer one, and the four notes with their labels can be. */
const MAX_GOAL_CHARS = 500;

interface Setting {
  scenario: TextCoachScenario;
  role?: string;
  entrySetting?: EntrySetting;
}

export async function buildRequest(
  run: CoachRun,
  { clientSessionId, firstSessionId, repeatOfSessionId }: CoachAttempt,
  setting: Setting,
): Promise<AnalyzeRequest> {
  const { origin, question, challenge, take } = run;
  const scenario = scenarioAsOf(setting.scenario, origin);
  // With ?? a stored goal counts even when it is empty; the notes are used only where none was
  // stored.
  const userGoal = origin?.session.context?.userGoal ?? userGoalOf(run, setting.role);
  const drawn = origin ? undefined : setting.entrySetting;
  // The challenge's setting goes only with the take that carries its id. Under another id the
  // drawn setting applies, or none for a training from the history.
  const entrySetting = challenge?.takeId === clientSessionId ? challenge.setting : drawn;
  // The question is added to a prompt from which a stored suffix was stripped, so a repeated
  // training doesn't carry two.
  const common = {
    clientSessionId,
    scenarioId: scenario.id,
    scenarioTitle: scenario.title,
    scenarioPrompt: question ? withClarifySuffix(scenario.prompt, question) : scenario.prompt,
    targetOutcome: scenarioTargetOutcome(scenario),
    saveToHistory: run.saveToHistory,
    ...(userGoal && { userGoal: userGoal.slice(0, MAX_GOAL_CHARS) }),
    ...(repeatOfSessionId && { repeatOfSessionId }),
    ...(entrySetting && { entrySetting }),
  };
  // A run in voice mode without a take is sent as text as well, with whatever the answer holds.
  if (run.inputMode === "text" || !take) {
    return { ...common, mode: "text", text: run.answer, ...nativeTextConsent() };
  }
  // Reading the audio takes time, but the values come from the run as it was passed in, so later
  // events don't get into this request. A take of 0 seconds is reported as 1.
  return {
    ...common,
    mode: "voice",
    audioBase64: await readAudioBase64(take.blob),
    audioFormat: take.format,
    audioDurationSec: Math.max(1, take.seconds),
    ...(take.features && { audioFeatures: take.features }),
    consentVersion: "voice-ai-v1",
    training: firstSessionId ? { firstSessionId } : {},
  };
}
