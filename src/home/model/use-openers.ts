/*
 * Maps trainer keys to home's handlers and gives out openers whose identity never changes. The
 * openers read a ref that is refreshed after every render, so they stay the same while the
 * handlers behind them change. The same opener is registered for tiles under "home".
 */
import { useEffect, useLayoutEffect, useRef, useState } from "react";
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import type { TrainerKey } from "../../core/trainer-key";
import { openFromTile, registerTileOpener } from "../../practice/tiles/tile-transition";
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

const WAYS = { ...BASE, ...EXTRA };

/** Open trainers, or ask a guest to sign in. Always the same functions: tiles don't render for them. */
export function useOpeners(handlers: HomeHandlers, guestAsk?: () => void) {
  const latest = useRef({ handlers, guestAsk });
  // There is no dependency list on purpose: each commit refreshes the ref before the browser
  // paints, so a tap can't reach handlers of an older render.
  useLayoutEffect(() => {
    latest.current = { handlers, guestAsk };
  });
  const [openers] = useState(() => {
    const open = (name: (typeof WAYS)[TrainerKey] | "onOpenPracticeHub") => {
      const { handlers, guestAsk } = latest.current;
      // For a guest the question replaces whatever was to open. Without a guest question, a
      // missing handler makes the call do nothing.
      (guestAsk ?? handlers[name])?.();
    };
    const openTrainer = (trainer: TrainerKey) => open(WAYS[trainer]);
    return {
      openTrainer,
      openExtraTrainer: openTrainer,
      openTile: (trainer: TrainerKey, tile?: Element) =>
        openFromTile(latest.current.guestAsk ? undefined : tile, trainer, "home", openTrainer),
      openAll: () => open("onOpenPracticeHub"),
    };
  });
  useEffect(() => registerTileOpener("home", openers.openTrainer), [openers]);
  return openers;
}
