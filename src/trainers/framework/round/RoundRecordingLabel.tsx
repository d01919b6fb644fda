import { trainerArtSources } from "../../../ui/brand/art-sources";
import { LiveMicBars } from "./LiveMicBars";
import "./RoundRecordingLabel.css";

interface RoundRecordingLabelProps {
  recording: boolean;
  label?: string;
  /** A microphone in place of the dot. */
  mic?: boolean;
}

/** Says that a take is running, and shows that it hears something. */
export function RoundRecordingLabel({
  recording,
  label = "идёт запись",
  mic = false,
}: RoundRecordingLabelProps) {
  if (!recording) return null;
  return (
    <div className="sv-round-recording">
      <p role="status">
        {mic ? (
          <img {...trainerArtSources("/trainers/retell/rec-mic")} alt="" width={14} height={14} />
        ) : (
          <i aria-hidden="true" />
        )}
        {label}
      </p>
      <LiveMicBars live />
    </div>
  );
}
