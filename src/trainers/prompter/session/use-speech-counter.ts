/*
 * Loads the speech quota and gives it out as a counter, a line and a gate to show. The gate is
 * looked at on mounting and on each new day; a refund changes the counter alone.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { getQuotas, type UsageCounter } from "../../../api/trainers/usage";
import { onNewDay } from "../../../core/news";
import { counterGateState, type GateKind, quotaOutLine, quotaState } from "../../framework/quota";

/** The counter is only shown: it never keeps anybody from reading. */
export function useSpeechCounter(token: string) {
  const [counter, setCounter] = useState<UsageCounter | null>(null);
  const [gateKind, setGateKind] = useState<GateKind | null>(null);

  async function load(force: boolean) {
    // A failed request becomes null here, and the last known counter stays in place.
    const speech = (await getQuotas(token, { force }).catch(() => null))?.counters.speech;
    if (speech) setCounter(speech);
    return speech;
  }

  const lookAtGate = useEffectEvent(async () => {
    const gate = counterGateState(await load(false));
    setGateKind(gate === "open" ? null : gate);
  });
  useEffect(() => {
    void lookAtGate();
    // What `onNewDay` returns serves as the effect's cleanup.
    return onNewDay(() => void lookAtGate());
  }, []);

  const quota = counter && quotaState("speech", counter);
  return {
    counter,
    quota,
    outLine: quota ? quotaOutLine(quota) : "",
    gateKind,
    clearGate: () => setGateKind(null),
    // Gives the attempt back on the screen at once: 3 used and 0 remaining become 2 and 1. A
    // counter without a `remaining` is left alone.
    refund() {
      setCounter((now) =>
        now?.remaining == null
          ? now
          : {
              ...now,
              allowed: true,
              reason: "ok",
              used: Math.max(0, now.used - 1),
              remaining: now.remaining + 1,
            },
      );
      // The forced load then puts the server's count in place of the guess, without touching the
      // gate.
      void load(true);
    },
  };
}
