import { currentSession, type SessionRecord, sessionGeneration } from "../../core/session/scope";
import { createStore } from "../../core/store";
import { type GateState, initialGateState } from "./gate-state";

/*
 * Whatever is awaited in the gate may have been overtaken meanwhile: by a newer attempt, by a cancel or a
 * sign-out, or by another account. So each attempt takes the next number, and after every wait only the
 * current one may go on.
 */

export type GateCore = ReturnType<typeof createGateCore>;

export function createGateCore() {
  const state = createStore<GateState>(initialGateState());
  return {
    state,
    set: (change: Partial<GateState>) => state.set({ ...state.get(), ...change }),
    isMounted: false,
    /** Goes up with every attempt; an older one finds another number here, and stops. */
    number: 0,
    /** An attempt, a cancel or a sign-out is under way; nothing else begins meanwhile. */
    isInFlight: false,
    /** The person has chosen on the welcome, which stays as it is from then on. */
    hasActedOnWelcome: false,
  };
}

/** Takes the place of whatever was under way, whose answer will come to nothing. */
export function beginAttempt(core: GateCore) {
  core.number += 1;
  const { number } = core;
  const generation = sessionGeneration();
  let identity: SessionRecord | null = null;
  const isLatest = () => core.isMounted && core.number === number;
  return {
    number,
    isLatest,
    /** From now on the session that it has brought has to stay. */
    brought(session: SessionRecord) {
      identity = session;
    },
    isCurrent: () => isLatest() && sessionGeneration() === (identity?.epoch ?? generation),
    /** The call that refused the session has ended it already; the refusal must still be shown. */
    hasLostSession: () => isLatest() && currentSession() === null,
  };
}

export function abandonAttempt(core: GateCore, change: Partial<GateState>): void {
  core.number += 1;
  core.isInFlight = false;
  core.set({ busy: false, busyProvider: null, ...change });
}
