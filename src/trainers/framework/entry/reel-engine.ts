import { hapticNotify, hapticSelection } from "../../../core/bridge/haptics";
import { motionReduced } from "../../../core/device/motion";
import { runsInNativeShell } from "../../../core/host/kind";
import { createStore, type Store } from "../../../core/store";
import { recallEntryDraw, rememberEntryDraw } from "./draw-memory";
import type { EntryReel } from "./props";
import { entryStrip, type ReelStrip, shuffled } from "./reels";

export interface ReelsState {
  /** What the reels show, or are about to. Empty without reels. */
  values: readonly string[];
  strips: readonly ReelStrip[];
  spinning: boolean;
  /** One more with every spin. */
  spinToken: number;
}

/** The cell that a moving strip shows first. */
export const STRIP_START = 1;
const OPENING_DELAY_MS = 320;

const NOTHING: ReelsState = { values: [], strips: [], spinning: false, spinToken: 0 };

export interface ReelRules {
  /** The first column that moves spins as long as this, each further one a step longer. */
  baseMs: number;
  /** The cells of a column's strip. */
  itemsOf: (reel: EntryReel, index: number, values: readonly string[]) => readonly string[];
}

const STEP_MS = 430;

/**
 * Draws values and says how the columns move towards them. What was drawn stands from the first
 * moment on; the movement only plays in front of it, so a hidden page or a cut-off animation can't
 * land on anything else. The trainer hears of a set when it has come to rest.
 */
