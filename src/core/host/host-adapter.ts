import type { HomeScreen } from "./install-prompt";
import type { DeviceHint, HostKind } from "./kind";
import type { HapticImpactStyle, HapticNotifyType } from "./platform";

export type ShareOutcome = "shared" | "copied" | "cancelled" | "failed";

/** What screens may ask of the host without knowing it. No call ever throws for want of a facility. */
export interface HostAdapter {
  /** "web" inside the messenger as well; `getHostKind` tells the two apart. */
  kind: HostKind;
  isActive: boolean;
  subscribeActivity(listener: () => void): () => void;
  isPhoneDevice: boolean;
  deviceHint: DeviceHint;
  homeScreen?: HomeScreen;
  setOrientation(mode: "auto" | "portrait"): void;
  hapticImpact(style?: HapticImpactStyle): void;
  hapticNotify(type?: HapticNotifyType): void;
  hapticSelection(): void;
  openExternal(url: string): void;
  share(url: string, text: string): Promise<ShareOutcome>;
  close(): void;
  backButton: { show(): void; hide(): void };
  storage: HostStorage;
}

export interface HostStorage {
  get(key: string): Promise<string | null>;
  set(key: string, value: string): Promise<void>;
  remove(key: string): Promise<void>;
}
