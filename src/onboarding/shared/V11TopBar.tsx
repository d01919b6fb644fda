import { FrameBar } from "../../ui/frames/FrameBar";

interface V11TopBarProps {
  title?: string;
  /** Makes the title the screen's heading, to which the focus can be moved. */
  titleId?: string;
  action?: { kind: "back" | "close"; label: string; onClick: () => void } | null;
}

export const V11TopBar = ({ title, titleId, action }: V11TopBarProps) => (
  <FrameBar
    title={title}
    titleId={titleId}
    isHeading={titleId !== undefined}
    leave={action?.kind}
    leaveLabel={action?.label}
    onLeave={action?.onClick}
  />
);

export const backAction = (onBack?: () => void) =>
  onBack && ({ kind: "back", label: "Назад", onClick: onBack } as const);
