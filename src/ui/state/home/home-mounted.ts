import { createListeners } from "../../../core/util/listeners";

const listeners = createListeners();
let isMounted = false;

/** Home has shown for the first time in the life of the page. */
export function markHomeMounted(): void {
  if (isMounted) return;
  isMounted = true;
  listeners.tell();
}

export const isHomeMounted = () => isMounted;
export const subscribeHomeMounted = (listener: () => void) => listeners.add(listener);
