/*
 * Wraps a page in a layer with a bar: FrameLayer gets the title and any further props and hands
 * back the bar, which DetailFrame receives with the action and the content.
 */
import type { ReactNode } from "react";
import { DetailFrame } from "../../ui/frames/DetailFrame";
import { FrameLayer } from "../../ui/frames/FrameLayer";

interface ProfileLayerProps {
  title: string;
  onBack: () => void;
  action?: ReactNode;
  "data-invites-platform"?: string;
  children: ReactNode;
}

/** A page over the whole profile. */
export const ProfileLayer = ({ onBack, action, children, ...layer }: ProfileLayerProps) => (
  <FrameLayer onLeave={onBack} {...layer}>
    {(bar) => (
      <DetailFrame bar={bar} action={action}>
        {children}
      </DetailFrame>
    )}
  </FrameLayer>
);
