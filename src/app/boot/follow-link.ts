/*
 * Turns a start parameter into the place it leads to. The parameter is tried against a list of
 * kinds, and the first that can read it settles the matter, even if it names no screen. Before
 * answering, a kind leaves what its screen will need in the root's opening state: an id, a tab, a
 * way back. Members and newcomers often part here: a member is taken there at once, while a
 * newcomer's wish is kept for after onboarding. Kinds that need the network check that the boot is
 * still the same before they write on.
 */
import { claimReferral } from "../../api/account/profile";
import { coachHistoryTrainer, parseCoachResultKey } from "../../api/coach/coach-screens";
import { getKnowledgeItems, peekKnowledgeItems } from "../../api/learn/knowledge";
import { type LeadTab, setLeadContentIntent, setPendingCourseId } from "../../core/pending-intent";
import type { ScreenKey } from "../../core/screen-key";
import {
  isAiMentorStartParam,
  isSpeechStartParam,
  parseChallengeStartParam,
  parseCourseStartParam,
  parseItemStartParam,
  parseLeadStartParam,
  parseReferralStartParam,
  parseSituationStartParam,
  parseTrainerStartParam,
} from "../../core/start-param";
import { track } from "../../core/telemetry/queue";
import { acceptedChallengeStartParam, startParamSources } from "../../ui/first-run-routing";
import { isWelcomeSeen } from "../../ui/state/seen-marks";
import { supportRouteFromStartParam } from "../../ui/state/support/support-route";
import type { CoachTrainer } from "../root/opening-state";
import type { Root } from "../root/root";
import { loadLeadMagnet } from "../screens/lazy-screens";
import { standAtHome } from "./stand-at-home";
import {
  markSupportStartParamHandled,
  myPracticeRunFromStartParam,
  shouldHandleSupportStartParam,
} from "./start-param-once";
import { type Visit, waitForFlags } from "./visit";

/**
 * Where a link leads. "now": nothing else may come between. Otherwise the ordinary start goes on, and
 * ends there; somebody new comes there after onboarding.
 */
export interface Destination {
  screen: ScreenKey;
  now?: boolean;
}

type Answer = Destination | undefined | Promise<Destination | undefined>;

/** One kind of link: how it is read, and what it asks for. */
function kind<Content>(
  read: (param: string) => Content | null | undefined | false,
  follow: (visit: Visit, content: Content) => Answer,
) {
  // Null means that the link is of another kind. An object means that it was recognised, even if
  // the answer inside is undefined; without this wrapping the search would go on after a link that
  // names no screen. Content that is falsy, such as an empty text, counts as not read.
  return (visit: Visit, param: string) => {
    const content = read(param);
    return content ? { answer: follow(visit, content) } : null;
  };
}

/** In this order: some forms begin like others. */
const KINDS = [
  kind(
    (param) => param.startsWith("duel__") && param,
    ({ root }, duelLink) => {
      // Kept for later. The ordinary start goes on, and no other kind gets to see the link.
      root.opening.set({ duelLink });
      return undefined;
    },
  ),
  kind((param) => supportRouteFromStartParam(param) && param, keepSupportRoute),
  kind(parseItemStartParam, openItem),
  kind(parseReferralStartParam, thankReferrer),
  kind(parseCourseStartParam, openCourse),
  kind(parseCoachResultKey, openCoachResult),
  kind(coachHistoryTrainer, (visit, trainer) => openCoachHistory(visit, { trainer })),
  kind(parseTrainerStartParam, ({ root }, { topicId }) =>
    openTrainer(root, topicId, topicId ? "share_topic" : "startapp"),
  ),
  kind((param) => parseChallengeStartParam(param) && param, openChallenge),
  kind(myPracticeRunFromStartParam, ({ root }, runId) => {
    // The time tells a new request for the same run from an earlier one.
    root.opening.set({ ownPractice: { nonce: Date.now(), runId } });
    return { screen: "practice_hub" };
  }),
  kind(parseSituationStartParam, ({ root }, { scenarioId }) => {
    root.opening.set({ scenarioId });
    root.screen.set({ situationReturn: "home" });
    return { screen: "situation" };
  }),
  kind(isAiMentorStartParam, () => ({ screen: "ai_mentor" })),
  kind(isSpeechStartParam, ({ root }) => {
    root.screen.set({ speechReturn: "home" });
    return { screen: "speech" };
  }),
  kind(parseLeadStartParam, openLeadMaterial),
];

export async function followLink(visit: Visit, param: string): Promise<Destination | undefined> {
  for (const follow of KINDS) {
    const followed = follow(visit, param);
    // Awaits plain answers and promises alike. A rejection isn't caught here and reaches the
    // caller.
    if (followed) return visit.sameBoot(await followed.answer);
  }
  return undefined;
}

function keepSupportRoute({ root, profile }: Visit, param: string): undefined {
  // For a newcomer the link is neither kept nor marked as handled, so it isn't used up before
  // onboarding is done.
  if (!profile.onboardingCompleted || !shouldHandleSupportStartParam(param)) return;
  markSupportStartParamHandled(param);
  root.opening.set({ pendingSupportRoute: supportRouteFromStartParam(param) });
}

/** The item's tab is known only if the library has been seen on this device. */
function openItem({ root, token }: Visit, itemId: string): Destination {
  // Looks only at what is already here, so the screen needn't wait. An unknown item has no kind
  // and lands on "materials". The request below runs beside it, and its failure is ignored.
  const item = peekKnowledgeItems(token)?.find(({ id }) => id === itemId);
  showMaterial(root, itemId, item?.kind);
  getKnowledgeItems(token).catch(() => {});
  return { screen: "knowledge", now: true };
}

