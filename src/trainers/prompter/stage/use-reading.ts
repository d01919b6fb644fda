/*
 * Runs one reading as a small state machine and hands over its outcome. "starting" waits for the
 * mover to prepare and leads to "playing", or to "tooShort" for a text without room to move.
 * Paragraphs come from the mover, from following and from jumps, and `reach` records them. The
 * stopwatch and the progress outlast a stop, so a reading can go on where it was.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { prefersReducedMotion } from "../../../ui/sound/cues";
import { useFollow } from "../follow/use-follow";
import type { ReadingOutcome } from "../session/round";
import type { ReadingText } from "../texts/reading-text";
import { cappedSpeakSeconds, ReadingStopwatch, runStopwatchOnScreen } from "./reading-time";
import { pixelsPerSecond } from "./scroll-writer";
import type { TextMover } from "./text-mover";

interface ReadingOptions {
  text: ReadingText;
  mover: TextMover | null;
  speed: number;
  isFollowing: boolean;
  onFinish: (outcome: ReadingOutcome) => void;
}

/** One reading: whether the text moves, how far it has come, and for how long. */
export function useReading({ text, mover, speed, isFollowing, onFinish }: ReadingOptions) {
  const [motion, setMotion] = useState<"stopped" | "starting" | "playing" | "tooShort">("stopped");
  const [activeParagraph, setActiveParagraph] = useState(0);
  const [stopwatch] = useState(() => new ReadingStopwatch());
  const progress = useRef({ readToEnd: false, furthestParagraph: 0, isFinished: false }).current;
  const follow = useFollow(isFollowing, activeParagraph, text.paragraphs, mover, () =>
    finish(true),
  );

  const elapsedSeconds = () =>
    cappedSpeakSeconds(stopwatch.elapsedMs(performance.now()), text.estimatedSec);

  function reach(index: number) {
    // A jump back changes the active paragraph but doesn't lower the furthest one.
    progress.furthestParagraph = Math.max(progress.furthestParagraph, index);
    setActiveParagraph(index);
  }

  function finish(isAtEnd: boolean) {
    // The mover, following and `finishReading` can each end the reading; only the first of them is
    // reported.
    if (progress.isFinished) return;
    progress.isFinished = true;
    onFinish({
      seconds: elapsedSeconds(),
      readToEnd: isAtEnd || progress.readToEnd,
      furthestParagraph: progress.furthestParagraph,
    });
  }

  // Effect events see the latest render without being dependencies, so a new paragraph doesn't
  // restart the run.
  const onParagraph = useEffectEvent(reach);
  const onEnd = useEffectEvent(() => finish(true));

  useEffect(() => {
    if (!mover) return undefined;
    if (motion === "playing") {
      // A new speed stops this run and starts another from the same position, without preparing
      // again.
      const pxPerSec = () => pixelsPerSecond(speed, prefersReducedMotion());
      return mover.run({
        pxPerSec,
        onParagraph: (index) => onParagraph(index),
        onEnd: () => onEnd(),
      });
    }
    if (motion !== "starting") return undefined;
    // A stop during the preparation clears this, and the late answer can't set the text in motion.
    let isWanted = true;
    void mover.prepareRun().then((canMove) => {
      if (isWanted) setMotion(canMove ? "playing" : "tooShort");
    });
    return () => {
      isWanted = false;
    };
  }, [mover, motion, speed]);

  const followedParagraph = follow.view?.index;
  useEffect(() => {
    if (followedParagraph !== undefined) onParagraph(followedParagraph);
  }, [followedParagraph]);

  const isTimed = motion === "playing" || motion === "tooShort" || isFollowing;
  useEffect(() => (isTimed ? runStopwatchOnScreen(stopwatch) : undefined), [isTimed, stopwatch]);

  const hasProgress = () => activeParagraph > 0 || (mover?.position() ?? 0) > 0;
  // "tooShort" has to survive a stop, because `finishReading` takes it as read to the end.
  const stop = () => setMotion((now) => (now === "tooShort" ? now : "stopped"));

  return {
    motion,
    activeParagraph: followedParagraph ?? activeParagraph,
    follow,
    elapsedSeconds,
    hasProgress,
    stop,
    startAutoScroll() {
      if (!hasProgress()) mover?.reset();
      setMotion("starting");
    },
    jumpToParagraph(index: number) {
      stop();
      mover?.jumpTo(index);
      follow.jumpTo(index);
      reach(index);
    },
    restartReading() {
      stop();
      setActiveParagraph(0);
      stopwatch.reset(performance.now());
      Object.assign(progress, { readToEnd: false, furthestParagraph: 0 });
      mover?.reset();
      follow.restart();
    },
    noteScroll() {
      // Once true it stays so when the reader scrolls back up; a restart clears it.
      progress.readToEnd ||= mover?.isAtEnd() ?? false;
    },
    finishReading: () => finish(motion === "tooShort" || (mover?.isAtEnd() ?? false)),
  };
}

export type Reading = ReturnType<typeof useReading>;
