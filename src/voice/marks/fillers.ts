import { CONDITION_WORDS, FILLER_PAIRS, FILLER_WORDS, PRONOUNS, RELATIVE_WORDS } from "./lexicon";
import type { TokenSpan, TokenView } from "./token-view";

/** Words that only fill a pause: "так сказать", "короче", "ну". */
export function fillerMarks(view: TokenView): TokenSpan[] {
  const particles = repeatedParticles(view);
  const fillers: TokenSpan[] = [];
  for (const first of view.placesOf(FILLER_WORDS)) {
    if (first === fillers.at(-1)?.last) continue;
    const length = fillerLength(view, first, particles);
    if (length > 0) fillers.push({ first, last: first + length - 1 });
  }
  return fillers;
}

/** How many words the filler that begins here has; 0 when none does. */
function fillerLength(view: TokenView, at: number, particles: ReadonlySet<number>): number {
  switch (view.phraseAt(at, FILLER_PAIRS)?.tag) {
    case "always":
      return 2;
    case "alone":
      if (standsAlone(view, at)) return 2;
      break;
    case "at the end":
      if (view.clauseEnd(at + 1)) return 2;
      break;
    case "without meaning":
      return isMeantAsIf(view, at + 2) ? 0 : 2;
  }
  return isFillerWord(view, at) || particles.has(at) ? 1 : 0;
}

function isFillerWord(view: TokenView, at: number): boolean {
  switch (view.norm(at)) {
    case "слушай":
    case "прикинь":
      return view.clauseStart(at) && view.clauseEnd(at);
    case "короче":
      return view.clauseStart(at) && view.norm(at + 1) !== "чем";
    case "типа":
      return view.norm(at + 1) !== "данных" && !isKindOfSomething(view, at);
    case "ну":
      return view.clauseStart(at);
    default:
      return false;
  }
}

/** Two words between commas, and the sentence goes on: "и вот, это самое, он пришёл". */
function standsAlone(view: TokenView, at: number): boolean {
  const third = at + 2;
  return (
    view.clauseStart(at) &&
    view.clauseEnd(at + 1) &&
    third < view.tokens.length &&
    view.sentenceOf(third) === view.sentenceOf(at) &&
    !RELATIVE_WORDS.has(view.norm(third))
  );
}

/** "как бы не опоздать", "как бы то ни было", "как бы я хотел" */
function isMeantAsIf(view: TokenView, third: number): boolean {
  const word = view.norm(third);
  if (word === "не" || (view.adjacent(third) && PRONOUNS.has(word))) return true;
  return /^(?:то|там) н[ие] было$/.test(view.phrase({ first: third, last: third + 2 }));
}

/** "такого типа", "какого-то типа", "того же типа" */
function isKindOfSomething(view: TokenView, at: number): boolean {
  const before = view.norm(at - 1).replace(/-(?:то|либо|нибудь)$/, "");
  return view.adjacent(at) && (/[ое]го$/.test(before) || before === "же");
}

/** "Вот", "значит" and "получается" may mean something; said emptily twice, they fill pauses. */
function repeatedParticles(view: TokenView): ReadonlySet<number> {
  const conditions = new Map<number, number>();
  for (const at of view.placesOf([...CONDITION_WORDS, "раз"])) {
    const opensCondition = view.norm(at) !== "раз" || view.clauseStart(at);
    const sentence = view.sentenceOf(at);
    if (opensCondition && !conditions.has(sentence)) conditions.set(sentence, at);
  }
  // "Если…, значит, …" draws a conclusion.
  const isConclusion = (at: number) => (conditions.get(view.sentenceOf(at)) ?? at) < at;

  const found = [
    view.placesOf(["вот"]).filter((at) => view.clauseEnd(at)),
    ...["значит", "получается"].map((word) =>
      view.placesOf([word]).filter((at) => !isConclusion(at) && opensClause(view, at)),
    ),
  ];
  return new Set(found.filter((places) => places.length > 1).flat());
}

/** "Значит, пришёл", and behind a lead-in: "Ну вот значит, пришёл". */
function opensClause(view: TokenView, at: number): boolean {
  if (view.clauseStart(at)) return true;
  if (!view.clauseEnd(at)) return false;
  let before = at - 1;
  while (/^(?:и|ну|вот|да)$/.test(view.norm(before))) {
    if (view.clauseStart(before)) return true;
    before -= 1;
  }
  return false;
}
