import { primaryOrigin } from "../../core/api/origins";
import { loadNativeAuthOptions, type NativeAuthOptions, OPTIONS_SLOW_MS } from "./auth-options";
import type { GateCore } from "./gate-core";

/** Asks how the door shall look, until the returned function is called. */
export function askOptions(core: GateCore): () => void {
  let isOver = false;
  let isLate = false;
  const slow = setTimeout(() => {
    isLate = true;
    core.set({ optionsSlow: true });
  }, OPTIONS_SLOW_MS);

  async function ask() {
    const options = await loadOptions();
    clearTimeout(slow);
    if (isOver) return;
    if (options) takeOptions(core, options, isLate);
    else core.set({ guestFirstRun: false });
  }
  void ask();
  return () => {
    isOver = true;
    clearTimeout(slow);
  };
}

/** Null where this build knows no address that phones may call. */
async function loadOptions(): Promise<NativeAuthOptions | null> {
  let origin: string;
  try {
    origin = primaryOrigin("api", true);
  } catch {
    return null;
  }
  return loadNativeAuthOptions(origin);
}

function takeOptions(core: GateCore, options: NativeAuthOptions, isLate: boolean): void {
  const { known, guestFirstRun, telegramSignIn: telegramOffered } = options;
  core.set({ telegramOffered });
  if (core.hasActedOnWelcome) return;
  const former = core.state.get().guestFirstRun;
  // The ways in that are on the screen by now don't give place to a welcome.
  const answered = isLate && former === null ? false : guestFirstRun;
  core.set({ guestFirstRun: known ? answered : (former ?? false) });
}
