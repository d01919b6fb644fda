/*
 * Draws a fixed notice that a trainer is not open yet, with a way back that the caller supplies.
 */
import { Button } from "../../ui/kit/Button";

/** Stands in for a trainer that is switched off. */
export function UnavailableTrainer({
  onBack,
  showInlineBack = true,
}: {
  onBack: () => void;
  /**
   * Shown when left out; just an explicit false hides the button.
   */
  showInlineBack?: boolean;
}) {
  return (
    <section className="sv-screen sv-screen-enter">
      <h1 className="sv-title">Тренажёр пока недоступен</h1>
      <p className="sv-lead">Он появится в «Практике», когда откроется для всех.</p>
      {showInlineBack && (
        <Button variant="ghost" onClick={onBack}>
          Назад
        </Button>
      )}
    </section>
  );
}
