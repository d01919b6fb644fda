/**
 * What the page finds around itself: the messenger's bridge (`window.Telegram.WebApp`) and the phone
 * shell (`window.phoneShell`). Both belong to others and come in many versions, so nearly every member
 * may be missing, and any call may throw. Plain types and readers; deciding what to do is up to the rest.
 */

export interface MessengerUser {
  id?: number;
  first_name?: string;
  last_name?: string;
  username?: string;
  language_code?: string;
  photo_url?: string;
  allows_write_to_pm?: boolean;
}

export interface MessengerInsets {
  top?: number;
  right?: number;
  bottom?: number;
  left?: number;
}

export type HapticImpactStyle = "light" | "medium" | "heavy" | "rigid" | "soft";
export type HapticNotifyType = "success" | "warning" | "error";

export interface MessengerHapticFeedback {
  impactOccurred?(style: HapticImpactStyle): void;
  notificationOccurred?(type: HapticNotifyType): void;
  selectionChanged?(): void;
}

export interface MessengerBackButton {
  isVisible?: boolean;
  onClick?(listener: () => void): void;
  offClick?(listener: () => void): void;
  show?(): void;
  hide?(): void;
}

export interface MessengerMainButtonParams {
  text?: string;
  color?: string;
  text_color?: string;
  is_active?: boolean;
  is_visible?: boolean;
}

export interface MessengerMainButton {
  isVisible?: boolean;
  setParams?(params: MessengerMainButtonParams): void;
  onClick?(listener: () => void): void;
  offClick?(listener: () => void): void;
  show?(): void;
  hide?(): void;
  showProgress?(leaveActive?: boolean): void;
  hideProgress?(): void;
}

/** Answers come through callbacks, an error first. */
export interface MessengerCloudStorage {
  getItem?(key: string, done: (error: unknown, value?: string | null) => void): void;
  setItem?(key: string, value: string, done?: (error: unknown, stored?: boolean) => void): void;
  removeItem?(key: string, done?: (error: unknown, removed?: boolean) => void): void;
}

export type MessengerEvent =
  | "activated"
  | "deactivated"
  | "viewportChanged"
  | "fullscreenChanged"
  | "fullscreenFailed"
  | "safeAreaChanged"
  | "contentSafeAreaChanged";

export interface MessengerWebApp {
  initData?: string;
  initDataUnsafe?: { user?: MessengerUser; start_param?: string };
  version?: string;
  platform?: string;
  isActive?: boolean;
  isFullscreen?: boolean;
  viewportHeight?: number;
  viewportStableHeight?: number;
  safeAreaInset?: MessengerInsets;
  contentSafeAreaInset?: MessengerInsets;
  BackButton?: MessengerBackButton;
  MainButton?: MessengerMainButton;
  HapticFeedback?: MessengerHapticFeedback;
  CloudStorage?: MessengerCloudStorage;
  isVersionAtLeast?(version: string): boolean;
  ready?(): void;
  expand?(): void;
  close?(): void;
  requestFullscreen?(): void;
  disableVerticalSwipes?(): void;
  enableClosingConfirmation?(): void;
  disableClosingConfirmation?(): void;
  setHeaderColor?(color: string): void;
  setBackgroundColor?(color: string): void;
  setBottomBarColor?(color: string): void;
  openLink?(url: string): void;
  openTelegramLink?(url: string): void;
  downloadFile?(file: { url: string; file_name: string }, done?: (accepted: boolean) => void): void;
  requestWriteAccess?(done?: (allowed: boolean) => void): void;
  onEvent?(event: MessengerEvent, listener: () => void): void;
  offEvent?(event: MessengerEvent, listener: () => void): void;
}

export type ShellArguments = Record<string, unknown>;

/** An operation of a shell plugin. A rejection may carry a `code`. */
export type ShellOperation = (args?: ShellArguments) => Promise<unknown>;

/** The phone shell's framework, there before the page's first script. */
export interface PhoneShell {
  isNativePlatform?(): boolean;
  /** "ios" or "android". */
  getPlatform?(): string;
  /** Plugins by name, for example `SanvelNativeShell`, each with its operations as methods. */
  Plugins?: Record<string, Record<string, ShellOperation | undefined> | undefined>;
  /** Reaches plugins that the registry doesn't list. */
  nativePromise?(plugin: string, operation: string, args: ShellArguments): Promise<unknown>;
}

declare global {
  interface Window {
    Telegram?: { WebApp?: MessengerWebApp };
    phoneShell?: PhoneShell;
  }
}

export function messengerWebApp(): MessengerWebApp | undefined {
  try {
    return window.Telegram?.WebApp;
  } catch {
    return undefined;
  }
}

/** Tells when a script has brought the bridge, which on a bad network is long after the start. */
export function onMessengerBridge(listener: () => void): () => void {
  const look = ({ target }: Event) => {
    if (target instanceof HTMLScriptElement && messengerWebApp()) listener();
  };
  // A script's "load" doesn't bubble.
  document.addEventListener("load", look, true);
  return () => document.removeEventListener("load", look, true);
}

export function phoneShell(): PhoneShell | undefined {
  try {
    return window.phoneShell;
  } catch {
    return undefined;
  }
}

/** The bridge has no version check before 6.0, so silence means an old messenger. */
export function messengerVersionAtLeast(
  webApp: MessengerWebApp | undefined,
  version: string,
): boolean {
  try {
    return webApp?.isVersionAtLeast?.(version) === true;
  } catch {
    return false;
  }
}
