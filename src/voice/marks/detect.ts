/*
 * Finds words and phrases in a transcript by word lists and rules, and returns them as marks with
 * character offsets into the text as given. The finders share one token view and speak in word
 * positions, which are turned into characters at the end. Strong places need the phrases and
 * fillers first, and softeners need the strong places, so these calls cannot change their order.
 */
import type { SpeechMark, SpeechMarkKind, StrongSubtype } from "../../api/schemas/speech-metrics";
import { fillerMarks } from "./fillers";
import { findLexiconPhrases } from "./lexicon";
import { byLength, claimCharacters } from "./ranges";
import { phraseRepeatMarks, wordRepeatMarks } from "./repeats";
import { softenerMarks } from "./softeners";
import { strongMarks } from "./strong";
import { singly, type TokenSpan, TokenView } from "./token-view";

const MAX_MARKS = 300;
const MAX_OFFSET = 20_000;

/** What is strong and what disturbs in a Russian transcript: disjoint, and in order. */
export function detectSpeechMarks(text: string): SpeechMark[] {
  const view = new TokenView(blankUnintelligible(text));
  const phrases = findLexiconPhrases(view);
  const fillers = fillerMarks(view);
  const strong = strongMarks(view, phrases, fillers);
  const softeners = softenerMarks(view, phrases, strong);

  function markSpan(kind: SpeechMarkKind, span: TokenSpan, subtype?: StrongSubtype): SpeechMark {
    const { start, end } = view.span(span);
    return { kind, ...(subtype && { subtype }), start, end, source: "lexicon" };
  }
  const repeats = [...wordRepeatMarks(view), ...phraseRepeatMarks(view)];
  // One claim serves all four groups in turn: a later mark that touches a taken character is
  // dropped whole, not shortened.
  const claim = claimCharacters(text.length);
  const marks = [
    // Where marks overlap, the earlier group wins, and within a group the longest mark.
    singly(view.profane).map((span) => markSpan("profanity", span)),
    repeats.map((span) => markSpan("repeat", span)),
    strong.map((span) => markSpan("strong", span, span.tag)),
    [
      ...singly(view.hesitations).map((span) => markSpan("hesitation", span)),
      ...fillers.map((span) => markSpan("filler", span)),
      ...softeners.map((span) => markSpan(span.tag, span)),
    ],
  ].flatMap((group) => group.sort(byLength).filter(claim));
  return capMarks(marks);
}

/** Places that nobody understood become as many spaces, so that all offsets stay. */
function blankUnintelligible(text: string): string {
  let blanked = "";
  let end = 0;
  for (;;) {
    const start = text.indexOf("[неразборчиво:", end);
    const close = start < 0 ? -1 : text.indexOf("]", start);
    // An opening without its closing bracket stays as it is, with all that follows.
    if (close < 0) return blanked + text.slice(end);
    // "[неразборчиво: да]" has 18 characters and becomes 18 spaces.
    blanked += text.slice(end, start) + " ".repeat(close + 1 - start);
    end = close + 1;
  }
}

/** A long speech loses what matters least. */
function capMarks(marks: readonly SpeechMark[]): SpeechMark[] {
  // Rank decides what is cut, then the order of the text is restored: of 290 repeats and 40 strong
  // marks, all repeats and the first 10 strong ones stay.
  return marks
    .filter(({ end }) => end <= MAX_OFFSET)
    .sort((a, b) => rankOf(a.kind) - rankOf(b.kind) || a.start - b.start)
    .slice(0, MAX_MARKS)
    .sort((a, b) => a.start - b.start);
}

function rankOf(kind: SpeechMarkKind): number {
  if (kind === "profanity") return 0;
  return kind === "hesitation" || kind === "filler" || kind === "repeat" ? 1 : 2;
}
