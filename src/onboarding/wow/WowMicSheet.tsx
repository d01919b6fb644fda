/*
 * Asks for the microphone before the first recording, with words that depend on the platform and
 * on whether consent is part of the same step. The sheet itself is MicPrompt; this component
 * chooses its texts and holds it back until the growing disc from GrowDisc is done.
 */
import { useLayoutEffect, useState } from "react";
import { ConsentMore } from "../../shell/consent/ConsentMore";
import { BrandIcon } from "../../ui/brand/BrandIcon";
import type { MicHost } from "../../voice/mic/mic-permission";
import { MIC_ASKERS, MicPrompt } from "../first-take/MicPrompt";
import type { FirstRunPlatform } from "../shared/run-platform";
import { wowGrowLeftMs } from "./GrowDisc";

export const WOW_MIC_COPY = {
  iosTitle: "Микрофон и разбор",
  tgTitle: "Нужен микрофон",
  recordOnly: "Запись идёт, только пока вы говорите.",
  consent: "Разбор делает сервис-партнёр — он получает запись только для разбора.",
  iosAllow: "Разрешить и начать",
  tgAllow: "Продолжить",
} as const;

export const wowMicAsks = (host: MicHost) => `Сейчас ${MIC_ASKERS[host]} спросит разрешение.`;

interface WowMicSheetProps {
  platform: FirstRunPlatform;
  still: boolean;
  host: MicHost;
  /** In the phone shell, allowing is also the consent to the analysis. */
  consentInMicSheet?: boolean;
  onAllow: () => void;
}

/** Open for as long as it is rendered. */
export function WowMicSheet({
  platform,
  still,
  host,
  consentInMicSheet,
  onAllow,
}: WowMicSheetProps) {
  // The delay starts at 0 and is read in a layout effect, not while rendering: the disc writes its
  // end time in a layout effect of its own, so a render in the same commit would still see the old
  // time. If 300 ms of growth are left, the sheet gets a delay of 300.
  const [delayMs, setDelayMs] = useState(0);
  // The disc may have begun in this very commit.
  useLayoutEffect(() => setDelayMs(still ? 0 : wowGrowLeftMs()), [still]);
  const isShell = platform === "ios";
  // Consent is asked for only on "ios"; on another platform the flag has no effect. When it
  // applies, the consent line takes the place of the line naming who will ask for permission, and
  // ConsentMore is added.
  const asksConsent = isShell && consentInMicSheet;

  return (
    <MicPrompt
      variant={asksConsent ? "consent" : platform}
      delayMs={delayMs}
      art={<BrandIcon id="onboarding-mic-permission" size={isShell ? 112 : 128} />}
      title={isShell ? WOW_MIC_COPY.iosTitle : WOW_MIC_COPY.tgTitle}
      text={`${WOW_MIC_COPY.recordOnly} ${asksConsent ? WOW_MIC_COPY.consent : wowMicAsks(host)}`}
      action={isShell ? WOW_MIC_COPY.iosAllow : WOW_MIC_COPY.tgAllow}
      onContinue={onAllow}
    >
      {asksConsent && <ConsentMore />}
    </MicPrompt>
  );
}
