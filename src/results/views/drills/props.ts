import type { ReactNode } from "react";
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import type { DictionRating } from "../../../api/schemas/diction";
import type { SpeechMark } from "../../../api/schemas/speech-metrics";
import type { VoiceWarmupDay } from "../../../api/schemas/voice-warmup";
import type { DictionRoundTile } from "../../DictionTileIcon";
import type { VoiceShareState } from "../../voice-warmup-words";

/* What the drills' and games' results are given. Their trainers' own records fit into these. */

/** A round of the newer cards. */
interface DictionV6Round {
  tiles: readonly DictionRoundTile[];
  /** The first hard card, or null. */
  firstHard: number | null;
  /** Cards read aloud. */
  read: number;
}

export interface DictionDoneProps {
  modeTitle: string | null;
  /** The mode's entry in the diction summary. */
  modeDigest: { fastUnlocked: boolean } | null;
  /** One for each card, null where none was given. */
  ratings?: readonly (DictionRating | null)[];
  /** The hard place. */
  hardFocus?: string | null;
  onMore?: () => void;
  moreLabel?: string;
  onRepeat: () => void;
  onRepeatHard?: (index: number) => void;
  onOtherExercise: () => void;
  accessToken?: string | null;
  v6?: DictionV6Round;
}

export interface SynonymResultProps {
  /** `missed` are the listed words that were not said. */
  score: { missed: readonly string[] };
  /** The counted words: listed, accepted by the AI, and marked by hand. */
  tally: { bank: readonly string[]; ai: readonly string[]; self: readonly string[]; count: number };
  /** Whether the AI judged the words outside the list; null when it wasn't asked. */
  aiChecked?: boolean | null;
  /** Marks a word as said, or takes the mark back. */
  onSelfReport?: (word: string) => void;
  /** Heard words that don't count: on the letter, and others. */
  named: { unlisted: readonly string[]; other: readonly string[] };
  letter: string;
  word: string;
  verdict: { title: string; note: string } | null;
  analysis: CoachAnalysis | null;
  notice: string | null;
  onAgain: () => void;
  onBack: () => void;
  accessToken?: string | null;
}

export interface StoryResultProps {
  summary: { said: number; total: number; averageSec: number | null; bestSec: number | null };
  verdict: { title: string; note: string };
  /** One for each phrase; no time where it was missed. */
  results: readonly { index: number; letter: string; fragment: string; spentSec: number | null }[];
  onAgain: () => void;
  onBack: () => void;
  accessToken?: string | null;
}

export interface RetellResultProps {
  result: {
    roundId: string;
    verdict: "excellent" | "good" | "long" | "incomplete";
    /** 0 to 3. */
    factsCount: number;
    factsConveyed: readonly boolean[];
    /** Null when the history is off. */
    transcript: string | null;
    marks: readonly SpeechMark[];
    extras: readonly string[];
    /** A model retelling. */
    sample: string;
    wordCount: number;
    durationSec: number;
    level: 1 | 2 | 3;
    excellentAtLevel: number;
    levelJustUnlocked: boolean;
    /** The vote of before. */
    helpful?: boolean | null;
    quota: { allowed: boolean };
  };
  text: { facts: readonly string[] };
  nextLevel: { available: boolean; reason: string } | null;
  onAgain: () => void;
  againLabel?: string;
  onHarder: () => void;
  accessToken?: string | null;
}

export interface SpeechDoneProps {
  selfRating: ReactNode;
  onSave: () => void;
  /** The text is in the library. */
  saved: boolean;
  saveNotice: string | null;
  /** The text itself, when the device could not keep it. */
  unsavedText?: ReactNode;
  /** What a new text may replace in a full library; null while that isn't asked. */
  replaceItems: readonly { id: string; title: string; situation: string }[] | null;
  onReplace: (id: string) => void;
  onCloseReplace?: () => void;
  onMore: () => void;
  onShare: () => void;
  shareHint: string | null;
  onDone: () => void;
  accessToken?: string | null;
  /** Time, words and pace of the reading. */
  stats?: string | null;
}

export type ShownWarmupDay = Omit<VoiceWarmupDay, "completedAt">;

export interface VoiceResultProps {
  summary: {
    today: ShownWarmupDay | null;
    yesterday: ShownWarmupDay | null;
    streakDays: number;
    history: readonly ShownWarmupDay[] | null;
    tip?: { text?: string | null } | null;
  };
  shareState: VoiceShareState;
  onShare: () => void;
  onDone: () => void;
  onRepeat?: () => void;
  onChangeMode?: () => void;
  reflection: ReactNode;
  onOpenCourses: () => void;
  accessToken?: string | null;
}
