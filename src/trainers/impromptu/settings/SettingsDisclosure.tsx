/*
 * Hides its children behind a button and animates the body's height as it opens and closes. A
 * press stores the height on the screen before the state changes; the layout effect then moves
 * from that height to the new one. With hasGrid the effect does nothing, and the is-grid class is
 * set instead.
 */
import { type MouseEvent, type ReactNode, useId, useLayoutEffect, useRef, useState } from "react";
import { classNames } from "../../../ui/class-names";
import { prefersReducedMotion } from "../../../ui/sound/cues";
import { useMotionFixes } from "../../../ui/switches/switches";
import "./Settings.css";

const OPEN_MS = 220;
const CLOSE_MS = 180;
const EASING = "cubic-bezier(.2,.8,.2,1)";

/** The settings that few people change. */
export function SettingsDisclosure({ children }: { children: ReactNode }) {
  const id = useId();
  const hasGrid = useMotionFixes();
  const [isOpen, setOpen] = useState(false);
  const [isInstant, setInstant] = useState(true);
  const body = useRef<HTMLDivElement>(null);
  const fromPx = useRef<number>(null);

  function toggle({ detail }: MouseEvent) {
    // A click without a pointer comes from the keyboard.
    setInstant(detail === 0 || prefersReducedMotion());
    // In the middle of a movement this is the height reached so far, so a quick second press turns
    // back from there without a jump.
    fromPx.current = body.current?.getBoundingClientRect().height ?? null;
    setOpen(!isOpen);
  }

  useLayoutEffect(() => {
    const element = body.current;
    // fromPx is null until the first press, so nothing moves on mount.
    if (hasGrid || isInstant || fromPx.current === null || !element?.animate) return;
    // is-open is already in the DOM here, and an earlier movement is cancelled, so scrollHeight
    // tells the content's full height.
    const toPx = isOpen ? element.scrollHeight : 0;
    const heights = [fromPx.current, toPx].map((px) => ({ height: `${px}px`, overflow: "hidden" }));
    const movement = element.animate(heights, {
      duration: isOpen ? OPEN_MS : CLOSE_MS,
      easing: EASING,
    });
    // Runs before the next movement and on unmount, so two movements never pull at one element.
    return () => movement.cancel();
  }, [hasGrid, isInstant, isOpen]);

  const classes = classNames(
    "sv-settings-disclosure",
    hasGrid && "is-grid",
    isOpen && "is-open",
    isInstant && "is-instant",
  );
  return (
    <div className={classes}>
      <button
        type="button"
        className="sv-link"
        aria-expanded={isOpen}
        aria-controls={id}
        onClick={toggle}
      >
        Дополнительные параметры {isOpen ? "−" : "+"}
      </button>
      <div id={id} ref={body} className="sv-settings-disclosure__body" inert={!isOpen}>
        <div>{children}</div>
      </div>
    </div>
  );
}
