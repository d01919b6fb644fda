/*
 * Shows switches, a spinner and a range slider as bare markup with shared classes.
 */
import type { KitSection } from "../kit-section";
import { share } from "../share";

/**
 * The switch key joins both flags, since `on` alone would repeat. `share` gets the same 40 as
 * `defaultValue`; change the two together, as nothing here links them.
 */
export default {
  group: "Ввод",
  title: "Включить, настроить",
  content: (
    <>
      <div className="kit-line">
        {[
          { on: true, disabled: false },
          { on: false, disabled: false },
          { on: true, disabled: true },
        ].map(({ on, disabled }) => (
          <button
            key={`${on}-${disabled}`}
            type="button"
            className="sv-switch"
            role="switch"
            aria-checked={on}
            aria-label="Звуки"
            disabled={disabled}
          />
        ))}
        <span className="sv-spinner" />
      </div>
      <input
        className="sv-range"
        type="range"
        aria-label="Темп"
        defaultValue={40}
        style={share(40)}
      />
    </>
  ),
} satisfies KitSection;
