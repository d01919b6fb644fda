/*
 * Draws a trainer's catalog as a screen of group cards, with a sheet of one group's items over it.
 * A press on a card either explains the lock in a note or stores the group's id, and the sheet is
 * drawn from the group found under that id. A chosen item closes the sheet and goes to the caller
 * together with its group; the choice itself isn't kept here. `known` runs from the marks down to
 * cards and items and decides whether progress is shown or just totals.
 */
import { type ReactNode, useEffect, useRef, useState } from "react";
import { hapticNotify, hapticSelection } from "../../../core/bridge/haptics";
import { resolveArtFallback } from "../../../ui/art-fallback";
import { BoundText } from "../../../ui/kit/BoundText";
import { Sheet } from "../../../ui/sheet/Sheet";
import { useBackCloses } from "../../../ui/state/use-back-closes";
import type { TrainerHue } from "../../../ui/trainer-hue";
import { LockLabel } from "../../levels/LockLabel";
import { itemOpensAtLevelText, levelLockLabel } from "../../levels/locks";
import { opensLaterLine } from "../copy";
import { EntryBar } from "./parts/EntryBar";
import { LockNote } from "./parts/LockNote";
import { ShareBar } from "./parts/ShareBar";
import "./parts/EntrySheet.css";
import type { EntryLibraryMarks, MarkedLibraryGroup, MarkedLibraryItem } from "./props";
import "../../../ui/kit/Row.css";
import "./EntryLibraryView.css";
import "./parts/EntryCard.css";

interface EntryLibraryViewProps {
  /** The trainer's. */
  title: string;
  /**
   * When it is left out, the heading is built from `title`.
   */
  heading?: string;
  hue: TrainerHue;
  /** Picture path. */
  mascot?: string;
  intro: string;
  library: EntryLibraryMarks;
  /** Above the bar. */
  levelSlot?: ReactNode;
  /** Under the bar. */
  modeControl?: ReactNode;
  onBack: () => void;
  onPick: (group: MarkedLibraryGroup, item: MarkedLibraryItem) => void;
}

/** All of a trainer's scenarios: what is done, what is new, and what opens later. */
export function EntryLibraryView({
  title,
  heading = `${title}: сценарии`,
  hue,
  mascot,
  intro,
  library,
  levelSlot,
  modeControl,
  onBack,
  onPick,
}: EntryLibraryViewProps) {
  // With `known` false, `done` isn't shown: the header, the cards and the items fall back to plain
  // totals without bars or marks.
  const { groups, done, total, known } = library;
  const [lockNote, setLockNote] = useState<string | null>(null);
  const [openId, setOpenId] = useState<string | null>(null);
  // Only the id is kept in state, so an open sheet follows a new `library` prop. If the group is
  // no longer in it, nothing is found and the sheet goes away.
  const open = groups.find(({ id }) => id === openId);
  const titleText = useRef<HTMLHeadingElement>(null);

  // Moves focus to the heading once, on mount, so that keyboard and screen reader start at the top
  // of the new screen. The heading can take focus because of its tabIndex of -1, and
  // `preventScroll` keeps the page from jumping.
  useEffect(() => titleText.current?.focus({ preventScroll: true }), []);

  function press(group: MarkedLibraryGroup) {
    // Runs on each press, so opening a free group also clears the note left by a locked one.
    setLockNote(group.locked ? libraryLockNote(group) : null);
    if (group.locked) hapticNotify("warning");
    else {
      hapticSelection();
      setOpenId(group.id);
    }
  }

  return (
    <section className="sv-entry-library" data-hue={hue}>
      {levelSlot}
      <EntryBar
        title={
          <h1 ref={titleText} tabIndex={-1}>
            {heading}
          </h1>
        }
        onBack={onBack}
      />
      {modeControl}
      <div className="sv-entry-library__progress">
        <div>
          <p className="sv-eyebrow">{known ? "Пройдено" : "Всего"}</p>
          <p className="sv-number">{known ? `${done} из ${total}` : total}</p>
          {known && <ShareBar share={total > 0 ? done / total : 0} />}
        </div>
        {mascot && <img src={resolveArtFallback(mascot)} alt="" width={84} height={84} />}
      </div>
      <p className="sv-small">{intro}</p>
      <LockNote text={lockNote} />
      <div className="sv-entry-cards">
        {groups.map((group) => (
          <GroupCard key={group.id} group={group} known={known} onPress={() => press(group)} />
        ))}
      </div>
      {open && (
        <GroupItems
          group={open}
          known={known}
          className={`sv-entry-sheet sv-entry-sheet--${hue}`}
          onClose={() => setOpenId(null)}
          onPick={(item) => {
            // The sheet closes before the caller hears of the choice, so a caller that keeps this
            // screen up is left with the cards alone.
            setOpenId(null);
            onPick(open, item);
          }}
        />
      )}
    </section>
  );
}

