import { isVoiced } from "../measure/frame-loudness";

export type MicStep = "resonance" | "range";

const SILENCE_GRACE_MS = 2000;
/** A phrase has longer pauses than a hum. */
const SILENCE_HINT_MS: Record<MicStep, number> = { resonance: 5000, range: 7000 };
const VOICE_BACK_MS = 1000;

/** Tells when a step has been silent for long, and when the voice is back for good. */
export function createSilenceWatcher(
  step: MicStep,
  onChange: (isSilent: boolean) => void,
  { now = () => Date.now(), isHidden = () => document.hidden } = {},
) {
  let startedAt = now();
  /** Frames of one kind in a row. */
  let stretch: { isSilent: boolean; since: number } | null = null;
  let isSilent = false;

  function setSilent(next: boolean) {
    if (next === isSilent) return;
    isSilent = next;
    onChange(next);
  }

  return {
    feed(rms: number) {
      if (isHidden()) stretch = null;
      if (isHidden() || now() - startedAt < SILENCE_GRACE_MS) return;
      const isSilentFrame = !isVoiced(rms);
      if (stretch?.isSilent !== isSilentFrame) stretch = { isSilent: isSilentFrame, since: now() };
      const neededMs = isSilentFrame ? SILENCE_HINT_MS[step] : VOICE_BACK_MS;
      if (now() - stretch.since >= neededMs) setSilent(isSilentFrame);
    },
    reset() {
      startedAt = now();
      stretch = null;
      setSilent(false);
    },
  };
}
