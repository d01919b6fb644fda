/*
 * Prepares a guest's first run and puts a sign-in question between the run and its next step. The
 * caller gets a beforeContinue function that opens the question and a sheet to render; every way
 * of closing the sheet gives the same answer, so the run goes on.
 */
import { useEffect } from "react";
import { holdGuestSignInPrompt } from "../../shell/guest/guest-prompt";
import { currentGuestSignIn, type SignInRequest } from "../../shell/guest/guest-sign-in";
import { lateScreen } from "../../ui/lazy/late-screen";
import { useQuestion } from "../shared/use-question";
import {
  createV9FirstRunState,
  loadV9FirstRunState,
  reduceV9FirstRun,
  saveV9FirstRunState,
} from "../shared/v9-state";
import { WowSaveSheet } from "../wow/wow-screens";

const GuestSaveSheet = lateScreen(
  () => import("../../shell/guest/GuestSaveSheet"),
  "GuestSaveSheet",
);

/** A guest was greeted by the shell already, and begins with the phrase. */
export function primeGuestFirstRun(accountId: string, now = Date.now()): void {
  // A saved state is left alone, so calling this again doesn't throw progress away.
  if (loadV9FirstRunState(accountId)) return;
  saveV9FirstRunState(accountId, reduceV9FirstRun(createV9FirstRunState(now), { type: "speak" }));
}

/**
 * Without a current guest sign-in the optional call gives undefined, which becomes "failed".
 */
const signIn = async (request: SignInRequest) =>
  (await currentGuestSignIn()?.signIn(request)) ?? "failed";

/** Asks a guest to sign in before the run goes on. Whatever the answer, it goes on. */
export function useGuestSave(
  isGuest: boolean,
  isWow: boolean,
  { nameMissing, onNamed }: { nameMissing?: () => boolean; onNamed?: (name: string) => void },
) {
  const { isOpen, ask, answer } = useQuestion();
  // What the hold returns is the effect's cleanup, run on unmount or when isGuest changes.
  useEffect(() => (isGuest ? holdGuestSignInPrompt() : undefined), [isGuest]);

  const close = () => answer(true);
  const common = { open: isOpen, onSignIn: signIn, onLater: close };
  const sheet = isWow ? (
    <WowSaveSheet {...common} nameMissing={nameMissing} onNamed={onNamed} onDone={close} />
  ) : (
    <GuestSaveSheet {...common} onSaved={close} />
  );
  // isOpen keeps the sheet rendered if isGuest turns false while the question is still open.
  return { beforeContinue: isGuest ? ask : undefined, sheet: (isGuest || isOpen) && sheet };
}
