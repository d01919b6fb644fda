/*
 * Draws one labelled row of toggle chips for the library. The choice lives with the caller: the
 * row gets the chosen id, marks that chip as pressed and reports presses through onChoose, keeping
 * no state.
 */
import type { ReactNode } from "react";
import { hapticSelection } from "../../core/bridge/haptics";
import { classNames } from "../../ui/class-names";
import "../../ui/patterns/Filters.css";

export interface FilterOption<Id> {
  id: Id;
  label: string;
}

interface FilterRowProps<Id> {
  legend: string;
  /** Seen before the chips. */
  lead?: string;
  options: readonly FilterOption<Id>[];
  chosen: Id;
  quiet?: boolean;
  onChoose: (id: Id) => void;
  /** After the chips. */
  children?: ReactNode;
}

export function FilterRow<Id extends string>({
  legend,
  lead,
  options,
  chosen,
  quiet,
  onChoose,
  children,
}: FilterRowProps<Id>) {
  function choose(id: Id) {
    // A press on the chosen chip gives no haptic tick but still reaches onChoose, so a caller can
    // treat it as switching that choice off.
    if (id !== chosen) hapticSelection();
    onChoose(id);
  }
  return (
    <fieldset className="sv-filters" aria-label={legend} data-ptr-ignore="true">
      {lead && <small>{lead}</small>}
      {options.map(({ id, label }) => (
        <button
          key={id}
          type="button"
          className={classNames("sv-filter", quiet && "is-quiet")}
          aria-pressed={id === chosen}
          onClick={() => choose(id)}
        >
          {label}
        </button>
      ))}
      {children}
    </fieldset>
  );
}
