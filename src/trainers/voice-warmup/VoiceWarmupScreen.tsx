import { useState } from "react";
import { localStorageOrNull } from "../../core/storage";
import { tokenSubject } from "../../core/token-subject";
import { useTrainerEntryV3 } from "../../ui/switches/trainer-looks";
import { readTrainerExperience, writeTrainerExperience } from "../framework/entry/experience";
import type { TrainerExperience } from "../framework/entry/props";
import { ExperienceQuestion } from "../framework/entry/TrainerExperienceChoice";
import { TrainerRoundScreen } from "../framework/TrainerRoundScreen";
import type { VoiceWarmupScreenProps } from "./flow/props";
import { VoiceWarmupFlow, WARMUP_ROUND } from "./flow/VoiceWarmupFlow";
import { VOICE_WARMUP_COPY } from "./voice-warmup-copy";

/** Three minutes of breath, resonance and range. Another account gets a fresh one. */
export const VoiceWarmupScreen = (props: VoiceWarmupScreenProps) => (
  <VoiceWarmupFormatChoice key={tokenSubject(props.accessToken) ?? props.accessToken} {...props} />
);

function VoiceWarmupFormatChoice(props: VoiceWarmupScreenProps) {
  const account = tokenSubject(props.accessToken);
  const hasLever = useTrainerEntryV3();
  const [chosen, setChosen] = useState(() =>
    readTrainerExperience(account, "voice_warmup", localStorageOrNull()),
  );
  const experience = chosen ?? (hasLever ? "game" : null);

  function choose(next: TrainerExperience) {
    writeTrainerExperience(account, "voice_warmup", next, localStorageOrNull());
    setChosen(next);
  }

  if (experience) {
    return (
      <VoiceWarmupFlow
        key={experience}
        {...props}
        experience={experience}
        onChangeExperience={hasLever ? undefined : () => setChosen(null)}
        onSwitchExperience={hasLever ? choose : undefined}
      />
    );
  }
  return (
    <TrainerRoundScreen {...WARMUP_ROUND} onClose={props.onBack}>
      <ExperienceQuestion
        label="Выберите формат"
        options={[
          {
            experience: "practice",
            name: VOICE_WARMUP_COPY.formats.practice,
            description: "Три шага в своём темпе и реальные измерения голоса",
            art: "/trainers/v6/mode-follow-voice.webp",
          },
          {
            experience: "game",
            name: VOICE_WARMUP_COPY.formats.game,
            description: "Те же три шага, затем личная оценка ощущения голоса",
            art: "/trainers/mascot-v1/voice-warmup.webp",
          },
        ]}
        note="Запомним формат для этого тренажёра. Его можно сменить до начала или после итога."
        onChoose={choose}
      />
    </TrainerRoundScreen>
  );
}
