/* What lies over the screens, until the real sheets take its place. */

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
