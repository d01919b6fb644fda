/*
 * Polls the speech recogniser, matches its transcript with the paragraphs and publishes the
 * reader's place in a store. `listen` opens a session, and each poll passes through `hear`, which
 * advances the matcher's state and shows the result. The private `state` holds the matcher's
 * position, while the view is what others read. Skips and jumps change the same state between
 * polls, so the next transcript is matched from the new place. A run finishes by itself at the end
 * of the text or through the function `listen` returns.
 */
import { createStore } from "../../../core/store";
import { reportClientIssue } from "../../../core/telemetry/issues";
import { pause } from "../../../core/util/pause";
import {
  advanceFollow,
  FOLLOW_START,
  type FollowState,
  heardTail,
  skipToNextParagraph,
  stemWords,
} from "./matcher";
import { RecognitionSession, type RecognitionState } from "./recognition";

const POLL_MS = 120;
const START_RETRIES = 2;
const START_RETRY_MS = 350;
const STALL_SILENCE_MS = 2500;
/** A recogniser that takes longer is called failed, until it does listen. */
const START_PATIENCE_MS = 8000;

export interface FollowView {
  recognition: RecognitionState;
  index: number;
  matched: number;
  /** The words that are marked as said; it runs after `matched`. */
  said: number;
  stalled: boolean;
  tail: string;
}

const AT_START: FollowView = {
  recognition: "idle",
  index: 0,
  matched: 0,
  said: 0,
  stalled: false,
  tail: "",
};

/** Listens to the reader and knows where in the text they are. */
export function createFollower(paragraphs: string[]) {
  const view = createStore(AT_START);
  let state = FOLLOW_START;
  let heard = "";
  let heardAt = 0;

  function show(change: Partial<FollowView>) {
    const now = view.get();
    // The store is set only if a value differs, so a poll that brings nothing new doesn't replace
    // the view object.
    const isNews = Object.entries(change).some(
      ([name, value]) => now[name as keyof FollowView] !== value,
    );
    if (isNews) view.set({ ...now, ...change });
  }

  function moveTo(next: FollowState, stalled = false) {
    // The marks stay as long as the place moves on within one paragraph. Going from 5 matched
    // words back to 0, or to another paragraph, sets `said` to 0.
    const goesOn = next.index === state.index && next.matched >= state.matched;
    state = next;
    show({ index: next.index, matched: next.matched, stalled, said: goesOn ? view.get().said : 0 });
  }

  /** True at the end of the text. */
  function hear(text: string): boolean {
    const now = Date.now();
    const { finished, stalled, ...next } = advanceFollow(state, paragraphs, text, now);
    if (text !== heard) heardAt = now;
    heard = text;
    // The matcher's own verdict on time isn't enough: the transcript must also have stayed the
    // same for 2500 ms. Someone who reads slowly but is still being heard isn't called stalled.
    moveTo(next, stalled && now - heardAt >= STALL_SILENCE_MS);
    show({ tail: heardTail(text) });
    return finished;
  }

  /** Follows from this paragraph on, until the text ends or the answered function is called. */
  function listen(from: number, onFinished: () => void): () => Promise<void> {
    const session = new RecognitionSession();
    let hasEnded = false;
    let patience: ReturnType<typeof setTimeout> | undefined;
    // A new run of the recogniser has heard nothing yet.
    heard = "";
    heardAt = Date.now();
    // Resuming in the paragraph where the last run ended keeps its matched words. With 2 of 5
    // words said, the new, empty transcript is matched from the third word on; another paragraph
    // starts at 0.
    const saidBefore = from === state.index ? state.matched : 0;
    state = { index: from, matched: saidBefore, consumed: 0, saidBefore };
    view.set({ ...AT_START, index: from, matched: saidBefore, said: saidBefore });

    function publish(recognition: RecognitionState) {
      if (recognition === "idle" || recognition === "starting") {
        // One timer covers a whole stretch of idle and starting answers. Its id stays set after it
        // has fired, so further answers of this kind return here and don't overwrite the "failed"
        // on show. Any other state clears it.
        if (patience !== undefined) return;
        patience = setTimeout(() => show({ recognition: "failed" }), START_PATIENCE_MS);
      } else {
        clearTimeout(patience);
        patience = undefined;
      }
      show({ recognition });
    }

    async function start() {
      let started = await session.start();
      // An idle answer is tried again twice, 350 ms apart, which makes three starts at most. The
      // wait ends early if the run is over or the page is hidden, and a state that is still idle
      // counts as failed.
      for (let retry = 0; started === "idle" && retry < START_RETRIES; retry += 1) {
        await pause(START_RETRY_MS);
        if (hasEnded || document.hidden) break;
        started = await session.start();
      }
      return started === "idle" ? "failed" : started;
    }

    async function run() {
      publish("starting");
      const started = await start();
      if (hasEnded) return;
      publish(started);
      if (started !== "listening" && started !== "starting") return;
      while (!hasEnded) {
        const { state: recognition, text } = await session.poll();
        // The run may have ended while the answer was on its way. Publishing it now would replace
        // the "idle" that `end` has shown.
        if (hasEnded) return;
        publish(recognition);
        if (recognition === "listening" && hear(text)) {
          // Up to its first await `end` runs at once, so the view is already idle and a second
          // finish is ruled out when `onFinished` is called.
          void end();
          return onFinished();
        }
        await pause(POLL_MS);
      }
    }

    async function end() {
      if (hasEnded) return;
      hasEnded = true;
      clearTimeout(patience);
      // A trace is sent when the run ends before the last paragraph, with counts and positions but
      // none of the text.
      if (state.index < paragraphs.length - 1)
        reportClientIssue(followTraceIssue(state, paragraphs));
      show({ recognition: "idle" });
      await session.stop();
    }

    void run();
    return end;
  }

  return {
    view,
    listen,
    markSaid: (said: number) => show({ said }),
    /** False on the last paragraph. */
    skip(): boolean {
      const hasNext = state.index < paragraphs.length - 1;
      if (hasNext) moveTo(skipToNextParagraph(state, heard, Date.now()));
      return hasNext;
    },
    jumpTo(index: number) {
      heardAt = Date.now();
      // All that was heard so far counts as used up. After 12 heard words the matcher looks from
      // the 13th on, so old words can't move the new paragraph along.
      moveTo({ index, matched: 0, consumed: stemWords(heard).length });
    },
    restart() {
      heardAt = Date.now();
      moveTo({ ...FOLLOW_START, consumed: stemWords(heard).length });
    },
  };
}

export type Follower = ReturnType<typeof createFollower>;

/** Where the reader was lost, without a word of the text. */
const followTraceIssue = ({ index, matched, consumed }: FollowState, paragraphs: string[]) => ({
  code: "prompter_trace",
  source: "miniapp" as const,
  screen: "speech",
  message: `follow ${index + 1}/${paragraphs.length} · matched ${matched} · consumed ${consumed}`,
  context: {
    units: paragraphs.length,
    index,
    matched,
    consumed,
    unitWords: stemWords(paragraphs[index] ?? "").length,
  },
});
