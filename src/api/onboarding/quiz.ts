/*
 * Fetches the onboarding questions and turns loosely shaped JSON into questions that a screen can
 * show, rejecting what nobody could answer. A failure, a refusal or a reply without usable
 * questions ends as undefined, so the caller needs no error handling. The version is shared by the
 * whole module and changes only while a reply is taken in, so read it after the loading has
 * settled.
 */
import { applyClientHeader } from "../../core/api/client-header";
import { fetchWithFailover } from "../../core/api/failover";
import { apiOrigin } from "../../core/api/origins";
import { asRecord, listOf, oneOf, stringValue } from "../readers";
import type { QuizQuestion } from "./quiz-questions";

let version = "onboarding-v1";

/** Goes along with every answer to the quiz, and tells which questions were asked. */
export const quizVersion = () => version;

function choiceCount(value: unknown): number | undefined {
  // Strings aren't converted: 3 passes, while "3", 0, 2.5 and 21 give undefined.
  const isCount = Number.isInteger(value) && Number(value) >= 1 && Number(value) <= 20;
  return isCount ? Number(value) : undefined;
}

/** Nothing when nobody could answer it. */
function readQuestion(value: unknown): QuizQuestion | null {
  const question = asRecord(value);
  const id = stringValue(question.id);
  const title = stringValue(question.title);
  const kind = oneOf(question.kind, ["multi", "text"]) ?? "single";
  const options = listOf(question.options, (item) => {
    const option = asRecord(item);
    const optionId = stringValue(option.id);
    const label = stringValue(option.label);
    return optionId && label && { id: optionId, label, hint: stringValue(option.hint) ?? "" };
  });
  // Free text needs no options; the other kinds can't be answered without one.
  if (!id || !title || (kind !== "text" && options.length === 0)) return null;

  const minSelected = kind === "multi" ? choiceCount(question.minSelected) : undefined;
  const maxSelected = kind === "multi" ? choiceCount(question.maxSelected) : undefined;
  const placeholder = kind === "text" ? stringValue(question.placeholder) : undefined;
  // The spreads leave out the keys of absent values; a count is at least 1, so testing for truth
  // loses none.
  return {
    id,
    eyebrow: stringValue(question.eyebrow) ?? "",
    title,
    subtitle: stringValue(question.subtitle) ?? "",
    kind,
    ...(minSelected && { minSelected }),
    ...(maxSelected && { maxSelected }),
    ...(placeholder && { placeholder }),
    options,
  };
}

/**
 * Asked before anybody has signed in. Without an answer the questions of the app itself stay, and so
 * they do once somebody `isAnswering` them.
 */
export async function getOnboardingQuestions(
  isAnswering = () => false,
): Promise<QuizQuestion[] | undefined> {
  try {
    const headers = new Headers({ accept: "application/json" });
    await applyClientHeader(headers);
    const response = await fetchWithFailover({
      service: "api",
      primary: apiOrigin(),
      path: "/v1/onboarding/config",
      init: { headers },
      timeoutMs: 25_000,
      mayRepeat: true,
    });
    if (!response.ok) return undefined;

    const answer = asRecord(await response.json());
    // Asked after the awaits, since somebody may have begun meanwhile; leaving before the version
    // changes keeps it in step with the questions on their screen.
    if (!Array.isArray(answer.questions) || isAnswering()) return undefined;
    const questions = listOf(answer.questions, readQuestion);
    version = stringValue(answer.quizVersion) ?? version;
    return questions.length > 0 ? questions : undefined;
  } catch {
    return undefined;
  }
}
