import { useEffect, useState } from "react";
import type { ScreenKey } from "../../core/screen-key";
import { type LastPracticeTrainer, saveLastPractice } from "../../ui/state/last-practice";
import { checkIntroSeen, markIntroSeenByAge } from "../../ui/state/seen-marks";
import { loadOriginMove } from "../lazy-screens";
import { useField } from "../root/fields";
import { useRoot } from "../root/root";

const TRAINERS: Partial<Record<ScreenKey, LastPracticeTrainer>> = {
  tongue_deck: "tongue",
  trainer: "trainer",
  speech_diagnosis: "diagnosis",
  situation: "situation",
  speech: "speech",
};

/** Remembers what this person has practised and seen, here and on their other devices. */
export function useMemory(): void {
  const root = useRoot();
  const token = useField(root.boot, "session")?.accessToken;
  const screen = useField(root.screen, "screen");
  const webApp = useField(root.boot, "webApp");
  const createdAt = useField(root.person, "createdAt");
  const isOnboarded = useField(root.person, "isOnboarded");

  useEffect(() => {
    const trainer = TRAINERS[screen];
    if (trainer && token) saveLastPractice(token, { trainer });
  }, [screen, token]);

  useEffect(() => {
    if (!webApp?.initData) return;
    void checkIntroSeen(webApp);
    loadOriginMove()
      .then(({ runOriginMove }) => runOriginMove(webApp))
      .catch(() => {});
  }, [webApp]);

  // As the start found them: those who end onboarding now are newcomers all the same.
  const isStarted = useField(root.boot, "isFinished");
  const [wasOnboarded, setWasOnboarded] = useState<boolean>();
  if (isStarted && wasOnboarded === undefined) setWasOnboarded(isOnboarded);
  useEffect(() => {
    if (wasOnboarded) markIntroSeenByAge({ createdAt, onboardingCompleted: true });
  }, [createdAt, wasOnboarded]);
}
