/*
 * Pairs a still icon with a function that replays it: the ref from useReaderIcon goes to
 * ReaderIcon, which puts it on the brand icon. With the fallback shown, that ref stays null.
 */
import { type ReactNode, type Ref, useRef } from "react";
import { BrandIcon, replayBrandIcon } from "../../ui/brand/BrandIcon";
import { useBrandIcons } from "../../ui/switches/switches";

interface ReaderIconProps {
  id: "reading-fullscreen" | "reading-exit" | "reading-scale" | "reading-scale-out";
  ref: Ref<HTMLSpanElement>;
  fallback: ReactNode;
}

/** An icon of the PDF reader that moves when its button is pressed. */
export const ReaderIcon = ({ id, ref, fallback }: ReaderIconProps) =>
  useBrandIcons() ? <BrandIcon id={id} size={24} play="none" ref={ref} /> : fallback;

export function useReaderIcon() {
  const icon = useRef<HTMLSpanElement>(null);
  return [icon, () => replayBrandIcon(icon.current)] as const;
}
