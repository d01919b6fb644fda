import { useEffect, useState } from "react";
import { hapticSelection } from "../../../core/bridge/haptics";
import { prefersReducedMotion } from "../../../ui/sound/cues";
import { categoriesOf, topicsOf } from "../topics";
import { categoryReelStrip } from "./reel-strips";
import type { ImpromptuSessionAction, ImpromptuSessionState } from "./state";

/** The sphere's window beside the topic's, and the lever that turns both. */
export interface SphereReel {
  strip: {
    /** Ids of categories from top to bottom; empty where there is no neighbour. */
    cells: readonly string[];
    target: number;
    /** 0 stands still. */
    durationMs: number;
    /** Each new token plays once. */
    token: number;
  };
  /** Turns this window alone. */
  spin(): void;
  canSpin: boolean;
  /** Picked by hand: the lever then leaves it alone. */
  pick(categoryId: string): void;
  /** `isAuto`: the lever went down by itself. */
  pullLever(isAuto?: boolean): void;
}

const RUN_MS = 1050;

interface SphereReelOptions {
  round: {
    state: ImpromptuSessionState;
    dispatch(action: ImpromptuSessionAction): void;
  };
  /** Spheres are offered, and none is set by a level challenge. */
  isFree: boolean;
  /** A topic is being drawn or counted. */
  isBusy: boolean;
  /** Draws a topic of that sphere, or of the present one. Answers whether it began. */
  draw(categoryId: string | undefined, isByHand: boolean): boolean;
}

export function useSphereReel({ round, isFree, isBusy, draw }: SphereReelOptions): SphereReel {
  const { phase, prefs } = round.state;
  const { mode, categoryId } = prefs;
  const ids = categoriesOf(mode).map(({ id }) => id);
  const [isPicked, setPicked] = useState(false);
  const [run, setRun] = useState({ token: 0, categoryId: "", cells: [] as string[], target: 0 });
  const [isRunning, setRunning] = useState(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new token is a new run
  useEffect(() => {
    if (!isRunning) return undefined;
    const timer = setTimeout(() => setRunning(false), RUN_MS);
    return () => clearTimeout(timer);
  }, [isRunning, run.token]);

  function runTo(targetId: string) {
    if (prefersReducedMotion()) return;
    const strip = categoryReelStrip(ids, targetId, true);
    setRun(({ token }) => ({ ...strip, categoryId: targetId, token: token + 1 }));
    setRunning(true);
  }

  /** Another sphere that has something to speak about. */
  function otherSphere(): string | undefined {
    if (!isFree) return undefined;
    const others = ids.filter((id) => id !== categoryId && topicsOf(mode, id).length > 0);
    return others[Math.floor(Math.random() * others.length)];
  }

  // A draw that was taken back has put the former sphere back, too.
  const isMoving = isRunning && run.categoryId === categoryId;
  const strip = isMoving ? run : categoryReelStrip(ids, categoryId, false);
  return {
    strip: {
      cells: strip.cells,
      target: strip.target,
      durationMs: isMoving ? RUN_MS : 0,
      token: run.token,
    },
    canSpin: isFree && ids.length > 1 && phase === "idle" && !isBusy,
    spin() {
      const other = otherSphere();
      if (!other) return;
      setPicked(false);
      round.dispatch({ type: "set_category", categoryId: other });
      runTo(other);
    },
    pick(id) {
      setPicked(true);
      if (id === categoryId) return;
      hapticSelection();
      round.dispatch({ type: "set_category", categoryId: id });
    },
    pullLever(isAuto = false) {
      const other = isPicked ? undefined : otherSphere();
      if (draw(other, !isAuto) && other) runTo(other);
    },
  };
}
