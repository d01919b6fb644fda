import { hapticNotify, hapticSelection, hapticsAllowed } from "../../../core/bridge/haptics";
import { getHostKind } from "../../../core/host/kind";
import { playLandSound } from "../../../ui/sound/cues";
import { unlockUiAudio } from "../../../ui/sound/ui-audio";

/** A clock that has run out while nobody looked says nothing afterwards. */
export const LATE_SIGNAL_MS = 400;

export type ImpromptuSounds = ReturnType<typeof createImpromptuSounds>;

/** What is heard and felt of a draw and of the clock. After the page was left all is quiet until a tap. */
export function createImpromptuSounds(isSoundOn: () => boolean) {
  let isAwake = true;
  const isHeard = () => isAwake && !document.hidden;

  return {
    /** A row of the reel has passed. */
    tick() {
      if (!isHeard()) return;
      hapticSelection();
      vibrate(5);
    },
    /** The reel has come to rest. */
    chosen() {
      if (!isHeard()) return;
      playLandSound(isSoundOn());
      hapticNotify("success");
      vibrate(12);
    },
    /** The time is up. */
    expiry(deadline: number) {
      if (!isHeard() || Date.now() - deadline > LATE_SIGNAL_MS) return;
      hapticNotify("success");
      vibrate([9, 45, 9]);
    },
    unlock() {
      isAwake = true;
      unlockUiAudio();
    },
    hide() {
      isAwake = false;
    },
  };
}

/** Messengers and phone shells have haptics of their own. */
function vibrate(pattern: number | number[]) {
  if (getHostKind() === "web" && hapticsAllowed()) navigator.vibrate?.(pattern);
}
