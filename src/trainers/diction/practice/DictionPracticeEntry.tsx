/*
 * Puts the embedded card browser into the shared trainer entry as its body, with the practice side
 * already selected and the frame's bar turned off.
 */
import type { TrainerExperience } from "../../framework/entry/props";
import { TrainerEntry } from "../../framework/entry/TrainerEntry";
import { DictionFrame } from "../DictionFrame";
import { NO_CATALOG } from "../entry/DeckEntry";
import { EmbeddedBrowse } from "./EmbeddedBrowse";

interface DictionPracticeEntryProps {
  accessToken: string;
  showHelp?: boolean;
  onBack: () => void;
  /**
   * The entry is given "practice" as a constant, so a switch shows only when the caller answers
   * this call by rendering something else.
   */
  onExperience: (experience: TrainerExperience) => void;
}

/** Free practice inside the entry with the lever. */
export const DictionPracticeEntry = ({
  accessToken,
  showHelp = true,
  onBack,
  onExperience,
}: DictionPracticeEntryProps) => (
  <DictionFrame bar={false}>
    <TrainerEntry
      trainer="tongue"
      {...{ accessToken, showHelp, onBack }}
      facts={[{ icon: "mic", text: "запись только у вас" }]}
      v3={{ experience: "practice", onExperience, game: {}, practice: NO_CATALOG }}
      body={<EmbeddedBrowse accessToken={accessToken} />}
    />
  </DictionFrame>
);
