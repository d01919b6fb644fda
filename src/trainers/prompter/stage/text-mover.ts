/*
 * Moves a text through a scroller frame by frame and keeps the paddings around it. The moves share
 * one mode, which adds a transform offset to the native scroll position. `prepareRun` has to
 * finish before `run`: it waits for the layout, may switch to the transform and sets the time from
 * which the grace at the start is measured. `run` then reports paragraphs and the end through its
 * callbacks until the end is reached or the function it returned is called.
 */
import { bodyHasUiLite } from "../../../core/device/motion";
import { clamp } from "../../../core/util/clamp";
import {
  isNearEnd,
  newScrollTracker,
  READING_LINE,
  ROUNDING_PX,
  type ScrollMode,
  tooShortToScroll,
  translateText,
  writeScroll,
} from "./scroll-writer";

const LONGEST_STEP_SEC = 0.05;
/** A start at the very end doesn't finish at once. */
const START_GRACE_MS = 400;
const WATCHDOG_MS = 50;
const FRAMES_LOST_MS = 400;
const JUMP_LINE = 0.28;

/** Two frames, or a moment where frames don't come. */
const layoutSettled = () =>
  new Promise((settle) => {
    requestAnimationFrame(() => requestAnimationFrame(settle));
    setTimeout(settle, 250);
  });

interface RunOptions {
  pxPerSec: () => number;
  onParagraph: (index: number) => void;
  onEnd: () => void;
}

/** All that moves the text. It writes to the page directly: nothing renders for a frame. */
export function createTextMover(scroller: HTMLElement, text: HTMLElement) {
  let mode: ScrollMode = { transform: false, offset: 0 };
  let startedAt = 0;

  const paragraph = (index: number) => text.children.item(index) as HTMLElement | null;
  const range = () => Math.max(0, text.offsetHeight - scroller.clientHeight);
  const position = () => mode.offset + scroller.scrollTop;

  /** Scrollers stand on whole pixels, which shows as steps at a slow pace. The transform adds the rest. */
  function addRemainder(wanted: number) {
    // For a wanted 100.4 with the scroller at 100, the remainder is 0.4. One above ROUNDING_PX
    // means that the scroller stands somewhere else, for example at its limit, so the transform is
    // cleared.
    const remainder = wanted - scroller.scrollTop;
    translateText(text, Math.abs(remainder) <= ROUNDING_PX ? remainder : 0);
  }

  function moveTo(y: number) {
    if (mode.transform) {
      // The scroller stays where it is and the offset takes the whole difference, so `position`
      // answers y.
      mode = { transform: true, offset: y - scroller.scrollTop };
      translateText(text, mode.offset);
    } else {
      scroller.scrollTop = y;
      addRemainder(y);
    }
  }

  function reset() {
    // Leaving the transform mode first sends `moveTo` down the native path, which also clears the
    // old translation.
    mode = { transform: false, offset: 0 };
    moveTo(0);
  }

  function paragraphAt(y: number, near: number): number {
    let index = near;
    // A missing next paragraph counts as infinitely far down, so the search stops at the last one.
    while ((paragraph(index + 1)?.offsetTop ?? Number.POSITIVE_INFINITY) <= y) index += 1;
    while (index > 0 && (paragraph(index)?.offsetTop ?? 0) > y) index -= 1;
    return index;
  }

  /** False for a text that has no room to move. */
  async function prepareRun(): Promise<boolean> {
    await layoutSettled();
    if (tooShortToScroll(range())) await layoutSettled();
    if (tooShortToScroll(range())) return false;
    if (bodyHasUiLite()) mode = { ...mode, transform: true };
    startedAt = performance.now();
    return true;
  }

  function run({ pxPerSec, onParagraph, onEnd }: RunOptions): () => void {
    const tracker = newScrollTracker();
    let last = performance.now();
    let lastFrame = last;
    let active: number | null = null;

    function step(now: number) {
      // A gap of 0.4 s at 60 px/s moves the text by 3 px, not 24: the reader doesn't lose the
      // place after a stall.
      const dt = clamp((now - last) / 1000, 0, LONGEST_STEP_SEC);
      // A frame's time can lie before the clock reading that `last` holds. Never going back keeps
      // the same time from being counted twice.
      last = Math.max(last, now);
      const fullRange = range();
      const { position, ...next } = writeScroll(
        mode,
        tracker,
        { scroller, text },
        pxPerSec() * dt,
        fullRange,
      );
      mode = next;
      const index = paragraphAt(position + READING_LINE * scroller.clientHeight, active ?? 0);
      if (!mode.transform) addRemainder(tracker.written ?? position);
      // `active` starts as null, so the first step reports its paragraph even when that is 0.
      if (index !== active) onParagraph(index);
      active = index;
      if (now - startedAt > START_GRACE_MS && isNearEnd(fullRange, position)) {
        stop();
        onEnd();
      }
    }

    // The frame's own time is evenly spaced; the clock inside its callback is not.
    let frame = requestAnimationFrame(function onFrame(now) {
      // Asked for before the step, so that a `stop` inside the step cancels this very frame.
      frame = requestAnimationFrame(onFrame);
      lastFrame = performance.now();
      step(now);
    });
    const watchdog = setInterval(() => {
      if (performance.now() - lastFrame >= FRAMES_LOST_MS) step(performance.now());
    }, WATCHDOG_MS);
    function stop() {
      cancelAnimationFrame(frame);
      clearInterval(watchdog);
    }
    return stop;
  }

  /** The first line begins just under the reading line, and the last one can be brought up to it. */
  function layoutPrompterPaddings() {
    const height = scroller.clientHeight;
    // With a viewport of 500 px the limit is 250: a scroller of 240 px keeps the paddings it had.
    if (height < Math.min(280, 0.5 * (window.visualViewport?.height ?? innerHeight))) return;
    // A line height of "normal" doesn't parse and becomes 0, which leaves the minimum of 56 px.
    const line = Number.parseFloat(getComputedStyle(text).lineHeight) || 0;
    const top = Math.round(READING_LINE * height + Math.max(56, Math.round(line * 1.25)));
    text.style.paddingTop = `${top}px`;
    text.style.paddingBottom = `${Math.max(top, Math.floor(0.55 * height), 132)}px`;
  }

  function keepPaddings(): () => void {
    layoutPrompterPaddings();
    const later = setTimeout(layoutPrompterPaddings, 120);
    const observer = new ResizeObserver(layoutPrompterPaddings);
    observer.observe(scroller);
    window.addEventListener("resize", layoutPrompterPaddings);
    return () => {
      clearTimeout(later);
      observer.disconnect();
      window.removeEventListener("resize", layoutPrompterPaddings);
    };
  }

  return {
    scroller,
    text,
    paragraph,
    position,
    isAtEnd: () => isNearEnd(range(), position()),
    moveTo,
    // A paragraph at 1000 px in a scroller 500 px high gives 1000 − 0.28 × 500 = 860.
    jumpTo: (index: number) =>
      moveTo(Math.max(0, (paragraph(index)?.offsetTop ?? 0) - JUMP_LINE * scroller.clientHeight)),
    reset,
    prepareRun,
    run,
    keepPaddings,
  };
}

export type TextMover = ReturnType<typeof createTextMover>;
