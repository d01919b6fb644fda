import { preloadableImport } from "../ui/lazy/preloadable-import";

/* What comes with its first use. The app asks for it ahead once its switch is on. */

export const loadResultViews = preloadableImport(() => import("./result-views"));
