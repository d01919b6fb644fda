import { useState } from "react";

/** A served picture, or an empty place of its size until it is drawn. */
export function Picture({ src, className }: { src: `/${string}`; className?: string }) {
  const [isMissing, setMissing] = useState(false);
  return (
    <img
      className={className}
      src={src}
      alt=""
      style={isMissing ? { visibility: "hidden" } : undefined}
      onError={() => setMissing(true)}
    />
  );
}
