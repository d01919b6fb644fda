import { afterEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { fakeNetwork } from "../../../core/api/testing";
import { signIn } from "../../../core/util/testing";
import {
  setLevelChallengesEnabled,
  startChallengeLaunch,
} from "../../../ui/state/levels/challenge";
import { launchOf } from "../../../ui/state/testing";
import { SELF_INTRO_SITUATIONS } from "../../framework/catalog/self-intro";
import { SpeechDiagnosisScreen } from "../SpeechDiagnosisScreen";

afterEach(() => setLevelChallengesEnabled(false));

test("a challenge begins from the list of practice, and not when the trainer is opened again", async () => {
  fakeNetwork(() => 404);
  setLevelChallengesEnabled(true);
  localStorage.setItem("sanvel.trainerExperience.v1:anna:diagnosis", "practice");
  const open = () =>
    render(<SpeechDiagnosisScreen accessToken={signIn("anna")} onBack={vi.fn()} />);
  // The server names no counter, so the take ends before the microphone opens.
  const attempt = page.getByText("Не получилось начать. Попробуйте снова.");
  const listener = SELF_INTRO_SITUATIONS[0]?.listeners[0] ?? null;

  const screen = await open();
  await expect.element(page.getByRole("heading").first()).toBeVisible();
  startChallengeLaunch(launchOf("diagnosis", "a", { issued: [listener] }));
  await expect.element(attempt).toBeVisible();
  await screen.unmount();

  await open();
  await expect.element(page.getByRole("heading").first()).toBeVisible();
  await expect.element(attempt).not.toBeInTheDocument();
});
