export interface MentorMessage {
  id: string;
  role: "user" | "assistant";
  text: string;
  /** The mentor said it in writing, without sound. */
  textOnly: boolean;
}

const MENTOR_FILLERS = [
  "как бы",
  "в принципе",
  "на самом деле",
  "мне кажется",
  "наверное",
  "просто",
  "короче",
  "типа",
  "э-э",
  "м-м",
  "ну",
] as const;

/** A piece of a line. */
export interface FillerSegment {
  text: string;
  filler: boolean;
}

const wordsIn = (text: string) =>
  Array.from(text.matchAll(/[\p{L}\p{N}]+(?:[-‐][\p{L}\p{N}]+)*/gu), ({ 0: word, index }) => ({
    word: word.toLocaleLowerCase("ru"),
    start: index,
    end: index + word.length,
  }));

/** The line in pieces, with its filler words apart. Of two that begin together, the longer counts. */
export function markFillers(
  text: string,
  fillers: readonly string[] = MENTOR_FILLERS,
): FillerSegment[] {
  const phrases = fillers
    .map((filler) => wordsIn(filler).map(({ word }) => word))
    .filter((phrase) => phrase.length > 0)
    .sort((a, b) => b.length - a.length);
  const words = wordsIn(text);
  const isSpace = (from = 0, to = 0) => text.slice(from, to).trim() === "";
  const startsAt = (index: number, phrase: string[]) =>
    phrase.every((wanted, offset) => {
      const found = words[index + offset];
      const isNext = offset === 0 || isSpace(words[index + offset - 1]?.end, found?.start);
      return found?.word === wanted && isNext;
    });

  const segments: FillerSegment[] = [];
  let shownTo = 0;
  function add(to: number, filler: boolean) {
    if (to > shownTo) segments.push({ text: text.slice(shownTo, to), filler });
    shownTo = to;
  }
  for (let index = 0; index < words.length; index += 1) {
    const phrase = phrases.find((one) => startsAt(index, one));
    if (!phrase) continue;
    add(words[index]?.start ?? 0, false);
    index += phrase.length - 1;
    add(words[index]?.end ?? 0, true);
  }
  add(text.length, false);
  return segments;
}

/** The mentor's last line and what it answers; before there is one, whatever was said last. */
export function lastExchange(messages: readonly MentorMessage[]): {
  user?: MentorMessage;
  coach?: MentorMessage;
} {
  const index = messages.map(({ role }) => role).lastIndexOf("assistant");
  if (index < 0) return { user: messages.at(-1) };
  const before = messages[index - 1];
  return { user: before?.role === "user" ? before : undefined, coach: messages[index] };
}
