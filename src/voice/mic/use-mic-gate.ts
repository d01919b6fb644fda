import { useEffect, useRef, useState } from "react";
import { useStore } from "../../core/store";
import { useMicCheck } from "./mic-check";
import { createMicGate, type MicGateServices, type MicGateStage } from "./mic-gate";
import { acquireMicStream } from "./mic-session";

/**
 * The microphone gate of one screen:
 *
 *     const result = await gate.open({ consent: () => aiConsentBeforeStart(token), needs: "voice" });
 *     if (result === "open") recorder.start();
 *
 * The stream stays open for the recorder; who gives up calls `releaseMicSession`.
 */
export function useMicGate(onStage?: (stage: MicGateStage) => void) {
  const { check, reset, level } = useMicCheck();
  const services: MicGateServices = { acquire: acquireMicStream, check, stopCheck: reset, onStage };
  const latest = useRef(services);
  latest.current = services;
  const [gate] = useState(() => createMicGate(() => latest.current));
  useEffect(() => gate.cancel, [gate]);

  return { ...gate, stage: useStore(gate.stage), level };
}
