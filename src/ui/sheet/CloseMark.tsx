import { useState } from "react";
import { Icon } from "../icons/Icon";

interface CloseMarkProps {
  tone?: "auto" | "wine" | "cream" | "disc";
  size?: number;
}

/** The drawn cross of close buttons. */
export function CloseMark({ tone = "auto", size = 22 }: CloseMarkProps) {
  const [isMissing, setMissing] = useState(false);
  // Much of what can be closed opens because the network is gone, and the picture with it.
  if (isMissing) return <Icon name="close" size={size} />;

  const file = tone === "auto" ? (isDark() ? "cream" : "wine") : tone;
  return (
    <img
      className={`sv-close-mark sv-close-mark--${tone}`}
      src={`/icons/close/close-${file}.webp`}
      width={size}
      height={size}
      alt=""
      loading="lazy"
      decoding="async"
      draggable={false}
      onError={() => setMissing(true)}
    />
  );
}

function isDark(): boolean {
  const { theme } = document.documentElement.dataset;
  if (theme !== "system") return theme === "dark";
  return window.matchMedia("(prefers-color-scheme: dark)").matches;
}
