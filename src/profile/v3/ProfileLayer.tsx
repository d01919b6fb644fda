import { type ReactNode, useEffect, useId } from "react";
import { createPortal } from "react-dom";
import { useBackButtonHandler, useTelegramBackAvailable } from "../../core/bridge/back-handlers";
import { DetailFrame } from "../../ui/frames/DetailFrame";
import { FrameBar } from "../../ui/frames/FrameBar";
import { EDGE_SWIPE_LAYER } from "../../ui/gestures/edge-swipe-target";
import { focusModalStart } from "../../ui/sheet/modal-focus";
import { useModal } from "../../ui/sheet/use-modal";

interface ProfileLayerProps {
  title: string;
  onBack: () => void;
  action?: ReactNode;
  "data-invites-platform"?: string;
  children: ReactNode;
}

/** A page over the whole profile. Sheets can lie over it in turn. */
export function ProfileLayer({ title, onBack, action, children, ...marks }: ProfileLayerProps) {
  const titleId = useId();
  const hasHostBack = useTelegramBackAvailable();
  const panel = useModal(onBack, hasHostBack ? undefined : ".sv-frame-bar button");
  useBackButtonHandler(true, onBack);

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
      {...{ [EDGE_SWIPE_LAYER]: "layer" }}
      {...marks}
    >
      <DetailFrame
        action={action}
        bar={
          <FrameBar
            title={title}
            titleId={titleId}
            leave={hasHostBack ? null : "back"}
            onLeave={onBack}
          />
        }
      >
        {children}
      </DetailFrame>
    </section>,
    document.body,
  );
}
