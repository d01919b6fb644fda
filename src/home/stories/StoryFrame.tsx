import {
  type HTMLAttributes,
  type ReactNode,
  type RefCallback,
  type RefObject,
  useRef,
} from "react";
import { classNames } from "../../ui/class-names";
import { CloseMark } from "../../ui/sheet/CloseMark";
import type { TrainerHue } from "../../ui/trainer-hue";
import { type StoryLayerActions, useStoryLayer } from "./use-story-layer";
import "../../ui/patterns/Stage.css";
import "../../ui/patterns/Story.css";
import "../../ui/sheet/Sheet.css";
import "./StoryFrame.css";

interface StoryFrameProps extends HTMLAttributes<HTMLDivElement>, StoryLayerActions {
  hue: TrainerHue;
  count: number;
  index: number;
  /** Changes with every start of a slide. */
  turn: number;
  /** Grows with the time, on slides that have one. */
  bar: RefObject<HTMLElement | null>;
  isTimed: boolean;
  /** Beside the close button. */
  head?: ReactNode;
  /** Null where the host has a button for it. */
  onClose: (() => void) | null;
  /** From `useExitGhost`, for stories that go at once. */
  exit?: RefCallback<HTMLElement>;
}

/** What all stories stand in: the whole screen, the lamp, and above it how far one has come. */
export function StoryFrame({
  hue,
  count,
  index,
  turn,
  bar,
  isTimed,
  head,
  onClose,
  keys,
  onPulledAway,
  exit,
  className = "",
  children,
  ...dialog
}: StoryFrameProps) {
  const panel = useRef<HTMLDivElement>(null);
  const { isNext } = useStoryLayer({ panel, keys, onPulledAway });
  return (
    <div ref={exit} className="sv-story-layer">
      <div className="sv-sheet-backdrop" aria-hidden="true" />
      <div
        ref={panel}
        className={classNames("sv-story", isNext && "is-next", className)}
        role="dialog"
        aria-modal="true"
        tabIndex={-1}
        data-hue={hue}
        {...dialog}
      >
        <div className="sv-story-bars" aria-hidden="true">
          {Array.from({ length: count }, (_, place) => (
            <i
              key={place === index ? `turn ${turn}` : place}
              ref={isTimed && place === index ? bar : undefined}
              className={segmentClass(place - index, isTimed)}
            />
          ))}
        </div>
        <header className="sv-story-head">
          {head}
          {onClose && (
            <button type="button" aria-label="Закрыть" onClick={onClose}>
              <CloseMark tone="disc" size={32} />
            </button>
          )}
        </header>
        {children}
      </div>
    </div>
  );
}

/** `distance` from the current one. Without a time to show, the current one is full. */
function segmentClass(distance: number, isTimed: boolean): string | undefined {
  if (distance < 0) return "is-done";
  if (distance > 0) return undefined;
  return isTimed ? "is-active" : "is-active is-full";
}
