import type { WaitTrainer } from "../../voice/wait-model";

interface WaitGameHandoffProps {
  /** The result is here. */
  ready?: boolean;
  /** Whose games it takes over. */
  trainers: readonly WaitTrainer[];
}

/** Lets somebody who plays while waiting finish, above the result. */
export const WaitGameHandoff = (_props: WaitGameHandoffProps) => null;
