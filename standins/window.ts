import type { MessengerStandin } from "./messenger/bridge";
import type { ShellStandin } from "./shell/plugins";

declare global {
  interface Window {
    /** The host's side of the page, for tests and for the frame around it. */
    sanvelStandin?: MessengerStandin | ShellStandin;
  }
}
