import { FirstRunV9Host, HomePremium } from "../screens/lazy-screens";

/* What follows the sign-in. It comes late, since those who only see the door don't need it. */
export { arrive } from "./arrive";
export { arriveNative } from "./arrive-native";

export const PRELOADS = { home: HomePremium.preload, welcome: FirstRunV9Host.preload };
