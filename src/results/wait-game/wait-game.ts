/* The game's code, which comes with the first wait. */

export { WaitGameHandoff } from "./WaitGameHandoff";
export { WaitGameInline } from "./WaitGameInline";
