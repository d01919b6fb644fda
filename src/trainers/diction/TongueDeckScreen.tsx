import { memo, useEffect, useState } from "react";
import { localStorageOrNull } from "../../core/storage";
import { tokenSubject } from "../../core/token-subject";
import { useDictionMicKeep } from "../../ui/switches/switches";
import { useTrainerEntryV3 } from "../../ui/switches/trainer-looks";
import { releaseMicSession } from "../../voice/mic/mic-session";
import { readTrainerExperience, writeTrainerExperience } from "../framework/entry/experience";
import type { TrainerExperience } from "../framework/entry/props";
import { TrainerExperienceChoice } from "../framework/entry/TrainerExperienceChoice";
import { DictionFrame } from "./DictionFrame";
import { ALL_MODES_ART, DICTION_MODE_ART } from "./diction-modes";
import { DictionPracticeBrowse } from "./practice/DictionPracticeBrowse";
import { DictionPracticeEntry } from "./practice/DictionPracticeEntry";
import { TongueDeck, type TongueDeckProps } from "./views/TongueDeck";

type TongueDeckScreenProps = Omit<TongueDeckProps, "onChangeMode" | "onExperience">;

/** The diction trainer. It begins afresh for another account. */
export const TongueDeckScreen = memo(function TongueDeckScreen(props: TongueDeckScreenProps) {
  return <TongueDeckEntry key={tokenSubject(props.accessToken) ?? props.accessToken} {...props} />;
});

/** The game, the practice, or the choice between them. */
function TongueDeckEntry(props: TongueDeckScreenProps) {
  const { accessToken, initialItemId, onBack, showHelp, showInlineBack } = props;
  const subject = tokenSubject(accessToken);
  const hasLever = useTrainerEntryV3();
  const keepsMic = useDictionMicKeep();
  const [chosen, setChosen] = useState(() =>
    initialItemId ? "game" : readTrainerExperience(subject, "tongue", localStorageOrNull()),
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: game and practice each give it back
  useEffect(() => (keepsMic ? releaseMicSession : undefined), [keepsMic, chosen]);

  function choose(experience: TrainerExperience) {
    writeTrainerExperience(subject, "tongue", experience, localStorageOrNull());
    setChosen(experience);
  }
  const backToChoice = () => setChosen(null);

  if (chosen === "practice") {
    return hasLever ? (
      <DictionPracticeEntry {...{ accessToken, onBack, showHelp }} onExperience={choose} />
    ) : (
      <DictionPracticeBrowse
        {...{ accessToken, onBack, showInlineBack, initialItemId }}
        onTraining={backToChoice}
      />
    );
  }
  if (hasLever) return <TongueDeck {...props} onExperience={choose} />;
  if (chosen === "game") return <TongueDeck {...props} onChangeMode={backToChoice} />;
  return (
    <DictionFrame onClose={onBack}>
      <TrainerExperienceChoice
        remember={false}
        game={{ art: ALL_MODES_ART, description: "Короткая разминка с итогом" }}
        practice={{
          art: DICTION_MODE_ART.tongue_twisters,
          description: "Листайте карточки и читайте без записи",
        }}
        onChoose={choose}
      />
    </DictionFrame>
  );
}
