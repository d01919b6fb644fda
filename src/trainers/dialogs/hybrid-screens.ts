/* What only the hybrid mode shows after a talk. It comes late. */
export { DialogHybridResult } from "./result/DialogHybridResult";
export { DialogNextStep } from "./result/DialogNextStep";
