import type { TrainerExperience } from "../framework/entry/props";

export interface RetellScreenProps {
  accessToken: string;
  onBack: () => void;
  soundEnabled?: boolean;
  showHelp?: boolean;
  /** A back arrow in the classic head. */
  showInlineBack?: boolean;
}

export interface RetellRoundsProps extends RetellScreenProps {
  experience: TrainerExperience;
  /** Goes back to the question of the experience. Absent where the entry has a switch for it. */
  onChangeExperience?: () => void;
  /** Called by the entry's switch between game and practice. */
  onSwitchExperience?: (experience: TrainerExperience) => void;
}
