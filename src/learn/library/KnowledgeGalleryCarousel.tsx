/*
 * Shows a gallery one picture at a time and opens the current one larger, either in the
 * late-loaded reveal viewer or in the Lightbox below. The carousel owns the place; arrows, dots,
 * swipes and the larger view all change it through the same setter, and it is wrapped to a valid
 * index on each render. Pictures are primed before they are drawn, and the neighbours of the
 * current one are primed ahead.
 */
import { type PointerEvent, Suspense, useEffect, useRef, useState } from "react";
import { createPortal } from "react-dom";
import type { KnowledgeItem } from "../../api/learn/knowledge";
import { useBackButtonHandler } from "../../core/bridge/back-handlers";
import { isImagePrimed, primeImage } from "../../ui/brand/load-ahead";
import { classNames } from "../../ui/class-names";
import { Icon } from "../../ui/icons/Icon";
import { GestureHint } from "../../ui/kit/GestureHint";
import { createLateComponent } from "../../ui/lazy/late-component";
import { preloadableImport } from "../../ui/lazy/preloadable-import";
import { CloseMark } from "../../ui/sheet/CloseMark";
import { useModal } from "../../ui/sheet/use-modal";
import { LateViewer } from "../viewers/LateViewer";
import type { Rect } from "../viewers/reader-math";
import "../../ui/skeleton/Skeleton.css";
import "./KnowledgeGalleryCarousel.css";

/**
 * Kept apart from the component so that the code can be fetched before the first tap.
 */
const viewer = preloadableImport(() => import("../viewers/ImageReveal"));
const ImageReveal = createLateComponent(viewer, (code) => code.ImageReveal);

interface KnowledgeGalleryCarouselProps {
  items: NonNullable<KnowledgeItem["gallery"]>;
  /** A tapped picture grows out of its place. */
  reveal?: boolean;
}

/** Pictures to leaf through, and to see larger. */
export function KnowledgeGalleryCarousel({ items, reveal = false }: KnowledgeGalleryCarouselProps) {
  // Entries with a missing or blank address are dropped first, so indexes and counts refer to
  // pictures that can be shown.
  const urls = items.flatMap(({ url }) => (url?.trim() ? [url] : []));
  const [place, setPlace] = useState(0);
  const [opened, setOpened] = useState<{ origin?: Rect } | null>(null);
  const [wasTapped, setTapped] = useState(false);
  const picture = useRef<HTMLButtonElement>(null);
  const count = urls.length;
  // The stored place may lie outside the list, and this wraps it. With 3 pictures, -1 gives ((-1 %
  // 3) + 3) % 3 = 2, the last, and 3 gives 0. The added count is needed because % keeps the minus
  // sign.
  const index = count > 0 ? ((place % count) + count) % count : 0;
  const step = (by: number) => setPlace(index + by);
  const swipe = useSwipe(step);

  // Joined into one string so that the effect compares it by value; a new array would run the
  // effect on every render. At index 0, at(-1) yields the last picture.
  const neighbours = count > 1 ? [urls.at(index - 1), urls[(index + 1) % count]].join(" ") : "";
  useEffect(() => {
    for (const url of neighbours.split(" ")) void primeImage(url);
  }, [neighbours]);
  useEffect(() => {
    if (reveal) void viewer.preload();
  }, [reveal]);

  const current = urls[index];
  // Stands after the hooks, so that their order is the same with and without pictures.
  if (!current) return null;

  function open() {
    setTapped(true);
    // Measured at the moment of the tap, since scrolling moves the picture in the window. Only the
    // reveal viewer gets this origin.
    const image = picture.current?.querySelector("img");
    setOpened({ origin: reveal ? image?.getBoundingClientRect() : undefined });
  }

  const viewerProps = {
    urls,
    index,
    onIndex: setPlace,
    onClose: () => setOpened(null),
  };
  return (
    <div className="sv-gallery" aria-hidden={opened && !reveal ? true : undefined}>
      <div className="sv-gallery__stage" {...swipe}>
        <button ref={picture} type="button" aria-label="Открыть фото" onClick={open}>
          <GalleryFrameImage key={current} src={current} eager />
          <GestureHint id="knowledge-gallery-tap" variant="tap" dismissed={wasTapped} />
        </button>
      </div>
      {count > 1 && (
        <div className="sv-gallery__steps">
          <button type="button" aria-label="Предыдущее фото" onClick={() => step(-1)}>
            ‹
          </button>
          <div role="tablist" aria-label="Галерея">
            {urls.map((url, at) => (
              <button
                key={url}
                type="button"
                role="tab"
                aria-label={`Фото ${at + 1}`}
                aria-selected={at === index}
                onClick={() => setPlace(at)}
              />
            ))}
          </div>
          <button type="button" aria-label="Следующее фото" onClick={() => step(1)}>
            ›
          </button>
        </div>
      )}
      {opened && reveal && (
        <LateViewer of={ImageReveal} failed="Фото не открылось. Проверьте интернет.">
          <Suspense>
            <ImageReveal {...viewerProps} origin={opened.origin} />
          </Suspense>
        </LateViewer>
      )}
      {opened && !reveal && <Lightbox {...viewerProps} />}
    </div>
  );
}

