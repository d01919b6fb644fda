/*
 * Draws the two buttons that the trainer heads share. The back button is only an icon, so `label`
 * gives it its name for screen readers.
 */
import { Chevron } from "../../../ui/icons/Chevron";
import { Button } from "../../../ui/kit/Button";

export const HeadBackButton = ({ label, onBack }: { label: string; onBack?: () => void }) => (
  <button type="button" className="sv-trainer-head__back" aria-label={label} onClick={onBack}>
    <Chevron to="left" />
  </button>
);

export const HistoryButton = ({ onOpen, disabled }: { onOpen: () => void; disabled: boolean }) => (
  <Button variant="secondary" size="sm" onClick={onOpen} disabled={disabled}>
    История
  </Button>
);
