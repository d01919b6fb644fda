import { withDeadline } from "../../core/api/wall-clock";
import { markBootStart } from "../../core/boot-marks";
import { resumeLastSession } from "../../core/session/last-session";
import { StaleSessionError } from "../../core/session/scope";
import type { Root } from "../root/root";
import { loadArrival, loadFirstCalls } from "./arrival-code";
import { BootOverError, type HeldBoot, holdBoot } from "./hold-boot";
import { mayBeSignedIn } from "./may-be-signed-in";
import { signInAtBoot } from "./sign-in-at-boot";

const QUIZ_QUESTIONS_MS = 1200;

/**
 * From nothing to the first screen: who is it, what do they see at once, and where did they want to go.
 * Every "try again" is a new start; it begins from scratch, and the one before it falls silent.
 */
export async function runBoot(root: Root): Promise<void> {
  if (!root.nativeReady) markBootStart();
  root.boot.set({
    attempt: root.boot.get().attempt + 1,
    phase: "loading",
    step: "signin",
    stage: "shown",
    error: null,
    loginExpired: false,
    isFinished: false,
  });
  const sameBoot = holdBoot(root);

  try {
    if (root.nativeReady) {
      const { arriveNative } = sameBoot(await loadArrival());
      await arriveNative(root, root.nativeReady, sameBoot);
      return;
    }
    const questionsAsked = mayBeSignedIn() && askQuizQuestions(root, sameBoot);
    // Home stands for whoever was here last, until the sign-in says that it's somebody else.
    const last = hasLink() ? null : resumeLastSession();
    const signingIn = signInAtBoot(root, sameBoot);
    const isConfirmed = signingIn.then((answer) => answer !== null);
    isConfirmed.catch(() => {});

    const signedIn = last ?? (await signingIn);
    if (!signedIn) return;
    const { askAhead } = sameBoot(await loadFirstCalls());
    const ahead = askAhead(signedIn.accessToken);
    const { arrive } = sameBoot(await loadArrival());
    // A site that can't be reached may have said so before home's code was there.
    if (root.boot.get().phase === "error") return;
    const isAnswered = Promise.all([
      isConfirmed,
      questionsAsked || askQuizQuestions(root, sameBoot),
    ]).then(([isSignedIn]) => isSignedIn);
    await arrive(root, signedIn, ahead, isAnswered, sameBoot);
  } catch (error) {
    const isNobodysBusiness = error instanceof BootOverError || error instanceof StaleSessionError;
    if (!isNobodysBusiness) throw error;
  }
}

/** It may lead elsewhere than home, and is followed as soon as it's sure for whom. */
const hasLink = () =>
  /start(app|_?param)(=|%3D)[^&%]/i.test(window.location.search + window.location.hash);

/** Settles when the server's questions are there, or have kept the start waiting for long enough. */
function askQuizQuestions(root: Root, sameBoot: HeldBoot): Promise<unknown> {
  const ask = async () => {
    const { getOnboardingQuestions } = await import("../../api/onboarding/quiz");
    const questions = await getOnboardingQuestions();
    if (questions && !sameBoot.isOver()) root.person.set({ questions });
  };
  const asking = ask().catch(() => {});
  return withDeadline(asking, Date.now() + QUIZ_QUESTIONS_MS);
}
