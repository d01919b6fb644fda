/*
 * Checks when the gate in front of a recording opens, what it reports when it doesn't, and when it
 * leaves the microphone alone. Each test builds a gate from mock services and compares the result
 * of `open` with the stage or the calls made. That a microphone was heard is remembered for the
 * whole module, so the helper asks for a recheck to make the tests independent of their order.
 */
import { expect, test, vi } from "vitest";
import { slowAnswer } from "../../core/util/testing";
import { createMicGate, type MicGateServices } from "./mic-gate";

function openGate(changes: Partial<MicGateServices> = {}, hidden = false) {
  // The gate reads `document.hidden` itself, at several points of the way.
  vi.stubGlobal("document", { hidden });
  const services = {
    acquire: vi.fn(async () => ({}) as MediaStream),
    check: vi.fn<MicGateServices["check"]>(async () => "heard"),
    stopCheck: vi.fn(),
    ...changes,
  };
  const gate = createMicGate(() => services);
  gate.recheckNextTime();
  return { gate, ...services };
}

/**
 * The gate goes by the message: "UNSUPPORTED" has its own result, any other failure counts as
 * denied.
 */
const refuse = (message: string) => ({ acquire: () => Promise.reject(new Error(message)) });

// A refusal stays on the stage for the screen to explain, while a hidden page goes back to idle.
test.each([
  { result: "unsupported", stage: "unsupported", services: refuse("UNSUPPORTED") },
  { result: "denied", stage: "denied", services: refuse("NotAllowedError") },
  { result: "silent", stage: "silent", services: { check: async () => "silent" as const } },
  { result: "hidden", stage: "idle", services: {}, hidden: true },
])("the gate stays closed: $result", async ({ result, stage, services, hidden }) => {
  const { gate } = openGate(services, hidden);
  expect(await gate.open({ needs: "voice" })).toBe(result);
  expect(gate.stage.get()).toBe(stage);
});

test("who was heard is not checked again, until a take was hardly audible", async () => {
  const { gate, check } = openGate();
  await gate.open({ needs: "voice" });
  expect(await gate.open({ needs: "voice" })).toBe("open");
  // The first pass was heard and also used up the recheck the helper had asked for.
  expect(check).toHaveBeenCalledOnce();
  gate.recheckNextTime();
  await gate.open({ needs: "voice" });
  expect(check).toHaveBeenCalledTimes(2);
});

test("the microphone is not touched behind another app, without a consent or for a late one", async () => {
  const behind = openGate({}, true);
  expect(await behind.gate.open({ needs: "voice" })).toBe("hidden");
  expect(behind.acquire).not.toHaveBeenCalled();

  const { gate, acquire } = openGate();
  expect(await gate.open({ consent: async () => false, needs: "stream" })).toBe("declined");

  // The consent arrives after `cancel`, so even a yes is too late and `open` gives null.
  const consent = slowAnswer<boolean>();
  const opening = gate.open({ consent: () => consent.answer, needs: "stream" });
  gate.cancel();
  consent.give(true);
  expect(await opening).toBeNull();
  expect(acquire).not.toHaveBeenCalled();
});
