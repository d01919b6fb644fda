/*
 * Settles where a signed-in visit lands and brings the boot phase in line with it. openFirstScreen
 * turns the link into a destination, then takes one of four ways: a destination that opens now, an
 * onboarded person, a newcomer whose waiting answers have just been sent, or a newcomer at the
 * very start. Screens open through show, which doesn't pull back somebody who has already gone on
 * from home. Answers such as the resolved notification or today's practice pass through sameBoot
 * first, so an overtaken start throws instead of writing to the root.
 */
import { resolveNotificationStartParam } from "../../api/account/inbox";
import { flushPendingOnboarding } from "../../api/onboarding/onboarding";
import { getTodayPractice } from "../../api/practice/daily-practice";
import { waitUntil } from "../../core/api/wall-clock";
import {
  hasPendingIntent,
  type PendingScreen,
  peekLeadContentIntent,
  setPendingScreen,
} from "../../core/pending-intent";
import type { ScreenKey } from "../../core/screen-key";
import { readStartParam } from "../../core/start-param";
import { makeTrafficSourceReporter, recordAppOpen } from "../../core/telemetry/app-open";
import { trackOnboarding } from "../../core/telemetry/queue";
import { isFirstRunStartParam } from "../../ui/first-run-routing";
import { isWelcomeSeen } from "../../ui/state/seen-marks";
import { applyTodayPractice } from "../navigation/apply-today-practice";
import { applyPendingCoachHistory } from "../navigation/navigation";
import { openPendingIntent, openPendingScreen } from "../navigation/open-pending";
import { openScreen } from "../navigation/open-screen";
import { chooseFirstRunVariant, chooseOnboardingRoute } from "./first-run-choice";
import { followLink } from "./follow-link";
import { standAtHome } from "./stand-at-home";
import {
  isWeekStepStartParam,
  markStartParamHandled,
  shouldHandleStartParam,
} from "./start-param-once";
import { type Visit, waitForFlags } from "./visit";

const SECOND_TRY_MS = 600;

/** Once for each account and campaign, as long as the page lives. */
export const reportTrafficSource = makeTrafficSourceReporter(async (token, source) => {
  const { recordTrafficSource } = await import("../../api/telemetry");
  await recordTrafficSource(token, source);
});

/** The account that was offered the first run once more on this page. */
let reofferedTo: string | null = null;

/** Follows the link that the app was opened with; without one, it's whatever is next for this person. */
export async function openFirstScreen(visit: Visit): Promise<void> {
  const { root, token, accountId, profile, sameBoot } = visit;
  const isOnboarded = profile.onboardingCompleted;
  const opened = readStartParam();
  const isTracked = opened?.startsWith("n_");
  // Resolving the notification takes a request, so home stands in the meantime. A newcomer gets no
  // early home, since the first run may be what comes next.
  if (isTracked && isOnboarded) standAtHome(root);
  // A notification that resolves to nothing becomes undefined, and the start goes on as one
  // without a link.
  const startParam = isTracked
    ? (sameBoot(await resolveNotificationStartParam(token, opened)) ?? undefined)
    : opened;
  recordAppOpen(opened, startParam, "telegram");
  reportTrafficSource(accountId, token, startParam, true);

  const destination = startParam ? await followLink(visit, startParam) : undefined;
  if (destination?.now) {
    if (isOnboarded) root.person.set({ isOnboarded });
    show(visit, destination.screen);
  } else if (isOnboarded) {
    // A destination without `now` is only a wish here: welcomeBack opens it if the link hasn't
    // been handled before.
    welcomeBack(visit, startParam, destination?.screen);
  } else {
    // Kept before the answers are sent, because goOnAfterOnboarding looks for a pending screen
    // straight afterwards.
    if (destination) setPendingScreen(destination.screen as PendingScreen);
    if (sameBoot(await flushPendingOnboarding(token))) goOnAfterOnboarding(visit);
    else await welcome(visit, startParam);
  }
  // Not awaited, so the start doesn't last longer for it. It catches its own failures, which
  // leaves no unhandled rejection.
  if (isOnboarded) void loadMissingPractice(visit);
}

/** Home may have stood for a while. Whoever has gone on from there by themselves is not called back. */
function show({ root }: Visit, screen: ScreenKey) {
  // Has to be read before the phase is set below. With home up and the person now on "profile", a
  // link to "trainer" leaves "profile" open; while the phase is still "loading", "trainer" opens
  // whatever the current screen is.
  const isHomeShown = root.boot.get().phase === "ready";
  openScreen(root, (current) => (isHomeShown && current !== "home" ? current : screen));
  root.boot.set({ phase: "ready" });
}

