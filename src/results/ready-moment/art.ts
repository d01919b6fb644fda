/** The bulb that lights up when an analysis is ready, and the point from which its light spreads. */
export const ANALYSIS_READY_ART = {
  base: "/rituals/analysis-ready-v2-base@2x.webp",
  glow: "/rituals/analysis-ready-v3-glow@2x.webp",
  lit: "/rituals/analysis-ready-v2-filament-lit@2x.webp",
  glowOrigin: "53.2% 36.7%",
} as const;
