import { useState } from "react";
import { BrandIcon } from "../../../ui/brand/BrandIcon";
import type { BrandIconId } from "../../../ui/brand/brand-icon-id";
import { useBrandIcons } from "../../../ui/switches/switches";

const SIZE = 88;

interface VoiceStepArtProps {
  name: string;
  /** Stands in for a picture that doesn't load. */
  fallback?: string;
  /** These two take the pictures' places where picture icons are on. */
  icon?: BrandIconId;
  fallbackIcon?: BrandIconId;
}

export function VoiceStepArt({ name, fallback, icon, fallbackIcon }: VoiceStepArtProps) {
  const hasIcons = useBrandIcons();
  const [failedName, setFailedName] = useState<string | null>(null);
  const hasFallenBack = fallback !== undefined && failedName === name;
  // An icon wins at once. fallbackIcon waits for the picture to fail, so until then the exercise's
  // own picture shows even with icons on.
  const shownIcon = icon ?? (hasFallenBack ? fallbackIcon : undefined);

  if (hasIcons && shownIcon) return <BrandIcon id={shownIcon} size={SIZE} />;
  return (
    <img
      src={`/trainers/voice/${hasFallenBack ? fallback : name}.webp`}
      alt=""
      aria-hidden="true"
      width={SIZE}
      height={SIZE}
      decoding="async"
      onError={() => setFailedName(name)}
    />
  );
}
