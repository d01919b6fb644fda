import type { DialogStrategy } from "../../src/api/schemas/dialogs";
import { normalizeForMatch } from "../../src/core/stem-ru";
import type { DialogTexts, GraphNode, NotCounted, PreparedAnswer, Scenario } from "./texts";

/** What an answer comes to. */
export type Verdict =
  | { kind: "safety"; stop: DialogTexts["safety"][number] }
  | { kind: "exit" }
  | { kind: "uncounted"; reason: NotCounted }
  | { kind: "answer"; answer: PreparedAnswer; confidence: number; verdict: string };

/** An entry is the beginning of a word; with a space at its end, the whole word. */
const hits = (words: string, entries: readonly string[]) =>
  entries.filter((entry) => ` ${words} `.includes(` ${entry}`)).length;

const opensWith = (words: string, entries: readonly string[]) =>
  entries.some((entry) => `${words} `.startsWith(entry));

const hasWord = (words: string) =>
  words
    .split(" ")
    .some((word) => /[аеиоуыэюяaeiouy]/.test(word) && /[^аеиоуыэюяaeiouyьъ\d]/.test(word));

/**
 * The share of a prepared phrase's words that the answer has, if its longest is among them: "ну" and
 * "ладно" say nothing. Endings don't count.
 */
function likeness(words: string, phrase: string): number {
  const stem = (word: string) => word.slice(0, 5);
  const said = new Set(words.split(" ").map(stem));
  const phraseWords = normalizeForMatch(phrase).split(" ");
  const longest = phraseWords.reduce((a, b) => (b.length > a.length ? b : a));
  if (!said.has(stem(longest))) return 0;
  const wanted = phraseWords.map(stem);
  return wanted.filter((word) => said.has(word)).length / wanted.length;
}

/** Where nothing speaks for one of them, people are taken at their best. */
const STRATEGIES: DialogStrategy[] = ["firm", "push", "yield"];

export function judge(
  texts: DialogTexts,
  scenario: Scenario,
  node: GraphNode,
  said: string,
  /** Repeating the example is no answer of one's own. */
  refusesExamples: boolean,
): Verdict {
  const words = normalizeForMatch(said);
  const stop = texts.safety.find(({ stems }) => hits(words, stems) > 0);
  if (stop) return { kind: "safety", stop };
  if (scenario.exit && hits(words, scenario.exit.stems) > 0) return { kind: "exit" };

  if (refusesExamples && node.answers.some(({ example }) => normalizeForMatch(example) === words)) {
    return { kind: "uncounted", reason: "by_example" };
  }
  const answerOf = (strategy: DialogStrategy) =>
    node.answers.find((one) => one.strategy === strategy) as PreparedAnswer;
  const prepared = [
    ...node.answers.map((answer) => ({ answer, confidence: likeness(words, answer.example) })),
    { answer: answerOf("firm"), confidence: likeness(words, node.stronger) },
  ].sort((a, b) => b.confidence - a.confidence)[0];
  if (prepared && prepared.confidence >= 0.5) {
    return { kind: "answer", ...prepared, verdict: prepared.answer.verdict };
  }

  const { starts, has, offTopic, nonsense, verdicts } = texts.judge;
  if (!hasWord(words) || hits(words, nonsense) > 0) {
    return { kind: "uncounted", reason: "nonsense" };
  }
  if (hits(words, offTopic) > 0) return { kind: "uncounted", reason: "off_topic" };

  const points = STRATEGIES.map((strategy) => ({
    strategy,
    count: (opensWith(words, starts[strategy]) ? 2 : 0) + hits(words, has[strategy]),
  })).sort((a, b) => b.count - a.count);
  const [best, second] = points;
  const lead = (best?.count ?? 0) - (second?.count ?? 0);
  const strategy = best?.strategy ?? "firm";
  return {
    kind: "answer",
    answer: answerOf(strategy),
    confidence: lead > 1 ? 0.8 : lead === 1 ? 0.6 : 0.4,
    // The prepared verdict is about what the prepared answer says. Of this one only the tone is known.
    verdict: lead > 0 ? verdicts[strategy] : verdicts.unclear,
  };
}
