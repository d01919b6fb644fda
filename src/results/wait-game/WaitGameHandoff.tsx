/*
 * Claims a running game once the result is ready and shows it in a dialog over the page, until the
 * result is opened or the session ends. The shared session decides what is seen: its host names
 * the one hand-off that may draw the dialog, and its phase changes the button's text when play is
 * paused.
 */
import { useEffect, useId, useLayoutEffect, useRef } from "react";
import { createPortal } from "react-dom";
import { useBackButtonHandler } from "../../core/bridge/back-handlers";
import { hapticNotify } from "../../core/bridge/haptics";
import { resolveArtFallback } from "../../ui/art-fallback";
import { Button } from "../../ui/kit/Button";
import { enterModal, focusModalStart } from "../../ui/sheet/modal-focus";
import { lockBodyScroll, unlockBodyScroll } from "../../ui/sheet/scroll-lock";
import { ANALYSIS_WAIT_COPY, analysisWaitStyleKey } from "../../voice/poll/wait-model";
import type { WaitGameEngine } from "./engine";
import {
  claimWaitGameHandoff,
  openWaitGameResult,
  releaseWaitGameHandoff,
  useWaitGameSession,
  type WaitGameSession,
  type WaitGameTrainer,
} from "./session";
import { WaitGameBoard } from "./WaitGameBoard";
import { WAIT_GAME_COPY } from "./wait-game-copy";
import "./WaitGameHandoff.css";

interface WaitGameHandoffProps {
  /** The result is here. */
  ready?: boolean;
  /** Whose games it takes over. */
  trainers: readonly WaitGameTrainer[];
}

/** Lets somebody who plays while waiting finish, above the result. */
export function WaitGameHandoff({ ready = true, trainers }: WaitGameHandoffProps) {
  const host = useId();
  const session = useWaitGameSession();

  // The wait screen goes in the same moment, and is gone by now.
  useLayoutEffect(() => {
    // Claiming succeeds only for a game that was touched and whose wait screen has just gone. A
    // new trainers array releases and claims again, with another haptic, so callers should keep
    // the same one.
    if (!ready) return undefined;
    if (claimWaitGameHandoff(host, trainers)) hapticNotify("success");
    return () => releaseWaitGameHandoff(host);
  }, [ready, trainers, host]);

  // With several hand-offs mounted, only the one whose id was stored draws the dialog.
  if (!ready || session?.host !== host || !session.engine) return null;
  return createPortal(<ReadyDialog session={session} engine={session.engine} />, document.body);
}

function ReadyDialog({ session, engine }: { session: WaitGameSession; engine: WaitGameEngine }) {
  const dialog = useRef<HTMLDivElement>(null);
  const { id, trainer } = session;
  const isPaused = session.phase === "paused";
  const openResult = () => openWaitGameResult(session);
  // Going back opens the result, just as the button does.
  useBackButtonHandler(true, openResult);

  useEffect(() => {
    const panel = dialog.current;
    if (!panel) return undefined;
    lockBodyScroll();
    // Only the id is passed on. The session object is replaced with each change of state, and
    // depending on it would lock the scroll and move the focus again in the middle of play.
    const leaveModal = enterModal(panel, () => openWaitGameResult({ id }));
    focusModalStart(panel);
    return () => {
      leaveModal();
      unlockBodyScroll();
    };
  }, [id]);

  return (
    <div
      ref={dialog}
      className="sv-wait-ready"
      role="dialog"
      aria-modal="true"
      aria-label={WAIT_GAME_COPY.ready}
      data-wait-game="ready"
      data-hue={trainer === "first_phrase" ? undefined : analysisWaitStyleKey(trainer)}
    >
      <div className="sv-card sv-card-main sv-wait-ready__plaque" role="status">
        <b>{WAIT_GAME_COPY.ready}</b>
        <Button onClick={openResult}>
          {isPaused ? WAIT_GAME_COPY.openPaused : WAIT_GAME_COPY.open}
        </Button>
      </div>
      <img src={resolveArtFallback(ANALYSIS_WAIT_COPY.art)} alt="" width={96} height={96} />
      <div className="sv-wait-game" aria-hidden="true">
        <p className="sv-heading">{WAIT_GAME_COPY.title}</p>
        <WaitGameBoard session={session} engine={engine} />
      </div>
    </div>
  );
}
