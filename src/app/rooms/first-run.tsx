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
