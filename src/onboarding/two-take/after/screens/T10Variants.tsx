/*
 * Offers the phrasings as one group of radio cards and sends the chosen one on to the next take.
 * The only state is the chosen id; the card, the label of the main button and whether it can be
 * pressed follow from it. Pressing a card just changes the choice, and nothing leaves the screen
 * until the main action is pressed.
 */
import { useState } from "react";
import type { T10VariantId } from "../../../../api/onboarding/first-run-vocabulary";
import { inQuotes } from "../../../../core/quotes";
import { Icon } from "../../../../ui/icons/Icon";
import { BoundText } from "../../../../ui/kit/BoundText";
import { Fold } from "../../../../ui/kit/Fold";
import type { FirstRunPlatform } from "../../../shared/run-platform";
import { useMainAction } from "../../../shared/use-main-button";
import { T10Header, T10Screen } from "../../chrome/T10Screen";
import { ownWords, VariantText } from "../../take/VariantText";
import type { PhrasingVariantCard } from "../model/variants";
import { T10_VARIANT_ART } from "./art";
import "../../../../ui/patterns/Choice.css";
import "./T10Variants.css";

/**
 * Also the text of the main button when there is no card to name.
 */
const TITLE = "Как сказать сильнее";

interface T10VariantsProps {
  platform: FirstRunPlatform;
  cards: PhrasingVariantCard[];
  /** The transcript of take 1. */
  said?: string | null;
  /** What was chosen before. */
  initial: T10VariantId | null;
  /** Take 2 will be typed. */
  isWritten: boolean;
  onBack: () => void;
  /**
   * Gets the id of the card shown as chosen, which may be the first card without anyone having
   * pressed it.
   */
  onRecord: (id: T10VariantId) => void;
}

/** Stronger ways to say the same; the chosen one is in view during take 2. */
export function T10Variants(props: T10VariantsProps) {
  const { platform, cards, said, initial, isWritten, onBack, onRecord } = props;
  // `initial` counts on the first render only; a later change of the prop doesn't move the choice.
  const [chosenId, choose] = useState(initial);
  // Falls back to the first card when nothing was chosen before or the remembered id isn't among
  // these cards. So one card is checked from the start, and the main button can be used at once.
  // Only an empty list leaves this undefined.
  const chosen = cards.find(({ id }) => id === chosenId) ?? cards[0];
  // With a card called X the label reads «Записать: «X»», or «Написать: «X»» for a typed take.
  const action = useMainAction(platform, {
    text: chosen ? `${isWritten ? "Написать" : "Записать"}: «${chosen.name}»` : TITLE,
    disabled: !chosen,
    // The check repeats `disabled` for the types, and keeps a press without a card from doing
    // anything.
    onClick: () => chosen && onRecord(chosen.id),
  });

  return (
    <T10Screen
      name="variants"
      label={TITLE}
      bar={<T10Header eyebrow="Попытка 2" onBack={onBack} />}
      title={TITLE}
      lead={`Выберите — он будет перед глазами${isWritten ? "." : " на записи."}`}
      action={action}
    >
      <div className="sv-t10-phrasings" role="radiogroup" aria-label="Варианты">
        {cards.map((card) => (
          // biome-ignore lint/a11y/useSemanticElements: the whole card is pressed
          <button
            key={card.id}
            type="button"
            role="radio"
            aria-checked={card === chosen}
            onClick={() => choose(card.id)}
          >
            <img src={T10_VARIANT_ART[card.id]} alt="" width={36} height={36} />
            <b>{card.name}</b>{" "}
            <i className="sv-choice-mark">
              <Icon name="check" />
            </i>
            <span>
              <VariantText card={card} />
            </span>
          </button>
        ))}
      </div>
      <div className="sv-t10-said">
        {said?.trim() && (
          <Fold title={isWritten ? "Как вы написали" : "Как вы сказали"}>
            <p className="sv-quote">{inQuotes(said.trim())}</p>
          </Fold>
        )}
        <p className="sv-small">
          <BoundText text={ownWords(isWritten)} />
        </p>
      </div>
    </T10Screen>
  );
}
