import { type ReactNode, useEffect, useId } from "react";
import { createPortal } from "react-dom";
import { useBackButtonHandler, useTelegramBackAvailable } from "../../core/bridge/back-handlers";
import { EDGE_SWIPE_LAYER } from "../gestures/edge-swipe-target";
import { focusModalStart } from "../sheet/modal-focus";
import { useModal } from "../sheet/use-modal";
import { FrameBar } from "./FrameBar";
import "./Frame.css";

interface FrameLayerProps {
  title: string;
  /** Its own way out, left away where the messenger has a button for it. */
  leave?: "back" | "close";
  /** However that is asked: by the button, a key, the phone's back or a swipe. */
  onLeave: () => void;
  /** At the right end of the bar. */
  end?: ReactNode;
  /** Off while leaving would lose something, and asks first. */
  swipes?: boolean;
  "data-invites-platform"?: string;
  /** The frame that holds this bar. */
  children: (bar: ReactNode) => ReactNode;
}

/** A page over the whole app. Sheets can lie over it in turn. */
export function FrameLayer({
  title,
  leave = "back",
  onLeave,
  end,
  swipes = true,
  children,
  ...marks
}: FrameLayerProps) {
  const titleId = useId();
  const hasHostBack = useTelegramBackAvailable();
  const panel = useModal(onLeave, hasHostBack ? undefined : ".sv-frame-bar button");
  useBackButtonHandler(true, onLeave);

  useEffect(() => {
    function keepFocusInside({ target }: FocusEvent) {
      const layer = panel.current;
      if (layer && target instanceof Node && !layer.contains(target)) focusModalStart(layer);
    }
    document.addEventListener("focusin", keepFocusInside);
    return () => document.removeEventListener("focusin", keepFocusInside);
  }, [panel]);

  return createPortal(
    <section
      ref={panel}
      className="sv-frame-layer"
      role="dialog"
      aria-modal="true"
      aria-labelledby={titleId}
      tabIndex={-1}
      {...(swipes && { [EDGE_SWIPE_LAYER]: "layer" })}
      {...marks}
    >
      {children(
        <FrameBar
          title={title}
          titleId={titleId}
          leave={hasHostBack ? null : leave}
          onLeave={onLeave}
          end={end}
        />,
      )}
    </section>,
    document.body,
  );
}
