import { useEffect, useLayoutEffect, useState } from "react";
import { DICTION_TAKE_SECONDS } from "../../../api/trainers/trainer-constants";
import { getHostKind } from "../../../core/host/kind";
import { isAndroidSiteBuild } from "../../../core/host/shell-info";
import { useStore } from "../../../core/store";
import { guardSecondPress } from "../../../ui/sheet/second-press";
import { readTrainerPrefs } from "../../../ui/state/trainers/trainer-prefs";
import { useDictionMicKeep } from "../../../ui/switches/switches";
import { useVoiceRecorder } from "../../../voice/mic/use-voice-recorder";
import { bodyHasNativeShellClass } from "../../framework/reel-motion";
import { createCardPlayer } from "./card-player";
import { EMPTY_TAKE_TEXT, micErrorCopy } from "./take-copy";
import { type RatedCard, useSelfRating } from "./use-self-rating";

export type CardTake = ReturnType<typeof useCardTake>;

/** One card's take: record it, listen to it, rate it. The sound never leaves the device. */
export function useCardTake(rated: RatedCard, source?: "record") {
  const keepsMic = useDictionMicKeep();
  const [{ soundEnabled }] = useState(readTrainerPrefs);
  const recorder = useVoiceRecorder({
    maxSeconds: DICTION_TAKE_SECONDS,
    soundEnabled,
    releaseOnHide: true,
    releaseOnStop: !keepsMic,
    keepStreamOnUnmount: keepsMic,
    errorCopy: micErrorCopy(bodyHasNativeShellClass(), isAndroidSiteBuild(), getHostKind()),
  });
  const { blob, elapsed, error, empty } = recorder;
  const rating = useSelfRating(rated, { source, durationSec: elapsed });
  const [player] = useState(createCardPlayer);
  const playing = useStore(player.playing);
  const hasListened = useStore(player.hasListened);
  const [url, setUrl] = useState<string | null>(null);

  useEffect(() => player.stop, [player]);
  // Record, stop and "record again" take each other's place: a double tap would lose the take.
  useLayoutEffect(() => {
    if (!recorder.recording) return undefined;
    guardSecondPress();
    return guardSecondPress;
  }, [recorder.recording]);
  useLayoutEffect(() => {
    if (!blob) return undefined;
    try {
      const made = URL.createObjectURL(blob);
      setUrl(made);
      return () => URL.revokeObjectURL(made);
    } catch {
      setUrl(null);
      player.hasListened.set(true);
      return undefined;
    }
  }, [blob, player]);

  return {
    recorder,
    player,
    rating,
    soundEnabled,
    playing,
    hasListened,
    /** Why there is no take, or no whole one. */
    trouble: error ?? (empty ? EMPTY_TAKE_TEXT : null),
    startTake() {
      player.stop();
      player.hasListened.set(false);
      rating.reset();
      recorder.start();
    },
    togglePlayback() {
      if (playing === "take") player.stop();
      else if (url) player.play("take", url);
    },
  };
}

let hasTakeStarted = false;

export function markTakeStarted(): void {
  hasTakeStarted = true;
}

/** Cards say that a take stays private until the first one since the page was loaded. */
export const usePrivacyNote = () => useState(!hasTakeStarted)[0];
