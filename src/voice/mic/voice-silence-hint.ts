import { createStore, useStore } from "../../core/store";

/** Whether exercises that listen say so when they hear nothing. */
const hint = createStore(false);

export const publishVoiceSilenceHint = hint.set;
export const readVoiceSilenceHint = hint.get;
export const useVoiceSilenceHint = () => useStore(hint);
