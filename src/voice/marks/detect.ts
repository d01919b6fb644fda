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

interface Candidate extends TokenSpan {
  kind: SpeechMarkKind;
  subtype?: StrongSubtype;
}

/** What is strong and what disturbs in a Russian transcript: disjoint, and in order. */
export function detectSpeechMarks(text: string): SpeechMark[] {
  const view = new TokenView(blankUnintelligible(text));
  const phrases = findLexiconPhrases(view);
  const fillers = fillerMarks(view);
  const strong = strongMarks(view, phrases, fillers);

  const as = (kind: SpeechMarkKind) => (span: TokenSpan) => ({ ...span, kind });
  const marks = claimSpans(view, [
    singly(view.profane).map(as("profanity")),
    [...wordRepeatMarks(view), ...phraseRepeatMarks(view)].map(as("repeat")),
    strong.map(({ tag, ...span }) => ({ ...span, kind: "strong", subtype: tag })),
    [
      ...singly(view.hesitations).map(as("hesitation")),
      ...fillers.map(as("filler")),
      ...softenerMarks(view, phrases, strong).map(({ tag, ...span }) => ({ ...span, kind: tag })),
    ],
  ]);
  return capMarks(marks);
}

/** Places that nobody understood become as many spaces, so that all offsets stay. */
function blankUnintelligible(text: string): string {
  let blanked = "";
  let end = 0;
  for (;;) {
    const start = text.indexOf("[неразборчиво:", end);
    const close = start < 0 ? -1 : text.indexOf("]", start);
    if (close < 0) return blanked + text.slice(end);
    blanked += text.slice(end, start) + " ".repeat(close + 1 - start);
    end = close + 1;
  }
}

/** Earlier groups go first; within a group the longer candidate, then the one that starts first. */
function claimSpans(view: TokenView, groups: readonly (readonly Candidate[])[]): SpeechMark[] {
  const claim = claimCharacters(view.tokens.at(-1)?.end ?? 0);
  return groups.flatMap((group) =>
    group
      .map(
        ({ first, last, ...mark }): SpeechMark => ({
          ...mark,
          ...view.span({ first, last }),
          source: "lexicon",
        }),
      )
      .sort(byLength)
      .filter(claim),
  );
}

/** A long speech loses what matters least. */
function capMarks(marks: readonly SpeechMark[]): SpeechMark[] {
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
