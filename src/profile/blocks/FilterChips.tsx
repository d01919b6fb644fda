/*
 * Draws toggle chips for a list of keys plus one chip for all of them. The choice lives with the
 * caller; the chips report presses and show what `chosen` says.
 */
import "../../ui/patterns/Filters.css";

interface FilterChipsProps<Key> {
  legend: string;
  allLabel: string;
  /**
   * Must hold no duplicates, since each option serves as a React key.
   */
  options: readonly Key[];
  labelOf: (key: Key) => string;
  /**
   * `null` means that no filter is set, which turns the "all" chip on.
   */
  chosen: Key | null;
  onChoose: (key: Key | null) => void;
}

/** Nothing while there is only one thing to choose. The chosen chip, pressed again, shows all. */
export function FilterChips<Key extends string>(props: FilterChipsProps<Key>) {
  const { legend, allLabel, options, labelOf, chosen, onChoose } = props;
  if (options.length < 2) return null;
  return (
    <fieldset className="sv-filters" aria-label={legend} data-ptr-ignore="true">
      {[null, ...options].map((key) => (
        <button
          key={key ?? ""}
          type="button"
          className="sv-filter"
          aria-pressed={key === chosen}
          onClick={() => onChoose(key === chosen ? null : key)}
        >
          {key === null ? allLabel : labelOf(key)}
        </button>
      ))}
    </fieldset>
  );
}
