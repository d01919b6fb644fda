/*
 * Walks through one fixed phrase with a local step counter, first part by part and then whole,
 * without touching the deck. The main button moves the step on and, at the end, calls `onClose`,
 * as the button for closing the hint does at any step.
 */
import { useState } from "react";
import { Button } from "../../../ui/kit/Button";
import { CardPaper, CardSignature, DictionCardPhrase } from "../card/CardFace";
import { GuideHead } from "../card/CardGuidance";
import { piecesOf } from "../diction-card";
import { DICTION_COPY } from "../diction-copy";
import { DICTION_MODE_TEXTS } from "../diction-modes";

const PARTS = ["Карл у Клары украл кораллы,", "а Клара у Карла украла кларнет."];
/**
 * Built once for the module, since the phrase never changes; the phrase is joined from the same
 * parts that are cut into pieces, so they can't drift apart.
 */
const EXAMPLE = { phrase: PARTS.join(" "), pieces: piecesOf(PARTS) };

/** Shows once, on a phrase that everybody knows, how a card is read by parts. */
export function DictionWorkedExample({ onClose }: { onClose: () => void }) {
  const [step, setStep] = useState(0);
  // With two parts, steps 0 and 1 underline a fragment, and step 2 shows the phrase whole.
  const isPart = step < PARTS.length;
  const status = isPart
    ? `${DICTION_COPY.part(step, PARTS.length)}. Прочитайте подчёркнутый фрагмент.`
    : DICTION_MODE_TEXTS.tongue_twisters.instruction;

  // The step stays between 0 and `PARTS.length`: the main button stops adding once the whole
  // phrase shows, and the way back appears only above 0.
  return (
    <>
      <GuideHead isPart={isPart} status={status} />
      <CardPaper>
        <p className="sv-eyebrow">Пример</p>
        <DictionCardPhrase card={EXAMPLE} size="m" showsParts={isPart} currentPart={step} />
        <div className="sv-diction-card__foot">
          <CardSignature />
        </div>
      </CardPaper>
      <Button full size="lg" onClick={isPart ? () => setStep(step + 1) : onClose}>
        {isPart ? DICTION_COPY.afterPart(step, PARTS.length) : "Выбрать упражнение"}
      </Button>
      <div className="sv-diction-pair">
        {step > 0 && (
          <Button variant="secondary" onClick={() => setStep(step - 1)}>
            {DICTION_COPY.stepBack}
          </Button>
        )}
        <Button variant="secondary" onClick={onClose}>
          Закрыть подсказку
        </Button>
      </div>
      <p className="sv-small sv-diction-center">Это пример</p>
    </>
  );
}
