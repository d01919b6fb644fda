/*
 * Lets the person choose, on the deck's own screen, between bare cards and practice, and then pick
 * a mode. Both components read the deck's store and write back through changeDeck, so a switch of
 * surface also changes how the modes behave. In practice a tap on a mode only records it, and a
 * separate button enters it. On the other surface the tap enters the mode at once and nothing is
 * shown as pressed.
 */
import type { DictionMode } from "../../../api/schemas/diction";
import { hapticSelection } from "../../../core/bridge/haptics";
import { useStore } from "../../../core/store";
import { resolveArtFallback } from "../../../ui/art-fallback";
import { Chevron } from "../../../ui/icons/Chevron";
import { Button } from "../../../ui/kit/Button";
import { Choices } from "../Choices";
import { enterDeckMode } from "../deck/deck-places";
import { changeDeck, type Deck } from "../deck/deck-state";
import { DICTION_COPY } from "../diction-copy";
import {
  DICTION_MODE_ART,
  DICTION_MODE_TEXTS,
  DICTION_MODES,
  normalizeDictionMode,
} from "../diction-modes";
import { modeCleanLine, todayRecommendationLine } from "./entry-lines";
import "../../../ui/kit/Card.css";
import "./ModeChoice.css";

/**
 * The ids stay literal types instead of plain strings, so a chosen one can be written to the
 * deck's surface.
 */
const SURFACES = [
  { id: "cards", label: "Карточки" },
  { id: "practice", label: "Практика" },
] as const;

/** Cards alone, or cards with a take under them. */
export const SurfaceSwitch = ({ deck }: { deck: Deck }) => (
  <Choices
    label="Формат дикции"
    options={SURFACES}
    value={useStore(deck.state).surface}
    onChoose={(surface) => changeDeck(deck, { surface })}
  />
);

/** The deck's own choice of a mode, where the shared entry isn't shown. */
export function DictionModesFieldset({ deck }: { deck: Deck }) {
  const { surface, entryMode, summary } = useStore(deck.state);
  // The entry mode may be "all", which has no button here, so it is turned into one concrete mode
  // before it is compared with the buttons or entered.
  const current = normalizeDictionMode(entryMode);
  const isPractice = surface === "practice";
  const recommendation = todayRecommendationLine(summary?.recommendation);

  function choose(mode: DictionMode) {
    hapticSelection();
    // Spreading false adds no keys, so outside practice the stored entryMode stays as it was and
    // only listToReturn is cleared.
    changeDeck(deck, { listToReturn: null, ...(isPractice && { entryMode: mode }) });
    // Comes after the change above, so that the deck is entered with listToReturn already null.
    if (!isPractice) enterDeckMode(deck, mode);
  }

  return (
    <>
      <div className="sv-diction-modes__head">
        <button
          type="button"
          className="sv-link"
          onClick={() => changeDeck(deck, { isExampleOpen: true })}
        >
          {DICTION_COPY.showExample}
          <Chevron />
        </button>
        <p className="sv-heading">Выберите режим.</p>
        {recommendation && (
          <p className="sv-small" role="status">
            {recommendation}
          </p>
        )}
      </div>
      <section className="sv-diction-modes" aria-label="Режимы дикции">
        {DICTION_MODES.map(({ id, title }) => (
          <button
            key={id}
            type="button"
            className="sv-card sv-card-tappable"
            aria-pressed={isPractice ? id === current : undefined}
            onClick={() => choose(id)}
          >
            <img src={resolveArtFallback(DICTION_MODE_ART[id])} width={48} height={48} alt="" />
            <span>
              <b>{title}</b>
              <small>{DICTION_MODE_TEXTS[id].description}</small>
              <small>{modeCleanLine(summary, id)}</small>
            </span>
          </button>
        ))}
      </section>
      {isPractice && (
        <Button full size="lg" onClick={() => enterDeckMode(deck, current)}>
          Начать
        </Button>
      )}
    </>
  );
}
