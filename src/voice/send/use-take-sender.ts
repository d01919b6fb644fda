import { useEffect, useRef, useState } from "react";
import { useStore } from "../../core/store";
import { tokenSubject } from "../../core/token-subject";
import { isTakeWaiting } from "../offline/offline-take-list";
import { subscribeOfflineTakes } from "../offline/offline-takes";
import { createTakeSender, type TakeSenderOptions } from "./take-sender";

/**
 * The sender of one screen:
 *
 *     const monitor = useCoachAttemptPoll({ accessToken, scenarioId, onReady, … });
 *     const sender = useTakeSender({ accessToken, monitor });
 *
 *     const outcome = await sender.send({
 *       attempt,
 *       request: async () => buildRequest(take, await readAudioBase64(take.blob)),
 *     });
 *     if (outcome) show(outcome);
 */
export function useTakeSender(options: TakeSenderOptions) {
  const latest = useRef(options);
  latest.current = options;
  const [sender] = useState(() => createTakeSender(() => latest.current));
  useEffect(() => subscribeOfflineTakes(sender.hearQueue), [sender]);

  const { send, forget } = sender;
  const state = useStore(sender.state);
  // One of an earlier visit can still wait on the device, and has to say so again.
  const { accessToken, monitor } = options;
  const found = sender.hasTake() ? null : monitor?.attempt;
  const isFoundHere =
    found && !found.sessionId && isTakeWaiting(tokenSubject(accessToken), found.clientSessionId);
  const savedOffline = state.savedOffline ?? (isFoundHere ? found.clientSessionId : null);
  return { ...state, savedOffline, send, forget };
}
