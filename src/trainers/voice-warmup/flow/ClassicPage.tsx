/*
 * Lays out a classic page: the trainer's head on top, the caller's content below it.
 */
import type { ReactNode } from "react";
import { type QuotaLine, TrainerMiniShell } from "../../framework/head/TrainerMiniShell";
import { TrainerPage } from "../../framework/head/TrainerPage";
import { VOICE_WARMUP_COPY } from "../voice-warmup-copy";
import type { VoiceWarmupScreenProps } from "./props";

interface ClassicPageProps {
  /**
   * The head takes its token, help and back settings from here, so a caller that wraps `onBack`
   * must pass the wrapped screen.
   */
  screen: VoiceWarmupScreenProps;
  description?: string;
  /**
   * Passed to the head unchanged, like the description; both may be left out.
   */
  quota?: QuotaLine | null;
  children: ReactNode;
}

/** A page under the trainer's head. */
export const ClassicPage = ({ screen, description, quota, children }: ClassicPageProps) => (
  <TrainerPage hue="voice-warmup" className="sv-warmup-page">
    <TrainerMiniShell
      trainer="voice_warmup"
      title={VOICE_WARMUP_COPY.title}
      description={description}
      quota={quota}
      accessToken={screen.accessToken}
      helpSection="voice_warmup"
      showHelp={screen.showHelp}
      showInlineBack={screen.showInlineBack}
      onBack={screen.onBack}
    />
    {children}
  </TrainerPage>
);
