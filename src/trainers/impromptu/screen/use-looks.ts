import { useImpromptuB10, useImpromptuRetryV2 } from "../../../ui/switches/switches";
import {
  useResultV3,
  useTrainerEntryV2,
  useTrainerEntryV3,
  useTrainerEntryV11,
  useTrainerResultV2,
  useTrainerRoundV11,
} from "../../../ui/switches/trainer-looks";

/** Which of its looks the screen wears. It keeps them for as long as it is open. */
export function useLooks({ canSwitchExperience }: { canSwitchExperience: boolean }) {
  const hasFrame = useTrainerRoundV11();
  const hasStage = useImpromptuB10() && hasFrame;
  const hasRetryScreen = useImpromptuRetryV2() && hasStage;
  const hasResultFrame = useTrainerResultV2();
  const hasThirdResult = useResultV3();
  return {
    /** Before a round: the entry that all trainers share, with its lever, with its library. */
    hasEntry: useTrainerEntryV2(),
    hasLever: useTrainerEntryV3() && canSwitchExperience,
    hasEntryLibrary: useTrainerEntryV11(),
    /** During a round: the shared frame, and in it the stage with the record dial. */
    hasFrame,
    hasStage,
    hasRetryScreen,
    /** After a round: the result that all trainers share. */
    hasResultSlot: hasResultFrame || hasThirdResult,
  };
}
