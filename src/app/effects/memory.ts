/*
 * Keeps the person's last trainer and the marks of what they have seen up to date, through
 * independent effects. Opening a trainer's screen saves it for the current token, while the steps
 * that need the messenger wait for its initData.
 */
import { useEffect, useState } from "react";
import type { ScreenKey } from "../../core/screen-key";
import { checkIntroSeen, markIntroSeenByAge } from "../../ui/state/seen-marks";
import { type LastPracticeTrainer, saveLastPractice } from "../../ui/state/trainers/last-practice";
import { useField } from "../root/fields";
import { useRoot } from "../root/root";
import { loadOriginMove } from "../screens/lazy-screens";

/**
 * Screens without an entry give undefined, so visiting home leaves the last practice as it was.
 */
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
    if (webApp?.initData) void checkIntroSeen(webApp);
  }, [webApp]);

  // Reduced to a boolean so that a renewed token doesn't run the move again.
  const isMember = token !== undefined;
  useEffect(() => {
    if (!webApp?.initData || !isMember) return;
    loadOriginMove()
      .then(({ runOriginMove }) => runOriginMove(webApp))
      .catch(() => {});
  }, [webApp, isMember]);

  // As the start found them: those who end onboarding now are newcomers all the same.
  const isStarted = useField(root.boot, "isFinished");
  // Captured once, when the start has finished. Somebody who was not onboarded then keeps false
  // here even after onboarding ends, so their intro isn't marked as seen by age.
  const [wasOnboarded, setWasOnboarded] = useState<boolean>();
  if (isStarted && wasOnboarded === undefined) setWasOnboarded(isOnboarded);
  useEffect(() => {
    if (wasOnboarded) markIntroSeenByAge({ createdAt, onboardingCompleted: true });
  }, [createdAt, wasOnboarded]);
}
