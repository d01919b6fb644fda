/**
 * Tells whether a quiz question has enough of an answer, and reduces stored answers of unknown
 * shape to strings and lists of strings.
 */
interface QuizQuestion {
  /** "text", "single", or anything else for a choice of several. */
  kind: string;
  minSelected?: number;
}

export function answerValues(answer: unknown): unknown[] {
  if (Array.isArray(answer)) return answer;
  return typeof answer === "string" && answer ? [answer] : [];
}

export function isQuestionAnswered({ kind, minSelected = 1 }: QuizQuestion, answer: unknown) {
  if (kind === "text") return typeof answer === "string" && answer.trim() !== "";
  const count = answerValues(answer).length;
  // Even `minSelected: 0` asks for one choice here.
  return kind === "single" ? count === 1 : count >= Math.max(1, minSelected);
}

/** Stored or received answers, without whatever is no text in them. */
export function normalizeStringChoices(record: unknown): Record<string, string | string[]> {
  if (typeof record !== "object" || record === null || Array.isArray(record)) return {};
  const isText = (value: unknown) => typeof value === "string";
  const choices: [string, string | string[]][] = [];
  for (const [id, value] of Object.entries(record)) {
    if (isText(value)) choices.push([id, value]);
    if (!Array.isArray(value)) continue;
    const texts = value.filter(isText);
    // A list left empty loses its id too: `{ c: [2] }` gives `{}`.
    if (texts.length > 0) choices.push([id, texts]);
  }
  // Built from pairs, an id such as "__proto__" becomes an ordinary entry; assigned to a plain
  // object it would set the prototype.
  return Object.fromEntries(choices);
}
