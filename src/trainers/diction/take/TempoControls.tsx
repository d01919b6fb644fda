/*
 * Lets a person choose a tempo, either from a plain list or from a chip that opens the same list
 * in a sheet. The chosen tempo lives with the caller: it comes in as tempo and changes through
 * onChoose. The only state here is whether the sheet is open.
 */
import { useState } from "react";
import { hapticSelection } from "../../../core/bridge/haptics";
import { trainerArtSources } from "../../../ui/brand/art-sources";
import { Chevron } from "../../../ui/icons/Chevron";
import { Icon } from "../../../ui/icons/Icon";
import { Sheet } from "../../../ui/sheet/Sheet";
import { useBrandIcons } from "../../../ui/switches/switches";
import { DICTION_TEMPOS, dictionTempo, type TempoId } from "../diction-modes";
import "../../../ui/kit/Row.css";

interface TempoProps {
  tempo: TempoId;
  onChoose: (tempo: TempoId) => void;
}

/**
 * Draws nothing when brand icons are switched off, which leaves the label alone.
 */
const TempoArt = ({ tempo }: { tempo: TempoId }) =>
  useBrandIcons() && (
    <img {...trainerArtSources(`/diction/actions/tempo-${tempo}`)} width={16} height={16} alt="" />
  );

export const TempoList = ({ tempo, onChoose }: TempoProps) => (
  <fieldset className="sv-rows sv-diction-group sv-diction-tempos" aria-label="Темп">
    {DICTION_TEMPOS.map(({ id, label }) => (
      <button
        key={id}
        type="button"
        className="sv-row sv-row-tappable"
        aria-pressed={id === tempo}
        onClick={() => {
          hapticSelection();
          // Called for the current tempo too, so a caller must accept the same value again.
          onChoose(id);
        }}
      >
        <TempoArt tempo={id} />
        <span className="sv-row-text">
          <b>{label}</b>
        </span>
        {id === tempo && <Icon name="check" size={20} />}
      </button>
    ))}
  </fieldset>
);

/** Names the tempo, and opens a sheet to change it. */
export function TempoChip({ tempo, onChoose }: TempoProps) {
  // Each chip has its own, and it starts closed.
  const [isOpen, setOpen] = useState(false);
  const { label } = dictionTempo(tempo);
  return (
    <>
      <button
        type="button"
        className="sv-diction-chip"
        aria-label={`Темп: ${label}`}
        aria-haspopup="dialog"
        onClick={() => {
          hapticSelection();
          setOpen(true);
        }}
      >
        <TempoArt tempo={tempo} />
        {label}
        <Chevron to="down" />
      </button>
      <Sheet open={isOpen} title="Темп" onClose={() => setOpen(false)}>
        <TempoList
          tempo={tempo}
          onChoose={(chosen) => {
            // The caller is told before the sheet closes; the chip's label changes when the new
            // tempo comes back as a prop.
            onChoose(chosen);
            setOpen(false);
          }}
        />
      </Sheet>
    </>
  );
}
