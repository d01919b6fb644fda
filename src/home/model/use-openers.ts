import { useLayoutEffect, useRef, useState } from "react";
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import type { ExtraTrainerKey } from "../../trainers/framework/extra-trainers";
import type { HomeHandlers } from "../home-model";

const BASE = {
  tongue: "onTongueDeck",
  trainer: "onTrainer",
  diagnosis: "onSpeechDiagnosis",
  situation: "onSituation",
  speech: "onSpeech",
} as const satisfies Record<BaseTrainerKey, keyof HomeHandlers>;

const EXTRA = {
  retell: "onOpenRetell",
  voice_warmup: "onOpenVoiceWarmup",
  erudition: "onOpenErudition",
} as const satisfies Record<ExtraTrainerKey, keyof HomeHandlers>;

/** Open trainers, or ask a guest to sign in. Always the same functions: tiles don't render for them. */
export function useOpeners(handlers: HomeHandlers, guestAsk?: () => void) {
  const latest = useRef({ handlers, guestAsk });
  useLayoutEffect(() => {
    latest.current = { handlers, guestAsk };
  });
  const [openers] = useState(() => {
    type Way =
      (typeof BASE)[BaseTrainerKey] | (typeof EXTRA)[ExtraTrainerKey] | "onOpenPracticeHub";
    const open = (name: Way) => {
      const { handlers, guestAsk } = latest.current;
      (guestAsk ?? handlers[name])?.();
    };
    return {
      openTrainer: (trainer: BaseTrainerKey) => open(BASE[trainer]),
      openExtraTrainer: (trainer: ExtraTrainerKey) => open(EXTRA[trainer]),
      openAll: () => open("onOpenPracticeHub"),
    };
  });
  return openers;
}
