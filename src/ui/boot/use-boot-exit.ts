import { type RefObject, useEffect, useRef, useState } from "react";
import { timeLimit, waitUntil } from "../../core/api/wall-clock";
import { motionReduced } from "../../core/device/motion";
import { createStore } from "../../core/store";
import {
  BOOT_MARK_FLYING_EVENT,
  BOOT_MARK_LANDED_EVENT,
  BOOT_MARK_TARGET,
  type MarkFlight,
  markFlight,
  raiseWindowEvent,
} from "./mark-flight";

/** The stage is gone at the latest this long after loading ended, whatever happens to its motion. */
const BOOT_EXIT_SAFETY_MS = 1600;
const BOOT_MARK_FLIGHT_MS = 440;
/** The first screen may still be arriving. */
const TARGET_SEARCH_MS = 300;
const CLOCK_PERIOD_MS = 250;

/** The page has to draw that motion, so whatever can wait does. */
export const isStageLeaving = createStore(false);

interface ExitListeners {
  onFading?: () => void;
  onExited?: () => void;
}

/**
 * How the stage leaves once loading has ended: the mark flies to its place on the first screen if there
 * is one, else the stage fades away. `onExited` is called once.
 */
export function useBootExit(
  isLeaving: boolean,
  stage: RefObject<HTMLElement | null>,
  listeners: ExitListeners,
) {
  const [flight, setFlight] = useState<MarkFlight | null>(null);
  const latest = useRef(listeners);
  latest.current = listeners;
  const hasEnded = useRef(false);

  const [exit] = useState(() => ({
    fade: () => latest.current.onFading?.(),
    finish() {
      if (hasEnded.current) return;
      hasEnded.current = true;
      isStageLeaving.set(false);
      raiseWindowEvent(BOOT_MARK_LANDED_EVENT);
      latest.current.onExited?.();
    },
  }));

  useEffect(() => {
    if (!isLeaving) return;
    hasEnded.current = false;
    isStageLeaving.set(true);
    const leaving = new AbortController();
    const { signal } = leaving;
    waitUntil(Date.now() + BOOT_EXIT_SAFETY_MS, CLOCK_PERIOD_MS, signal).then(
      exit.finish,
      () => {},
    );

    const isSearchOver = timeLimit(TARGET_SEARCH_MS);
    let frame = requestAnimationFrame(function look() {
      // On a busy phone the stage can have faded away before its first frame comes.
      if (hasEnded.current) return;
      if (motionReduced()) {
        // Nothing moves, so there is nothing to wait for.
        exit.fade();
        exit.finish();
        return;
      }
      const found = findFlight(stage.current);
      if (found) {
        setFlight(found);
        raiseWindowEvent(BOOT_MARK_FLYING_EVENT);
        exit.fade();
        const landing = Date.now() + BOOT_MARK_FLIGHT_MS;
        waitUntil(landing, CLOCK_PERIOD_MS, signal).then(exit.finish, () => {});
      } else if (!isSearchOver()) {
        frame = requestAnimationFrame(look);
      } else {
        raiseWindowEvent(BOOT_MARK_LANDED_EVENT);
      }
    });
    return () => {
      leaving.abort();
      cancelAnimationFrame(frame);
      isStageLeaving.set(false);
    };
  }, [isLeaving, stage, exit]);

  return { flight: isLeaving ? flight : null, ...exit };
}

function findFlight(stage: HTMLElement | null): MarkFlight | null {
  const mark = stage?.querySelector(".launch-mark");
  const target = document.querySelector(BOOT_MARK_TARGET);
  return mark && target
    ? markFlight(mark.getBoundingClientRect(), target.getBoundingClientRect())
    : null;
}
