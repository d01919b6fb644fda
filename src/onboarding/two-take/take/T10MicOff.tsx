/*
 * Draws the sheet for a microphone that is off and hands each press back to its owner, keeping no
 * state of its own.
 */
import { Button } from "../../../ui/kit/Button";
import { Sheet } from "../../../ui/sheet/Sheet";
import { type MicHost, micSettingsHint } from "../../../voice/mic/mic-permission";
import { MicArt } from "../../first-take/MicSheets";

interface T10MicOffProps {
  host: MicHost;
  onText: () => void;
  onRetry: () => void;
  onClose: () => void;
}

/** Without a microphone the take can still be written. */
export function T10MicOff({ host, onText, onRetry, onClose }: T10MicOffProps) {
  const footer = (
    <div className="sv-run-sheet__actions">
      <Button full size="lg" onClick={onText}>
        Написать текстом
      </Button>
      <Button full variant="ghost" onClick={onRetry}>
        Записать ещё раз
      </Button>
    </div>
  );
  // The hint under the picture quotes the label of the retry button in the footer, so the two have
  // to be changed together. The host decides how the hint is worded.
  return (
    <Sheet open title="Микрофон выключен" footer={footer} onClose={onClose}>
      <div className="sv-mic-prompt__art">
        <MicArt icon="onboarding-mic-denied" />
      </div>
      <p className="sv-lead">{micSettingsHint(host, "нажмите «Записать ещё раз»")}</p>
    </Sheet>
  );
}
