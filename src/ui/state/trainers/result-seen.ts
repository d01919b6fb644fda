import { createListeners } from "../../../core/util/listeners";

const listeners = createListeners();

/** A training result has just come onto the screen. */
export const notifyResultSeen = () => listeners.tell();
export const subscribeResultSeen = (listener: () => void) => listeners.add(listener);
