import { useState } from "react";
import { localStorageOrNull } from "../../core/storage";
import { tokenSubject } from "../../core/token-subject";
import { useTrainerEntryV3 } from "../../ui/switches/trainer-looks";
import { readTrainerExperience, writeTrainerExperience } from "../framework/entry/experience";
import type { TrainerExperience } from "../framework/entry/props";
import { TrainerExperienceChoice } from "../framework/entry/TrainerExperienceChoice";
import { TrainerRoundScreen } from "../framework/TrainerRoundScreen";
import { RetellRounds } from "./RetellRounds";
import { RETELL_TITLE } from "./retell-copy";
import type { RetellScreenProps } from "./retell-props";

/** A short text is read, hidden, and retold. Another account gets a fresh one. */
export const RetellScreen = (props: RetellScreenProps) => (
  <RetellExperience key={tokenSubject(props.accessToken) ?? props.accessToken} {...props} />
);

function RetellExperience(props: RetellScreenProps) {
  const account = tokenSubject(props.accessToken);
  const hasLever = useTrainerEntryV3();
  const [chosen, setChosen] = useState(() =>
    readTrainerExperience(account, "retell", localStorageOrNull()),
  );
  const experience = chosen ?? (hasLever ? "game" : null);

  function choose(next: TrainerExperience) {
    writeTrainerExperience(account, "retell", next, localStorageOrNull());
    setChosen(next);
  }

  if (experience) {
    return (
      <RetellRounds
        key={experience}
        {...props}
        experience={experience}
        onChangeExperience={hasLever ? undefined : () => setChosen(null)}
        onSwitchExperience={hasLever ? choose : undefined}
      />
    );
  }
  return (
    <TrainerRoundScreen trainer="retell" hue="retell" title={RETELL_TITLE} onClose={props.onBack}>
      <TrainerExperienceChoice
        game={{
          art: "/trainers/mascot-v1/retell.webp",
          description: "Прочитайте на время, затем перескажите без подсказки",
        }}
        practice={{
          art: "/achievements/mascot-v1/retell_level_3.webp",
          description: "Выберите текст, подготовьтесь и повторяйте его",
        }}
        onChoose={choose}
      />
    </TrainerRoundScreen>
  );
}
