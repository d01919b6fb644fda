import { useEffect, useEffectEvent } from "react";
import { consumeQuota, getQuotas, type UsageCounter } from "../../../api/trainers/usage";
import { useNewDay } from "../../../core/news";
import type { CoachAttempt } from "../../../voice/poll/coach-attempt";
import { counterGateState, gateKindFromError } from "../../framework/quota";
import type { CoachSetup } from "./use-setup";

/** The gate that a counter closes; null while there are uses left. */
export function gateOf(counter: UsageCounter | null) {
  const state = counterGateState(counter);
  return state === "open" ? null : state;
}

/** Keeps the run's counter up to date. */
export function useUsage({ props: { accessToken }, family: { serverKey }, store }: CoachSetup) {
  const keep = (counter: UsageCounter) => store.dispatch({ type: "set", change: { counter } });

  async function read(): Promise<void> {
    keep((await getQuotas(accessToken, { force: true })).counters[serverKey]);
  }

  /** Also opens a gate that the counter of before had closed. */
  async function readForGate(): Promise<void> {
    await read();
    const { gate, counter } = store.get();
    if (gate) store.dispatch({ type: "gate_changed", gate: gateOf(counter) });
  }

  /** The server has the last word anyway. */
  const refresh = () => void read().catch(() => {});

  /** The coach counts a recording itself. A text is counted from here, once for its id. */
  async function meter({ mode, clientSessionId }: CoachAttempt): Promise<void> {
    const isCurrent = store.hold();
    try {
      if (mode === "voice") await read();
      else keep(await consumeQuota(accessToken, serverKey, `coach:${clientSessionId}`));
    } catch (error) {
      const gate = gateKindFromError(error);
      if (!gate || !isCurrent()) return;
      store.dispatch({ type: "gate_changed", gate });
      refresh();
    }
  }

  const readAtOpening = useEffectEvent(refresh);
  useEffect(() => readAtOpening(), []);
  useNewDay(readForGate);

  return { readForGate, refresh, meter };
}

export type CoachUsage = ReturnType<typeof useUsage>;
