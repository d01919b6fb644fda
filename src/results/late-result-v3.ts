import { createLateComponent } from "../ui/lazy/late-component";
import { preloadableImport } from "../ui/lazy/preloadable-import";

/** Apart from the other views: few see this look. */
export const loadResultV3 = preloadableImport(() => import("./result-v3/ResultV3"));
export const LateResultV3 = createLateComponent(loadResultV3, ({ ResultV3 }) => ResultV3);
