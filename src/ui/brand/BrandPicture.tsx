import type { ReactNode } from "react";
import { resolveArtFallback } from "../art-fallback";
import { classNames } from "../class-names";
import { useBrandArt } from "../switches/switches";
import { trainerArtSources } from "./art-sources";
import "./BrandPicture.css";

interface BrandPictureProps {
  /** A picture that lies there for both densities, without its ending. */
  retina?: string;
  /** Any other picture. */
  file?: string;
  size: number;
  /** In its place while the redrawn pictures are off. */
  fallback: ReactNode;
  className?: string;
}

export function BrandPicture({
  retina,
  file = "",
  size,
  fallback,
  className = "",
}: BrandPictureProps) {
  if (!useBrandArt()) return fallback;
  return (
    <img
      {...(retina ? trainerArtSources(retina) : { src: resolveArtFallback(file) })}
      className={classNames("brand-pic", className)}
      alt=""
      aria-hidden="true"
      width={size}
      height={size}
      decoding="async"
      draggable={false}
    />
  );
}
