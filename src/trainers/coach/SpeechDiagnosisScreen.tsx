import { SELF_INTRO_SCENARIO_ID } from "../../api/trainers/trainer-constants";
import type { TextCoachScreenProps } from "./props";
import { TextCoachScreen } from "./TextCoachScreen";

type SpeechDiagnosisScreenProps = Omit<
  TextCoachScreenProps,
  `initial${string}` | "lockScenario" | "backLabel"
>;

/** The coach, for the introduction of oneself and nothing else. */
export const SpeechDiagnosisScreen = (props: SpeechDiagnosisScreenProps) => (
  <TextCoachScreen {...props} initialScenarioId={SELF_INTRO_SCENARIO_ID} lockScenario />
);
