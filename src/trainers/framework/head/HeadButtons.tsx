import { Icon } from "../../../ui/icons/Icon";
import { Button } from "../../../ui/kit/Button";

export const HeadBackButton = ({ label, onBack }: { label: string; onBack?: () => void }) => (
  <button type="button" className="sv-trainer-head__back" aria-label={label} onClick={onBack}>
    <Icon name="chevron" size={24} />
  </button>
);

export const HistoryButton = ({ onOpen, disabled }: { onOpen: () => void; disabled: boolean }) => (
  <Button variant="secondary" size="sm" onClick={onOpen} disabled={disabled}>
    История
  </Button>
);