function welcomeBack(visit: Visit, startParam?: string, linked?: ScreenKey) {
  const { root, accountId } = visit;
  root.person.set({ isOnboarded: true });

  const firstRun = isFirstRunOffered(visit, startParam) && chooseFirstRun(visit, startParam);
  if (firstRun && firstRun.kind === "v9") {
    // A replay doesn't use up the offer. The early return also leaves the link unmarked, so a
    // later start can still handle it.
    if (!firstRun.replay) reofferedTo = accountId;
    root.person.set({ firstRunV9: { replay: firstRun.replay } });
    show(visit, "first_run_v9");
    return;
  }

  const isNew = shouldHandleStartParam(startParam);
  if (isNew) {
    markStartParamHandled(startParam);
    if (isWeekStepStartParam(startParam)) root.opening.set({ startsWeekStep: true });
  }
  // The followed link wins over the route. The intro counts as seen, since this person has
  // finished onboarding.
  const screen = linked ?? routeOf(visit, { startParam, introSeen: true }).screen;
  // A link that was handled before ends at home, even if it names another screen.
  if (isNew && screen !== "home") show(visit, screen);
  else standAtHome(root);
}

/**
 * A first-run link offers it whatever the profile says; the profile's own offer holds until this
 * page has made it to the account.
 */
const isFirstRunOffered = ({ profile, accountId }: Visit, startParam?: string) =>
  isFirstRunStartParam(startParam) ||
  (profile.firstRunReoffer === true && reofferedTo !== accountId);

function chooseFirstRun({ root, profile, accountId }: Visit, startParam?: string) {
  const { flags, config } = root.data.get();
  return chooseFirstRunVariant({
    flagOn: flags.first_run_v9,
    config: config.first_run_v9,
    accountId,
    startParam,
    isAdmin: profile.isAdmin,
    reoffer: profile.firstRunReoffer,
    onboardingCompleted: profile.onboardingCompleted,
    pendingIntent: hasPendingIntent(),
  });
}

const routeOf = (
  { root, profile }: Visit,
  { startParam, introSeen }: { startParam?: string; introSeen: boolean },
) =>
  chooseOnboardingRoute({
    startParam,
    introSeen,
    onboardingCompleted: profile.onboardingCompleted,
    leadFirstEntry: false,
    onboardingAnswers: profile.onboardingAnswers,
    questionIds: root.person.get().questions.map(({ id }) => id),
    nativeShell: true,
  });

/** The answers had waited for a connection, and the link with them. */
function goOnAfterOnboarding(visit: Visit) {
  const { root } = visit;
  root.person.set({ isOnboarded: true });
  const isOpened =
    applyPendingCoachHistory(root) ||
    openPendingScreen(root) !== null ||
    openPendingIntent(root).kind !== "none";
  if (isOpened) root.boot.set({ phase: "ready" });
  else show(visit, "home");
}

async function welcome(visit: Visit, startParam?: string) {
  const { root, sameBoot } = visit;
  // chooseFirstRun reads flags and config from the root's data, so they have to be there before it
  // is called.
  await waitForFlags(visit);
  const firstRun = chooseFirstRun(visit, startParam);
  if (firstRun.kind === "v9") {
    root.person.set({
      isInFirstRun: true,
      leadStoriesPending: false,
      firstRunV9: { replay: firstRun.replay },
    });
    show(visit, "first_run_v9");
    trackOnboarding("onboarding_boot_ready", {
      reason: "first_run_v9",
      screen: "first_run_v9",
      quizIndex: 0,
      variant: "a",
      platform: "telegram",
    });
    return;
  }

  // The bridge may have come during the wait for the flags, so webApp is taken from the root only
  // now.
  const introSeen = sameBoot(await isWelcomeSeen("intro", root.boot.get().webApp));
  const route = routeOf(visit, { startParam, introSeen });
  const { screen, quizIndex, reason } = route;
  root.person.set({
    quizIndex,
    furthestQuizIndex: quizIndex,
    leadStoriesPending: route.pendingLeadStories,
  });
  show(visit, screen);
  trackOnboarding("onboarding_boot_ready", {
    reason,
    screen,
    quizIndex,
    ...(firstRun.variant === "b" && { variant: "b", platform: "telegram" }),
  });
  const lead = peekLeadContentIntent();
  if (lead) root.opening.set({ leadContentId: lead.contentUnitId, knowledgeTab: lead.tab });
}

async function loadMissingPractice({ root, token, sameBoot }: Visit) {
  if (root.data.get().todayPractice) return;
  const load = async () =>
    applyTodayPractice(root, sameBoot(await getTodayPractice(token)), { resume: true });
  // Two tries at most, 600 ms apart. If the start is overtaken during the pause, sameBoot throws
  // and the second request isn't made. The last catch leaves the practice missing without a word.
  await load()
    .catch(async () => {
      sameBoot(await waitUntil(Date.now() + SECOND_TRY_MS));
      await load();
    })
    .catch(() => {});
}
