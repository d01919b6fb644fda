const SPARKS = 16;

/** Where the sparks of a reward end, in pixels from its middle. Each seed has a pattern of its own. */
export function rewardSparks(seed: number): { x: number; y: number }[] {
  const step = (2 * Math.PI) / SPARKS;
  const turn = ((seed % 7) / 7) * step;
  return Array.from({ length: SPARKS }, (_, index) => {
    const angle = index * step + turn;
    const radius = 72 + ((29 * index + 13 * seed) % 54);
    return { x: Math.round(radius * Math.cos(angle)), y: Math.round(radius * Math.sin(angle)) };
  });
}
