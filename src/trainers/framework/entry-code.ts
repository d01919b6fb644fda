import { preloadableImport } from "../../ui/lazy/preloadable-import";

/** The code of the two entries. It is fetched as soon as its switch turns on. */
export const loadLeverEntry = preloadableImport(() => import("./entry/lever/TrainerEntryV3"));
export const loadClassicEntry = preloadableImport(() => import("./entry/classic/TrainerEntryV2"));