function showMaterial(root: Root, leadContentId: string, kind: string | null | undefined) {
  const knowledgeTab: LeadTab = kind === "book" ? "books" : "materials";
  root.opening.set({ leadContentId, knowledgeTab });
  // The same id and tab go to two places, the root and the pending intent, and have to agree.
  setLeadContentIntent(leadContentId, knowledgeTab);
}

async function thankReferrer({ root, token, profile }: Visit, code: string): Promise<undefined> {
  // A member sees home before the claim is sent and doesn't wait for its answer.
  if (profile.onboardingCompleted) standAtHome(root);
  await claimReferral(token, code);
}

function openCourse({ profile }: Visit, courseId: string): Destination | undefined {
  // Set for everybody, before the question whether to go there now. Somebody new gets no
  // destination, but the course stays noted.
  setPendingCourseId(courseId);
  return profile.onboardingCompleted ? { screen: "courses", now: true } : undefined;
}

function openCoachResult(
  visit: Visit,
  { sessionId, trainer }: { sessionId: string; trainer: CoachTrainer | "impromptu" },
): Destination | undefined {
  // Impromptu results open in the trainer, those of the other trainers in the coach history, with
  // the session already picked.
  if (trainer !== "impromptu") return openCoachHistory(visit, { trainer, sessionId });
  visit.root.opening.set({
    impromptuResult: { sessionId, title: null },
    trainerSource: "startapp",
  });
  visit.root.screen.set({ trainerReturn: "home" });
  // False for somebody new, whose onboarding goes first; the result waits in the opening state.
  return { screen: "trainer", now: visit.profile.onboardingCompleted };
}

function openCoachHistory(
  { root, profile }: Visit,
  wanted: { trainer: CoachTrainer; sessionId?: string },
): Destination | undefined {
  const isOnboarded = profile.onboardingCompleted;
  const target = { ...wanted, from: "home" } as const;
  // Only a member's target goes into `coachHistory`, and the old detail is cleared with it so that
  // it can't show under the new target. A newcomer's target is parked under a name of its own.
  root.opening.set(
    isOnboarded
      ? { coachHistory: target, coachHistoryDetail: null }
      : { pendingCoachHistory: target },
  );
  return isOnboarded ? { screen: "coach_history", now: true } : undefined;
}

function openTrainer(
  root: Root,
  trainerTopicId: string | null,
  trainerSource: "startapp" | "share_topic",
): Destination {
  // Without `now`, the ordinary start runs its course and ends at the trainer.
  root.opening.set({ trainerTopicId, trainerSource });
  root.screen.set({ trainerReturn: "home" });
  return { screen: "trainer" };
}

/** Friends send each other topics; the server says whether they may. */
async function openChallenge(visit: Visit, param: string): Promise<Destination | undefined> {
  const { root } = visit;
  // Which sources count depends on the switches, so these have to be there before the link is
  // judged. The list of kinds has only checked its form. A link that isn't accepted gives no
  // destination, and no later kind is tried.
  await waitForFlags(visit);
  const link = acceptedChallengeStartParam(param, startParamSources(root.data.get().flags));
  if (!link) return undefined;
  track("challenge_friend_open", { source: link.source, topicId: link.topicId });
  return openTrainer(root, link.topicId, "share_topic");
}

const MATERIAL_GONE = "Материал недоступен. Проверьте ссылку или загляните в «Материалы» позже.";
const MATERIAL_NOT_OPENED = "Не удалось открыть материал по ссылке. Попробуйте ещё раз.";

async function openLeadMaterial(visit: Visit, leadId: string): Promise<Destination> {
  const { root, token, profile, sameBoot } = visit;
  // A member has home to look at while the code and the material are fetched; both can take a
  // while.
  if (profile.onboardingCompleted) standAtHome(root);
  try {
    const { resolveLeadMagnetWithRetry } = sameBoot(await loadLeadMagnet());
    const material = sameBoot(await resolveLeadMagnetWithRetry(token, leadId));
    // The server answered but has nothing to show, which is told apart from a failed request: this
    // text speaks of the link, the one in the catch invites another try.
    if (!material?.contentUnitId) return missLeadMaterial(visit, MATERIAL_GONE);

    showMaterial(root, material.contentUnitId, material.kind);
    root.opening.set({ leadError: null });
    // Remembered for each material by its own id. If its intro was seen, the link opens
    // "knowledge" at once; if not, it goes to "home" with the stories pending.
    const isIntroSeen = sameBoot(
      await isWelcomeSeen(`lead_${material.contentUnitId}`, root.boot.get().webApp),
    );
    root.person.set({ leadStoriesPending: !isIntroSeen });
    return { screen: isIntroSeen ? "knowledge" : "home", now: true };
  } catch {
    sameBoot();
    return missLeadMaterial(visit, MATERIAL_NOT_OPENED);
  }
}

function missLeadMaterial({ root, profile }: Visit, leadError: string): Destination {
  const isOnboarded = profile.onboardingCompleted;
  // Clears the id so that no earlier material is opened beside the error. A member reads the error
  // in "knowledge"; a newcomer goes home, with the stories still to come.
  root.opening.set({ leadContentId: null, leadError });
  root.person.set({ leadStoriesPending: !isOnboarded });
  return { screen: isOnboarded ? "knowledge" : "home", now: true };
}
