/*
 * Turns a take view and a comparison into the Russian strings and small row objects that the
 * screens show. The functions are pure: they read the view or a change, choose wording by a
 * discriminating key, and return null where there is nothing to say. A pace that has risen into
 * the fast band is judged in one place, so the change row and the outcome tip agree about it.
 * Transcript text is cut by mark offsets into plain and marked pieces, which the excerpt reuses
 * after shortening the text.
 */
import { countWithPluralRu, pluralRu, wordsNoun } from "../../../../core/plural-ru";
import { inQuotes } from "../../../../core/quotes";
import type { T10Change, T10Comparison } from "./comparison";
import {
  isStrong,
  observationOf,
  T10_LONG_PAUSE_SEC,
  type T10Observation,
  type T10Pace,
  type T10TakeMark,
  type T10TakeView,
  t10CriterionLabel,
  t10MarkText,
  t10PaceOf,
} from "./take-view";

/* A take and a comparison, put into words. */

const T10_PACE_WORDS: Record<T10Pace, string> = {
  slow: "медленно",
  calm: "спокойно",
  fast: "быстро",
};

const T10_PACE_NOTES: Record<T10Pace, string> = {
  slow: "Медленный темп — можно чуть живее",
  calm: "Спокойный темп — так слушать легко",
  fast: "Быстрый темп — паузы помогут слушать",
};

export function t10ObservationRow(view: T10TakeView, observation: T10Observation) {
  const { key } = observation;
  if (key === "fillers") {
    const { count } = observation;
    const unit = pluralRu(count, "лишнее слово", "лишних слова", "лишних слов");
    const note = count === 0 ? "Без «э-э» и «ну»" : whereFillersStand(view);
    return { key, value: String(count), unit, note };
  }
  if (key === "pace") {
    const { wordsPerMinute, pace } = observation;
    const value = String(wordsPerMinute);
    return {
      key,
      value,
      unit: `${wordsNoun(wordsPerMinute)} в минуту`,
      note: T10_PACE_NOTES[pace],
    };
  }
  // With the other two keys returned above, what remains is a pause observation. The seconds are
  // rounded to a tenth and shown with a decimal comma: 2.34 becomes 23.4, then 23, then "2,3 с",
  // while a whole 3 stays "3 с".
  const { longestSec, longCount } = observation;
  const pauses = countWithPluralRu(longCount, "пауза", "паузы", "пауз");
  return {
    key,
    value: `${String(Math.round(longestSec * 10) / 10).replace(".", ",")} с`,
    unit: "самая долгая пауза",
    note:
      longCount === 0
        ? `Пауз дольше ${T10_LONG_PAUSE_SEC} секунд нет`
        : `${pauses} дольше ${T10_LONG_PAUSE_SEC} секунд`,
  };
}

const THIRDS = ["в начале", "в середине", "в конце"];

/**
 * Names at most three places. The last is popped off to be joined with "и", so three read "a, b и
 * c", two "a и b", and a single one stands alone. With no usable mark the result is null, even
 * though the count shown beside it, which is worked out separately, may be above zero.
 */
function whereFillersStand({ transcript, marks }: T10TakeView): string | null {
  if (!transcript) return null;
  const places = marks
    .filter((mark) => !isStrong(mark) && t10MarkText(transcript, mark))
    .slice(0, 3)
    .map((mark) => {
      // In a transcript of 90 characters, a mark at 29 gives 0, at 30 gives 1 and at 60 gives 2.
      // The filter above leaves marks with some text, so the start is below the length and the
      // index stays within THIRDS.
      const third = THIRDS[Math.floor((3 * mark.start) / transcript.length)];
      return `${inQuotes(t10MarkText(transcript, mark))} ${third}`;
    });
  const last = places.pop() ?? null;
  return places.length > 0 ? `${places.join(", ")} и ${last}` : last;
}

/**
 * Either half may be missing: the title is null without a strength, and the words are null without
 * phrases. The whole result is null when both are absent.
 */
export function t10PraiseView({ praise: { strength, strongPhrases } }: T10TakeView) {
  const quoted = strongPhrases.map(inQuotes).join(", ");
  if (!strength && !quoted) return null;
  return { title: strength, words: quoted ? `Сильные слова: ${quoted}` : null };
}

