import type { MessengerWebApp } from "../../core/host/platform";
import type { BootStep } from "../../ui/boot/boot-copy";

export type BootPhase = "loading" | "ready" | "error" | "web-sign-in";

/** Who is signed in. The token is replaced whenever it is renewed. */
export interface RootSession {
  accessToken: string;
  /** Seconds. */
  expiresIn: number;
  profile: { id: string; status: string; locale: string };
}

export const INITIAL_BOOT_STATE = {
  phase: "loading" as BootPhase,
  step: "signin" as BootStep,
  /** Counts the starts, each of which ends the one before. */
  attempt: 0,
  /** The boot stage lies over the screens until it has faded and left. */
  stage: "shown" as "shown" | "fading" | "gone",
  /** For the error page: "NO_INIT_DATA", "SESSION_EXPIRED" or what the last failure said. */
  error: null as string | null,
  /** What was thrown when the code that follows the sign-in didn't load. */
  codeFailure: null as unknown,
  /** The messenger's data was refused; trying again won't help. */
  loginExpired: false,
  /** The person has deleted their account. */
  isAccountGone: false,
  emailLinkToken: null as string | null,
  /** A start that got past the sign-in has ended, also without a profile. */
  isFinished: false,
  /** The server's first answer has been taken, or waited for long enough. */
  isDataSettled: false,
  webApp: undefined as MessengerWebApp | undefined,
  session: null as RootSession | null,
};
