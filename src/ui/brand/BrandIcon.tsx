import {
  type CSSProperties,
  type Ref,
  useEffect,
  useImperativeHandle,
  useRef,
  useState,
} from "react";
import { motionAllowed } from "../../core/device/motion";
import { classNames } from "../class-names";
import { useBrandArt } from "../switches/switches";
import { BrandIconLayers } from "./BrandIconLayers";
import type { BrandIconId } from "./brand-icon-id";
import { BRAND_ICONS, brandIconSpec } from "./icons";
import "./BrandIcon.css";
import "./icon-motion.css";

interface BrandIconProps {
  id: BrandIconId;
  /** In pixels; the icon's own size without it. */
  size?: number;
  /** When it moves, once: as it appears, as it scrolls into view, or never. */
  play?: "mount" | "view" | "none";
  /** Milliseconds that it lets pass first. */
  delay?: number;
  className?: string;
  loading?: "eager" | "lazy";
  ref?: Ref<HTMLSpanElement>;
}

/** An icon of several sheets that moves once and then stands still. */
export function BrandIcon({
  id,
  size,
  play = "mount",
  delay = 0,
  className,
  loading = "eager",
  ref,
}: BrandIconProps) {
  const spec = brandIconSpec(id, useBrandArt());
  const isRedrawn = spec !== BRAND_ICONS[id];
  const pixels = size ?? spec.size;

  const icon = useRef<HTMLSpanElement>(null);
  useImperativeHandle(ref, () => icon.current as HTMLSpanElement);
  const stage = usePlayStage(icon, play, delay);

  const classes = classNames(
    "bi",
    `bi--${id}`,
    isRedrawn && "bi--v2",
    STAGE_CLASSES[stage],
    className,
  );
  return (
    <span
      ref={icon}
      className={classes}
      style={{ "--bi-s": `${pixels}px` } as CSSProperties}
      data-brand-icon={id}
      aria-hidden="true"
    >
      <BrandIconLayers layers={spec.layers} of={{ id, isRedrawn, size: pixels, loading }} />
    </span>
  );
}

/** Plays the icon once more. */
export function replayBrandIcon(icon: HTMLElement | null | undefined): void {
  if (!icon || !motionAllowed()) return;
  icon.classList.remove("is-pre", "is-play");
  void icon.offsetWidth; // Without a layout in between, the browser sees no change.
  icon.classList.add("is-play");
}

type PlayStage = "pre" | "play" | "rest";
const STAGE_CLASSES = { pre: "is-pre", play: "is-play", rest: "" };
const IMAGES_LIMIT_MS = 250;

/** Waits unseen for its pictures and its turn, so that it doesn't move before it is complete. */
function usePlayStage(
  icon: { current: HTMLElement | null },
  play: NonNullable<BrandIconProps["play"]>,
  delay: number,
): PlayStage {
  const [stage, setStage] = useState<PlayStage>(() =>
    play !== "none" && motionAllowed() ? "pre" : "rest",
  );
  const isWaiting = stage === "pre";

  useEffect(() => {
    const element = icon.current;
    if (!isWaiting || !element) return undefined;
    let isWanted = true;
    let timer: ReturnType<typeof setTimeout> | undefined;

    async function start(waiting: HTMLElement) {
      const turn = new Promise<void>((resolve) => {
        if (delay > 0) timer = setTimeout(resolve, delay);
        else resolve();
      });
      await Promise.all([imagesDecoded(waiting), turn]);
      if (isWanted) setStage("play");
    }

    let observer: IntersectionObserver | undefined;
    if (play === "view" && typeof IntersectionObserver === "function") {
      observer = new IntersectionObserver(
        (entries) => {
          if (!entries.some((entry) => entry.isIntersecting)) return;
          observer?.disconnect();
          void start(element);
        },
        { threshold: 0.1 },
      );
      observer.observe(element);
    } else void start(element);

    return () => {
      isWanted = false;
      clearTimeout(timer);
      observer?.disconnect();
    };
  }, [icon, isWaiting, play, delay]);

  return stage;
}

async function imagesDecoded(icon: HTMLElement): Promise<void> {
  // One that can't be shown is left out; the others move without it.
  const decodings = [...icon.querySelectorAll("img")].map((image) =>
    image.decode().catch(() => {}),
  );
  const limit = new Promise((resolve) => setTimeout(resolve, IMAGES_LIMIT_MS));
  await Promise.race([Promise.all(decodings), limit]);
}
