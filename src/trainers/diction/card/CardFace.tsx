/*
 * Supplies the pieces of a diction card: its paper, mode line, phrase, tools, format switch and
 * share sheet. Most get the card and callbacks from their parent and keep no state; the share hook
 * alone holds some, the card being shared. A press on the share button passes the card to
 * `onShare`, which a parent can wire to the hook's `share`, and the parent places the returned
 * `sheet` itself.
 */
import { type ComponentProps, type ReactNode, useEffect, useRef, useState } from "react";
import type { DictionMode } from "../../../api/schemas/diction";
import { hapticImpact } from "../../../core/bridge/haptics";
import { resolveArtFallback } from "../../../ui/art-fallback";
import { BrandIcon, replayBrandIcon } from "../../../ui/brand/BrandIcon";
import { BrandPicture } from "../../../ui/brand/BrandPicture";
import { classNames } from "../../../ui/class-names";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import { SocialShareSheet } from "../../../ui/share/SocialShareSheet";
import { useBrandIcons } from "../../../ui/switches/switches";
import { dictionModeCoverPath, libraryToReelPath } from "../../framework/art";
import { Choices } from "../Choices";
import type { ReadingFormat } from "../deck/deck-state";
import { type DictionCard, hasParts, type PhraseSize, splitFocus } from "../diction-card";
import { DICTION_COPY } from "../diction-copy";
import { entryModeTitle, modeIconId } from "../diction-modes";
import type { CardFavorites } from "../use-card-favorites";
import "../../../ui/kit/Card.css";
import "./CardFace.css";

/**
 * `className` is taken out before the spread; otherwise the caller's class would replace the
 * card's own instead of joining them.
 */
export const CardPaper = ({ className, ...paper }: ComponentProps<"article">) => (
  <article className={classNames("sv-card sv-card-raised sv-diction-card", className)} {...paper} />
);

export const CardSignature = () => (
  <span className="sv-diction-card__signature">{DICTION_COPY.signature}</span>
);

export const modeReelArt = (mode: DictionMode) =>
  resolveArtFallback(libraryToReelPath(dictionModeCoverPath(mode)));

export function DictionCardModeLine({ mode }: { mode: DictionMode }) {
  // A mode without a brand icon falls back to its cover picture at the same width.
  const icon = modeIconId(mode, useBrandIcons());
  return (
    <p className="sv-eyebrow sv-diction-card__mode">
      {icon ? <BrandIcon id={icon} size={24} /> : <img src={modeReelArt(mode)} width={24} alt="" />}
      {entryModeTitle(mode)}
    </p>
  );
}

interface DictionCardPhraseProps {
  card: Pick<DictionCard, "phrase" | "pieces">;
  size: PhraseSize;
  focus?: string | null;
  /**
   * Pass true only for a card with more than one piece. The parts are not drawn for fewer, while
   * the whole phrase would still be hidden from screen readers.
   */
  showsParts: boolean;
  /** The part that a step guide is at. */
  currentPart?: number | null;
  /** The part that is being said. */
  spokenPart?: number | null;
  onClick?: () => void;
}

/** Whole or by parts. The other form lies under it unseen, so that the card keeps its height. */
export function DictionCardPhrase({
  card: { phrase, pieces },
  size,
  focus = null,
  showsParts,
  currentPart = null,
  spokenPart,
  onClick,
}: DictionCardPhraseProps) {
  const heading = useRef<HTMLHeadingElement>(null);
  // Without a match the first `CardWords` gets the whole phrase, no mark is drawn, and the last
  // one gets undefined, which it treats as an empty text.
  const marked = splitFocus(phrase, focus);

  useEffect(() => {
    // An omitted `currentPart` has become null by now, so a card outside a step guide never
    // scrolls the page.
    if (currentPart === null) return;
    // Effects run after the DOM is updated, so the query finds the part marked in this very
    // render. If no part carries the mark, as with a phrase of a single piece, the heading is
    // scrolled to instead.
    const shown = heading.current?.querySelector("[aria-current]") ?? heading.current;
    // "nearest" leaves the page still when the part is already in view.
    shown?.scrollIntoView({ block: "nearest" });
  }, [currentPart]);

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: a press only moves a highlight, as a finger on a page would
    <h2 ref={heading} className={`sv-diction-phrase sv-diction-phrase--${size}`} onClick={onClick}>
      <span aria-hidden={showsParts || undefined}>
        <CardWords text={marked?.before ?? phrase} />
        {marked && (
          <mark>
            <CardWords text={marked.focus} />
          </mark>
        )}
        <CardWords text={marked?.after} />
      </span>
      {pieces.length > 1 && (
        <span
          className={classNames("sv-diction-phrase__parts", currentPart !== null && "is-stepping")}
          aria-hidden={!showsParts || undefined}
        >
          {pieces.map(({ key, text }, index) => (
            <span key={key}>
              <span
                className={classNames(index === spokenPart && "is-spoken")}
                aria-current={index === currentPart ? "step" : undefined}
              >
                <CardWords text={text} />
              </span>{" "}
            </span>
          ))}
        </span>
      )}
    </h2>
  );
}

