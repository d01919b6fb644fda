/*
 * Chooses between the game and practice forms of the speech trainer and runs a session of the
 * chosen one. With no experience known it shows the choice; after that the session gets the
 * callbacks to change it. A library text can be handed over on the way into practice, and lives
 * only in this component's state.
 */
import { useState } from "react";
import { tokenSubject } from "../../core/token-subject";
import type { TrainerExperience } from "../framework/entry/props";
import { TrainerExperienceChoice } from "../framework/entry/TrainerExperienceChoice";
import { useTrainerExperience } from "../framework/entry/use-trainer-experience";
import { TrainerRoundScreen } from "../framework/TrainerRoundScreen";
import { SpeechTeleprompterSession } from "./session/SpeechTeleprompterSession";
import type { SpeechTeleprompterScreenProps } from "./session/session-props";
import type { SpeechLibraryItem } from "./stored/library";

/** The teleprompter. Another account gets a fresh one. */
export const SpeechTeleprompterScreen = (props: SpeechTeleprompterScreenProps) => (
  <SpeechExperienceHost key={tokenSubject(props.accessToken) ?? props.accessToken} {...props} />
);

function SpeechExperienceHost(props: SpeechTeleprompterScreenProps) {
  const { hasLever, experience, ...memory } = useTrainerExperience(props.accessToken, "speech");
  const [handedOver, setHandedOver] = useState<SpeechLibraryItem | null>(null);

  // The text defaults to null, so a plain change of experience drops one handed over earlier.
  function choose(next: TrainerExperience, text: SpeechLibraryItem | null = null) {
    memory.choose(next);
    setHandedOver(text);
  }

  if (!experience) {
    return (
      <TrainerRoundScreen
        trainer="speech"
        hue="speech-structure"
        title="Выступление"
        onClose={props.onBack}
      >
        <TrainerExperienceChoice
          game={{
            art: "/trainers/mascot-v1/speech-structure.webp",
            description: "Получите роль и тему, прочитайте текст на время и оцените подачу",
          }}
          practice={{
            art: "/trainers/modes/teleprompter.webp",
            description: "Роль, структура выступления или свой текст в суфлёре",
          }}
          onChoose={choose}
        />
      </TrainerRoundScreen>
    );
  }
  // The key starts a fresh session whenever the experience or the handed-over text changes:
  // opening item "7" from the game goes from "game:" to "practice:7". With a lever the session
  // switches directly, and picking the current experience does nothing; without one it can only
  // have the question asked again.
  return (
    <SpeechTeleprompterSession
      key={`${experience}:${handedOver?.id ?? ""}`}
      {...props}
      experience={experience}
      initialPracticeText={handedOver}
      onOpenLibraryInPractice={(item) => choose("practice", item)}
      onChangeExperience={hasLever ? undefined : memory.askAgain}
      onSwitchExperience={hasLever ? (next) => next !== experience && choose(next) : undefined}
    />
  );
}
