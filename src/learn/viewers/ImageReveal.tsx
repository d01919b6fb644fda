/*
 * Shows one of several pictures in a dialog over the page, to be swiped, zoomed, stepped through
 * or pulled down to close. The caller keeps the index and hears of changes through callbacks; the
 * phase, the gestures and the close timer live here. Touches go to one long-lived
 * `PictureGestures`, which calls back into `drag`, `step` and `close`, and `drag` writes styles
 * straight to the elements without a render. With an origin, the picture is first laid over it,
 * let go on the next frame, and laid over it again on closing.
 */
import { type KeyboardEvent, useLayoutEffect, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { useBackButtonHandler } from "../../core/bridge/back-handlers";
import { readMotionPrefs } from "../../core/device/motion";
import { classNames } from "../../ui/class-names";
import { Icon } from "../../ui/icons/Icon";
import { CloseMark } from "../../ui/sheet/CloseMark";
import { useModal } from "../../ui/sheet/use-modal";
import { PictureGestures, takePointers, transformOf } from "./picture-gestures";
import {
  containRect,
  flipTransform,
  isSwipeDownClose,
  type Rect,
  swipeDirection,
} from "./reader-math";
import "./ImageReveal.css";

interface ImageRevealProps {
  urls: readonly string[];
  /** The picture shown, which the caller keeps. */
  index: number;
  /** Where the tapped picture stands: it grows out of there and goes back. */
  origin?: Rect;
  onIndex: (index: number) => void;
  onClose: () => void;
}

type ImageRevealPhase = "from" | "open" | "out";

/** The flight back, as long as in the style sheet. */
const CLOSE_MS = 320;

/** Pictures over the whole screen. */
export function ImageReveal({ urls, index, origin, onIndex, onClose }: ImageRevealProps) {
  const [phase, setPhase] = useState<ImageRevealPhase>("from");
  // Keeps the index of the first render, because `origin` is the place of that picture alone.
  const [tapped] = useState(index);
  const panel = useModal(close, ".sv-reveal__close");
  const frame = useRef<HTMLDivElement>(null);
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [gestures, setGestures] = useState<PictureGestures>();
  useBackButtonHandler(true, close);

  // After a step to another picture the dialog fades instead; a step back to the tapped one lets
  // it fly again.
  const flies = origin !== undefined && index === tapped;

  function close() {
    // The button, the back button, the modal and a pull can all ask to close; while the timer
    // runs, further requests do nothing.
    if (closing.current) return;
    gestures?.reset();
    // Has to come before `layOverOrigin`: it empties the frame's transform and would wipe out the
    // flight back.
    drag(0);
    if (readMotionPrefs().motionOff) return onClose();
    setPhase("out");
    if (flies) layOverOrigin();
    closing.current = setTimeout(onClose, CLOSE_MS);
  }

  function layOverOrigin() {
    const image = frame.current?.querySelector("img");
    if (!frame.current || !image || !origin) return;
    const outer = frame.current.getBoundingClientRect();
    const size = { width: image.naturalWidth, height: image.naturalHeight };
    const { x, y, scale } = flipTransform(origin, containRect(size, outer));
    frame.current.style.transform = `translate(${x}px, ${y}px) scale(${scale})`;
  }

  /** The picture follows a finger that pulls it down, and the page behind comes back. */
  function drag(dy: number) {
    // Shrinking stops at 15%, reached at 240 px, while the shade is gone at 360 px. A pull of 180
    // px gives a scale of 0.8875 and a shade of 0.5; zero puts everything back.
    const scale = 1 - Math.min(0.15, dy / 1600);
    panel.current?.classList.toggle("is-dragged", dy > 0);
    panel.current?.style.setProperty("--shade", String(Math.max(0, 1 - dy / 360)));
    if (frame.current) {
      frame.current.style.transform = dy > 0 ? `translateY(${dy}px) scale(${scale})` : "";
    }
  }

  function step(by: number) {
    if (urls.length < 2) return;
    gestures?.reset();
    // The length is added because `%` keeps a minus sign. Of three pictures, a step back from 0
    // gives (0 - 1 + 3) % 3 = 2, and a step on from 2 gives 0.
    onIndex((index + by + urls.length) % urls.length);
  }

  // The gestures are made once and would otherwise hold the functions of the first render, so that
  // a second swipe would step from an outdated index. The effect below has no dependency list and
  // renews them after every render.
  const latest = useRef({ close, step, drag });
  useLayoutEffect(() => {
    latest.current = { close, step, drag };
  });

  useLayoutEffect(() => {
    const box = () => (frame.current as HTMLElement).getBoundingClientRect();
    const own = new PictureGestures({
      box,
      tapZoom: 2.5,
      goesOnWithOneFinger: false,
      onView(view) {
        const image = frame.current?.querySelector("img");
        if (!image) return;
        image.style.transform = transformOf(view);
        image.classList.toggle("is-zoomed", view.zoom > 1);
      },
      onDrag: (_, dy) => latest.current.drag(Math.max(0, dy)),
      onDragEnd(dx, dy, durationMs) {
        // A pull down is tried first, with its speed in pixels per millisecond. `close` resets the
        // drag itself; otherwise the frame goes back before a swipe may step.
        if (isSwipeDownClose(dy, dx, dy / durationMs)) return latest.current.close();
        latest.current.drag(0);
        const direction = swipeDirection(dx, dy);
        if (direction) latest.current.step(direction);
      },
    });
    // Kept in state, not in a ref, because the stage gets its pointer handlers in the render that
    // follows.
    setGestures(own);
    return () => {
      own.end();
      // Once the dialog is gone, a timer still running must not call `onClose`.
      clearTimeout(closing.current);
    };
  }, []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: it takes off once
  useLayoutEffect(() => {
    if (readMotionPrefs().motionOff || !origin) {
      setPhase("open");
      return undefined;
    }
    // Laid over the origin before the first paint; clearing the transform a frame later gives the
    // flight its starting place.
    layOverOrigin();
    const takeOff = requestAnimationFrame(() => {
      if (frame.current) frame.current.style.transform = "";
      setPhase("open");
    });
    return () => cancelAnimationFrame(takeOff);
  }, []);

  // Sits on the dialog's section, so the arrows work while the focus is inside it.
  function answerKey({ key }: KeyboardEvent) {
    if (key === "ArrowRight") step(1);
    if (key === "ArrowLeft") step(-1);
  }

  return createPortal(
    <section
      ref={panel}
      className={classNames("sv-reveal", `is-${phase}`, !flies && "is-fading")}
      role="dialog"
      aria-modal="true"
      aria-label={`Фото ${index + 1} из ${urls.length}`}
      tabIndex={-1}
      onKeyDown={answerKey}
    >
      <div className="sv-reveal__shade" />
      <div className="sv-reveal__stage" {...(gestures && takePointers(gestures))}>
        <div ref={frame} className="sv-reveal__frame">
          <img key={urls[index]} src={urls[index]} alt="" draggable={false} decoding="async" />
        </div>
      </div>
      <button type="button" className="sv-reveal__close" aria-label="Закрыть" onClick={close}>
        <CloseMark tone="disc" size={32} />
      </button>
      {urls.length > 1 && (
        <div className="sv-reveal__steps">
          <button type="button" aria-label="Предыдущее фото" onClick={() => step(-1)}>
            <Icon name="chevron" className="is-mirrored" />
          </button>
          <span aria-live="polite">
            {index + 1} / {urls.length}
          </span>
          <button type="button" aria-label="Следующее фото" onClick={() => step(1)}>
            <Icon name="chevron" />
          </button>
        </div>
      )}
    </section>,
    document.body,
  );
}
