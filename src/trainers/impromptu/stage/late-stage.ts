import { createLateComponent } from "../../../ui/lazy/late-component";
import { preloadableImport } from "../../../ui/lazy/preloadable-import";

/** Asked for as soon as the trainer opens, so that the microphone doesn't wait for it. */
export const loadStage = preloadableImport(() => import("./ImpromptuB10Stage"));

export const LateStage = createLateComponent(loadStage, (module) => module.ImpromptuB10Stage);
