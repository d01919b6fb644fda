import type { TrainerLevelRow } from "./api";
import { levelLastTakeNote as noteOf } from "./texts";

/* One piece of late code: what the ports of entries, results, the practice tab and the profile get. */

export { LevelBar } from "./LevelBar";
export { LevelEmblem } from "./LevelEmblem";
export { LevelPathSheet } from "./LevelPathSheet";
export { levelProgressDelta, useTrainerLevelOf } from "./store";
export { levelHeadline, percentOf } from "./texts";
export { LevelCeremonyHost } from "./views/LevelCeremonyHost";
export { ProfileLevelsBlock, TrainerPathSection } from "./views/LevelLists";
export { TrainerLevelTop } from "./views/TrainerLevelTop";

/** A result knows less of a row than the note needs, but hands back the whole one that it got. */
export const levelLastTakeNote: (row: TrainerLevelRow, before: TrainerLevelRow) => string = noteOf;
