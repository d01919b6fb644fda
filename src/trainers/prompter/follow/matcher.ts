import { stemRu } from "../../../core/stem-ru";
import { ROLE_READING_WPM } from "../texts/reading-text";

/* Keeps what was heard and the text together. It only ever moves forwards. */

export interface FollowState {
  /** The paragraph that is being read. */
  index: number;
  /** The place in its words after the last one that was heard. */
  matched: number;
  /** How many heard words belong to earlier paragraphs. */
  consumed: number;
  /** Words of the paragraph that were said before this transcript began. */
  saidBefore?: number;
  since?: number;
}

export interface FollowStep extends FollowState {
  finished: boolean;
  stalled: boolean;
}

export const FOLLOW_START: FollowState = { index: 0, matched: 0, consumed: 0 };

const LOOK_AHEAD = 8;
const SHORT_LOOK_AHEAD = 2;
const RESYNC_MISSES = 2;
const RESYNC_WINDOW = 12;
/** A transcript that shrinks by more is a new one. */
const REWIND_WORDS = 6;
const STALL_MS_PER_WORD = (1.6 * 60_000) / ROLE_READING_WPM;

/** The same words come again with every poll. */
const knownStems = new Map<string, string>();
const KNOWN_STEMS_MAX = 8000;

/** Empty for what doesn't count as a word: single letters, figures, Latin. */
export function countedStem(piece: string): string {
  let stem = knownStems.get(piece);
  if (stem === undefined) {
    if (knownStems.size >= KNOWN_STEMS_MAX) knownStems.clear();
    stem = stemRu(piece);
    knownStems.set(piece, stem);
  }
  return stem.length > 1 ? stem : "";
}

/** Words and what stands between them, in turn. */
export const wordPieces = (text: string) => text.split(/([^\p{L}\p{N}-]+)/u);

export const stemWords = (text: string) =>
  (text.match(/[\p{L}\p{N}-]+/gu) ?? []).map(countedStem).filter(Boolean);

/** The recogniser seldom revises more of a transcript than so many last characters. */
const UNSETTLED_CHARS = 120;
let settled = { text: "", stems: [] as string[] };

/** Each poll brings the whole transcript. Only its end is cut anew, so a long one costs no more. */
function stemTranscript(text: string): string[] {
  if (text.slice(0, settled.text.length) !== settled.text) settled = { text: "", stems: [] };
  const cut = text.lastIndexOf(" ", text.length - UNSETTLED_CHARS) + 1;
  if (cut > settled.text.length) {
    settled.stems.push(...stemWords(text.slice(settled.text.length, cut)));
    settled.text = text.slice(0, cut);
  }
  return settled.stems.concat(stemWords(text.slice(settled.text.length)));
}

const isLongStem = (stem = "") => stem.length >= 4;

function findHit(words: string[], expected: number, stem: string, nextStem: string | undefined) {
  const reach = isLongStem(stem) ? LOOK_AHEAD : SHORT_LOOK_AHEAD;
  const near = words.slice(expected, expected + reach).indexOf(stem);
  if (near >= 0) return expected + near;
  if (nextStem === undefined || !(isLongStem(stem) || isLongStem(nextStem))) return null;
  for (let at = expected; at < Math.min(words.length - 1, expected + RESYNC_WINDOW); at += 1) {
    if (words[at] === stem && words[at + 1] === nextStem) return at;
  }
  return null;
}

/** `cursor` is the place in the heard words after the last hit. */
function matchHeardWords(words: string[], heard: string[], limit = Number.POSITIVE_INFINITY) {
  const hits: number[] = [];
  let matched = 0;
  let cursor = 0;
  for (const [at, stem] of heard.entries()) {
    // Once lost, two words in a row may find the place further ahead.
    const isLost = at - cursor >= RESYNC_MISSES;
    const hit = findHit(words, matched, stem, isLost ? heard[at + 1] : undefined);
    if (hit === null) continue;
    hits.push(hit);
    matched = hit + 1;
    cursor = at + 1;
    if (hits.length >= limit) break;
  }
  return { matched, count: hits.length, cursor, hits };
}

function isSubsequence(few: string[], words: string[]): boolean {
  let found = 0;
  for (const word of words) if (word === few[found]) found += 1;
  return found === few.length;
}

/** Whether the next paragraph has been begun, by words that can't belong to the unread ones. */
function probeNext(next: string, heard: string[], unread: string[]) {
  const opening = stemWords(next).slice(0, 6);
  const { count, hits } = matchHeardWords(opening, heard, 2);
  const [first = opening.length + 3] = hits;
  const isCertain = count >= Math.min(2, opening.length);
  const said = opening.filter((_, at) => hits.includes(at));
  const started =
    first < 3 && (isCertain || isLongStem(opening[first])) && !isSubsequence(said, unread);
  return { started, isCertain };
}

export function advanceFollow(
  state: FollowState,
  paragraphs: string[],
  heardText: string,
  now: number,
): FollowStep {
  const { index, since, saidBefore = 0 } = state;
  const paragraph = paragraphs[index];
  if (paragraph === undefined) return { ...state, finished: true, stalled: false };

  const heard = stemTranscript(heardText);
  const isNewTranscript = state.consumed - heard.length > REWIND_WORDS;
  const consumed = isNewTranscript ? 0 : Math.min(state.consumed, heard.length);
  const words = stemWords(paragraph);
  const size = Math.max(1, words.length);
  const recentFrom = Math.max(consumed, heard.length - Math.max(160, words.length + 40));
  const recent = heard.slice(recentFrom);
  const match = matchHeardWords(words.slice(saidBefore), recent);
  const matched = Math.max(saidBefore + match.matched, state.matched);
  const hasRead = (share: number) => matched >= Math.ceil(share * size);
  const stay = { index, matched, consumed, saidBefore, since: since ?? now };

  const next = paragraphs[index + 1];
  if (next === undefined) return { ...stay, finished: hasRead(0.8), stalled: false };

  const rest = recent.slice(match.cursor);
  const probe = probeNext(next, rest, words.slice(matched));
  const hasGoneOn = hasRead(1) || (probe.started && hasRead(probe.isCertain ? 0.3 : 0.8));
  if (hasGoneOn || (hasRead(0.9) && rest.length >= 3)) {
    const used = hasGoneOn ? recentFrom + match.cursor : heard.length;
    return {
      index: index + 1,
      matched: 0,
      consumed: used,
      since: now,
      finished: false,
      stalled: false,
    };
  }
  return { ...stay, finished: false, stalled: now - stay.since > size * STALL_MS_PER_WORD };
}

export const skipToNextParagraph = (
  state: FollowState,
  heardText: string,
  now: number,
): FollowState => ({
  index: state.index + 1,
  matched: 0,
  consumed: stemWords(heardText).length,
  since: now,
});

export const heardTail = (text: string) => text.trim().split(/\s+/).slice(-7).join(" ");
