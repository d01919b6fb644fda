import { GLYPHS } from "./glyphs";
import type { IconName } from "./icon-name";

const LOGOS: ReadonlySet<IconName> = new Set(["telegram", "vk", "youtube"]);

/** A drawn line icon in the colour of the text around it. Whoever holds it gives it a name. */
export function Icon({ name, size = 22, className, filled = false }: IconProps) {
  const isSolid = filled || LOGOS.has(name);
  return (
    <svg
      viewBox="0 0 24 24"
      width={size}
      height={size}
      className={className}
      fill={isSolid ? "currentColor" : "none"}
      fillRule="evenodd"
      stroke="currentColor"
      strokeWidth={isSolid ? 0 : 2}
      strokeLinecap="round"
      strokeLinejoin="round"
      aria-hidden="true"
      focusable="false"
    >
      {/* A name from newer data draws nothing, and its place stays. */}
      <path d={GLYPHS[name]} />
    </svg>
  );
}

export interface IconProps {
  name: IconName;
  size?: number;
  className?: string;
  filled?: boolean;
}
