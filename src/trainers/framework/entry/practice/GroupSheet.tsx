/*
 * Lists the items of one practice group in a sheet and hands back the id of the one picked. Open
 * items close the sheet and report the pick; locked ones leave it open and explain themselves at
 * its foot. The owner mounts the sheet to show it, so the note starts empty each time.
 */
import { useState } from "react";
import { hapticNotify, hapticSelection } from "../../../../core/bridge/haptics";
import { Sheet } from "../../../../ui/sheet/Sheet";
import { useBackCloses } from "../../../../ui/state/use-back-closes";
import { LockLabel } from "../../../levels/LockLabel";
import { LOCK_LATER } from "../../../levels/locks";
import type { EntryPracticeGroup, EntryPracticeItem } from "../props";
import "../../../../ui/kit/Row.css";
import "../parts/EntrySheet.css";

interface GroupSheetProps {
  group: EntryPracticeGroup;
  className: string;
  onPick: (itemId: string) => void;
  onClose: () => void;
}

/** The items of one card. */
export function GroupSheet({ group, className, onPick, onClose }: GroupSheetProps) {
  const { label, items = [], lockHint } = group;
  const [note, setNote] = useState<string | null>(null);
  useBackCloses(onClose);

  function press({ id, locked, lockText = LOCK_LATER }: EntryPracticeItem) {
    if (locked) {
      // "A" with a hint of "B" gives "A. B"; without a hint the lock text stands alone.
      setNote(lockHint ? `${lockText}. ${lockHint}` : lockText);
      hapticNotify("warning");
      return;
    }
    // Closing comes before `onPick`, so what the pick opens is set after the close and isn't
    // undone by it.
    onClose();
    hapticSelection();
    onPick(id);
  }

  // Until a locked item is pressed, the hint shows if at least one item is locked. Only a pressed
  // item's note gets the "status" role, so the standing hint isn't announced as news.
  const foot = note ?? (items.some(({ locked }) => locked) ? lockHint : null);
  return (
    <Sheet open title={label} className={className} onClose={onClose}>
      {items.map((item) => (
        <button
          key={item.id}
          type="button"
          className="sv-row sv-row-tappable sv-entry-option"
          aria-disabled={item.locked || undefined}
          onClick={() => press(item)}
        >
          <span className="sv-row-text">
            <b>{item.label}</b>
            <ItemState item={item} />
          </span>
        </button>
      ))}
      {foot && (
        <p className="sv-small sv-entry-sheet__note" role={note ? "status" : undefined}>
          {foot}
        </p>
      )}
    </Sheet>
  );
}

function ItemState({ item: { locked, lockText, done } }: { item: EntryPracticeItem }) {
  if (locked) {
    return (
      <small>
        <LockLabel text={lockText} />
      </small>
    );
  }
  // Undefined means unknown and shows nothing, while false says outright that the item hasn't been
  // done.
  return done === undefined ? null : <small>{done ? "✓ пройдено" : "ещё не было"}</small>;
}
