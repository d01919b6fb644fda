import type { ReactNode } from "react";
import { StateArt } from "../../../ui/brand/StateArt";
import { WaitFrame } from "../../../ui/frames/WaitFrame";

const ART = "analysis-lost";
export const TROUBLE_ART = `/states/${ART}.webp`;

interface GameTroubleProps {
  message: string;
  /** Nothing has failed here: only the result is missing. */
  soft?: boolean;
  /** Buttons. */
  children: ReactNode;
}

/** Why a game has no result, and what can be done about it. */
export function GameTrouble({ message, soft = false, children }: GameTroubleProps) {
  // The first sentence says what happened, the rest what to do.
  const [title = message] = message.match(/^.*?[.:] /) ?? [];
  return (
    <WaitFrame
      failed={!soft}
      role={soft ? "status" : undefined}
      art={soft ? null : <StateArt name={ART} />}
      title={title.trim()}
      text={message.slice(title.length)}
      action={children}
    />
  );
}
