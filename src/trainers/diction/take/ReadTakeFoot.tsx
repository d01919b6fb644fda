/*
 * Chooses the controls under a card from the stage of the flow it is given. Recording leaves only
 * the stop button, a card not yet recorded or rated gets WaysIn, and a rated one gets the way on
 * and another go. The stages left over fall through to a pair of links. It holds no state: a press
 * calls the flow or next, and the new stage brings other controls.
 */
import { BrandIcon } from "../../../ui/brand/BrandIcon";
import { Icon } from "../../../ui/icons/Icon";
import { Button } from "../../../ui/kit/Button";
import { useBrandIcons } from "../../../ui/switches/switches";
import { StopButton, TakeLink } from "./TakeControls";
import { TAKE_COPY } from "./take-copy";
import type { ReadTake } from "./use-read-take";

/**
 * Visible text in layout "a" and the accessible name of the round button in layout "b", so both
 * are called the same.
 */
const RECORD = "Записать и послушать";

interface ReadTakeFootProps {
  flow: ReadTake;
  layout: "a" | "b";
  /** Free practice has no way on. */
  next?: { label: string; onClick: () => void };
}

/** What can be pressed next, at each stage of a card. */
export function ReadTakeFoot({ flow, layout, next }: ReadTakeFootProps) {
  const { stage, again, record } = flow;
  // Locks both links below while a rating is being sent, so the card isn't left or recorded over
  // before the answer.
  const isSaving = flow.rating.saving !== null;

  if (stage === "recording") return <StopButton take={flow.take} />;
  if (stage === "card" || stage === "reading") return <WaysIn {...{ flow, layout, next }} />;
  if (stage === "rated") {
    return (
      <>
        <Button full size="lg" onClick={next?.onClick}>
          {next?.label}
        </Button>
        <TakeLink muted onClick={again}>
          {TAKE_COPY.again}
        </TakeLink>
      </>
    );
  }
  // With next, a recorded take gets "Записать заново" and "Дальше". Without it, the second link
  // takes over recording, so the first becomes "Ещё раз" and the same action isn't offered twice.
  const recordsAgain = next && stage === "recorded";
  return (
    <div className="sv-diction-links">
      <TakeLink muted disabled={isSaving} onClick={recordsAgain ? record : again}>
        {recordsAgain ? TAKE_COPY.recordAgain : TAKE_COPY.again}
      </TakeLink>
      <TakeLink disabled={isSaving} onClick={next?.onClick ?? record}>
        {next ? "Дальше" : TAKE_COPY.recordAgain}
      </TakeLink>
    </div>
  );
}

function WaysIn({ flow, layout, next }: ReadTakeFootProps) {
  const hasBrandIcons = useBrandIcons();
  const isReading = flow.stage === "reading";
  // A function because the layouts need two sizes, 20 and 24.
  const microphone = (size: number) =>
    hasBrandIcons ? (
      <BrandIcon id="diction-record-listen" size={size} />
    ) : (
      <Icon name="mic" size={size} />
    );
  const book = hasBrandIcons ? (
    <BrandIcon id="diction-read-aloud" size={20} />
  ) : (
    <Icon name="book" size={20} />
  );
  // One button for both ends of a reading: the first press starts it, and once the stage is
  // "reading" the same place finishes it.
  const read = (
    <Button
      full
      size="lg"
      haptic={false}
      iconSlot={isReading ? undefined : book}
      onClick={isReading ? flow.finishReading : flow.read}
    >
      {isReading ? "Готово" : "Прочитать вслух"}
    </Button>
  );

  if (layout === "a") {
    return (
      <>
        {read}
        <Button
          full
          variant="secondary"
          haptic={false}
          iconSlot={microphone(20)}
          onClick={flow.record}
        >
          {RECORD}
        </Button>
      </>
    );
  }
  return (
    <>
      <div className="sv-diction-row">
        {read}
        <button
          type="button"
          className="sv-diction-chip sv-diction-chip--round sv-diction-chip--large"
          aria-label={RECORD}
          onClick={flow.record}
        >
          {microphone(24)}
        </button>
      </div>
      {!isReading && (
        <TakeLink muted onClick={next?.onClick}>
          Дальше
        </TakeLink>
      )}
    </>
  );
}
