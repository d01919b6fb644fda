import type { RefObject } from "react";
import type { TrainerUiSettings } from "../../../api/trainers/trainer-ui-settings";
import type { UsageCounters } from "../../../api/trainers/usage";
import type { TrainerKey } from "../../../core/trainer-key";
import type { ChallengeLaunch } from "../../../ui/state/levels/challenge";
import type { TrainerPrefs } from "../../../ui/state/trainers/trainer-prefs";
import type { VoiceRecorder } from "../../../voice/mic/use-voice-recorder";
import type { AttemptRow } from "../../../voice/second-attempt/compare";
import type { TrainerExperience } from "../../framework/entry/props";
import type { GameIntroController } from "../../framework/intro/use-game-intro";
import type { GateKind, QuotaRingState } from "../../framework/quota";
import type { ImpromptuAiTake, SecondTakeFocus } from "../analysis/take";
import type { ImpromptuAnalysis } from "../analysis/use-impromptu-analysis";
import type { KeptText, RetryTexts } from "../retry/kept";
import type { RoundNotes } from "../round-notes";
import type { TrainerTopicCategory } from "../topics";
import type { ConfirmCopy, RestartKind } from "./confirm-copy";
import type { ImpromptuSessionAction, ImpromptuSessionState } from "./state";
import type { TopicSpinState } from "./topic-spin";
import type { RetryKeeps } from "./use-second-attempt";
import type { SphereReel } from "./use-sphere-reel";

/** What the root gives the trainer's screen. */
export interface TrainerScreenProps {
  accessToken: string;
  /** Opens with this topic drawn. */
  initialTopicId?: string | null;
  /** A second attempt that home offered; its figures as they were stored. */
  initialFocus?: { firstSessionId: string; first: unknown } | null;
  /** Where the trainer was opened from. */
  openSource?: string;
  challengeFriend?: boolean;
  trainerUi?: TrainerUiSettings;
  impromptuAiEnabled?: boolean;
  impromptuOneTap?: boolean;
  shareStory?: boolean;
  /** An analysis to show first. */
  initialImpromptuResult?: { sessionId: string; title: string | null } | null;
  onImpromptuResultOpened?: () => void;
  onImpromptuResultClosed?: () => void;
  onExit: () => void;
  /** Opens another trainer, or the practice hub. */
  onOpenPracticeMode?: (key: string) => void;
  onReportBug?: () => void;
  /** A round was counted for the first time. */
  onFirstValue?: () => void;
  onRegisterBackHandler?: (handler: (() => boolean) | null) => void;
  showHelp?: boolean;
  showInlineBack?: boolean;
}

export interface ImpromptuSessionProps extends TrainerScreenProps {
  experience: TrainerExperience;
  /** Asks anew whether to play or to practise. */
  onChangeExperience?: (topicId: string | null) => void;
  /** Goes over to the other one at once. */
  onSwitchExperience?: (experience: TrainerExperience, topicId: string | null) => void;
}

export type ModeChoice = "cuff" | "prep" | "research";

/** What the trainer's screens show and do. `useSession` makes it. */
export interface ImpromptuSession {
  /** Belongs on the screen's outermost element. */
  screenRef: RefObject<HTMLElement | null>;
  state: ImpromptuSessionState;
  dispatch(action: ImpromptuSessionAction): void;
  /** "Осталось 0:42", changed only now and then, since it is read aloud. */
  remainingLabel: string;
  trainerUi: TrainerUiSettings;

  // Settings.
  modeChoice: ModeChoice;
  changeMode(choice: ModeChoice): void;
  categories: readonly TrainerTopicCategory[];
  chooseCategory(categoryId: string): void;
  changeSettings(patch: Partial<TrainerPrefs>): void;
  /** Whether rounds are recorded when they aren't analysed. */
  recordsAnswer: boolean;
  setRecordsAnswer(isOn: boolean): void;
  keepsHistory: boolean;
  setKeepsHistory(isOn: boolean): void;

  // The analysis.
  analysis: ImpromptuAnalysis;
  isAnalysisAvailable: boolean;
  /** The switch as it counts for the next round. */
  isAnalysisOn: boolean;
  /** False: the counter is spent; show its gate instead. */
  setAnalysisOn(isOn: boolean): boolean;
  /** For this screen only; the stored choice stays. */
  leaveAnalysisOff(): void;
  /** Shown once the counter is spent. */
  analysisRing: QuotaRingState | null;
  /** The round that runs, or ran last, is an analysed one. */
  isRoundAnalysed: boolean;
  usage: UsageCounters | null;
  /** The screen's own last take. */
  take: ImpromptuAiTake | null;
  /** The ready analysis beside the first attempt's. */
  comparison: readonly AttemptRow[] | null;
  /** An analysis that was not made in this visit to the screen is shown, or awaited. */
  isResultOpened: boolean;
  openedTitle: string | null;
  closeOpenedResult(): void;

  // Topics.
  spin: TopicSpinState & {
    /** Why no other topic can be drawn; the one on the screen can still be spoken on. */
    spent: GateKind | null;
    /** Belongs on the element that holds the reel's titles: rows of 52 px, of which three show. */
    stripRef: RefObject<HTMLElement | null>;
    /** Draws a topic, or opens the one that practice has chosen. Answers whether it began. */
    spinTopic(): boolean;
    /** Shows the drawn topic at once. */
    landSpin(): void;
  };
  sphere: SphereReel & {
    /** The lever is to be pulled once without anybody's hand. */
    pullsItself: boolean;
  };
  /** The topic that practice has chosen and not opened yet. */
  chosenTopicId: string | null;
  chooseTopic(topicId: string | null): void;
  /** Practice opens with its library. */
  isLibraryOpen: boolean;
  closeLibrary(): void;
  /** The drawn topic is that of a level challenge. */
  challenge: ChallengeLaunch | null;

  // The round.
  intro: GameIntroController;
  beginRound(): void;
  /** The phone still asks whether it may be analysed. */
  isBeginning: boolean;
  mic: {
    isStarting: boolean;
    error: string | null;
    /** How loud the check hears it, from 0 to 1. */
    level: number;
    start(): void;
    continueWithoutAnalysis(): void;
    continueWithoutRecording(): void;
  };
  recorder: VoiceRecorder;
  finishSpeech(): void;
  /** The recording is being closed. */
  isFinishing: boolean;
  /** The recording ended when the app was hidden. */
  isRecordingCut: boolean;
  notes: RoundNotes;

  // After the round.
  focus: SecondTakeFocus | null;
  /** The attempt is compared with a first one. */
  isSecondTake: boolean;
  keeps: RetryKeeps;
  recordAgain(): void;
  /** While it is asked what stays on the screen. */
  retryChoice: RetryTexts | null;
  startSecondAttempt(text: KeptText | null): void;
  cancelRetryChoice(): void;
  repeatTopic(): void;
  newTopic(): void;
  openTrainer(key: TrainerKey | "trainer_research" | "practice_hub"): void;

  // Leaving.
  leaveTrainer(): void;
  abortRound(): void;
  confirm: { kind: RestartKind; copy: ConfirmCopy } | null;
  acceptConfirm(): void;
  cancelConfirm(): void;
}
