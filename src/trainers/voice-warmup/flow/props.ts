import type { TrainerExperience } from "../../framework/entry/props";

export interface VoiceWarmupScreenProps {
  accessToken: string;
  onBack: () => void;
  onOpenCourses: () => void;
  showHelp?: boolean;
  /** A back arrow in the classic head. */
  showInlineBack?: boolean;
}

export interface VoiceWarmupFlowProps extends VoiceWarmupScreenProps {
  experience: TrainerExperience;
  /** Goes back to the question of the format. Absent where the entry has a switch for it. */
  onChangeExperience?: () => void;
  /** Called by the entry's switch between game and practice. */
  onSwitchExperience?: (experience: TrainerExperience) => void;
}
