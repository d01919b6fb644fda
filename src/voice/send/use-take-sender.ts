import { useEffect, useRef, useState } from "react";
import { useStore } from "../../core/store";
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
  return { ...useStore(sender.state), send, forget };
}
