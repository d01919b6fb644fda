const GOLD = ["#6b1f2a", "#dfb162", "#ba7c2a", "#3f0f15", "#f6dfa4"];
const STANDARD = ["#6b1f2a", "#0f766e", "#3f3f46", "#3f0f15", "#e4e4e7"];

/** The colours of confetti, one particle after the other. */
export const ritualPalette = (isGold: boolean): readonly string[] => (isGold ? GOLD : STANDARD);