/** Syllables that hyphens join are said in one breath, so they stay on one line where they fit. */
const CardWords = ({ text = "" }: { text?: string }) =>
  text.split(/(\S+-\S+)/).map((run, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: runs have no other name than their place
    <span key={index} className={index % 2 ? "sv-keep" : undefined}>
      <BoundText text={run} />
    </span>
  ));

/** `sheet` belongs outside whatever listens to the finger: its events bubble through React. */
export function useCardShare() {
  // Null means that the sheet is closed. The sheet is keyed by card id, so sharing another card
  // starts it afresh.
  const [shared, setShared] = useState<DictionCard | null>(null);
  return {
    share(card: DictionCard) {
      hapticImpact("light");
      setShared(card);
    },
    sheet: shared && (
      <SocialShareSheet
        key={shared.id}
        item={{ kind: "material", id: shared.id, title: shared.title }}
        onClose={() => setShared(null)}
      />
    ),
  };
}

interface DictionCardToolsProps {
  card: DictionCard;
  favorites: CardFavorites;
  onShare: (card: DictionCard) => void;
  /** In the place of the share button. */
  share?: ReactNode;
  /** With their names beside the icons. */
  named?: boolean;
}

/**
 * The share button gives way to anything in `share` but null or undefined; even `false` replaces
 * it, and then nothing is drawn there. The favorite button stays in either case and is disabled
 * while favorites are locked.
 */
export function DictionCardTools({
  card,
  favorites,
  onShare,
  share,
  named,
}: DictionCardToolsProps) {
  // Filled only when the brand icon is drawn; with the plain icon it stays null.
  const icon = useRef<HTMLSpanElement>(null);
  const hasBrandIcons = useBrandIcons();
  const isFavorite = favorites.has(card.id);
  // Without `named` the text is hidden from sight only, so an icon button still has a name for
  // screen readers.
  const name = (text: string) => <span className={classNames(!named && "sv-sr-only")}>{text}</span>;
  return (
    <fieldset
      className="sv-diction-group sv-diction-card__tools"
      aria-label="Действия со скороговоркой"
    >
      {share ?? (
        <button
          type="button"
          onClick={() => {
            // The icon is mounted with `play="none"`, so this press is what sets it moving.
            replayBrandIcon(icon.current);
            onShare(card);
          }}
        >
          {hasBrandIcons ? (
            <BrandIcon ref={icon} id="diction-share" size={20} play="none" />
          ) : (
            <Icon name="share" size={20} />
          )}
          {name("Поделиться")}
        </button>
      )}
      <button
        type="button"
        aria-pressed={isFavorite}
        disabled={favorites.isLocked}
        onClick={() => favorites.toggle(card.id)}
      >
        <BrandPicture
          retina={isFavorite ? "/ui-kit/fav-on" : "/ui-kit/fav-off"}
          size={20}
          fallback={<Icon name="heart" size={20} filled={isFavorite} />}
        />
        {name("Избранное")}
      </button>
    </fieldset>
  );
}

interface DictionFormatSwitchProps {
  card: DictionCard;
  showsParts: boolean;
  onFormat: (format: ReadingFormat) => void;
}

/**
 * "По частям" is disabled for a card without parts, but `value` follows `showsParts` alone: the
 * parent has to keep it false for such a card, or a disabled button shows as pressed.
 */
export const DictionFormatSwitch = ({ card, showsParts, onFormat }: DictionFormatSwitchProps) => (
  <Choices<ReadingFormat>
    label="Как читать карточку"
    options={[
      { id: "whole", label: "Целиком" },
      { id: "parts", label: "По частям", disabled: !hasParts(card) },
    ]}
    value={showsParts ? "parts" : "whole"}
    onChoose={onFormat}
  />
);
