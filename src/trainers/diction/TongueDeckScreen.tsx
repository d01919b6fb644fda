/*
 * Decides whether the diction trainer shows its game, its practice or the choice between them. The
 * outer component keys the inner one by account; the inner one asks the experience hook and picks
 * a screen from its answer. It also owns the release of the microphone session when that session
 * is kept between recordings.
 */
import { memo, useEffect } from "react";
import { tokenSubject } from "../../core/token-subject";
import { useDictionMicKeep } from "../../ui/switches/switches";
import { releaseMicSession } from "../../voice/mic/mic-session";
import { TrainerExperienceChoice } from "../framework/entry/TrainerExperienceChoice";
import { useTrainerExperience } from "../framework/entry/use-trainer-experience";
import { DictionFrame } from "./DictionFrame";
import { ALL_MODES_ART, DICTION_MODE_ART } from "./diction-modes";
import { DictionPracticeBrowse } from "./practice/DictionPracticeBrowse";
import { DictionPracticeEntry } from "./practice/DictionPracticeEntry";
import { TongueDeck, type TongueDeckProps } from "./views/TongueDeck";

type TongueDeckScreenProps = Omit<TongueDeckProps, "onChangeMode" | "onExperience">;

/** The diction trainer. It begins afresh for another account. */
export const TongueDeckScreen = memo(function TongueDeckScreen(props: TongueDeckScreenProps) {
  // A renewed token with the same subject keeps the key and thus the state. A token without a
  // readable subject is its own key, so any new one remounts the screen.
  return <TongueDeckEntry key={tokenSubject(props.accessToken) ?? props.accessToken} {...props} />;
});

/** The game, the practice, or the choice between them. */
function TongueDeckEntry(props: TongueDeckScreenProps) {
  const { accessToken, initialItemId, onBack, showHelp, showInlineBack } = props;
  // A link to a particular card passes "game" here; otherwise nothing is preset.
  const { hasLever, experience, choose, askAgain } = useTrainerExperience(
    accessToken,
    "tongue",
    initialItemId ? "game" : null,
  );
  // When on, the effect below releases the microphone as its cleanup: on a change of experience,
  // on switching this off, and on leaving the screen. When off, the effect does nothing.
  const keepsMic = useDictionMicKeep();

  // biome-ignore lint/correctness/useExhaustiveDependencies: game and practice each give it back
  useEffect(() => (keepsMic ? releaseMicSession : undefined), [keepsMic, experience]);

  // With the lever, practice can switch the experience directly through `choose`; without it,
  // browsing only offers `askAgain`.
  if (experience === "practice") {
    return hasLever ? (
      <DictionPracticeEntry {...{ accessToken, onBack, showHelp }} onExperience={choose} />
    ) : (
      <DictionPracticeBrowse
        {...{ accessToken, onBack, showInlineBack, initialItemId }}
        onTraining={askAgain}
      />
    );
  }
  // Must come before the check for "game": with the lever the deck opens even while no experience
  // is chosen, so the choice screen below is reached only without it.
  if (hasLever) return <TongueDeck {...props} onExperience={choose} />;
  if (experience === "game") return <TongueDeck {...props} onChangeMode={askAgain} />;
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
