import { withDeadline } from "../../core/api/wall-clock";
import { markBootStart } from "../../core/boot-marks";
import { StaleSessionError } from "../../core/session/scope";
import { isChunkLoadError } from "../../core/telemetry/issues";
import { forwardChunkFailure } from "../../ui/lazy/chunk-recovery";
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
  // What the phone shell found at its start is of no use to another one.
  if (root.nativeReady && root.boot.get().attempt > 0) return root.nativeReady.startAgain();
  if (!root.nativeReady) markBootStart();
  root.boot.set({
    attempt: root.boot.get().attempt + 1,
    phase: "loading",
    step: "signin",
    stage: "shown",
    error: null,
    codeFailure: null,
    loginExpired: false,
    isFinished: false,
  });
  const sameBoot = holdBoot(root);

  try {
    if (root.nativeReady) {
      const { arriveNative } = sameBoot(await loadArrival("home"));
      await arriveNative(root, root.nativeReady, sameBoot);
      return;
    }
    const questionsAsked = mayBeSignedIn() && askQuizQuestions(root, sameBoot);
    const signedIn = await signInAtBoot(root, sameBoot, () => void runBoot(root));
    if (!signedIn) return;
    const isMember = signedIn.profile.status === "active";
    const arrival = loadArrival(isMember ? "home" : "welcome");
    arrival.catch(() => {}); // its failure counts below
    const { askAhead, askHomeAhead } = sameBoot(await loadFirstCalls());
    const ahead = askAhead(signedIn.accessToken);
    if (isMember && !ahead.copy) askHomeAhead(signedIn.accessToken);
    const questions = questionsAsked || askQuizQuestions(root, sameBoot);
    const { arrive } = sameBoot(await arrival);
    await arrive(root, signedIn, ahead, questions, sameBoot);
  } catch (error) {
    if (error instanceof BootOverError || error instanceof StaleSessionError) return;
    if (!isChunkLoadError(error)) throw error;
    forwardChunkFailure(error);
    if (!sameBoot.isOver()) root.boot.set({ codeFailure: error });
  }
}

/** Settles when the server's questions are there, or have kept the start waiting for long enough. */
function askQuizQuestions(root: Root, sameBoot: HeldBoot): Promise<unknown> {
  const ask = async () => {
    const { getOnboardingQuestions } = await import("../../api/onboarding/quiz");
    const isAnswering = () => ["quiz", "trajectory"].includes(root.screen.get().screen);
    const questions = await getOnboardingQuestions(isAnswering);
    if (questions && !sameBoot.isOver()) root.person.set({ questions });
  };
  const asking = ask().catch(() => {});
  return withDeadline(asking, Date.now() + QUIZ_QUESTIONS_MS);
}
