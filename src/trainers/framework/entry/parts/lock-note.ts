import { LOCK_LATER } from "../../../levels/locks";

/** Said when somebody presses a locked thing that has no words of its own. */
export const lockedNote = (label: string) => `«${label}»: ${LOCK_LATER.toLowerCase()}`;
