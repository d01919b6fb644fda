/*
 * Connects the knowledge screen to the root's stores: fields of root.data and root.opening become
 * props, and the screen's callbacks write back into the stores or navigate. Two counters carry a
 * retry downwards: knowledgeRetry is the React key, so a new value mounts the screen afresh, while
 * refreshNonce is an ordinary prop. News of finished material comes back through onProgressRitual
 * and ends in a celebration, an XP sheet or nothing.
 */
import { knowledgeItemsCacheKey } from "../../api/keys";
import type { RitualOutcome } from "../../api/practice/rituals";
import { invalidateCache } from "../../core/api/cache";
import { KNOWLEDGE_NAVIGATION } from "../../core/texts";
import { shouldShowProgressRitual } from "../../ui/state/practice/rewards";
import { runBoot } from "../boot/run-boot";
import { useHeaderHelp } from "../frame/header-help";
import { openCourse, openTongueDeck, openTrainer } from "../navigation/navigation";
import {
  continueAfterOnboarding,
  finishOnboardingLocally,
} from "../navigation/onboarding-continue";
import { openScreen } from "../navigation/open-screen";
import { openBugReport } from "../overlays/support-sheets";
import { useFields } from "../root/fields";
import { type Root, useRoot } from "../root/root";
import { KnowledgeScreen } from "../screens/lazy-screens";
import { SectionErrorBoundary } from "../screens/SectionErrorBoundary";
import { useBackSlot } from "../screens/slot";
import { TabPane, useIsOpen } from "./TabPane";

export function KnowledgeTab({ token }: { token: string }) {
  const root = useRoot();
  const { flags, refreshNonce, knowledgeRetry } = useFields(root.data);
  const { knowledgeTab, leadContentId, leadNonce, leadError } = useFields(root.opening);

  function retry() {
    // The cached items and the lazy screen are reset before the counters change, because the new
    // key mounts another KnowledgeScreen, which would otherwise start from what the retry is meant
    // to drop.
    invalidateCache(knowledgeItemsCacheKey(token));
    KnowledgeScreen.retry();
    // Both counters go up in one call from the values of this render: 0 and 4 become 1 and 5.
    root.data.set({ knowledgeRetry: knowledgeRetry + 1, refreshNonce: refreshNonce + 1 });
  }

  return (
    <TabPane tab="knowledge">
      <SectionErrorBoundary onRetry={retry} onReport={() => openBugReport(root, "knowledge")}>
        <KnowledgeScreen
          key={knowledgeRetry}
          accessToken={token}
          tabActive={useIsOpen("knowledge")}
          refreshNonce={refreshNonce}
          initialTab={knowledgeTab}
          initialItemId={leadContentId ?? undefined}
          initialItemNonce={leadNonce}
          leadError={leadError}
          navigationConfig={KNOWLEDGE_NAVIGATION}
          materialsReader={flags.materials_reader_v1}
          videoResume={flags.video_resume_v1}
          showXp={flags.xp}
          showHelp={useHeaderHelp() === null}
          onRegisterBackHandler={useBackSlot("knowledge")}
          onOverlayActiveChange={(knowledgeOverlay) => root.screen.set({ knowledgeOverlay })}
          onTabChange={(tab) => root.opening.set({ knowledgeTab: tab })}
          onPractice={() => goOnFromMaterial(root)}
          onOpenTrainer={() => openTrainer(root, "knowledge")}
          onOpenTongueDeck={(cardId) => {
            // With the lead cleared, initialItemId becomes undefined, and goOnFromMaterial no
            // longer takes the person for a newcomer.
            root.opening.set({ leadContentId: null });
            openTongueDeck(root, "home", cardId);
          }}
          onOpenCourses={() => openCourse(root)}
          onRetryLead={() => {
            // Cleared before the boot starts again, so the old error isn't passed down during the
            // new run, which nobody awaits here.
            root.opening.set({ leadError: null });
            void runBoot(root);
          }}
          onProgressRitual={(step) => celebrateMaterial(root, step)}
        />
      </SectionErrorBoundary>
    </TabPane>
  );
}

/** Somebody whom a link brought to a text has seen what they came for, and now the app. */
function goOnFromMaterial(root: Root) {
  // Read at the moment of the call, and both halves must hold: an onboarded person with a lead
  // goes to the practice hub, and so does a new one without a lead.
  const isNewcomer = !root.person.get().isOnboarded && root.opening.get().leadContentId !== null;
  if (!isNewcomer) openScreen(root, "practice_hub");
  else if (finishOnboardingLocally(root)) continueAfterOnboarding(root);
}

function celebrateMaterial(root: Root, step: RitualOutcome) {
  const { xpGained, totalXp } = step;
  // The ritual takes precedence, and xpGain is emptied so that the same step isn't announced
  // twice. Otherwise a gain of 15 fills the sheet if the xp flag is on, and a gain of 0 leaves it
  // untouched.
  if (shouldShowProgressRitual(step)) {
    root.upkeep.celebrate({ ...step, headline: headlineOf(step) });
    root.sheets.set({ xpGain: null });
  } else if (root.data.get().flags.xp && xpGained > 0) {
    root.sheets.set({ xpGain: { xpGained, totalXp } });
  }
}

function headlineOf({ rankKey, previousRankKey, rankTitle, achievementsUnlocked }: RitualOutcome) {
  // A change of rank outweighs new achievements. If rankTitle is null the key stands in for it, so
  // going from "a" to "b" gives "Новый грейд: b".
  if (rankKey !== previousRankKey) return `Новый грейд: ${rankTitle ?? rankKey}`;
  return achievementsUnlocked.length > 0 ? "Новое достижение" : "Материал изучен";
}
