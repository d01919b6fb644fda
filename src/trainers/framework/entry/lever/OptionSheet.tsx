/*
 * Lists the options of one setting in a sheet and reports the chosen value. Without a segment it
 * draws nothing, so the caller opens and shuts it through that prop. A locked option stays
 * pressable: it leaves the sheet open and gives its reason both at the foot and to the caller,
 * while a free one closes the sheet.
 */
import { useState } from "react";
import { hapticNotify, hapticSelection } from "../../../../core/bridge/haptics";
import { resolveArtFallback } from "../../../../ui/art-fallback";
import { Icon } from "../../../../ui/icons/Icon";
import { Sheet } from "../../../../ui/sheet/Sheet";
import { LockLabel } from "../../../levels/LockLabel";
import { lockedNote } from "../parts/lock-note";
import type { EntryOption, EntrySegment } from "../props";
import "../../../../ui/kit/Row.css";
import "../parts/EntrySheet.css";

interface OptionSheetProps {
  segment: EntrySegment | undefined;
  className: string;
  /** Null clears what an earlier press on a locked option said. */
  onLockNote: (note: string | null) => void;
  onClose: () => void;
}

/** The options of one setting. */
export function OptionSheet({ segment, className, onLockNote, onClose }: OptionSheetProps) {
  const [note, setNote] = useState<string | null>(null);
  if (!segment) return null;
  const { label, value, options, lockText, onChange } = segment;

  function close() {
    // Drawing nothing doesn't reset the state, so the old note would otherwise greet the next
    // setting that is opened.
    setNote(null);
    onClose();
  }
  function press(option: EntryOption) {
    if (option.locked) {
      // The option's own reason goes before the setting's, and a note made from the label is the
      // last resort.
      const text = option.lockText ?? lockText ?? lockedNote(option.label);
      setNote(text);
      onLockNote(text);
      hapticNotify("warning");
      return;
    }
    onLockNote(null);
    close();
    // Pressing the current value closes the sheet and clears the caller's note, but counts as no
    // change.
    if (option.value === value) return;
    hapticSelection();
    onChange(option.value);
  }

  // The setting's `lockText` stands here until a locked option is pressed. Only the pressed note
  // gets the status role, so that screen readers announce it.
  const foot = note ?? lockText;
  return (
    <Sheet open title={`Выбрать: ${label.toLowerCase()}`} className={className} onClose={close}>
      {options.map((option) => {
        const { locked, lockLabel, caption } = option;
        const line = locked ? <LockLabel text={lockLabel ?? option.lockText} /> : caption;
        return (
          <button
            key={option.value}
            type="button"
            className="sv-row sv-row-tappable sv-entry-option"
            aria-pressed={option.value === value}
            aria-disabled={locked || undefined}
            onClick={() => press(option)}
          >
            <OptionArt option={option} form="list" />
            <span className="sv-row-text">
              <b>{option.label}</b>
              {line && <small>{line}</small>}
            </span>
            {locked && <Icon name="lock" size={14} />}
          </button>
        );
      })}
      {foot && (
        <p className="sv-small sv-entry-sheet__note" role={note ? "status" : undefined}>
          {foot}
        </p>
      )}
    </Sheet>
  );
}

export function OptionArt({ option, form }: { option: EntryOption; form: "row" | "list" }) {
  if (option.artNode) return option.artNode(form);
  if (!option.art) return null;
  // Both sizes have the same 8:5 shape, 40 by 25 and 64 by 40, and reserve the place before the
  // picture loads.
  const [width, height] = form === "row" ? [40, 25] : [64, 40];
  return (
    <img
      className="sv-entry-option__art"
      src={resolveArtFallback(option.art)}
      alt=""
      width={width}
      height={height}
      draggable={false}
    />
  );
}
