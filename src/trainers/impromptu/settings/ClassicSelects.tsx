/*
 * Offers the round's mode and, where the trainer has categories, its sphere as rows with native
 * lists. Both rows take their value from the session and send the choice back to it, so no choice
 * is stored here. `SelectRow` draws the chosen value apart from the real list, which lets it hold
 * a picture where an `option` takes only text.
 */
import type { ReactNode } from "react";
import { Chevron } from "../../../ui/icons/Chevron";
import { useBrandArt } from "../../../ui/switches/switches";
import { MODE_LABELS, MODE_NOTES } from "../modes";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import type { ModeChoice } from "../session/session";
import { categoryLabelWithEmoji } from "../topics";
import { offeredModes } from "./ModeSegment";
import "../../../ui/kit/Row.css";
import "../../../ui/patterns/Field.css";
import "./Settings.css";

/** How the round goes, and what it is about, in lists of the phone. */
export function ClassicSelects({ screen }: { screen: ImpromptuScreenModel }) {
  const { session, isHeldUp, sphere, sphereLabel } = screen;
  const { modeChoice, categories, state } = session;
  const hasPictures = useBrandArt();
  // Used where no picture is drawn: the label with its emoji, or the plain `sphereLabel` when
  // there is no sphere.
  const shownSphere = sphere ? categoryLabelWithEmoji(sphere) : sphereLabel;

  return (
    <div>
      <div className="sv-rows">
        <SelectRow
          title="Режим"
          shown={MODE_LABELS[modeChoice]}
          value={modeChoice}
          disabled={isHeldUp}
          onChange={(mode) => session.changeMode(mode as ModeChoice)}
          options={offeredModes(session).map((mode) => [mode, MODE_LABELS[mode]])}
        />
        {session.trainerUi.categories && (
          <SelectRow
            title="Сфера"
            shown={
              hasPictures && sphere ? (
                <>
                  <SpherePicture id={sphere.id} />
                  {sphereLabel}
                </>
              ) : (
                shownSphere
              )
            }
            value={state.prefs.categoryId}
            disabled={isHeldUp}
            onChange={session.chooseCategory}
            options={categories.map((category) => [category.id, categoryLabelWithEmoji(category)])}
          />
        )}
      </div>
      <p className="sv-rows-note">{MODE_NOTES[modeChoice]}</p>
    </div>
  );
}

/**
 * The empty `alt` keeps it silent, as the label stands beside it; a picture that fails to load
 * takes itself out and leaves the label alone.
 */
const SpherePicture = ({ id }: { id: string }) => (
  <img
    src={`/trainers/impromptu-topics/${id}.webp`}
    alt=""
    width={24}
    height={24}
    // Spheres of the server may have none.
    onError={({ currentTarget }) => currentTarget.remove()}
  />
);

interface SelectRowProps {
  title: string;
  /** Stands in the row; the phone's own list lies over it. */
  shown: ReactNode;
  value: string;
  /**
   * The value also serves as the React key, so it must be unique within one list.
   */
  options: readonly (readonly [value: string, label: string])[];
  disabled: boolean;
  onChange: (value: string) => void;
}

/**
 * The `label` around the `select` names it by the title. The drawn value is hidden from screen
 * readers, because the list already tells its own.
 */
const SelectRow = ({ title, shown, value, options, disabled, onChange }: SelectRowProps) => (
  <label className="sv-row is-setting sv-select-row">
    <span className="sv-row-text">
      <b>{title}</b>
    </span>
    <span className="sv-select-row__value" aria-hidden="true">
      {shown}
      <Chevron to="down" />
    </span>
    <select
      className="sv-unseen-select"
      value={value}
      disabled={disabled}
      onChange={({ target }) => onChange(target.value)}
    >
      {options.map(([option, label]) => (
        <option key={option} value={option}>
          {label}
        </option>
      ))}
    </select>
  </label>
);
