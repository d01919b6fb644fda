import { createLateModule } from "../../core/late-module";

/** The pulse that a phone gives when the app opens. */
interface LaunchHaptic {
  playLaunchHaptic(): void;
  stopLaunchHaptic(): void;
}

export const launchHaptic = createLateModule<LaunchHaptic>();

/** The app says where the code lies. */
export const plugInLaunchHaptic = launchHaptic.plugIn;
