/*
 * Draws the screen whose key the root holds, in front of the tab panes. The key picks a component
 * from one table, and that component gets the session and runs inside an error boundary of its
 * own. The boundary is keyed by the screen, so going to another one drops the old boundary and
 * slot with their state. Until there is a session nothing is drawn at all, not even the tabs.
 */
import { type ComponentType, useEffect } from "react";
import type { ScreenKey, TabKey } from "../../core/screen-key";
import { noteIssueRoute } from "../../core/telemetry/issue-context";
import { openBugReport } from "../overlays/support-sheets";
import { useField } from "../root/fields";
import { useRoot } from "../root/root";
import { TabPanes } from "../tabs/TabPanes";
import {
  FirstMinuteSlot,
  FirstRunV9Slot,
  NativeFirstRunSlot,
  ProgramSlot,
  QuizSlot,
  TrajectorySlot,
  WelcomeSlot,
} from "./first-run-screens";
import { ScreenBoundary } from "./ScreenBoundary";
import type { SlotProps } from "./slot";
import {
  AiMentorSlot,
  CoachHistorySlot,
  CompletionSlot,
  DailyPracticeSlot,
  DialogsSlot,
  SupportSlot,
} from "./talk-screens";
import {
  EruditionSlot,
  RetellSlot,
  SituationSlot,
  SpeechDiagnosisSlot,
  SpeechSlot,
  TongueDeckSlot,
  TrainerSlot,
  VoiceWarmupSlot,
} from "./trainer-screens";
import "../frame/Screen.css";

/** All but the tabs, which have panes of their own. */
const SLOTS: Record<Exclude<ScreenKey, TabKey>, ComponentType<SlotProps>> = {
  welcome: WelcomeSlot,
  quiz: QuizSlot,
  trajectory: TrajectorySlot,
  first_run: NativeFirstRunSlot,
  first_run_v9: FirstRunV9Slot,
  first_minute: FirstMinuteSlot,
  program: ProgramSlot,
  support: SupportSlot,
  trainer: TrainerSlot,
  coach_history: CoachHistorySlot,
  situation: SituationSlot,
  tongue_deck: TongueDeckSlot,
  speech_diagnosis: SpeechDiagnosisSlot,
  retell: RetellSlot,
  voice_warmup: VoiceWarmupSlot,
  erudition: EruditionSlot,
  dialogs: DialogsSlot,
  speech: SpeechSlot,
  ai_mentor: AiMentorSlot,
  // Never current so far: `openScreen` sends this key on to the practice tab.
  practice: DailyPracticeSlot,
  complete: CompletionSlot,
};

/** The current screen, and behind it the tabs that have been seen. */
export function ScreenTable() {
  const root = useRoot();
  const session = useField(root.boot, "session");
  const screen = useField(root.screen, "screen");
  // Stands above the early return, as hooks must run in the same order on each draw; so the route
  // is noted even while there is no session.
  useEffect(() => noteIssueRoute(screen), [screen]);
  if (!session) return null;
  // The cast admits tab keys, which the table leaves out: `retell` finds its slot, while `home`
  // gives undefined and leaves just the panes.
  const Slot = (SLOTS as Partial<Record<ScreenKey, ComponentType<SlotProps>>>)[screen];
  return (
    <>
      <TabPanes />
      {Slot && (
        <ScreenBoundary key={screen} screen={screen} onReport={() => openBugReport(root, screen)}>
          <Slot session={session} />
        </ScreenBoundary>
      )}
    </>
  );
}
