import type { OnboardingTrajectory, QuizAnswers } from "../../api/onboarding";
import type { QuizQuestion } from "../../api/quiz-questions";
import { Room, Ways } from "./Room";

/* What somebody new sees first, until its own subsystem brings it. */

export interface WelcomeProps {
  firstName: string;
  questionCount: number;
  intentHint?: string;
  onStart: () => void;
  onOpenGuide: () => void;
}
export const Welcome = ({ onStart, onOpenGuide }: WelcomeProps) => (
  <Room title="Добро пожаловать">
    <Ways ways={{ Начать: onStart, "Как всё устроено": onOpenGuide }} />
  </Room>
);

export interface QuizScreenProps {
  index: number;
  total: number;
  question: QuizQuestion;
  selected?: string | string[];
  locked: boolean;
  saving: boolean;
  onSelect: (answer: string | string[]) => void;
  onNext: () => void;
}
export const QuizScreen = ({ question, onNext }: QuizScreenProps) => (
  <Room title={question.title}>
    <Ways ways={{ Дальше: onNext }} />
  </Room>
);

export interface TrajectoryProps {
  trajectory: OnboardingTrajectory;
  saving: boolean;
  ready: boolean;
  onContinue: () => void;
}
export const Trajectory = ({ trajectory, onContinue }: TrajectoryProps) => (
  <Room title={trajectory.focus}>
    <Ways ways={{ Продолжить: onContinue }} />
  </Room>
);

export interface NativeFirstRunHostProps {
  accessToken: string;
  accountId: string;
  firstMinute: boolean;
  followVoice: boolean;
  /** For those who have an account in the messenger. */
  onLinkAccount: () => void;
  onFinish: (answer: { microphone?: string }) => void;
}
export const NativeFirstRunHost = ({ onFinish }: NativeFirstRunHostProps) => (
  <Room title="Добро пожаловать">
    <Ways ways={{ Начать: () => onFinish({}) }} />
  </Room>
);

export interface FirstRunV9HostProps {
  platform: "ios" | "telegram";
  accessToken: string;
  accountId: string;
  replay: boolean;
  reoffer: boolean;
  v11: boolean;
  pushAsk: boolean;
  guest: boolean;
  helloSkipConfig: unknown;
  quizConfig: unknown;
  t10Config: unknown;
  onFinish: (answer: { answers?: QuizAnswers }) => void;
  /** Only for those who have been through it before. */
  onExit?: () => void;
}
export const FirstRunV9Host = ({ onFinish, onExit }: FirstRunV9HostProps) => (
  <Room title="Добро пожаловать">
    <Ways ways={{ Начать: () => onFinish({}), "Не сейчас": onExit }} />
  </Room>
);
