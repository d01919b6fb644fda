/*
 * Keeps the panes of visited tabs mounted side by side and shows the one that `root.screen` names.
 * Data flows down from the root's stores as props; the callbacks lead back to the root through the
 * navigation functions, which move to another screen or open a trainer. A tab that nobody has
 * opened isn't drawn at all.
 */
import { type ReactNode, useDeferredValue } from "react";
import type { TabKey } from "../core/screen-key";
import {
  CoursesScreen,
  HomePremium,
  KnowledgeScreen,
  PracticeHubScreen,
  ProfileScreen,
} from "./lazy-screens";
import {
  openExtraTrainer,
  openFirstMinute,
  openPracticeMode,
  openSituation,
  openSpeech,
  openSpeechDiagnosis,
  openSupportRoute,
  openTongueDeck,
  openTrainer,
} from "./navigation";
import { openScreen } from "./open-screen";
import { useField, useFields } from "./root/fields";
import { useRoot } from "./root/root";

/** The ground floor: each tab that was seen, with the ways that lead out of it. */
export function TabPanes() {
  const root = useRoot();
  // The panes want a string, so without a session they get an empty one.
  const token = useField(root.boot, "session")?.accessToken ?? "";
  const screen = useField(root.screen, "screen");
  const visited = useField(root.screen, "visitedTabs");
  const { quotas, todayPractice, refreshNonce, flags, visitStreak } = useFields(root.data);
  // `root.person` is read without subscribing: a new name shows up at the next drawing, not by
  // itself. The hook stands in the condition, so it runs on each drawing as React demands.
  const { firstName } = useField(root.boot, "session") ? root.person.get() : { firstName: "" };
  const { courseSlug, courseNonce, knowledgeTab } = useFields(root.opening);
  // Lags behind `screen` during a switch. From home to courses, the first drawing already shows
  // the courses pane while `tabActive` is still true for home; a second, less urgent one moves it
  // to courses.
  const settled = useDeferredValue(screen);

  const tab = (key: TabKey) => ({
    accessToken: token,
    tabActive: settled === key,
    refreshNonce,
    onRegisterBackHandler: () => {},
    onOverlayActiveChange: () => {},
  });
  // Functions rather than elements, so that only the panes picked below are built.
  const panes: Record<TabKey, () => ReactNode> = {
    home: () => (
      <HomePremium
        {...tab("home")}
        firstName={firstName}
        practice={todayPractice}
        initialQuotas={quotas}
        onTrainer={() => openTrainer(root)}
        onSituation={() => openSituation(root)}
        onSpeech={() => openSpeech(root)}
        onTongueDeck={() => openTongueDeck(root)}
        onSpeechDiagnosis={() => openSpeechDiagnosis(root)}
        onOpenPracticeHub={() => openScreen(root, "practice_hub")}
        onOpenRetell={() => openExtraTrainer(root, "retell")}
        onOpenVoiceWarmup={() => openExtraTrainer(root, "voice_warmup")}
        onOpenErudition={() => openExtraTrainer(root, "erudition")}
        onOpenSupport={(route) => openSupportRoute(root, route)}
      />
    ),
    knowledge: () => (
      <KnowledgeScreen
        {...tab("knowledge")}
        initialTab={knowledgeTab}
        onPractice={() => openScreen(root, "practice_hub")}
      />
    ),
    courses: () => (
      <CoursesScreen
        {...tab("courses")}
        openCourseSlug={courseSlug}
        openCourseNonce={courseNonce}
        onGoToPractice={() => openScreen(root, "practice_hub")}
      />
    ),
    // Doesn't spread `tab()`, so this screen learns neither whether it is active nor of a new
    // `refreshNonce`. The "practice_hub" handed to the openers names the screen they were called
    // from.
    practice_hub: () => (
      <PracticeHubScreen
        accessToken={token}
        initialQuotas={quotas}
        retellEnabled={flags.retell_v1}
        eruditionEnabled={flags.erudition_v1}
        showAiMentor={flags.practice_ai_mentor}
        onOpenTrainer={() => openTrainer(root, "practice_hub")}
        onOpenSituation={() => openSituation(root, "practice_hub")}
        onOpenSpeech={() => openSpeech(root, "practice_hub")}
        onOpenAiMentor={() => openScreen(root, "ai_mentor")}
        onOpenTongueDeck={() => openTongueDeck(root, "practice_hub")}
        onOpenSpeechDiagnosis={() => openSpeechDiagnosis(root, "practice_hub")}
        onOpenRetell={() => openExtraTrainer(root, "retell", "practice_hub")}
        onOpenVoiceWarmup={() => openExtraTrainer(root, "voice_warmup", "practice_hub")}
        onOpenErudition={() => openExtraTrainer(root, "erudition", "practice_hub")}
        onOpenFirstMinute={() => openFirstMinute(root, "practice")}
      />
    ),
    // When `openPracticeMode` gives nothing truthy for a mode, the plain trainer opens instead.
    profile: () => (
      <ProfileScreen
        {...tab("profile")}
        firstName={firstName}
        visitStreak={visitStreak}
        onOpenTrainerMode={(mode) =>
          openPracticeMode(root, mode, "profile") || openTrainer(root, "profile")
        }
        onOpenExtraTrainer={() => openExtraTrainer(root, "voice_warmup", "profile")}
        onOpenSupport={(route) => openSupportRoute(root, route)}
      />
    ),
  };
  // The order is that of `panes`, not of the visits, so panes don't change places. The current tab
  // counts even before it is in `visited`: with "courses" open and only "home" visited, both are
  // drawn and home is hidden. Hidden panes keep their state.
  return (Object.keys(panes) as TabKey[])
    .filter((key) => key === screen || visited.includes(key))
    .map((key) => (
      <div key={key} className="sv-tab-pane" data-tab={key} hidden={key !== screen}>
        {panes[key]()}
      </div>
    ));
}
