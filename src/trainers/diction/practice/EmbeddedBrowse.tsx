/*
 * Draws the card browser as the body of the trainer entry, with a take view under the card. One
 * object from useBrowse is handed to the mode buttons, the picker, the level choice and the card
 * pieces, so a change made in one of them reaches the others on the next render. The V6 config
 * chooses between two arrangements of the same parts and between two take views. Reading a card
 * part by part is a state of its own that puts the step controls in place of the picker and the
 * level row.
 */
import { useRef, useState } from "react";
import type { DictionMode } from "../../../api/schemas/diction";
import { hapticSelection } from "../../../core/bridge/haptics";
import { BrandIcon, replayBrandIcon } from "../../../ui/brand/BrandIcon";
import { Button } from "../../../ui/kit/Button";
import { Sheet } from "../../../ui/sheet/Sheet";
import {
  useBrandIcons,
  useDictionCardPicker,
  useDictionV6Config,
} from "../../../ui/switches/switches";
import {
  DictionCardModeLine,
  DictionCardTools,
  DictionFormatSwitch,
  modeReelArt,
  useCardShare,
} from "../card/CardFace";
import { cardsOfMode } from "../diction-card";
import {
  DICTION_MODE_SHORT_LABELS,
  DICTION_MODES,
  entryModeTitle,
  modeIconId,
} from "../diction-modes";
import { FavoriteFailure } from "../RetryNotice";
import { DictionReadTakeView } from "../take/DictionReadTakeView";
import { FreeTakeView } from "../take/DictionTakeView";
import { useCardFavorites } from "../use-card-favorites";
import {
  BrowsedCard,
  BrowseStatus,
  CountLine,
  HowToRead,
  instructionOf,
  LeafButton,
  LevelSelect,
  PartSteps,
  readingOf,
} from "./BrowsePieces";
import { type Browse, useBrowse } from "./use-browse";

/** Free practice as the body of the entry. Here a card can be recorded, for one's own ears. */
export function EmbeddedBrowse({ accessToken }: { accessToken: string }) {
  const browse = useBrowse(accessToken);
  // A config other than null selects the newer arrangement. The same flag goes to the favorites
  // hook and decides whether the mode buttons may use brand icons.
  const isV6 = useDictionV6Config() !== null;
  const hasPicker = useDictionCardPicker();
  const favorites = useCardFavorites(accessToken, isV6);
  // The hook returns its sheet as an element, so it must be rendered here for sharing to show
  // anything. It stands outside both arrangements.
  const { share, sheet } = useCardShare();
  const { card } = browse;
  // Compared with null and not tested for truth, because a step of 0 is still stepping.
  const isStepping = browse.partStep !== null;

  const picker = hasPicker && !isStepping && <DictionCardPicker browse={browse} />;
  const previous = <LeafButton arrow browse={browse} step={-1} />;
  const next = <LeafButton arrow browse={browse} step={1} />;

  // Both take views are keyed by the card's id. Leafing to another card mounts a new view, so the
  // state of a recording made for one card is not carried over to the next.
  return (
    <section className="sv-diction sv-diction-browse" aria-label="Карточки дикции">
      {sheet}
      <fieldset className="sv-diction-group sv-diction-browse__modes" aria-label="Режим">
        {DICTION_MODES.map(({ id }) => (
          <ModeButton key={id} browse={browse} mode={id} hasIcon={isV6} />
        ))}
      </fieldset>
      <BrowseStatus browse={browse} />
      {card && isStepping && <PartSteps browse={browse} card={card} />}
      {card && !isStepping && (
        <div className="sv-diction-row">
          <LevelSelect browse={browse} />
          <CountLine browse={browse} card={card} />
        </div>
      )}
      {card && isV6 && (
        <>
          <div className="sv-diction-browse__leaf">
            <div>{picker}</div>
            {previous}
            {next}
          </div>
          <BrowsedCard
            {...{ browse, card }}
            head={<DictionCardModeLine mode={card.mode} />}
            tools={<DictionCardTools {...{ card, favorites }} onShare={share} />}
          />
          <FavoriteFailure favorites={favorites} cardId={card.id} />
          <DictionReadTakeView
            key={card.id}
            free
            accessToken={accessToken}
            {...readingOf(browse, card)}
          />
        </>
      )}
      {card && !isV6 && (
        <>
          {picker}
          <BrowsedCard {...{ browse, card }} />
          <div className="sv-diction-browse__leaf">
            {previous}
            <DictionFormatSwitch {...readingOf(browse, card)} />
            {next}
          </div>
          <FreeTakeView key={card.id} accessToken={accessToken} card={card} />
        </>
      )}
      {card && <HowToRead card={card} lead={instructionOf(browse)} />}
    </section>
  );
}

function ModeButton({
  browse,
  mode,
  hasIcon,
}: {
  browse: Browse;
  mode: DictionMode;
  hasIcon: boolean;
}) {
  const icon = useRef<HTMLSpanElement>(null);
  // The hook stands on the left of && so that it runs on every render; behind hasIcon it would be
  // skipped at times and break React's order of hooks.
  const iconId = modeIconId(mode, useBrandIcons() && hasIcon);
  // Counted over the whole deck, so the chosen level does not change it. Null until the deck is
  // ready: the label is then left out and the button is named by its text. A loaded mode with no
  // cards shows 0.
  const count = browse.stage === "ready" ? cardsOfMode(browse.cards, mode).length : null;
  return (
    <button
      type="button"
      aria-pressed={mode === browse.mode}
      aria-label={count === null ? undefined : `${entryModeTitle(mode)}, ${count}`}
      onClick={() => {
        // The ref is attached only to BrandIcon, so it holds null when the plain picture is drawn.
        replayBrandIcon(icon.current);
        browse.chooseMode(mode);
      }}
    >
      {iconId ? (
        <BrandIcon ref={icon} id={iconId} size={28} play="view" />
      ) : (
        <img src={modeReelArt(mode)} width={28} height={18} alt="" />
      )}
      <b>{DICTION_MODE_SHORT_LABELS[mode]}</b>
      <small>{count}</small>
    </button>
  );
}

/** All cards of the mode, whatever level is chosen. */
function DictionCardPicker({ browse: { mode, modeCards, card, pick } }: { browse: Browse }) {
  const [isOpen, setOpen] = useState(false);
  // With a single card there is nothing to choose. The return must stay below useState, since the
  // number of cards changes once the deck loads.
  if (modeCards.length < 2) return null;
  return (
    <>
      <Button variant="secondary" size="sm" onClick={() => setOpen(true)}>
        {`Все карточки · ${modeCards.length}`}
      </Button>
      <Sheet open={isOpen} title={entryModeTitle(mode)} onClose={() => setOpen(false)}>
        <ol className="sv-diction-picker" data-hue="diction">
          {modeCards.map((one, index) => (
            <li key={one.id}>
              <button
                type="button"
                aria-current={one === card}
                onClick={() => {
                  // pick gives no haptic itself, unlike move, so the tap is felt through this
                  // call.
                  hapticSelection();
                  setOpen(false);
                  // Also clears the level filter. With level 1 chosen, a level 3 card picked from
                  // this list would otherwise be filtered out. The mark on the current row
                  // compares objects, which works because the shown card comes from this same
                  // array.
                  pick(one);
                }}
              >
                <b>{index + 1}</b>
                <span>{one.phrase}</span>
                {one.dictionLevel && <small>{`ур. ${one.dictionLevel}`}</small>}
              </button>
            </li>
          ))}
        </ol>
      </Sheet>
    </>
  );
}
