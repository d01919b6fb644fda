/*
 * Draws the two states around saving a day: the wait while it runs, and the card for when it did
 * not work out. Neither holds state.
 */
import { StateArt } from "../../../ui/brand/StateArt";
import { WaitFrame } from "../../../ui/frames/WaitFrame";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import "../../../ui/patterns/Chat.css";
import "./SaveViews.css";

export const SavingView = () => (
  <WaitFrame
    className="sv-warmup-saving"
    role="status"
    art={
      <span className="sv-dots" aria-hidden="true">
        <i />
        <i />
        <i />
      </span>
    }
    title="Сохраняем цифры дня"
    text="Подождите секунду, сейчас покажем итог."
  />
);

interface ErrorViewProps {
  text: string;
  isIncomplete: boolean;
  /**
   * Changes just the button's words, and has no effect while isIncomplete is set: the press still
   * runs onSave.
   */
  isKept?: boolean;
  onRestart: () => void;
  onSave: () => void;
  onBack: () => void;
}

/**
 * isIncomplete decides first. With it the picture shows and the main button restarts the warm-up,
 * since onSave is not offered; without it the same button saves again.
 */
export const ErrorView = ({
  text,
  isIncomplete,
  isKept,
  onRestart,
  onSave,
  onBack,
}: ErrorViewProps) => (
  <Card className="sv-warmup-error">
    {isIncomplete && <StateArt name="voice-short" />}
    <p role="alert">
      <BoundText text={text} />
    </p>
    <div>
      <Button size="lg" full onClick={isIncomplete ? onRestart : onSave}>
        {isIncomplete ? "Начать снова" : isKept ? "Отправить сейчас" : "Повторить сохранение"}
      </Button>
      <Button variant="ghost" full onClick={onBack}>
        Назад
      </Button>
    </div>
  </Card>
);
