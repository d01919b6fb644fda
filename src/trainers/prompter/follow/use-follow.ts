/*
 * Ties the follower to React: one hook tells whether voice following can be offered, the other
 * runs it while it is switched on. Switching on starts listening and gliding together, and the
 * effect's cleanup stops both. The follower itself outlives these runs, which is how a later one
 * finds the old place.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { hapticImpact } from "../../../core/bridge/haptics";
import { hapticsMicGuardEnabled } from "../../../core/bridge/mic-busy";
import { useStore } from "../../../core/store";
import type { TextMover } from "../stage/text-mover";
import { glideAfterVoice } from "./follow-glide";
import { createFollower } from "./follower";
import { checkRecognition, type FollowStatus, followStatusOf } from "./recognition";

/** Hidden until the phone has answered. */
export function useFollowStatus(isEnabled: boolean): FollowStatus {
  const [status, setStatus] = useState<FollowStatus>("hidden");
  useEffect(() => {
    if (isEnabled) void checkRecognition().then((support) => setStatus(followStatusOf(support)));
  }, [isEnabled]);
  return isEnabled ? status : "hidden";
}

/** While on, the voice leads the text. */
export function useFollow(
  isOn: boolean,
  activeParagraph: number,
  paragraphs: string[],
  mover: TextMover | null,
  onFinished: () => void,
) {
  // Created once, with the paragraphs of the first render; a later array doesn't reach it.
  const [follower] = useState(() => createFollower(paragraphs));
  const view = useStore(follower.view);
  const finish = useEffectEvent(onFinished);
  // As an effect event it reads the paragraph that is active when listening starts, without a
  // change of paragraph restarting the recogniser.
  const listen = useEffectEvent(() => follower.listen(activeParagraph, () => finish()));
  const owesHaptic = useRef(false);

  useEffect(() => {
    if (!isOn || !mover) return undefined;
    const stopListening = listen();
    const stopGliding = glideAfterVoice(follower, mover);
    return () => {
      stopGliding();
      void stopListening().then(() => {
        if (owesHaptic.current) hapticImpact("light");
        owesHaptic.current = false;
      });
    };
  }, [isOn, mover, follower]);

  return {
    view: isOn ? view : null,
    restart: follower.restart,
    jumpTo: follower.jumpTo,
    skip() {
      if (follower.skip()) hapticImpact("light");
    },
    /** An open microphone would swallow the haptic, so it waits for its end. */
    feelToggle() {
      // Decided at the moment of the toggle, while the view still says "listening"; the cleanup
      // pays the debt after the stop.
      owesHaptic.current = view.recognition === "listening" && hapticsMicGuardEnabled();
      if (!owesHaptic.current) hapticImpact("light");
    },
  };
}
