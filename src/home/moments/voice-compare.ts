/*
 * Fetches the first and the latest voice snapshot, turns them into lines to show side by side, and
 * remembers per account that the comparison has been seen. The server's answer passes through a
 * schema first, so the line builders get numbers within known bounds, or null where a value is
 * unknown. The seen mark is kept both in storage and in a map in memory, and reading it falls back
 * from the first to the second.
 */
import * as v from "valibot";
import { ask } from "../../api/endpoint";
import { asRecord } from "../../api/readers";
import { whole } from "../../api/schemas/atoms";
import { pluralRu } from "../../core/plural-ru";
import { accountScopedKey } from "../../core/session/scope";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { formatDuration } from "../../voice/mic/audio";

/* On the seventh day of practice, the first minute and the latest one stand side by side. */

export const VOICE_COMPARE_COPY = {
  title: "Ваш голос тогда и сейчас",
  sub: "Неделя позади. Вот что изменилось.",
  firstLabel: "Первая минута",
  lastLabel: "Последняя минута",
  trainer: "Экспромт",
  next: "Дальше",
  rowTitle: "Ваш голос тогда и сейчас",
  rowSub: "Первая и последняя минута Экспромта",
  rowCta: "Сравнить",
  needTitle: "Минута на тему — сравнить с первой",
  needSub: "Экспромт · 1 минута",
  needCta: "Записать",
  done: "сравнили с первой минутой ✓",
} as const;

/** What the first week says of it. */
export type VoiceCompareHome =
  | { kind: "done" }
  | { kind: "ready"; open: () => void }
  | { kind: "need_second"; record: () => void };

/**
 * Null means unknown and is not the same as 0, which is a real rate: the lines below leave out the
 * one and show the other.
 */
const rate = v.nullable(v.pipe(v.number(), v.finite(), v.minValue(0)));
const voiceSnapshot = v.object({
  at: v.string(),
  score: whole(0, 100),
  fillersPerMinute: rate,
  wordsPerMinute: rate,
  durationSec: v.nullable(v.pipe(v.number(), v.finite(), v.gtValue(0))),
  quote: v.nullable(v.pipe(v.string(), v.maxLength(61))),
});
export type VoiceSnapshot = v.InferOutput<typeof voiceSnapshot>;

/**
 * The schema doesn't tie the status to the snapshots: "ready" can still come with a null first or
 * last, so whoever shows them has to check both.
 */
const voiceCompareAnswer = v.object({
  status: v.picklist(["ready", "need_second", "none"]),
  first: v.nullable(voiceSnapshot),
  last: v.nullable(voiceSnapshot),
});
export type VoiceCompareAnswer = v.InferOutput<typeof voiceCompareAnswer>;

const NOTHING: VoiceCompareAnswer = { status: "none", first: null, last: null };

/** Whatever goes wrong, there is just nothing to compare. */
export async function getVoiceCompare(token: string): Promise<VoiceCompareAnswer> {
  try {
    const answer = await ask(token, "GET /v1/me/moments/voice-compare", undefined, {
      silent: true,
    });
    // One bad field rejects the whole answer, so half a comparison is never passed on.
    const parsed = v.safeParse(voiceCompareAnswer, answer);
    return parsed.success ? parsed.output : NOTHING;
  } catch {
    return NOTHING;
  }
}

const KEY = "sanvel.moment.voiceCompare";

/** For phones that keep nothing: it holds as long as the page does. */
const doneHere = new Map<string, boolean>();

export function isVoiceCompareDone(): boolean {
  const key = accountScopedKey(KEY);
  // Null stands for nothing stored and lets the map decide. Anything else that was stored gives
  // true or false, and then the map isn't asked.
  const read = (stored: unknown) => (stored === null ? null : asRecord(stored).done === true);
  return readStoredJson(key, read) ?? doneHere.get(key) === true;
}

export function markVoiceCompareDone(): void {
  const key = accountScopedKey(KEY);
  // Kept in memory as well as written, so the mark holds for this page even if storage doesn't
  // take it.
  doneHere.set(key, true);
  writeStoredJson(key, { done: true });
}

/** A number then and now. */
export interface VoiceCompareLine {
  key: "score" | "fillers" | "pace";
  label: string;
  from: number;
  to: number;
  /** What is better; null when nothing is. */
  chip: string | null;
}

export function compareLines(first: VoiceSnapshot, last: VoiceSnapshot): VoiceCompareLine[] {
  const gain = last.score - first.score;
  const lines: VoiceCompareLine[] = [
    {
      key: "score",
      label: "Балл",
      from: first.score,
      to: last.score,
      chip: gain > 0 ? `+${gain}` : null,
    },
  ];
  // Both rates have to be known; with one missing there is no line, rather than a made-up zero.
  if (first.fillersPerMinute !== null && last.fillersPerMinute !== null) {
    lines.push({
      key: "fillers",
      label: "«Э-э» в минуту",
      from: Math.round(first.fillersPerMinute),
      to: Math.round(last.fillersPerMinute),
      chip: fewerFillers(first.fillersPerMinute, last.fillersPerMinute),
    });
  }
  // The chip needs a gain of at least 5 words a minute: 118 to 126 earns it, 118 to 122 doesn't.
  if (first.wordsPerMinute !== null && last.wordsPerMinute !== null) {
    lines.push({
      key: "pace",
      label: "Слов в минуту",
      from: first.wordsPerMinute,
      to: last.wordsPerMinute,
      chip: last.wordsPerMinute - first.wordsPerMinute >= 5 ? "живее" : null,
    });
  }
  return lines;
}

function fewerFillers(before: number, after: number): string | null {
  // Compares the rounded numbers because those are the ones on show: 2.4 and 1.6 both read as 2,
  // and a chip beside them would look wrong.
  if (Math.round(after) >= Math.round(before)) return null;
  // Has to come before the division, where an after of 0 would give Infinity times.
  if (Math.round(after) === 0) return "ни одного";
  // Divides the raw rates and rounds down, so the gain isn't overstated: 4.6 / 1.2 is 3.83 and
  // becomes 3, though 5 and 1 are shown.
  const times = Math.floor(before / after);
  return times >= 2 ? `в ${times} ${pluralRu(times, "раз", "раза", "раз")} реже` : "реже";
}

/** "Экспромт · 1:00" */
export function voiceSnapshotLabel({ durationSec }: VoiceSnapshot): string {
  if (durationSec === null) return VOICE_COMPARE_COPY.trainer;
  // Rounded to whole seconds first: 59.6 becomes 60 and reads as 1:00.
  return `${VOICE_COMPARE_COPY.trainer} · ${formatDuration(Math.round(durationSec))}`;
}
