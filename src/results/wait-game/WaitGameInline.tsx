import type { WaitTrainer } from "../../voice/wait-model";

interface WaitGameInlineProps {
  trainer: WaitTrainer | "first_phrase";
  /** In milliseconds; when the game appeared, if absent. */
  startedAt?: number | null;
  /** Hears when somebody begins to play, and when it is over. */
  onActiveChange: (isPlaying: boolean) => void;
}

/** The game inside a wait. */
export const WaitGameInline = (_props: WaitGameInlineProps) => null;
