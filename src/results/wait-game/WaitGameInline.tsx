import { useEffect, useEffectEvent, useLayoutEffect, useState } from "react";
import { motionAllowed } from "../../core/device/motion";
import { useElapsedAtLeast } from "../wait/use-wait-steps";
import { WaitGameEngine } from "./engine";
import {
  attachWaitGame,
  detachWaitGame,
  hideWaitGame,
  startWaitGame,
  useWaitGameSession,
  type WaitGameTrainer,
} from "./session";
import { WaitGameBoard } from "./WaitGameBoard";
import { WAIT_GAME_COPY } from "./wait-game-copy";
import "../../ui/kit/Card.css";
import "./WaitGameInline.css";

interface WaitGameInlineProps {
  trainer: WaitGameTrainer;
  /** When the wait began, in milliseconds; when the game appeared, if absent. */
  startedAt?: number | null;
  /** Hears when somebody begins to play, and when it is over. */
  onActiveChange?: (isPlaying: boolean) => void;
}

/** Short waits go by without a game. */
const START_DELAY_MS = 3000;

/** The game inside a wait. It begins by itself, and until then nothing is seen of it. */
export function WaitGameInline({ trainer, startedAt, onActiveChange }: WaitGameInlineProps) {
  const [start] = useState(() => startedAt ?? Date.now());
  const [isCalm] = useState(() => !motionAllowed());
  const [ownId, setOwnId] = useState<number>();
  const current = useWaitGameSession();
  const session = current?.id === ownId ? current : null;
  const tellActive = useEffectEvent((isPlaying: boolean) => onActiveChange?.(isPlaying));

  useLayoutEffect(() => {
    const attached = attachWaitGame(trainer, start);
    setOwnId(attached.id);
    return () => detachWaitGame(attached);
  }, [trainer, start]);

  const isDue = useElapsedAtLeast(start, START_DELAY_MS);
  const waiting = session?.phase === "waiting" ? session.id : null;
  useEffect(() => {
    if (isDue && waiting !== null) startWaitGame({ id: waiting }, new WaitGameEngine(isCalm));
  }, [isDue, waiting, isCalm]);

  // Before the next picture: the wait screen makes room for the game.
  const isPlaying = session?.phase === "playing";
  useLayoutEffect(() => {
    tellActive(isPlaying);
    return () => tellActive(false);
  }, [isPlaying]);

  if (!isPlaying || !session.engine) return null;
  return (
    <div className="sv-card sv-wait-game" data-wait-game="playing">
      <div className="sv-wait-game__head">
        <p aria-hidden="true">{WAIT_GAME_COPY.title}</p>
        <button type="button" className="sv-link" onClick={hideWaitGame}>
          {WAIT_GAME_COPY.hide}
        </button>
      </div>
      <div aria-hidden="true">
        <p className="sv-small sv-wait-game__rules">
          {WAIT_GAME_COPY.rules} {WAIT_GAME_COPY.cleanRule}
        </p>
        <WaitGameBoard session={session} engine={session.engine} fitted />
      </div>
    </div>
  );
}
