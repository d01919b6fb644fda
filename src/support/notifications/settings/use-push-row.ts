/*
 * Turns what the device says about push into one state for a row, and lets the user ask for
 * permission or switch notifications. The first read and the later actions go through
 * settleInSession and end in stateOf or register. A generation number drops answers that belong to
 * an earlier token, set of ports or attempt.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { settleInSession } from "../../../core/session/hold-session";
import {
  forgetDeniedDevice,
  handOverRoute,
  nativePush,
  type PushState,
  registerDevice,
  rememberToken,
} from "../../../shell/push/push";

export type PushRowState =
  | { status: "loading" | "absent" | "ask" | "denied" | "no_token" | "error" }
  | { status: "ready"; enabled: boolean; device: PushState };

const PUSH_PORTS = { port: nativePush, register: registerDevice, forget: forgetDeniedDevice };
export type PushRowPorts = typeof PUSH_PORTS;

/** Whether this phone gets notifications. `onChanged`: the server may remind another way now. */
export function usePushRow(token: string, onChanged: () => void, ports = PUSH_PORTS) {
  const [state, setState] = useState<PushRowState>({ status: "loading" });
  const [action, setAction] = useState<"idle" | "running" | "failed">("idle");
  const [attempt, setAttempt] = useState(0);
  // Raised by the effect's cleanup. Work begun under a lower number may still finish, but no
  // longer sets state.
  const generation = useRef(0);
  // A ref, because two presses before the next render would both read the old action.
  const isRunning = useRef(false);

  // The order of the checks matters: the token is looked at only after permission is settled. A
  // plain read leaves enabled undefined, while enable passes true.
  async function stateOf(device: PushState | null, enabled?: boolean): Promise<PushRowState> {
    if (!device) return { status: "absent" };
    handOverRoute(device.route);
    if (device.permission === "undetermined") return { status: "ask" };
    if (device.permission === "denied") {
      // If this rejects, "denied" isn't returned and the read or action counts as failed.
      if (device.token) await ports.forget(token, device.token).then(onChanged);
      return { status: "denied" };
    }
    if (!device.token) return { status: "no_token" };
    rememberToken(device.token);
    return register(device, enabled);
  }

  async function register(device: PushState, wanted?: boolean): Promise<PushRowState> {
    const { enabled } = await ports.register(token, device, wanted);
    return { status: "ready", enabled, device };
  }

  const read = useEffectEvent(() =>
    settleInSession(token, async (sameSession) =>
      stateOf(sameSession(await ports.port.pushStatus())),
    ),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of these is a reason to read again
  useEffect(() => {
    const mine = generation.current;
    // An action cut off by a new generation returns early in run without clearing these, so they
    // are cleared here. Otherwise the row would stay busy.
    isRunning.current = false;
    setAction("idle");
    setState({ status: "loading" });
    void read().then((end) => {
      if (!end || generation.current !== mine) return;
      setState(end.stage === "ready" ? end.data : { status: "error" });
    });
    return () => {
      generation.current += 1;
    };
  }, [token, ports, attempt]);

  async function run(act: () => Promise<PushRowState>) {
    if (isRunning.current) return;
    const mine = generation.current;
    isRunning.current = true;
    setAction("running");
    const end = await settleInSession(token, act);
    if (generation.current !== mine) return;
    isRunning.current = false;
    setAction(end?.stage === "failed" ? "failed" : "idle");
    // A failed action keeps the state that was shown and raises only saveError; onChanged hears of
    // successes alone.
    if (end?.stage !== "ready") return;
    setState(end.data);
    onChanged();
  }

  return {
    state,
    busy: action === "running",
    saveError: action === "failed",
    enable: () => run(async () => stateOf(await ports.port.requestPush(), true)),
    // Reuses the device from the last reading and asks for the opposite of the enabled value shown
    // now.
    toggle: () =>
      run(async () => (state.status === "ready" ? register(state.device, !state.enabled) : state)),
    reload: () => setAttempt((count) => count + 1),
  };
}
