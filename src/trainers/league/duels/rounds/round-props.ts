import type { ReactNode } from "react";

/** What every round of a duel is given. */
export interface RoundProps {
  bar: ReactNode;
  /** Who plays on the other side, where that is a bot. */
  head?: ReactNode;
  soundEnabled: boolean;
}
