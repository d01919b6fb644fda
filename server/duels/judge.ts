import type {
  BotLevel,
  DuelAttemptScore,
  DuelRound,
  DuelRoundOf,
} from "../../src/api/schemas/duels";
import { normalizeRu, stemRu } from "../../src/core/stem-ru";
import { chance } from "../league/chance";

/*
 * What an attempt is worth. Nobody here understands speech: a recording is judged by the time that it
 * took, and stands for what somebody might have said, unless a test says what it was.
 */

/** What came in: for each turn whether something was recorded, or the answers by their keys. */
export interface Attempt {
  recorded?: boolean[];
  answers?: Map<number, string>;
  /** What was said, if that is known. */
  transcript?: string;
  tookMs: number;
  /** Names the attempt, so that it is always judged the same. */
  seed: string;
}

/** Nobody speaks faster and can be understood. */
const MOST_WORDS_A_SECOND = 7;
const LEAST_SHARE_OF_WORDS = 0.8;

const counted = (
  score: number,
  detail: DuelAttemptScore["detail"],
  tiebreak: number | null = null,
): DuelAttemptScore => ({ counted: true, score, tiebreak, reason: null, detail });

export const uncounted = (
  reason: NonNullable<DuelAttemptScore["reason"]>,
  detail: DuelAttemptScore["detail"] = {},
): DuelAttemptScore => ({ counted: false, score: 0, tiebreak: null, reason, detail });

export function judge(round: DuelRound, attempt: Attempt): DuelAttemptScore {
  if (round.game === "device") return judgeDevice(round, attempt);
  if (!attempt.recorded?.some(Boolean)) return uncounted("length");
  if (round.game === "story") return judgeStory(round, attempt);
  return round.game === "synonyms" ? judgeSynonyms(round, attempt) : judgeTongue(round, attempt);
}

/** With as many right answers, the quicker one wins. */
function judgeDevice({ items }: DuelRoundOf<"device">, { answers, tookMs }: Attempt) {
  const right = items.map(({ key, answer }) => answers?.get(key) === answer);
  return counted(right.filter(Boolean).length, { answers: right }, Math.round(tookMs));
}

function judgeStory({ turns }: DuelRoundOf<"story">, { recorded = [], transcript }: Attempt) {
  const said = transcript === undefined ? null : ` ${plainWords(transcript).join(" ")} `;
  const credited = turns.map(({ fragment }, index) => {
    const isSaid = said === null || said.includes(` ${plainWords(fragment).join(" ")} `);
    return recorded[index] === true && isSaid;
  });
  return counted(credited.filter(Boolean).length, { turns: credited });
}

function judgeSynonyms(round: DuelRoundOf<"synonyms">, { transcript, seed, tookMs }: Attempt) {
  const { synonyms = [] } = round;
  if (transcript === undefined) {
    // Whoever speaks longer thinks of more.
    const share = Math.min(1, tookMs / 60_000) * (0.5 + chance(seed) / 2);
    const matched = synonyms.slice(0, Math.max(1, Math.round(synonyms.length * share)));
    return counted(matched.length, { matched });
  }
  const said = new Set(plainWords(transcript).map(stemRu));
  const matched = synonyms.filter((word) => said.has(stemRu(word)));
  return counted(matched.length, { matched });
}

function judgeTongue(round: DuelRoundOf<"tongue">, { transcript, seed, tookMs }: Attempt) {
  const words = plainWords(round.text);
  const expected = words.length * round.repetitions;
  const heard = transcript === undefined ? null : plainWords(transcript);
  const matched = heard
    ? Math.min(expected, heard.filter((word) => words.includes(word)).length)
    : Math.ceil(expected * (0.85 + chance(seed) * 0.15));
  const rate = matched / Math.max(1, tookMs / 1000);
  if (matched < expected * LEAST_SHARE_OF_WORDS) {
    return uncounted("inaccurate", { matched, expected });
  }
  if (rate > MOST_WORDS_A_SECOND) return uncounted("implausible", { matched, expected });
  return counted(Math.round(rate * 100), { matched, expected });
}

const plainWords = (text: string) =>
  text
    .split(/[^\p{L}-]+/u)
    .map(normalizeRu)
    .filter(Boolean);

const BOT_SHARE: Record<BotLevel, number> = { easy: 0.35, medium: 0.55, hard: 0.75, extreme: 0.95 };

/** A bot knows the answers, and uses as many of them as its level allows, give or take one. */
export function playAsBot(round: DuelRound, level: BotLevel, seed: string): DuelAttemptScore {
  const share = BOT_SHARE[level];
  const some = (count: number) =>
    Math.max(0, Math.min(count, Math.round(count * share + chance(seed) * 1.4 - 0.7)));
  const first = (count: number) => Array.from({ length: count }, (_, i) => i < some(count));
  switch (round.game) {
    case "device": {
      const answers = first(round.items.length);
      const seconds = 75 - 50 * share;
      return counted(some(answers.length), { answers }, Math.round(seconds * 1000));
    }
    case "story": {
      const turns = first(round.turns.length);
      return counted(some(turns.length), { turns });
    }
    case "synonyms": {
      const matched = (round.synonyms ?? []).slice(0, some(round.synonyms?.length ?? 0));
      return counted(matched.length, { matched });
    }
    case "tongue": {
      const expected = plainWords(round.text).length * round.repetitions;
      return counted(Math.round(120 + 180 * share + chance(seed) * 30), {
        matched: expected,
        expected,
      });
    }
  }
}

/** Positive when the first one wins. An attempt that counts beats one that doesn't. */
export function compareScores(one: DuelAttemptScore, other: DuelAttemptScore): number {
  const byCount = Number(one.counted) - Number(other.counted);
  // The tie-break is a time: less is better.
  return byCount || one.score - other.score || (other.tiebreak ?? 0) - (one.tiebreak ?? 0);
}
