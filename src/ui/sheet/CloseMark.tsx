interface CloseMarkProps {
  tone?: "auto" | "wine" | "cream" | "disc";
  size?: number;
}

/** The drawn cross of close buttons. */
export function CloseMark({ tone = "auto", size = 22 }: CloseMarkProps) {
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
    />
  );
}

function isDark(): boolean {
  const { theme } = document.documentElement.dataset;
  if (theme !== "system") return theme === "dark";
  return window.matchMedia("(prefers-color-scheme: dark)").matches;
}
