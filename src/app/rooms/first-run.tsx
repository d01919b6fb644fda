import type { QuizAnswers } from "../../api/onboarding/onboarding";
import { Button } from "../../ui/kit/Button";
import { Room } from "./Room";

/* What somebody new sees first, until the real screens take its place. */

interface GreetingProps {
  onStart: () => void;
  other?: { label: string; go: () => void };
}

const Greeting = ({ onStart, other }: GreetingProps) => (
  <Room
    title="Добро пожаловать"
    art="/trainers/mascot-v1/speech-analysis.webp"
    lead="Говорите по минуте в день. После каждой записи — разбор и один главный совет."
  >
    <Button full size="lg" onClick={onStart}>
      Начать
    </Button>
    {other && (
      <Button full variant="ghost" onClick={other.go}>
        {other.label}
      </Button>
    )}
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
  <Greeting onStart={() => onFinish({})} />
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
  <Greeting onStart={() => onFinish({})} other={onExit && { label: "Не сейчас", go: onExit }} />
);
