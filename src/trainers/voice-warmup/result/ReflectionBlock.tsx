/*
 * Asks how the voice feels and offers the answers as toggle buttons. The choice comes in as a prop
 * and a press goes out through onChoose, so the block holds no state.
 */
import { Button } from "../../../ui/kit/Button";
import "./ReflectionBlock.css";

export type ReflectionChoice = "freer" | "same" | "retry";

const CHOICES: [ReflectionChoice, string][] = [
  ["freer", "Свободнее"],
  ["same", "Без изменений"],
  ["retry", "Хочу повторить"],
];

interface ReflectionBlockProps {
  /**
   * Null until the first press, when no button reads as pressed. onChoose can't hand null back, so
   * an answer can be changed but not withdrawn.
   */
  choice: ReflectionChoice | null;
  onChoose: (choice: ReflectionChoice) => void;
}

/** A moment to listen to oneself. The answer goes nowhere. */
export const ReflectionBlock = ({ choice, onChoose }: ReflectionBlockProps) => (
  <fieldset className="sv-reflection">
    <legend>Как ощущается голос?</legend>
    <p className="sv-small">Личное наблюдение. Оно не влияет на показатели и не сохраняется.</p>
    <div>
      {CHOICES.map(([value, label]) => (
        <Button
          key={value}
          variant="secondary"
          aria-pressed={choice === value}
          onClick={() => onChoose(value)}
        >
          {label}
        </Button>
      ))}
    </div>
  </fieldset>
);
