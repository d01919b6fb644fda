import { loadNativeRoutes } from "../../core/api/native-routes";

/** For the phone shell's start: its first calls shouldn't have to wait for their own code. */
export const preloadNativeModules = () => Promise.all([loadNativeRoutes(), import("./facade")]);
