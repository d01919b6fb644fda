/*
 * Chooses the follow-up question for a spoken persuasion, works out how long its answer may last
 * and writes the question into the prompt for the analysis. The turn of each scenario and the
 * on/off preference are kept in device storage. The suffix text and the pattern that removes it
 * form a pair and must change together.
 */
import { CLARIFY_ANSWER_MAX_SEC, type SituationKey } from "../../../api/trainers/trainer-constants";
import { countOfRu } from "../../../core/plural-ru";
import { readStoredText, writeStoredText } from "../../../core/storage";
import { subjectKey } from "../../../core/token-subject";
import { clamp } from "../../../core/util/clamp";
import { lookupTable } from "../../../core/util/lookup-table";

/* After a spoken persuasion the other side asks one question, which is answered in the same recording. */

const CLARIFY_RULES = ["digits", "when", "next", "generic"] as const;
type Questions = Record<(typeof CLARIFY_RULES)[number], string>;

/**
 * Each situation must supply a question for all four rules, which the satisfies check enforces;
 * pickClarifyingQuestion relies on it when it reads questions[rule].
 */
const CLARIFYING_QUESTIONS = lookupTable<Questions>({
  "salary-negotiation": {
    digits: "Какие цифры подтверждают ваш вклад?",
    when: "Когда вы хотите, чтобы решение вступило в силу?",
    next: "Что предлагаете сделать дальше — и кто это делает?",
    generic: "Что ответите, если руководитель попросит подождать до следующего квартала?",
  },
  "job-interview": {
    digits: "Сколько именно — в цифрах — дал ваш лучший результат?",
    when: "Когда это было и сколько времени заняло?",
    next: "Что предлагаете дальше — какой первый шаг в новой роли?",
    generic: "Какой опыт из этого пригодится в новой роли в первую очередь?",
  },
  "presentation-opening": {
    digits: "Какие цифры покажут аудитории, почему тема важна?",
    when: "Когда слушатели почувствуют результат, о котором вы говорите?",
    next: "Что вы попросите аудиторию сделать после выступления?",
    generic: "Как в одной фразе звучит главный тезис вашего выступления?",
  },
  "difficult-question": {
    digits: "Сколько именно? Назовите цифру или срок.",
    when: "Когда это будет решено?",
    next: "Что предлагаете дальше?",
    generic: "Что в этом вопросе вы признаёте справедливым?",
  },
  "new-contact": {
    digits: "Какие цифры или факты описывают ваше направление точнее всего?",
    when: "Когда вам удобно продолжить разговор?",
    next: "Что предлагаете дальше — как продолжить общение?",
    generic: "Чем вы можете быть полезны этому человеку уже сейчас?",
  },
  "disagree-with-manager": {
    digits: "Какие цифры говорят в пользу вашей альтернативы?",
    when: "Когда предлагаете вернуться к этому решению?",
    next: "Что предлагаете дальше — какой следующий шаг?",
    generic: "Что вы готовы принять из позиции руководителя?",
  },
  "deadline-request": {
    digits: "Сколько именно дней вам нужно?",
    when: "Когда точно будет готово? Назовите дату.",
    next: "Что предлагаете дальше — что покажете раньше нового срока?",
    generic: "Что будет готово к прежнему сроку?",
  },
} satisfies Record<SituationKey, Questions>);

/** The questions of a situation take turns, across visits. */
export function pickClarifyingQuestion(scenarioId: string) {
  const questions = CLARIFYING_QUESTIONS[scenarioId];
  // A scenario without questions, such as the self-introduction, returns before its turn is read
  // or written.
  if (!questions) return null;
  const key = `sanvel.textCoach.clarifyRotation.v1:${scenarioId}`;
  // A missing or unreadable value parses to NaN and falls back to 0, the first rule.
  const turn = Number.parseInt(readStoredText(key) ?? "", 10) || 0;
  // The counter grows without a reset and the remainder picks the rule: a stored 5 gives 5 % 4 =
  // 1, so "when" is asked and 6 is stored.
  const rule = CLARIFY_RULES.at(turn % CLARIFY_RULES.length) ?? "digits";
  // Picking uses up the turn, so call this once per question asked; a call during rendering would
  // skip questions.
  writeStoredText(key, String(turn + 1));
  return { rule, question: questions[rule] };
}

/** With less time left, nothing is asked. */
export const MIN_CLARIFY_ANSWER_SEC = 8;

/**
 * Asked at second 50 of 60, the answer gets the remaining 10 seconds unless the maximum is
 * smaller. A question after the limit gives 0, not a negative time.
 */
export const clarifyAnswerSec = (askedAtSec: number, limitSec: number) =>
  clamp(limitSec - askedAtSec, 0, CLARIFY_ANSWER_MAX_SEC);

/** As it stands after "до". */
export function secondsUpToRu(seconds: number): string {
  // Rounds down so that the text doesn't promise more time than is left: 7.9 becomes 7, and a
  // negative value becomes 0.
  const whole = Math.max(0, Math.floor(seconds));
  return countOfRu(whole, "секунды", "секунд");
}

const MAX_PROMPT_CHARS = 1000;
/**
 * Anchored to the end and worded exactly like the text in withClarifySuffix. The question part
 * stops at the first closing quote, so a question must not contain one.
 */
const SUFFIX =
  /\n\nПосле первого ответа задан уточняющий вопрос: «[^»]*»\. Вторая часть записи — ответ на него\. Разбирайте обе части как один ответ\.$/;

export const stripClarifySuffix = (prompt: string) => prompt.replace(SUFFIX, "");

/**
 * Strips an earlier suffix first, so a second question replaces the former one instead of being
 * added after it. The limit applies to the joined text, prompt and suffix together.
 */
export const withClarifySuffix = (prompt: string, question: string) =>
  `${stripClarifySuffix(prompt)}\n\nПосле первого ответа задан уточняющий вопрос: «${question}». Вторая часть записи — ответ на него. Разбирайте обе части как один ответ.`.slice(
    0,
    MAX_PROMPT_CHARS,
  );

const preferenceKey = (token: string) => subjectKey("sanvel.textCoach.clarify.v1", token);

export function readClarifyPreference(token: string): boolean {
  const key = preferenceKey(token);
  // On by default: a missing key or a value that was never saved counts as yes, and only a stored
  // "0" turns it off.
  return !key || readStoredText(key) !== "0";
}

export function saveClarifyPreference(token: string, isOn: boolean): void {
  const key = preferenceKey(token);
  // Without a key for the token nothing is written, and reading then keeps answering with the
  // default.
  if (key) writeStoredText(key, isOn ? "1" : "0");
}
