import { useEffect, useEffectEvent } from "react";

/* What lies over the screens, until the real sheets take its place. */

/** A sheet that has nothing to show yet: whoever waits for it goes on at once. */
function PassThrough({ onPass }: { onPass: () => void }) {
  const pass = useEffectEvent(onPass);
  useEffect(() => pass(), []);
  return null;
}

export const PracticeReminderOptInSheet = ({
  onClose,
}: {
  open: boolean;
  accessToken: string;
  onClose: () => void;
}) => <PassThrough onPass={onClose} />;

export const PushSoftAsk = ({ onDone }: { accessToken: string; onDone: () => void }) => (
  <PassThrough onPass={onDone} />
);

export const GuestSavedNotice = ({ onDone }: { saved: boolean; onDone: () => void }) => (
  <PassThrough onPass={onDone} />
);

export interface DeviceSurfacesHostProps {
  accessToken: string;
  enabled: boolean;
  canPrompt: boolean;
  devicesOpen: boolean;
  onOpenDevices: () => void;
  onCloseDevices: () => void;
  onOpenResult: (sessionId: string) => void;
  onLaunchToday: () => void;
  onLaunchWarmup: () => void;
}
export const DeviceSurfacesHost = (_: DeviceSurfacesHostProps) => null;

export const AndroidSiteUpdate = (_: { flagOn: boolean; config: unknown }) => null;
