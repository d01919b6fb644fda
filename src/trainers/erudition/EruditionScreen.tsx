import { useState } from "react";
import { localStorageOrNull } from "../../core/storage";
import { tokenSubject } from "../../core/token-subject";
import { useTrainerEntryV2, useTrainerEntryV3 } from "../../ui/switches/trainer-looks";
import { readTrainerExperience, writeTrainerExperience } from "../framework/entry/experience";
import type { TrainerExperience } from "../framework/entry/props";
import { TrainerExperienceChoice } from "../framework/entry/TrainerExperienceChoice";
import { TrainerRoundScreen } from "../framework/TrainerRoundScreen";
import { EruditionGame, type EruditionScreenProps } from "./game/EruditionGame";
import { EruditionPracticeList } from "./practice/EruditionPracticeList";
import { EruditionPracticeScreen } from "./practice/EruditionPracticeScreen";

/** Words found quickly: two games against the clock, and practice without one. */
export const EruditionScreen = (props: EruditionScreenProps) => (
  <EruditionExperience key={tokenSubject(props.accessToken) ?? props.accessToken} {...props} />
);

function EruditionExperience(props: EruditionScreenProps) {
  const { accessToken, onBack } = props;
  const account = tokenSubject(accessToken);
  const hasEntry = useTrainerEntryV2();
  const hasLever = useTrainerEntryV3() && hasEntry;
  const [chosen, setChosen] = useState<TrainerExperience | null>(
    () =>
      readTrainerExperience(account, "erudition", localStorageOrNull()) ??
      (hasLever ? "game" : null),
  );

  function choose(experience: TrainerExperience) {
    writeTrainerExperience(account, "erudition", experience, localStorageOrNull());
    setChosen(experience);
  }
  const toChoice = () => setChosen(null);

  if (chosen === "game") {
    return (
      <EruditionGame
        {...props}
        {...(hasLever ? { onExperience: choose } : { onChangeMode: toChoice })}
      />
    );
  }
  if (chosen === "practice") {
    return hasLever ? (
      <EruditionPracticeList {...props} onExperience={choose} />
    ) : (
      <EruditionPracticeScreen accessToken={accessToken} onBack={onBack} onChangeMode={toChoice} />
    );
  }
  return (
    <TrainerRoundScreen
      trainer="erudition"
      hue="erudition"
      title="Словарный запас"
      onClose={onBack}
    >
      <TrainerExperienceChoice
        game={{
          art: "/trainers/modes/erudition.webp",
          description: "Синонимы за минуту и небылица на время",
        }}
        practice={{
          art: "/trainers/modes/materials.webp",
          description: "Выберите задание и говорите в удобном темпе",
        }}
        onChoose={choose}
      />
    </TrainerRoundScreen>
  );
}
