/* The wait screen's code, which comes with the first wait. */

export { WaitV11 } from "./WaitV11";
export { warmWaitAssets } from "./warm-wait-assets";
