import { type ReactNode, useEffect, useEffectEvent, useState } from "react";
import { Button } from "../../kit/Button";
import { EmptyState } from "../../kit/EmptyState";

/** Home's weekly check gives up after the same time. */
const TRAINER_LOAD_GIVE_UP_MS = 8000;

interface TrainerLoadGateProps {
  /** Shown while the trainer waits for its data. */
  loading: ReactNode;
  /** Asks for the data, again after every failure. */
  onAsk: () => void;
  onBack: () => void;
}

/** Waits for what a trainer needs, and offers a way out when it doesn't come. */
export function TrainerLoadGate({ loading, onAsk, onBack }: TrainerLoadGateProps) {
  const [attempt, setAttempt] = useState(1);
  const [failedAttempt, setFailedAttempt] = useState(0);
  const ask = useEffectEvent(onAsk);

  useEffect(() => {
    ask();
    const timer = setTimeout(() => setFailedAttempt(attempt), TRAINER_LOAD_GIVE_UP_MS);
    return () => clearTimeout(timer);
  }, [attempt]);

  if (failedAttempt !== attempt) return loading;
  return (
    <section className="sv-screen" role="alert">
      <EmptyState
        icon="restart"
        title="Тренировка не открылась"
        description="Проверьте интернет и попробуйте ещё раз."
      />
      <Button full onClick={() => setAttempt(attempt + 1)}>
        Повторить
      </Button>
      <Button full variant="ghost" onClick={onBack}>
        Назад
      </Button>
    </section>
  );
}
