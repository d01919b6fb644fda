import { createLateComponent } from "../ui/lazy/late-component";
import { preloadableImport } from "../ui/lazy/preloadable-import";

/** The wait screen comes with the first wait, or ahead of it once its switch is on. */
export const loadWaitScreen = preloadableImport(() => import("./wait/wait-screen"));
export const LateWaitV11 = createLateComponent(loadWaitScreen, ({ WaitV11 }) => WaitV11);
