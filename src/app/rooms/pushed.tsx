import type { BackHandler } from "../root/screen-state";
import { TrainerRoom } from "./Room";

/* The screens that lie on top of others, until the real screens take their place. */

/** What every pushed screen may ask of the root; each takes what it needs. */
export interface PushedScreenProps {
  accessToken: string;
  /** The host has no way back here, and neither has the header. */
  showInlineBack: boolean;
  /** The header has no help button, so the screen shows its own. */
  showHelp: boolean;
  onRegisterBackHandler: (handler: BackHandler | null) => void;
  onReportBug: () => void;
  onCoachProgress: (take: { scenarioId: string; fillerCount: number }) => void;
  /** "attempt": a practice has begun; nothing: the server knows of a finished one. */
  onFirstValue: (kind?: "attempt") => void;
}

type Common<Name extends keyof PushedScreenProps> = Pick<PushedScreenProps, "accessToken" | Name>;

export interface AiMentorScreenProps extends Common<"showInlineBack"> {
  userGoal: string;
  onBack: () => void;
  onPractice: () => void;
  onMaterial: (id?: string | null) => void;
  onOpenTrainer: () => void;
  onOpenSituation: () => void;
}
export const AiMentorScreen = (_: AiMentorScreenProps) => (
  <TrainerRoom
    title="Наставник"
    art="/trainers/modes/ai_mentor.webp"
    lead="Ответы на вопросы о речи."
  />
);
