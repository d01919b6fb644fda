import type { StrongSubtype } from "../../api/schemas/speech-metrics";
import { isNumber } from "../../core/speech-tokens";
import {
  COLLOQUIAL_WORDS,
  FILLER_WORDS,
  type LexiconPhrases,
  NUMBER_WORDS,
  SHORT_FUNCTION_WORDS,
} from "./lexicon";
import type { PhraseSpan, TokenSpan, TokenView } from "./token-view";

/** Places worth keeping: a position, a reason, an example, a figure, an order, a conclusion. */
export function strongMarks(
  view: TokenView,
  phrases: LexiconPhrases,
  fillers: readonly TokenSpan[],
): PhraseSpan<StrongSubtype>[] {
  const isSubject = countedWordTest(view, [...fillers, ...Object.values(phrases).flat()]);
  return [
    ...phrases.strong.filter((span) => isStrong(view, span)),
    ...figures(view, isSubject),
    ...callsToAction(view, isSubject),
  ];
}

function isStrong(view: TokenView, span: TokenSpan): boolean {
  const next = view.norm(span.last + 1);
  switch (view.phrase(span)) {
    // Nothing was said yet that could be concluded from.
    case "итак":
    case "поэтому":
    case "таким образом":
    case "в итоге":
      return view.sentenceOf(span.first) > 0;
    // "Я думаю о работе" states nothing.
    case "я считаю":
    case "я думаю":
      return view.clauseEnd(span.last) || next === "что" || next === "так";
    case "затем":
      return next !== "чтобы";
    default:
      return true;
  }
}

type WordTest = (index: number) => boolean;

/** Whether a word has a content of its own, so that a figure or a call can be about it. */
function countedWordTest(view: TokenView, phrases: readonly TokenSpan[]): WordTest {
  const taken = new Set<number>();
  for (const { first, last } of phrases) {
    for (let index = first; index <= last; index += 1) taken.add(index);
  }

  return (index) => {
    const norm = view.norm(index);
    return (
      view.adjacent(index) &&
      !view.tokens[index]?.number &&
      norm.replaceAll("-", "").length >= 3 &&
      norm !== view.norm(index - 1) &&
      ![taken, view.hesitations, view.profane].some((places) => places.has(index)) &&
      ![COLLOQUIAL_WORDS, FILLER_WORDS, SHORT_FUNCTION_WORDS].some((words) => words.has(norm))
    );
  };
}

/** "три новых клиента": the number together with what it counts. */
function figures(view: TokenView, isSubject: WordTest): PhraseSpan<StrongSubtype>[] {
  const isFigure = (word: string) => NUMBER_WORDS.has(word) || isNumber(word);
  const found: PhraseSpan<StrongSubtype>[] = [];
  let next = 0;
  for (const first of view.placesWhere(isFigure)) {
    if (first < next) continue;
    let last = first;
    while (isFigure(view.norm(last + 1)) && view.adjacent(last + 1)) last += 1;
    next = last + 1;
    if (!isSubject(next)) continue;
    const hasAdjective = /(?:ые|ие|ых|их)$/.test(view.norm(next)) && isSubject(next + 1);
    last = hasAdjective ? next + 1 : next;
    found.push({ first, last, tag: "number" });
    next = last + 1;
  }
  return found;
}

/** "Давайте созвонимся", "Давайте в пятницу" */
function callsToAction(view: TokenView, isSubject: WordTest): PhraseSpan<StrongSubtype>[] {
  return view.placesOf(["давайте"]).flatMap((first) => {
    const hasPreposition = view.adjacent(first + 1) && /^[вксуо]$/.test(view.norm(first + 1));
    const last = first + (hasPreposition ? 2 : 1);
    return isSubject(last) ? [{ first, last, tag: "conclusion" as const }] : [];
  });
}
