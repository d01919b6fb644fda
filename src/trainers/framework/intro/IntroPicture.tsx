import { useState } from "react";
import type { IntroArt } from "../game-intro";

/** Takes its other picture when the first one doesn't come; without either its place stays empty. */
export function IntroPicture({ art, className }: { art: IntroArt; className?: string }) {
  const [hasFailed, setFailed] = useState(false);
  return (
    <img
      className={className}
      src={hasFailed ? art.fallback : art.src}
      alt=""
      draggable={false}
      onError={() => setFailed(true)}
    />
  );
}
