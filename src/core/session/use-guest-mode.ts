import { useSyncExternalStore } from "react";
import { isGuestSession, onSessionChange } from "../core/session/scope";

const isGuest = () => isGuestSession();

export const useGuestMode = () => useSyncExternalStore(onSessionChange, isGuest, isGuest);
