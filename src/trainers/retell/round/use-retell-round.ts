/*
 * Binds a round object, created once per mount, to React. Its stage and level come back through
 * stores and decide the timers, the recorder's length and what may begin; the recorder's and the
 * timer's callbacks drive the round onward. The round reads its context through a ref, which is
 * refreshed after each commit. The second hook warms the round's prefetch while no round is
 * running.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { useNewDay } from "../../../core/news";
import { useStore } from "../../../core/store";
import { useWhenOnline } from "../../../core/util/use-when-online";
import { guardSecondPress } from "../../../ui/sheet/second-press";
import {
  useChallengeBeginning,
  useOwedChallenge,
  useWaitingChallenge,
} from "../../../ui/state/levels/challenge";
import { micCaptureSupported } from "../../../voice/mic/mic-session";
import { useVoiceRecorder } from "../../../voice/mic/use-voice-recorder";
import { useStepTimer } from "../../framework/round/use-step-timer";
import { NO_RETELL_AUDIO } from "../retell-api";
import { NO_MICROPHONE } from "../retell-copy";
import { createRetellRound, type RoundContext } from "./retell-round";

/**
 * One wording for each reason, shared by the recorder's own error and by the round that ends
 * without a take.
 */
const MIC_WORDS = { denied: NO_RETELL_AUDIO.message, unsupported: NO_MICROPHONE };
const GO_LATER = ["offline", "signed_out"];
/**
 * Phases in which no round is running. A challenge may begin in them, and outside practice a next
 * text is fetched.
 */
const STILL_PHASES = ["intro", "result", "error"];

type RoundSetup = Omit<RoundContext, "startRecorder"> & { soundEnabled: boolean };

/** Gives a round what needs a screen: its clock, its microphone, the challenge that begins one. */
export function useRetellRound(setup: RoundSetup) {
  // The round outlives single renders, so it gets a getter instead of the values. Passing the
  // setup itself would freeze the first render's callbacks into it.
  const latest = useRef<RoundContext>(null);
  const [round] = useState(() => createRetellRound(() => latest.current as RoundContext));
  const stage = useStore(round.stage);
  const level = useStore(round.level);
  const size = round.sizesOf(level);

  const recorder = useVoiceRecorder({
    maxSeconds: size.retellSec,
    soundEnabled: setup.soundEnabled,
    releaseOnStop: true,
    wallClock: true,
    errorCopy: MIC_WORDS,
    onEnd: ({ blob, format, seconds }) => round.endTake({ audio: blob, format, seconds }),
    onNoStart: (reason) => round.endWithoutTake(MIC_WORDS[reason]),
  });
  // Layout effects run before ordinary ones, so on mount the context is filled before the load
  // below starts.
  useLayoutEffect(() => {
    latest.current = { ...setup, startRecorder: recorder.start };
  });

  useEffect(() => {
    void round.load();
    return round.leave;
  }, [round]);
  // A false from the load becomes a rejection, which is how the caller learns that the day failed
  // to load.
  useNewDay(async () => {
    if (!(await round.load())) throw new Error("The new day didn't come");
  });

  // Each phase has its button where the last one had its own.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each phase
  useLayoutEffect(guardSecondPress, [stage.phase]);

  // The page was left while the microphone was still opening: the recorder has no take to tell of.
  const isStoppedEarly = stage.phase === "record" && recorder.empty && !recorder.recording;
  useEffect(() => {
    if (isStoppedEarly) round.endWithoutTake();
  }, [round, isStoppedEarly]);

  // A reading that isn't timed keeps the step timer off, so the take is not started by the clock.
  const isReading = stage.phase === "read" && stage.isTimed;
  const readSec = useStepTimer(isReading, size.readSec, round.startTake);

  const goesLater = stage.phase === "error" && GO_LATER.includes(stage.error.kind);
  useWhenOnline(goesLater, round.resend);

  const isStill = STILL_PHASES.includes(stage.phase);
  useChallengeBeginning(useOwedChallenge("retell"), isStill, round.startChallenge);
  const isChallenged = useWaitingChallenge("retell") !== null;
  // A waiting challenge goes first: the held round is resumed when there is none. As an effect
  // event it sees the challenge of the latest render, although the effect runs on mount alone.
  const resume = useEffectEvent(() => isChallenged || round.resumeHeld());
  useEffect(() => {
    // Not before the screen has come to stay.
    const timer = setTimeout(() => resume());
    return () => clearTimeout(timer);
  }, []);

  return {
    round,
    stage,
    level,
    size,
    recorder,
    standing: useStore(round.standing),
    reading: { remainingSec: size.readSec - readSec, totalSec: size.readSec },
    speaking: { elapsedSec: recorder.elapsed, totalSec: size.retellSec },
  };
}

type Shown = ReturnType<typeof useRetellRound>;

/** Has the next text in hand, as long as a new round may begin. */
export function useNextText(
  { round, stage, level, standing }: Shown,
  token: string,
  chosen: { isPractice: boolean; text: { id: string; level: Shown["level"] } | null },
): void {
  // A change in the served list reruns the effect below, but a text already in hand under the same
  // key stays.
  const served = useStore(round.served);
  const { isPractice, text } = chosen;
  // Practice wants a text in the intro alone, and just once one is picked. Otherwise a result or
  // an error also counts, as the next round can follow from there.
  const isStill = isPractice ? stage.phase === "intro" && text : STILL_PHASES.includes(stage.phase);
  const isWanted = Boolean(isStill && standing.state && micCaptureSupported());
  // A picked text brings its own level, which goes before the level of the round.
  const wantedLevel = text?.level ?? level;
  const textId = text?.id;
  useEffect(() => {
    if (isWanted) round.prefetch.warm({ token, level: wantedLevel, served, textId });
  }, [round, token, served, isWanted, wantedLevel, textId]);
}