const SWIPE_PX = 40;

/** Leafs on when a finger goes sideways. A swipe is no tap: the click after it opens nothing. */
function useSwipe(onStep: (by: -1 | 1) => void) {
  // Null between gestures, so a pointer that goes up without having gone down here is ignored.
  const start = useRef<{ x: number; y: number } | null>(null);
  const hasSwiped = useRef(false);
  return {
    onPointerDown({ clientX, clientY }: PointerEvent) {
      start.current = { x: clientX, y: clientY };
      hasSwiped.current = false;
    },
    onPointerUp({ clientX, clientY }: PointerEvent) {
      if (!start.current) return;
      const dx = clientX - start.current.x;
      const dy = clientY - start.current.y;
      start.current = null;
      // At least 40 px sideways, and no less sideways than up or down. From dx = -60, dy = 20
      // comes step(1), the next picture; dx = 50, dy = 70 is left to scrolling.
      if (Math.abs(dx) < SWIPE_PX || Math.abs(dx) < Math.abs(dy)) return;
      hasSwiped.current = true;
      onStep(dx < 0 ? 1 : -1);
    },
    onClickCapture(event: React.MouseEvent) {
      // The capture phase reaches this wrapper before the button inside, so stopping here keeps
      // the button's onClick from running. The flag is cleared either way, and the next real tap
      // works.
      if (hasSwiped.current) event.stopPropagation();
      hasSwiped.current = false;
    },
  };
}

interface GalleryFrameImageProps {
  src: string;
  className?: string;
  /** Somebody looks at it already. */
  eager?: boolean;
}

/** A picture that shows once it is whole; until then its place is kept. */
function GalleryFrameImage({ src, className, eager = false }: GalleryFrameImageProps) {
  // Read once at mount, so a picture already primed shows without a placeholder. Callers key this
  // component by address; without the key, a new src would inherit the readiness of the former
  // one.
  const [isReady, setReady] = useState(() => isImagePrimed(src));
  useEffect(() => {
    // Keeps a late answer from marking the picture ready after an unmount or a change of src.
    let isWanted = true;
    void primeImage(src).then(() => isWanted && setReady(true));
    return () => {
      isWanted = false;
    };
  }, [src]);

  if (!isReady) return <span className={classNames("sv-skel-block", className)} />;
  return (
    <img
      className={className}
      src={src}
      alt=""
      decoding={eager ? "sync" : "async"}
      loading={eager ? "eager" : "lazy"}
      fetchPriority={eager ? "high" : "low"}
      draggable={false}
    />
  );
}

interface LightboxProps {
  urls: readonly string[];
  index: number;
  onIndex: (index: number) => void;
  onClose: () => void;
}

/**
 * Drawn into the body, outside the gallery that is aria-hidden meanwhile. React events still rise
 * through the component tree, but the Lightbox sits beside the stage and not in it, so one swipe
 * does not step twice.
 */
function Lightbox({ urls, index, onIndex, onClose }: LightboxProps) {
  const panel = useModal(onClose, ".sv-lightbox__close");
  // May pass -1 or the length of the list; the carousel wraps it on its next render.
  const swipe = useSwipe((by) => onIndex(index + by));
  useBackButtonHandler(true, onClose);
  // The class lies on the body just as long as the Lightbox is mounted.
  useEffect(() => {
    document.body.classList.add("has-lightbox");
    return () => document.body.classList.remove("has-lightbox");
  }, []);

  return createPortal(
    <section
      ref={panel}
      className="sv-lightbox"
      role="dialog"
      aria-modal="true"
      aria-label={`Фото ${index + 1} из ${urls.length}`}
      tabIndex={-1}
      {...swipe}
    >
      <button
        type="button"
        className="sv-lightbox__shade"
        aria-hidden="true"
        tabIndex={-1}
        onClick={onClose}
      />
      <button type="button" className="sv-lightbox__close" aria-label="Закрыть" onClick={onClose}>
        <CloseMark tone="disc" size={32} />
      </button>
      <button type="button" className="sv-lightbox__picture" aria-label={`Фото ${index + 1}`}>
        <GalleryFrameImage key={urls[index]} src={urls[index] ?? ""} eager />
      </button>
      {urls.length > 1 && (
        <div className="sv-lightbox__steps">
          <button type="button" aria-label="Предыдущее фото" onClick={() => onIndex(index - 1)}>
            <Icon name="chevron" className="is-mirrored" />
          </button>
          <span aria-live="polite">
            {index + 1} / {urls.length}
          </span>
          <button type="button" aria-label="Следующее фото" onClick={() => onIndex(index + 1)}>
            <Icon name="chevron" />
          </button>
        </div>
      )}
    </section>,
    document.body,
  );
}
