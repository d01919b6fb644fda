/*
 * Hands loaders of upper-layer code to ports in the lower layers, so that these can use it without
 * importing it. Calling the function only registers the loaders: the imports inside them run when
 * a port calls its loader. It has to run before a port is first needed, as until then the port has
 * nothing to load.
 */
import { runDeferred } from "../../core/run-deferred";
import { streakSheet } from "../../practice/streak-sheet";
import { resultLevels, resultReminder } from "../../results/upper-parts";
import { yearChunk } from "../../trainers/league/league-state";
import { liveTalkChunk } from "../../trainers/live-talk/live-talk-chunk";
import { plugInStoryViewer } from "../../ui/help/story-viewer";
import { plugInPageStartNotice } from "../../ui/resume/use-warm-resume";
import { plugInLevelChallengesUi } from "../../ui/state/levels/challenge";
import { plugInTrainerLevelsUi } from "../../ui/state/levels/levels";
import { plugInRitualRules } from "../../ui/state/practice/rewards";
import { plugInAppSurveySheet } from "../../ui/survey/AppSurveySheetHost";
import { plugInDialogs } from "../../ui/switches/dialogs";
import { DialogsApp } from "./lazy-screens";

/**
 * Two ports share this loader; the module itself is still evaluated once, as repeated imports give
 * the same module.
 */
const levelViews = () => import("../../trainers/levels/level-views");

/**
 * Lower layers use some code of upper ones without knowing where it lies: here they are told. A port
 * whose owner has come is one line more; until then it does without.
 */
export function plugInLateCode(): void {
  // This port gets the late screen itself rather than a loader.
  plugInDialogs(DialogsApp);
  plugInRitualRules(() => import("../../practice/program/progress-ritual-rules"));
  plugInTrainerLevelsUi(levelViews);
  resultLevels.plugIn(levelViews);
  plugInLevelChallengesUi(() => import("../../trainers/challenges/challenge-views"));
  liveTalkChunk.plugIn(() => import("../../trainers/live-talk/LiveTalkScreen"));
  plugInAppSurveySheet(() => import("../../support/survey/AppSurveySheet"));
  plugInStoryViewer(() => import("../../home/StoryViewer"));
  // Waits for a deferred turn before it even asks for the module, so this notice does not compete
  // with the start of the page.
  plugInPageStartNotice(async () => {
    await new Promise<void>((resolve) => runDeferred(resolve));
    return import("../../shell/device/page-resume");
  });
  yearChunk.plugIn(() => import("../../home/YourYear"));
  streakSheet.plugIn(() => import("../../home/PracticeStreakSheet"));
  resultReminder.plugIn(() => import("../../home/TomorrowReminderLine"));
}
