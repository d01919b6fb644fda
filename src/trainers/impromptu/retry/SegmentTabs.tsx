/*
 * Draws a row of tab buttons for a choice that its owner holds. A click or a key just reports the
 * new id, and the row changes when `value` comes back. Only the selected tab can be reached with
 * Tab; the others are reached by key from there.
 */
import { type KeyboardEvent, useId } from "react";
import { indexAfterKey } from "../../../core/util/index-after-key";
import "../../../ui/patterns/Tabs.css";

interface SegmentTabsProps<Id extends string> {
  items: readonly { id: Id; label: string }[];
  value: Id;
  onChange: (id: Id) => void;
  label: string;
  /** What the tabs change. */
  panelId: string;
}

/** Tabs over a panel. The arrows go round. */
export function SegmentTabs<Id extends string>({
  items,
  value,
  onChange,
  label,
  panelId,
}: SegmentTabsProps<Id>) {
  // Keeps the DOM ids of two rows apart even when their items share ids.
  const id = useId();

  function selectByKey(event: KeyboardEvent, index: number) {
    // When the key leads nowhere, -1 finds no item and the browser handles the key as usual.
    const next = items[indexAfterKey(event.key, index, items.length) ?? -1];
    if (!next) return;
    event.preventDefault();
    onChange(next.id);
    // This works before the new render too: a button with tabIndex -1 still takes focus from a
    // script.
    document.getElementById(id + next.id)?.focus();
  }

  return (
    <div className="sv-tabs" role="tablist" aria-label={label}>
      {items.map((item, index) => (
        <button
          key={item.id}
          id={id + item.id}
          type="button"
          role="tab"
          aria-selected={item.id === value}
          aria-controls={panelId}
          tabIndex={item.id === value ? 0 : -1}
          onClick={() => onChange(item.id)}
          onKeyDown={(event) => selectByKey(event, index)}
        >
          {item.label}
        </button>
      ))}
    </div>
  );
}
