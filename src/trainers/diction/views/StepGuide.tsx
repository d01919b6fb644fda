/*
 * Leads through a card part by part and then whole, for whichever view places these pieces. The
 * position is the deck's partStep: StepGuideOffer leaves the start to its caller, StepGuideActions
 * moves or clears it, and StepGuideHead names the place. With three parts, steps 0 to 2 are the
 * parts and step 3 is the whole card.
 */
import { Button } from "../../../ui/kit/Button";
import { GuideHead } from "../card/CardGuidance";
import { changeDeck, type Deck } from "../deck/deck-state";
import { type DictionCard, paceLine } from "../diction-card";
import { DICTION_COPY } from "../diction-copy";

/* Reading a card part by part and then whole. */

interface StepProps {
  card: DictionCard;
  step: number;
}

export function StepGuideHead({ card, step, size }: StepProps & { size?: number }) {
  const isPart = step < card.parts.length;
  const status = isPart ? DICTION_COPY.part(step, card.parts.length) : "Вся карточка";
  return <GuideHead {...{ isPart, status, size }} />;
}

interface StepGuideActionsProps extends StepProps {
  deck: Deck;
  note: string;
  /** After the whole card, besides closing the guide. */
  onFinish?: () => void;
}

export function StepGuideActions({ deck, card, step, note, onFinish }: StepGuideActionsProps) {
  const count = card.parts.length;
  // Null closes the guide, while a number shows that step. Callers keep it between 0 and the
  // number of parts.
  const goTo = (partStep: number | null) => changeDeck(deck, { partStep });
  // Reached only from the main button on the whole card. The link back to the card also clears the
  // step, but does not call onFinish, so leaving early is not reported as finishing.
  function finish() {
    goTo(null);
    onFinish?.();
  }
  // With three parts the main button goes from 2 to 3 and finishes at 3. The step back is hidden
  // at 0, which keeps the step from going negative.
  return (
    <>
      <Button full size="lg" onClick={step < count ? () => goTo(step + 1) : finish}>
        {step < count ? DICTION_COPY.afterPart(step, count) : "Завершить упражнение"}
      </Button>
      <div className="sv-diction-links">
        {step > 0 && (
          <button type="button" className="sv-link" onClick={() => goTo(step - 1)}>
            {DICTION_COPY.stepBack}
          </button>
        )}
        <button type="button" className="sv-link" onClick={() => goTo(null)}>
          Вернуться к карточке
        </button>
      </div>
      <p className="sv-small sv-diction-center sv-goes-next">{note}</p>
    </>
  );
}

/** The end of a card's help: its pace, and the way into the guide. */
export const StepGuideOffer = ({ card, onStart }: { card: DictionCard; onStart: () => void }) => (
  <>
    {card.dictionPace && <p>{paceLine(card)}</p>}
    <Button variant="secondary" onClick={onStart}>
      Показать по шагам
    </Button>
  </>
);
