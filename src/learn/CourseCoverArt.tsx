import { memo, type SyntheticEvent, useState } from "react";
import "./CourseCoverArt.css";

interface CourseCoverArtProps {
  src: string;
  title: string;
  className?: string;
  size?: number;
  /** The first that people see. */
  priority?: boolean;
  /** Marks a picture that its box would cut too much from, so that the styles can fit it in. */
  fitWide?: boolean;
}

/** How much of a picture's width may be cut off. */
const MAX_CUT = 0.12;

export const CourseCoverArt = memo(function CourseCoverArt({
  src,
  title,
  className = "course-stack-art",
  size = 88,
  priority = false,
  fitWide = false,
}: CourseCoverArtProps) {
  // Each remembers its picture: the next one starts without.
  const [failed, setFailed] = useState<string>();
  const [loaded, setLoaded] = useState<string>();
  const [wide, setWide] = useState<string>();

  if (failed === src) {
    return (
      <span className={`${className} ${className}--fallback`} aria-hidden="true">
        {Array.from(title.trim())[0] ?? "S"}
      </span>
    );
  }

  function measure({ currentTarget }: SyntheticEvent<HTMLImageElement>) {
    setLoaded(src);
    if (fitWide && isWide(currentTarget)) setWide(src);
  }
  return (
    <img
      src={src}
      alt=""
      className={className}
      width={size}
      height={size}
      decoding="async"
      fetchPriority={priority ? "high" : undefined}
      loading={priority ? "eager" : undefined}
      data-wide={wide === src ? "" : undefined}
      data-loaded={loaded === src ? "" : undefined}
      onLoad={measure}
      onError={() => setFailed(src)}
    />
  );
});

type Sizes = Record<"naturalWidth" | "naturalHeight" | "clientWidth" | "clientHeight", number>;

export function isWide({ naturalWidth, naturalHeight, clientWidth, clientHeight }: Sizes): boolean {
  if (Math.min(naturalWidth, naturalHeight, clientWidth, clientHeight) <= 0) return false;
  const width = (naturalWidth * clientHeight) / naturalHeight;
  return (width - clientWidth) / width > MAX_CUT;
}
