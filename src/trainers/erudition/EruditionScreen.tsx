/*
 * Shows the game, the practice or the choice between them, whichever the hook reports for this
 * token. Any value other than "game" or "practice" lands on the choice, whose answer goes back
 * through choose and so moves the next render to another branch. The inner component is keyed by
 * the token's subject: a renewed token for the same subject keeps the running game, while another
 * subject remounts everything below with fresh state. A token without a readable subject serves as
 * the key itself.
 */
import { tokenSubject } from "../../core/token-subject";
import { TrainerExperienceChoice } from "../framework/entry/TrainerExperienceChoice";
import { useTrainerExperience } from "../framework/entry/use-trainer-experience";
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
  const { hasLever, experience, choose, askAgain } = useTrainerExperience(accessToken, "erudition");

  if (experience === "game") {
    return (
      <EruditionGame
        {...props}
        {...(hasLever ? { onExperience: choose } : { onChangeMode: askAgain })}
      />
    );
  }
  if (experience === "practice") {
    // With the lever, the list carries the switch itself and gets choose, which names the next
    // experience directly. Without it, the only way over is askAgain, behind a button that returns
    // to the choice.
    return hasLever ? (
      <EruditionPracticeList {...props} onExperience={choose} />
    ) : (
      <EruditionPracticeScreen accessToken={accessToken} onBack={onBack} onChangeMode={askAgain} />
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
