/*
 * Joins a take from useFirstTake with the microphone's permission gate, and hands out both as
 * `take` and `mic`. The screen first awaits mic.ask and then mic.start; both run through serve,
 * which lets one press work at a time. A refusal, met at the gate or as the recording starts,
 * opens the sheet. Aborts, silence and queued takes are logged through run.track.
 */
import { useRef, useState } from "react";
import { createMicPermissionAdapter, markMicRefused } from "../../../voice/mic/mic-permission";
import { createMicGate } from "../../first-take/first-mic-gate";
import { type FirstTakeOptions, useFirstTake } from "../../first-take/use-first-take";
import type { T10Context } from "../run/run";
import type { T10Input } from "../run/state";

interface T10TakeOptions
  extends Pick<FirstTakeOptions, "chain" | "recover" | "onReady" | "onRefused"> {
  /**
   * recSec is present for voice takes only, in seconds.
   */
  onRecorded(take: { clientSessionId: string; mode: T10Input; recSec?: number }): void;
  /** The browser refused as the recording was to start. */
  onMicRefused?(): void;
}

export type T10Mic = ReturnType<typeof useT10Take>["mic"];

/** A take of the run with its microphone: the gate, the refusal and its sheet, and what is logged of them. */
export function useT10Take({ run, accessToken, still }: T10Context, options: T10TakeOptions) {
  const [port] = useState(createMicPermissionAdapter);
  const [isSheetOpen, setSheetOpen] = useState(false);
  const openSheet = () => setSheetOpen(true);
  // The gate is made once and keeps the openSheet of the first render. That holds because
  // openSheet uses nothing but a state setter, which React keeps the same. The explain step agrees
  // at once.
  const [gate] = useState(() =>
    createMicGate({ port, explain: async () => true, refused: openSheet }),
  );
  const [starting, setStarting] = useState(false);
  const [refused, setRefused] = useState(false);
  const [startedAt, setStartedAt] = useState<number | null>(null);
  /** The press that is being served; leaving the screen takes it back. */
  const press = useRef<object | null>(null);

  const take = useFirstTake({
    ...options,
    accessToken,
    meter: !still,
    micCheck: true,
    // Measures from the start of the recording to this call: a start at 10,000 ms and a call at
    // 22,500 ms give 12.5. A typed take, or one with no known start, goes on without recSec.
    onRecorded(sent) {
      const isTimed = sent.mode === "voice" && startedAt !== null;
      options.onRecorded({ ...sent, ...(isTimed && { recSec: (Date.now() - startedAt) / 1000 }) });
    },
    onMicRefused() {
      markMicRefused();
      setRefused(true);
      openSheet();
      options.onMicRefused?.();
    },
    onAbort: ({ reason, sec }) => run.track("rec_cancel", { reason, recSec: sec }),
    onSilence: (recSec) => run.track("rec_silence", { recSec }),
    onQueued: () => run.track("rec_queued", { reason: "network" }),
  });

  // Runs the work unless another press is being served, in which case the answer is false at once.
  // The result is true only if the work succeeded and the press still holds when it ends.
  async function serve(work: () => Promise<boolean>): Promise<boolean> {
    if (press.current) return false;
    // A fresh object is equal only to itself, so a press that was cancelled and followed by a new
    // one can't pass for the new one, nor end it in the finally block.
    const mine = {};
    press.current = mine;
    setStarting(true);
    try {
      return (await work()) && press.current === mine;
    } finally {
      if (press.current === mine) endPress();
    }
  }

  function endPress() {
    press.current = null;
    setStarting(false);
  }

  const mic = {
    host: port.host,
    starting,
    refused,
    /** When the last recording began. */
    startedAt,
    isSheetOpen,
    openSheet,
    closeSheet: () => setSheetOpen(false),
    forgetRefusal: () => setRefused(false),

    /** Within a press. True when recording may start. */
    ask: () =>
      serve(async () => {
        // Runs before anything is awaited, thus still inside the user's press; serve also calls
        // its work without a wait.
        take.openMeter();
        const isOpen = (await gate.ensure()) === "go";
        // The meter was opened ahead of the answer, so it has to be dropped when the gate stays
        // shut.
        if (!isOpen) take.dropMeter();
        return isOpen;
      }),

    /** True when the recording has begun. */
    start: () =>
      serve(async () => {
        if (!(await take.start())) return false;
        setRefused(false);
        setStartedAt(Date.now());
        return true;
      }),

    // endPress comes first: work still awaited then finds that its press is gone, and its caller
    // gets false.
    cancel() {
      endPress();
      setSheetOpen(false);
      take.cancel("close");
      take.dropMeter();
    },
  };
  return { take, mic };
}
