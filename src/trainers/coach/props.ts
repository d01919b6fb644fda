import type { TrainingHistorySession } from "../../results/history/training-session";
import type { TrainerExperience } from "../framework/entry/props";
import type { TextCoachChoice } from "./picker/choice";

export interface TextCoachScreenProps {
  accessToken: string;
  /** Self-presentation; persuasion without it. */
  lockScenario?: boolean;
  initialScenarioId?: string | null;
  /** A first attempt of the history that goes on to its second recording. */
  initialResumeSession?: TrainingHistorySession;
  /** The id under which that second recording has failed before. */
  initialSecondClientSessionId?: string;
  initialRepeatSession?: TrainingHistorySession;
  allowTextInput?: boolean;
  showInlineBack?: boolean;
  backLabel?: string;
  showHelp?: boolean;
  onBack: () => void;
  onRegisterBackHandler?: (handler: (() => boolean) | null) => void;
  onCoachProgress?: (take: { scenarioId: string; fillerCount: number }) => void;
  onReportBug?: () => void;
}

export interface TextCoachSessionProps extends TextCoachScreenProps {
  /** With it the session opens on the answer, not on the entry. */
  initialPracticeChoice?: TextCoachChoice;
  initialRole?: string;
  /** Back to the question how to practise. */
  onChangeMode?: () => void;
  /** For the entry with the lever, which has a switch for it. */
  onSwitchExperience?: (experience: TrainerExperience) => void;
}

export const comesFromHistory = (props: TextCoachScreenProps) =>
  Boolean(
    props.initialResumeSession || props.initialRepeatSession || props.initialSecondClientSessionId,
  );
