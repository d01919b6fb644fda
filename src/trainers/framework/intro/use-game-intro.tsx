import { type ReactNode, useCallback, useEffect, useEffectEvent, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { preloadableImport } from "../../../ui/lazy/preloadable-import";
import { useGameIntroEnabled } from "../../../ui/switches/switches";
import { GAME_INTRO_NO_START_ON_LEAVE } from "../../../ui/trainer-tables";
import type { GameIntroScene, IntroKey } from "../game-intro";
import "./GameIntroCover.css";

export const loadGameIntroFlow = preloadableImport(() => import("../GameIntroFlow"));

/** A round waits no longer than this for the code of its intro. */
const CODE_WAIT_MS = 3000;

export interface GameIntroController {
  enabled: boolean;
  /**
   * Shows the scene and then calls `start`, or `cancel` when somebody calls it off. Without an intro
   * it calls `start` at once. False: another one is still running, and neither will be called.
   */
  play(
    scene: GameIntroScene | null,
    start: () => void,
    cancel?: () => void,
    options?: {
      /** The round begins while the scene still fades out, unless a countdown follows. */
      startOnLeave?: boolean;
    },
  ): boolean;
  /** Takes the intro away and calls nothing. */
  abort(): void;
  active: boolean;
  /** Belongs somewhere in the trainer's screen. */
  node: ReactNode;
}

interface PendingIntro {
  scene: GameIntroScene;
  start: () => void;
  cancel?: () => void;
  startOnLeave: boolean;
  started: boolean;
}

export function useGameIntro(introKey: IntroKey): GameIntroController {
  const enabled = useGameIntroEnabled(introKey);
  const countdown = GAME_INTRO_NO_START_ON_LEAVE[introKey];
  // Two presses can come before the next render; the ref knows of the first one.
  const pending = useRef<PendingIntro>(null);
  const [shown, setShown] = useState<PendingIntro | null>(null);

  const show = useCallback((intro: PendingIntro | null) => {
    pending.current = intro;
    setShown(intro);
  }, []);

  useEffect(() => {
    if (enabled) void loadGameIntroFlow.preload();
  }, [enabled]);

  const play: GameIntroController["play"] = useCallback(
    (scene, start, cancel, { startOnLeave = false } = {}) => {
      if (!enabled || !scene) {
        start();
        return true;
      }
      if (pending.current) return false;
      show({
        scene,
        start,
        cancel,
        startOnLeave: startOnLeave && !countdown,
        started: false,
      });
      return true;
    },
    [enabled, countdown, show],
  );
  const abort = useCallback(() => show(null), [show]);

  function startOnce(intro: PendingIntro) {
    if (intro.started) return;
    intro.started = true;
    intro.start();
  }

  const node = shown && (
    <IntroNode
      scene={shown.scene}
      countdown={countdown}
      onStart={() => {
        abort();
        startOnce(shown);
      }}
      onCancel={() => {
        abort();
        if (!shown.started) shown.cancel?.();
      }}
      onLeave={() => {
        if (shown.startOnLeave) startOnce(shown);
      }}
    />
  );
  return { enabled, play, abort, active: shown !== null, node };
}

type FlowModule = typeof import("../GameIntroFlow");

/** The intro; a plain cover until its code is here. A round never fails for want of its intro. */
function IntroNode(props: Parameters<FlowModule["GameIntroFlow"]>[0]) {
  const [flow, setFlow] = useState(() => loadGameIntroFlow.loaded());
  const goWithout = useEffectEvent(props.onStart);

  useEffect(() => {
    if (flow) return undefined;
    let isAwaited = true;
    const giveUp = () => {
      if (isAwaited) goWithout();
      isAwaited = false;
    };
    loadGameIntroFlow().then((module) => {
      if (isAwaited) setFlow(module);
    }, giveUp);
    const timer = setTimeout(giveUp, CODE_WAIT_MS);
    return () => {
      isAwaited = false;
      clearTimeout(timer);
    };
  }, [flow]);

  return flow ? (
    <flow.GameIntroFlow {...props} />
  ) : (
    createPortal(<div className="sv-intro-cover" />, document.body)
  );
}
