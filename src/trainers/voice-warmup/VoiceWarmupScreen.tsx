/*
 * Decides between asking for a format and running the warm-up. The outer component keys the inner
 * one by account: a renewed token with the same subject keeps the screen's state, and the token
 * itself is the key when no subject can be read. The inner one shows the question until a format
 * is known, then hands everything over to the flow.
 */
import { tokenSubject } from "../../core/token-subject";
import { ExperienceQuestion } from "../framework/entry/TrainerExperienceChoice";
import { useTrainerExperience } from "../framework/entry/use-trainer-experience";
import { TrainerRoundScreen } from "../framework/TrainerRoundScreen";
import type { VoiceWarmupScreenProps } from "./flow/props";
import { VoiceWarmupFlow, WARMUP_ROUND } from "./flow/VoiceWarmupFlow";
import { VOICE_WARMUP_COPY } from "./voice-warmup-copy";

/** Three minutes of breath, resonance and range. Another account gets a fresh one. */
export const VoiceWarmupScreen = (props: VoiceWarmupScreenProps) => (
  <VoiceWarmupFormatChoice key={tokenSubject(props.accessToken) ?? props.accessToken} {...props} />
);

/**
 * The flow is keyed by format, so a switch remounts it and drops its progress. It gets exactly one
 * of two callbacks: with the lever it can switch directly, without it the change goes back through
 * the question.
 */
function VoiceWarmupFormatChoice(props: VoiceWarmupScreenProps) {
  const { hasLever, experience, choose, askAgain } = useTrainerExperience(
    props.accessToken,
    "voice_warmup",
  );

  if (experience) {
    return (
      <VoiceWarmupFlow
        key={experience}
        {...props}
        experience={experience}
        onChangeExperience={hasLever ? undefined : askAgain}
        onSwitchExperience={hasLever ? choose : undefined}
      />
    );
  }
  // Reached while no format is chosen. Choosing one makes the hook return it, and the next render
  // shows the flow.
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