/**
 * Both conditions count: 150 → 175 is rushed, but 180 → 175 is a slowdown and 100 → 160 stays
 * within the calm band.
 */
const isRushed = ({ key, before, after }: T10Change) =>
  key === "pace" && after > before && t10PaceOf(after) === "fast";

interface T10ChangeRow {
  key: T10Change["key"];
  label: string;
  value: string;
  /** "up" is for the better. */
  tone: "up" | "down" | null;
}

export function t10ChangeRow(change: T10Change): T10ChangeRow {
  const { key, before, after } = change;
  const value = `${before} → ${after}`;
  if (key === "pace") {
    const paced = `${value} · ${T10_PACE_WORDS[t10PaceOf(after)]}`;
    const tone = isRushed(change) ? "down" : null;
    return { key, label: "Темп, слов в минуту", value: paced, tone };
  }
  if (key === "fillers") {
    // Fewer fillers is the improvement, so the comparison runs opposite to the one for criteria
    // scores. An equal count gets no tone.
    const tone = after < before ? "up" : "down";
    return { key, label: "«э-э» и «ну»", value, tone: after === before ? null : tone };
  }
  return { key, label: t10CriterionLabel(key), value, tone: after > before ? "up" : "down" };
}

/**
 * The growth text is the default, and the two cases below replace it with more specific advice. A
 * filler count of 0 is falsy and so keeps the default. Without any text there is no tip.
 */
export function t10OutcomeTip({ outcome, after, changes }: T10Comparison) {
  if (outcome === "better") return null;
  let text = after.growth?.text;
  if (outcome === "same" && observationOf(after, "fillers")?.count) {
    text = "Сделайте паузу вместо «ну» — это и есть сила.";
  }
  if (outcome === "worse" && changes.some(isRushed)) {
    text = "Тот же вариант, но медленнее — с паузой после имени.";
  }
  return text ? { label: outcome === "same" ? "Совет" : "Ещё раз", text } : null;
}

export interface T10MarkSegment {
  text: string;
  /** Null for plain text. */
  kind: T10TakeMark["kind"] | null;
}

/**
 * Expects marks in ascending order. One that starts inside an already emitted mark or ends past
 * the text is skipped, and its letters stay in the plain text, so the pieces joined together give
 * the whole text back. For "ну привет" with a mark at 0–2, the empty piece before it is dropped,
 * leaving "ну" and " привет".
 */
export function t10MarkSegments(text: string, marks: readonly T10TakeMark[]): T10MarkSegment[] {
  const segments: T10MarkSegment[] = [];
  let position = 0;
  for (const { start, end, kind } of marks) {
    if (start < position || end > text.length) continue;
    segments.push({ text: text.slice(position, start), kind: null });
    segments.push({ text: text.slice(start, end), kind });
    position = end;
  }
  segments.push({ text: text.slice(position), kind: null });
  return segments.filter((segment) => segment.text !== "");
}

/** The take's first words with their marks. */
export function t10TranscriptExcerpt(view: T10TakeView, maxWords = 14): T10MarkSegment[] | null {
  if (!view.transcript) return null;
  const text = view.transcript.trim();
  // Marks count from the untrimmed transcript. With two leading spaces, a mark at 2–4 has to
  // become 0–2.
  const shift = view.transcript.length - view.transcript.trimStart().length;
  // Index maxWords is the first word beyond the limit, and is undefined when the text is short
  // enough to be shown whole, without an ellipsis.
  const firstLeftOut = [...text.matchAll(/\S+/g)][maxWords];
  const cut = firstLeftOut ? text.slice(0, firstLeftOut.index).replace(/[\s.,;:!?—-]+$/, "") : text;

  // Marks beyond the cut are dropped, and one that straddles it is shortened. Without the
  // shortening, t10MarkSegments would skip it for ending past the text.
  const marks = view.marks
    .map((mark) => ({ ...mark, start: mark.start - shift, end: mark.end - shift }))
    .filter(({ start }) => start < cut.length)
    .map((mark) => ({ ...mark, end: Math.min(mark.end, cut.length) }));
  const segments = t10MarkSegments(cut, marks);
  return firstLeftOut ? [...segments, { text: "…", kind: null }] : segments;
}
