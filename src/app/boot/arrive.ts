/*
 * Leads from an answered sign-in to the first screen, in two rounds. The first uses the copy kept
 * on this device and can put a member at home before the network has answered. The second waits a
 * limited time for the fresh answer, lays it over the copy and hands the best profile it has to
 * `openFirstScreen`. A failure on the way shows only if nothing stands yet, and the boot is marked
 * finished either way unless another one has taken its place.
 */
import type { AskedAhead } from "../../api/start/ask-ahead";
import type { BootstrapBundle } from "../../api/start/bootstrap";
import type { BootstrapProfile } from "../../api/start/member";
import { withDeadline } from "../../core/api/wall-clock";
import { messengerWebApp } from "../../core/host/platform";
import { resolveSession, StaleSessionError } from "../../core/session/scope";
import type { TelegramAuthResponse } from "../../core/session/sign-in-answer";
import { readStartParam } from "../../core/start-param";
import { type FreshStart, warmBootstrap } from "../../ui/resume/warm-bootstrap";
import { applyTodayPractice } from "../navigation/apply-today-practice";
import type { Root } from "../root/root";
import type { HeldBoot } from "./hold-boot";
import { openFirstScreen, reportTrafficSource } from "./open-first-screen";
import { standAtHome } from "./stand-at-home";

/**
 * Counted from the moment `questionsAsked` is done, not from the call of `arrive`, so the whole
 * wait can be longer.
 */
const FRESH_ANSWER_MS = 8000;

export const PROFILE_NOT_LOADED = "Профиль не загрузился. Проверьте интернет.";

/**
 * Somebody is signed in. Home stands at once if this device has today's copy of it; the server's fresh
 * answer, or the lack of one, then decides what else there is to see.
 */
export async function arrive(
  root: Root,
  signedIn: TelegramAuthResponse,
  ahead: AskedAhead,
  questionsAsked: Promise<unknown>,
  sameBoot: HeldBoot,
): Promise<void> {
  const { accessToken: token, profile: identity, user } = signedIn;
  resolveSession(token);
  reportTrafficSource(identity.id, token, readStartParam(), true);
  const { expiresIn } = signedIn;
  root.boot.set({
    step: "bootstrap",
    session: { accessToken: token, expiresIn, profile: identity },
  });
  root.person.set({ firstName: user.first_name, photoUrl: user.photo_url });

  const { warm, finish } = warmBootstrap(token, ahead);
  const fresh = finish();
  if (warm) {
    takeServerData(root, warm);
    // Keeps the switches of the copy apart, because a fresh bundle overwrites `flags` further
    // down.
    root.data.set({ copyFlags: root.data.get().flags });
    const { createdAt, onboardingCompleted: isOnboarded } = warm.profile;
    root.person.set({ createdAt });
    // Somebody new may have something else to see first, which home would only flash in front of.
    if (isOnboarded) {
      root.person.set({ isOnboarded });
      standAtHome(root);
    }
  }

  try {
    // Its failure counts below, and only if somebody still waits for it.
    fresh.catch(() => {});
    await questionsAsked;
    const outcome = sameBoot(await withDeadline(fresh, Date.now() + FRESH_ANSWER_MS));
    // Asked once more, since the session may have changed during the wait. A `StaleSessionError`
    // is the one failure that the catch below passes on to the caller.
    resolveSession(token);
    const answer = outcome.timedOut ? null : outcome.value;
    const bundle = answer?.kind === "bootstrap" ? answer.bundle : null;
    if (bundle) {
      takeServerData(root, bundle);
      if (bundle.todayPractice) applyTodayPractice(root, bundle.todayPractice, { resume: true });
    }
    // From the best source to the poorest. After a timeout the answer is null and `profileOf`
    // gives undefined, so the copy's profile is taken, and without a copy the little that the
    // sign-in told.
    const profile = profileOf(answer) ?? warm?.profile ?? minimalProfile(signedIn);
    root.boot.set({ isDataSettled: true });
    takeProfile(root, profile);

    // False if there is neither a copy nor a bundle, for instance when the answer held a profile
    // alone. The root has then got no switches from here.
    const hasFlags = Boolean(warm || bundle);
    await openFirstScreen({ root, token, accountId: identity.id, profile, hasFlags, sameBoot });
  } catch (error) {
    // Before any write, so that a boot that is over leaves the root alone.
    sameBoot();
    if (error instanceof StaleSessionError) throw error;
    // Turns an unknown date into null but keeps the one that the copy brought.
    root.person.set({ createdAt: root.person.get().createdAt ?? null });
    // Whoever already sees a screen isn't troubled with the error; the others get home together
    // with it.
    if (root.boot.get().phase !== "ready") {
      root.person.set({ profileError: PROFILE_NOT_LOADED });
      standAtHome(root);
    }
  } finally {
    if (!sameBoot.isOver()) root.boot.set({ isFinished: true });
  }
}

function takeServerData(root: Root, { quotas, features }: BootstrapBundle) {
  root.data.set({ quotas, flags: features.flags, config: features.config });
}

/**
 * A bootstrap answer carries the profile inside its bundle, the other kind carries it directly,
 * and null gives undefined.
 */
const profileOf = (answer: FreshStart | null) =>
  answer?.kind === "bootstrap" ? answer.bundle.profile : answer?.profile;

/** What the sign-in alone tells. */
function minimalProfile({ profile, user }: TelegramAuthResponse): BootstrapProfile {
  return {
    firstName: user.first_name,
    photoUrl: user.photo_url,
    onboardingCompleted: profile.status === "active",
    onboardingAnswers: {},
    themePreference: null,
    createdAt: null,
  };
}

function takeProfile(root: Root, profile: BootstrapProfile) {
  const { firstName, photoUrl } = root.person.get();
  const messengerPhoto = messengerWebApp()?.initDataUnsafe?.user?.photo_url;
  // An empty first name gives way to the one from the sign-in, as `||` skips it. For the photo
  // only null and undefined are skipped, and the messenger's own comes before the one stored
  // earlier.
  root.person.set({
    profileError: null,
    firstName: profile.firstName || firstName,
    photoUrl: profile.photoUrl ?? messengerPhoto ?? photoUrl,
    answers: profile.onboardingAnswers,
    createdAt: profile.createdAt,
  });
}
