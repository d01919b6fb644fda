/** Joins what keeps the root fresh. Draws nothing, so its state redraws no screen. */
export const RootEffects = () => null;
