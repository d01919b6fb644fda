/*
 * Takes a phone shell's start from a finished sign-in to its first screen without asking the
 * server for data, since the bundle is already in hand. The bundle is spread over the root's
 * stores first, and only then is a screen chosen: the first run, the place where a reloaded page
 * was left, or home. That order matters, because the first-run choice reads the switches back from
 * the root.
 */
import { acceptLaunchConsents } from "../../api/account/profile";
import { applyDeviceProfile } from "../../core/device/profile";
import { resolveSession } from "../../core/session/scope";
import { recordAppOpen } from "../../core/telemetry/app-open";
import { trackOnboarding } from "../../core/telemetry/queue";
import type { NativeReady } from "../../shell/native/gate-state";
import { detectPageReload } from "../../ui/resume/page-reload";
import { readResumePlace, resumeBackTab } from "../../ui/resume/resume-place";
import { applyTodayPractice } from "../navigation/apply-today-practice";
import { openScreen } from "../navigation/open-screen";
import type { Root } from "../root/root";
import { chooseFirstRunVariant } from "./first-run-choice";
import type { HeldBoot } from "./hold-boot";

/** In the phone shell somebody is signed in before the root begins, and their data is there. */
export async function arriveNative(
  root: Root,
  { identity, bundle }: NativeReady,
  sameBoot: HeldBoot,
): Promise<void> {
  const { accessToken, expiresIn, accountId, guest } = identity;
  resolveSession(accessToken);
  // The one wait in here. It passes through `sameBoot` before anything is written to the root.
  const wasReloaded = sameBoot(await detectPageReload());
  recordAppOpen(undefined, undefined, "native");
  applyDeviceProfile();

  const { profile, quotas, features, todayPractice } = bundle;
  const { firstName = "", onboardingCompleted: isOnboarded } = profile;
  // Without an identity profile one is made up from the account: somebody past onboarding counts
  // as "active", anybody else as "onboarding".
  const identityProfile = profile.identityProfile ?? {
    id: accountId,
    status: isOnboarded ? "active" : "onboarding",
    locale: "ru",
  };
  root.data.set({ quotas, flags: features.flags, config: features.config });
  root.person.set({
    firstName,
    photoUrl: profile.photoUrl,
    answers: profile.onboardingAnswers,
    createdAt: profile.createdAt,
    isOnboarded,
    mayAskName: !firstName && !guest,
  });
  // Nothing fresher is awaited here, so the data counts as settled from the start.
  root.boot.set({
    session: { accessToken, expiresIn, profile: identityProfile },
    isDataSettled: true,
  });
  if (todayPractice) applyTodayPractice(root, todayPractice, { resume: true });

  if (!isOnboarded) beginFirstRun(root, accountId, guest === true);
  else if (!wasReloaded || !resumeWhereLeft(root, accountId)) openScreen(root, "home");
  // Comes after the screen is chosen, so that "ready" never stands for a start without one. The
  // consents below are sent without waiting, and their failure holds nobody up.
  root.boot.set({ phase: "ready", isFinished: true });
  acceptLaunchConsents(accessToken).catch(() => {});
}

/** The phone had ended the page in the background. Whoever comes back soon should not notice. */
function resumeWhereLeft(root: Root, accountId: string): boolean {
  const screen = readResumePlace(accountId);
  if (!screen) return false;
  const tab = resumeBackTab(accountId);
  const isPracticeOrProfile = tab === "practice_hub" || tab === "profile";
  // Where the way back leads, set before the screen opens. Speech left from the "courses" tab
  // returns to "home", from "profile" to "profile". The trainer keeps every tab but "courses",
  // which becomes "home" too. A condition that is false spreads nothing, so the other returns stay
  // as they were.
  root.screen.set({
    ...(screen === "speech" && { speechReturn: isPracticeOrProfile ? tab : "home" }),
    ...(screen === "situation" && { situationReturn: isPracticeOrProfile ? tab : "home" }),
    ...(screen === "trainer" && { trainerReturn: tab === "courses" ? "home" : tab }),
  });
  openScreen(root, screen);
  return true;
}

function beginFirstRun(root: Root, accountId: string, isGuest: boolean) {
  const { flags, config } = root.data.get();
  const { kind } = chooseFirstRunVariant({
    flagOn: flags.first_run_v9,
    config: config.first_run_v9,
    accountId,
    onboardingCompleted: false,
  });
  if (flags.first_run_v9) {
    trackOnboarding("onboarding_boot_ready", {
      reason: "first_run_v9",
      variant: kind === "v9" ? "a" : "b",
      platform: "ios",
    });
  }
  // A guest gets v9 whatever the switch and the draw say; for others the choice above holds.
  const isV9 = isGuest || kind === "v9";
  root.person.set({ isInFirstRun: true, firstRunV9: isV9 ? { replay: false } : null });
  openScreen(root, isV9 ? "first_run_v9" : "first_run");
}