/**
 * The group's own text wins. A missing or empty one falls back to the level label, with level 1
 * when no level is given.
 */
const libraryLockLabel = ({ lockText, minLevel = 1 }: MarkedLibraryGroup) =>
  lockText || levelLockLabel(minLevel);

/**
 * The longer form, for the note above the cards. A group "Питч" with the lock text "Скоро" gives
 * "«Питч»: скоро"; without a lock text the sentence is made from the label and the level.
 */
const libraryLockNote = ({ label, lockText, minLevel = 1 }: MarkedLibraryGroup) =>
  lockText ? `«${label}»: ${lockText.toLowerCase()}` : itemOpensAtLevelText(label, minLevel);

interface GroupCardProps {
  group: MarkedLibraryGroup;
  known: boolean;
  onPress: () => void;
}

/**
 * A locked card is marked with `aria-disabled` instead of `disabled`, because it must still take
 * the press that brings up the lock note. Its count is left out when it is locked and has a total
 * of 0, and the bar needs a total above 0, which also keeps the division from 0 / 0.
 */
function GroupCard({ group, known, onPress }: GroupCardProps) {
  const { label, cover, line, done, total, locked, practised } = group;
  const lockLabel = libraryLockLabel(group);
  return (
    <button
      type="button"
      className="sv-entry-card"
      aria-disabled={locked || undefined}
      onClick={onPress}
    >
      <span className="sv-entry-card__picture">
        <img src={resolveArtFallback(cover)} alt="" loading="lazy" draggable={false} />
        {locked && <LockLabel text={lockLabel} iconOnly size={14} />}
        {!locked && known && !practised && <em>новое</em>}
      </span>
      <b>
        <BoundText text={label} />
      </b>
      {!(locked && total === 0) && <small>{known ? `${done} из ${total}` : total}</small>}
      {known && total > 0 && <ShareBar share={done / total} />}
      {locked && <small aria-hidden="true">{lockLabel}</small>}
      {line && <small>{line}</small>}
    </button>
  );
}

interface GroupItemsProps {
  group: MarkedLibraryGroup;
  known: boolean;
  className: string;
  onPick: (item: MarkedLibraryItem) => void;
  onClose: () => void;
}

/**
 * Mounted only while a group is open, which is why `Sheet` gets a constant `open` and the back
 * handling lasts just as long as the sheet.
 */
function GroupItems({ group, known, className, onPick, onClose }: GroupItemsProps) {
  const { label, about, items, total } = group;
  useBackCloses(onClose);
  // Items counted in the total but absent from the list. With a total of 12 and 9 items listed,
  // the closing line speaks of 3; locked items that are in the list have their own label and don't
  // count here.
  const later = total - items.length;
  return (
    <Sheet open title={label} className={className} onClose={onClose}>
      {about && <p className="sv-small sv-entry-sheet__note">{about}</p>}
      {items.map((item) => (
        <button
          key={item.id}
          type="button"
          className="sv-row sv-row-tappable sv-entry-option"
          disabled={item.locked}
          onClick={() => onPick(item)}
        >
          <span className="sv-row-text">
            <b>{item.label}</b>
            {item.locked ? (
              <small>
                <LockLabel minLevel={item.minLevel ?? 1} />
              </small>
            ) : (
              known && <small>{item.done ? "✓ пройдено" : "ещё не было"}</small>
            )}
          </span>
        </button>
      ))}
      {later > 0 && <p className="sv-small sv-entry-sheet__note">{opensLaterLine(later)}</p>}
    </Sheet>
  );
}
