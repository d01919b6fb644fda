/*
 * Shows a finished day and keeps what the user does with it. A switch picks one of two views, and
 * both get the same props. The share outcome and the reflection answer are held here, above the
 * views. A share runs through useAction and comes back down as shareState.
 */
import { useState } from "react";
import type { VoiceWarmupState } from "../../../api/schemas/voice-warmup";
import { useAction } from "../../../core/session/use-action";
import { VoiceResultSlot } from "../../../results/slots";
import type { VoiceResultProps } from "../../../results/views/drills/props";
import { useTrainerResultV2 } from "../../../ui/switches/trainer-looks";
import type { VoiceWarmupFlowProps } from "../flow/props";
import { ReflectionBlock, type ReflectionChoice } from "./ReflectionBlock";
import { shareVoiceResult } from "./share-voice-result";
import { VoiceWarmupResult } from "./VoiceWarmupResult";

interface DayResultProps {
  screen: VoiceWarmupFlowProps;
  summary: VoiceWarmupState;
  /** Absent when the day allows no more. */
  onRepeat?: () => void;
}

/** The saved day in either look. Its share and its reflection end with it: the next result begins clean. */
export function DayResult({ screen, summary, onRepeat }: DayResultProps) {
  // Should the switch flip while a result is open, React mounts the other view, yet the two states
  // below survive because they belong to this component.
  const View = useTrainerResultV2() ? VoiceResultSlot : VoiceWarmupResult;
  const [shareState, setShareState] = useState<VoiceResultProps["shareState"]>("idle");
  const [choice, setChoice] = useState<ReflectionChoice | null>(null);
  const [, share] = useAction(screen.accessToken, async () => {
    const outcome = await shareVoiceResult(summary);
    // A null outcome, such as a cancelled share, leaves shareState alone: a "failed" from an
    // earlier try stays on show.
    if (outcome) setShareState(outcome);
  });

  return (
    <View
      summary={summary}
      shareState={shareState}
      onShare={() => void share()}
      onDone={screen.onBack}
      onRepeat={onRepeat}
      onChangeMode={screen.onChangeExperience}
      reflection={
        screen.experience === "game" && <ReflectionBlock choice={choice} onChoose={setChoice} />
      }
      onOpenCourses={screen.onOpenCourses}
      accessToken={screen.accessToken}
    />
  );
}