export function createReelEngine(first: EntryReel | undefined, { baseMs, itemsOf }: ReelRules) {
  let reel = first;
  let pool = poolOf(first);
  let isOpened = false;
  const timers = new Set<ReturnType<typeof setTimeout>>();

  const { values, isRemembered } = first
    ? resolveValues(first)
    : { values: [], isRemembered: false };
  const opensSpinning =
    values.length > 0 && !isRemembered && !runsInNativeShell() && !motionReduced();
  const store: Store<ReelsState> = createStore({
    ...NOTHING,
    values,
    strips: values.map((_, index) => stripTo(values, index, opensSpinning)),
    spinning: opensSpinning,
  });

  function after(ms: number, act: () => void) {
    const timer = setTimeout(() => {
      timers.delete(timer);
      act();
    }, ms);
    timers.add(timer);
  }

  function stripTo(next: readonly string[], index: number, moves = false): ReelStrip {
    return entryStrip(reel ? itemsOf(reel, index, next) : [], next[index] ?? "", moves);
  }

  function commit(next: readonly string[]) {
    if (reel?.memoryKey) rememberEntryDraw(reel.memoryKey, next);
    reel?.onValues?.([...next]);
  }

  function place(next: readonly string[]) {
    const strips = next.map((_, index) => stripTo(next, index));
    store.set({ ...store.get(), values: next, strips });
  }

  function apply(next: readonly string[]) {
    place(next);
    if (next.length > 0) commit(next);
  }

  /** The strips on the way to a new set, those that don't move left as they are. */
  const stripsTo = (next: readonly string[], moving: readonly number[]) =>
    next.map((_, index) =>
      moving.includes(index)
        ? startFrom(store.get().strips[index], stripTo(next, index, true))
        : stripTo(next, index),
    );

  function run(next: readonly string[], moving: readonly number[]) {
    const { spinToken, spinning: isWaiting, strips } = store.get();
    const durationOf = (index: number) => baseMs + STEP_MS * moving.indexOf(index);
    store.set({
      values: next,
      strips: (isWaiting ? strips : stripsTo(next, moving)).map((strip, index) =>
        moving.includes(index) ? { ...strip, durationMs: durationOf(index) } : strip,
      ),
      spinning: true,
      spinToken: spinToken + 1,
    });
    for (const index of moving.slice(0, -1)) after(durationOf(index), hapticSelection);
    after(durationOf(moving.at(-1) ?? 0), () => {
      store.set({ ...store.get(), spinning: false });
      hapticNotify("success");
      commit(next);
      followPool();
    });
  }

  function change(next: readonly string[], moving: readonly number[]) {
    if (motionReduced()) {
      apply(next);
      hapticNotify("success");
    } else run(next, moving);
  }

  const isIdle = () => !store.get().spinning;

  function followPool() {
    const next = poolOf(reel);
    if (!reel || next === pool || !isIdle()) return;
    pool = next;
    const { values: shown } = store.get();
    if (fits(reel, shown)) place(shown);
    else apply(resolveValues(reel).values);
  }

  return {
    get: store.get,
    subscribe: store.subscribe,

    /** Takes the trainer's latest rules; undefined while the reels are out of sight. */
    follow(next: EntryReel | undefined) {
      reel = next ?? reel;
      if (next) followPool();
    },

    /** Call it once the reels are on screen, and the result when they leave it. */
    open(): () => void {
      const { values: drawn, spinning } = store.get();
      if (spinning) after(OPENING_DELAY_MS, () => run(drawn, [...drawn.keys()]));
      else if (!isOpened && drawn.length > 0) commit(drawn);
      isOpened = true;
      return () => {
        for (const timer of timers) clearTimeout(timer);
        timers.clear();
      };
    },

    /** With a delay, everything is in its place by then, and the reels start at once. */
    spin(delayMs = 0) {
      const { values: shown } = store.get();
      const next = reel && isIdle() && shown.length > 0 ? reel.draw(shown) : null;
      if (!next?.length) return;
      const all = [...next.keys()];
      if (delayMs === 0 || motionReduced()) {
        change(next, all);
        return;
      }
      store.set({ ...store.get(), values: next, strips: stripsTo(next, all), spinning: true });
      after(delayMs, () => run(next, all));
    },

    /** Draws one column anew, and with it those that can't stay beside its new value. */
    spinOne(index: number) {
      const { values: shown } = store.get();
      if (!reel || !isIdle()) return;
      const rules = reel;
      const next = shuffled(optionsFor(rules, index, shown))
        .filter((option) => option !== shown[index])
        .map((option) =>
          rules.options && rules.choose
            ? rules.choose(shown, index, option)
            : shown.map((value, column) => (column === index ? option : value)),
        )
        .find((set) => fits(rules, set));
      if (!next) hapticNotify("warning");
      else
        change(
          next,
          [...next.keys()].filter((column) => next[column] !== shown[column]),
        );
    },

    /** A value that somebody picked from the list. */
    choose(index: number, value: string) {
      const { values: shown } = store.get();
      if (!reel || !isIdle()) return;
      const next =
        reel.choose && reel.options ? reel.choose(shown, index, value) : reel.draw(shown, value);
      if (!next?.length) return;
      apply(next);
      hapticSelection();
    },

    /** A whole set from elsewhere. One that doesn't fit changes nothing. */
    set(next: readonly string[]) {
      if (reel && isIdle() && fits(reel, next)) apply(next);
    },
  };
}

/** What may stand in a window, given the others. */
export function optionsFor(
  reel: EntryReel,
  index: number,
  values: readonly string[],
): readonly string[] {
  if (reel.options) return reel.options(index, values);
  return index === 0 ? reel.firstOptions : (reel.columns[index]?.items ?? []);
}

/** Begins with what is on show, so that nothing jumps as it starts to move. */
function startFrom(shown: ReelStrip | undefined, strip: ReelStrip): ReelStrip {
  if (!shown || strip.target < 4) return strip;
  const cells = [...strip.cells];
  cells.splice(0, 3, ...shown.cells.slice(shown.target - 1, shown.target + 2));
  return { ...strip, cells };
}

const fits = (
  reel: EntryReel,
  values: readonly string[] | undefined,
): values is readonly string[] =>
  values?.length === reel.columns.length && values.length > 0 && reel.valid(values);

const poolOf = (reel: EntryReel | undefined) => reel && `${reel.memoryKey}‖${reel.poolKey}`;

function resolveValues(reel: EntryReel): { values: readonly string[]; isRemembered: boolean } {
  const remembered = reel.memoryKey ? recallEntryDraw(reel.memoryKey) : undefined;
  if (fits(reel, remembered)) return { values: remembered, isRemembered: true };
  const values = fits(reel, reel.initial) ? reel.initial : (reel.draw(null) ?? []);
  return { values, isRemembered: false };
}
