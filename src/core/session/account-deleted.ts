import { createStore } from "../store";

/**
 * Set from the confirmed deletion of an account until its notice is closed. Meanwhile the phone
 * shell shows that notice instead of signing in again.
 */
const justDeleted = createStore(false);

export const markAccountJustDeleted = () => justDeleted.set(true);
export const clearAccountJustDeleted = () => justDeleted.set(false);
export const isAccountJustDeleted = justDeleted.get;
export const subscribeAccountJustDeleted = justDeleted.subscribe;
