import type { AudioFormat } from "../../core/audio-format";
import type { QuotaLine } from "../framework/head/TrainerMiniShell";
import type { StoryTask } from "./story-check";

/*
 * What the two games are given. In a duel they only run the round, and the duel has it judged:
 *
 *     <EruditionSynonymsGame initialDraw={{ letter, word }} autoStart duel={{ onTake }} … />
 *     <EruditionStoryGame autoStart duel={{ turns, onTurnStart, onTurnEnd, onDone }} … />
 */

export interface GameProps {
  accessToken: string;
  soundEnabled: boolean;
  /** Leaves the game. */
  onBack: () => void;
  /** A take that isn't sent yet, and that the device has no room for, would be lost with the game. */
  onHeld?: (isHeld: boolean) => void;
  /** Begins at once. */
  autoStart?: boolean;
  /** The newer look of a round. */
  v11?: boolean;
}

export interface SynonymDraw {
  letter: string;
  word: string;
}

export interface EruditionSynonymsGameProps extends GameProps {
  /** Left out, or unknown to the word bank: the reels draw. */
  initialDraw?: SynonymDraw;
  /** Asks the coach about words that the list lacks. */
  aiCheck?: boolean;
  duel?: SynonymsDuelHook;
  /** The id of the next round that is reported; those after it get ids of their own. */
  roundId?: string;
  onRoundReported?: (clientRoundId: string) => void;
  onQuotaLine?: (line: QuotaLine) => void;
}

interface SynonymsDuelHook {
  onTake: (take: RecordedTake) => void;
}

export interface RecordedTake {
  blob: Blob;
  format: AudioFormat;
  /** Whole seconds. */
  seconds: number;
}

export interface EruditionStoryGameProps extends GameProps {
  duel?: StoryDuelHook;
}

/** The duel records the whole round itself. */
interface StoryDuelHook {
  turns: readonly StoryTask[];
  onTurnStart: (index: number) => void;
  onTurnEnd: (index: number, spentSec: number | null) => void;
  onDone: (turns: readonly StoryTurn[]) => void;
}

/** A prompt that was played. */
export interface StoryTurn extends StoryTask {
  index: number;
  /** From the prompt's start to the press; null for a missed one. */
  spentSec: number | null;
}
