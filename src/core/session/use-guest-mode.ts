/*
 * Lets a component follow whether the session is a guest's.
 */
import { useSyncExternalStore } from "react";
import { isGuestSession, onSessionChange } from "./scope";

const isGuest = () => isGuestSession();

export const useGuestMode = () => useSyncExternalStore(onSessionChange, isGuest, isGuest);
