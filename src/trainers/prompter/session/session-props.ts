import type { TrainerExperience } from "../../framework/entry/props";
import type { SpeechLibraryItem } from "../stored/library";

export interface SpeechTeleprompterScreenProps {
  accessToken: string;
  showInlineBack: boolean;
  showHelp: boolean;
  followEnabled: boolean;
  prompterV2: boolean;
  onBack: () => void;
  onStageActiveChange: (isActive: boolean) => void;
  onCoachProgress: (take: { scenarioId: string; fillerCount: number }) => void;
}

export interface SessionProps extends SpeechTeleprompterScreenProps {
  experience: TrainerExperience;
  /** A past text that was pressed in the game. */
  initialPracticeText: SpeechLibraryItem | null;
  onOpenLibraryInPractice: (item: SpeechLibraryItem) => void;
  /** Without the lever: back to the choice. */
  onChangeExperience?: () => void;
  /** With the lever: straight to the other side. */
  onSwitchExperience?: (experience: TrainerExperience) => void;
}
