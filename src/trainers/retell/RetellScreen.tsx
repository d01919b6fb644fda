/*
 * Asks for game or practice until one is known, then hands over to the rounds. Keys decide how
 * long state lives: the outer one is the account in the token, so a renewed token for the same
 * account keeps the round going, and a token without a subject counts as its own account. The
 * inner one is the experience, so changing it starts the rounds afresh.
 */
import { tokenSubject } from "../../core/token-subject";
import { TrainerExperienceChoice } from "../framework/entry/TrainerExperienceChoice";
import { useTrainerExperience } from "../framework/entry/use-trainer-experience";
import { TrainerRoundScreen } from "../framework/TrainerRoundScreen";
import { RetellRounds } from "./RetellRounds";
import { RETELL_TITLE } from "./retell-copy";
import type { RetellScreenProps } from "./retell-props";

/** A short text is read, hidden, and retold. Another account gets a fresh one. */
export const RetellScreen = (props: RetellScreenProps) => (
  <RetellExperience key={tokenSubject(props.accessToken) ?? props.accessToken} {...props} />
);

function RetellExperience(props: RetellScreenProps) {
  const { hasLever, experience, choose, askAgain } = useTrainerExperience(
    props.accessToken,
    "retell",
  );

  if (experience) {
    // Just one of the two callbacks is passed. With the lever the entry switches directly; without
    // it a button leads back to the choice.
    return (
      <RetellRounds
        key={experience}
        {...props}
        experience={experience}
        onChangeExperience={hasLever ? undefined : askAgain}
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
