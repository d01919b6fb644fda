import { subscribeAccessToken } from "../../core/session/access-token";
import { isAccountJustDeleted } from "../../core/session/account-deleted";
import { lastLoginRefused } from "../../core/session/sign-in";
import type { Root } from "../root/root";
import { runBoot } from "./run-boot";

/** Starts a root, and follows whether its person stays signed in until the returned function is called. */
export function runRoot(root: Root): () => void {
  // It stays silent, since a new sign-in would make a new account.
  if (isAccountJustDeleted()) {
    root.boot.set({ isAccountGone: true });
    return () => {};
  }

  root.page.isGone = false;
  let hasLeft = false;
  // Whatever ended the root before this one finishes first. And in development React mounts twice at once.
  queueMicrotask(() => hasLeft || void runBoot(root));
  const unsubscribe = subscribeAccessToken((accessToken) => {
    const { session } = root.boot.get();
    // A renewed token is no change of person: each call finds the newest one by itself, and another
    // token in the session would begin anew whatever the screens hang on it.
    if (!session || accessToken) return;
    if (isAccountJustDeleted()) root.boot.set({ isAccountGone: true });
    else root.boot.set({ session: null, phase: "error", loginExpired: lastLoginRefused() });
  });
  return () => {
    unsubscribe();
    hasLeft = true;
    root.page.isGone = true;
  };
}
