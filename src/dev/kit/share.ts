import type { CSSProperties } from "react";

/** How far a bar, a meter or a track has come, in percent. */
export const share = (percent: number) => ({ "--v": `${percent}%` }) as CSSProperties;
