import { Button } from "../../../../ui/kit/Button";
import type { EntryAction } from "../props";

interface ActionAreaProps {
  action: EntryAction | undefined;
  values?: readonly string[];
  isSpinning?: boolean;
  /** What came out, or a hint. An empty text keeps its place free. */
  line?: string | null;
}

/** What begins the round. */
export function ActionArea({ action, values = [], isSpinning = false, line }: ActionAreaProps) {
  if (!action) return null;
  return (
    <div className="sv-entry__action">
      <Button
        full
        size="lg"
        haptic={false}
        disabled={action.disabled}
        ariaDisabled={action.ariaDisabled || isSpinning}
        loading={action.loading}
        onClick={() => action.onClick([...values])}
      >
        {isSpinning ? "Крутится…" : action.label}
      </Button>
      {line != null && <p className="sv-small">{line || "\u00a0"}</p>}
    </div>
  );
}
