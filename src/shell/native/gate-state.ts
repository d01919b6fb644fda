import type { BootstrapBundle } from "../../api/start/bootstrap";
import {
  type ClientUpgradeRequiredState,
  clientUpgradeRequiredState,
} from "../../core/api/client-header";
import { isAndroidShell } from "../../core/host/kind";
import { isAccountJustDeleted } from "../../core/session/account-deleted";
import type { SessionRecord } from "../../core/session/scope";
import { pageWasReloaded } from "../../ui/resume/page-reload";
import type { SignInKind } from "../guest/guest-sign-in";
import { readGuestFirstRun } from "./auth-options";
import { isReturningDevice } from "./returning-device";

/** Who is signed in, and what the app begins with. */
export interface NativeReady {
  identity: SessionRecord;
  bundle: BootstrapBundle;
  /** Asks the phone once more who is signed in; their app takes the place of this one. */
  startAgain: () => void;
}

export interface GateState {
  /** None while the gate shows screens of its own. */
  ready: NativeReady | null;
  accountDeleted: boolean;
  busy: boolean;
  busyProvider: SignInKind | null;
  appleOffered: boolean;
  googleOffered: boolean;
  /** The phone can sign in through the messenger; the server has to offer it too. */
  telegramCapable: boolean;
  telegramOffered: boolean;
  /** The boot stage stands in for the door while the phone says who was here. */
  returning: boolean;
  /** The phone had ended the page: its second start says nothing. */
  quiet: boolean;
  bootStep: "signin" | "bootstrap";
  /** Counts the tries of the boot stage. */
  attempt: number;
  /** Today's copy of what the accepted account begins with. */
  savedBundle: BootstrapBundle | null;
  openedSaved: boolean;
  /** The boot stage takes its leave over the app. */
  stageOverApp: boolean;
  error: string | null;
  /** The phone knows somebody whom the app couldn't open for: it can be tried again. */
  openFailure: string | null;
  /** Signed out on this phone, while the server has not heard of it. */
  signOutPending: boolean;
  upgrade: ClientUpgradeRequiredState | null;
  /** Whether new phones begin as guests; null until the server has ever said. */
  guestFirstRun: boolean | null;
  optionsSlow: boolean;
  /** The person asked for the ways to sign in. */
  showSignIn: boolean;
  askOpen: boolean;
  /** A guest becomes somebody else. */
  guestSwitching: boolean;
}

export const initialGateState = (): GateState => ({
  ready: null,
  accountDeleted: isAccountJustDeleted(),
  busy: false,
  busyProvider: null,
  appleOffered: !isAndroidShell(),
  googleOffered: false,
  telegramCapable: false,
  telegramOffered: false,
  returning: isReturningDevice(),
  quiet: pageWasReloaded() === true,
  bootStep: "signin",
  attempt: 0,
  savedBundle: null,
  openedSaved: false,
  stageOverApp: false,
  error: null,
  openFailure: null,
  signOutPending: false,
  upgrade: clientUpgradeRequiredState(),
  guestFirstRun: readGuestFirstRun(),
  optionsSlow: false,
  showSignIn: false,
  askOpen: false,
  guestSwitching: false,
});

export type GateScreen = "upgrade" | "deleted" | "app" | "stage" | "plain" | "welcome" | "ways";

export function gateScreen(state: GateState): GateScreen {
  if (state.upgrade) return "upgrade";
  if (state.ready) return "app";
  if (state.accountDeleted) return "deleted";
  if (state.returning) return "stage";
  if (state.guestSwitching) return "plain";
  if (state.guestFirstRun === null && !state.optionsSlow) return "plain";
  return state.guestFirstRun && !state.showSignIn ? "welcome" : "ways";
}

/**
 * Whoever is known here would begin anew, with an empty account: they first try to open the app, or
 * another way in.
 */
export const mayBeginAsGuest = ({
  guestFirstRun,
  showSignIn,
  busy,
  openFailure,
  attempt,
  error,
}: GateState) =>
  guestFirstRun === true && showSignIn && !busy && (!openFailure || attempt > 0 || error !== null);

export const hasTelegramWay = ({ telegramCapable, telegramOffered }: GateState) =>
  telegramCapable && telegramOffered;
