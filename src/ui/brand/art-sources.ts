import { resolveArtFallback } from "../art-fallback";

/** A picture that lies there for both densities, for an `img`. */
export function trainerArtSources(path: string): { src: string; srcSet: string } {
  const src = resolveArtFallback(`${path}@2x.webp`);
  return { src, srcSet: `${src} 2x, ${resolveArtFallback(`${path}@3x.webp`)} 3x` };
}

const RETINA_MODES = ["diction_modes", "diction_today"];

export function trainerModeArt(name: string): { src: string; srcSet?: string } {
  const path = `/trainers/modes/${name}`;
  return RETINA_MODES.includes(name)
    ? trainerArtSources(path)
    : { src: resolveArtFallback(`${path}.webp`) };
}

/** A small part of the trainers' drawn steps, such as the two that make up the question mark. */
export function b10Art(name: string): { src: string; srcSet: string } {
  const path = `/trainers/b10/${name}`;
  const src = resolveArtFallback(`${path}@1x.webp`);
  return { src, srcSet: `${src} 1x, ${resolveArtFallback(`${path}@2x.webp`)} 2x` };
}
