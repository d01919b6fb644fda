import type { SpeechMarksSettings } from "../../../api/trainer-ui-settings";
import type { UsageCounters } from "../../../api/usage";
import type { TrainerKey } from "../../../core/trainer-key";
import type { AttemptRow } from "../../../voice/compare";
import type { ImpromptuResult } from "../analysis/state";

interface ImpromptuResultViewProps {
  accessToken: string;
  result: ImpromptuResult;
  speechMarks: SpeechMarksSettings;
  quotas: UsageCounters | null;
  comparison: readonly AttemptRow[] | null;
  canPlayRecording: boolean;
  onPlayFrom: (seconds: number) => void;
  onOpenTrainer: (key: TrainerKey | "trainer_research") => void;
  onOpenPractice: () => void;
}

export function ImpromptuResultView({ result }: ImpromptuResultViewProps) {
  return <p>{result.transcript}</p>;
}
