/*
 * Browser tests that a launched challenge starts a take by itself on the coach screens. Each
 * stores an experience for the account, fakes the network, renders a screen and waits for its
 * heading before launching. What the launch did is then read from the page or from the request for
 * the microphone.
 */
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
import { setTrainerLooks } from "../../../ui/switches/trainer-looks";
import { PERSUASION_CHARACTERS } from "../../framework/catalog/persuasion";
import { SELF_INTRO_SITUATIONS } from "../../framework/catalog/self-intro";
import { SpeechDiagnosisScreen } from "../SpeechDiagnosisScreen";
import { TextCoachScreen } from "../TextCoachScreen";

// The switch outlives a single test, so it is turned off again even after a failed one.
afterEach(() => setLevelChallengesEnabled(false));

test("a challenge begins from the list of practice, and not when the trainer is opened again", async () => {
  fakeNetwork(() => Response.json({ error: "NOT_FOUND" }, { status: 404 }));
  setLevelChallengesEnabled(true);
  localStorage.setItem("sanvel.trainerExperience.v1:anna:diagnosis", "practice");
  const open = () =>
    render(<SpeechDiagnosisScreen accessToken={signIn("anna")} onBack={vi.fn()} />);
  // The server refuses its counters, so the take ends before the microphone opens.
  const attempt = page.getByText("Не получилось начать. Попробуйте снова.");
  // The id has to be one from the catalog: issuedChoice looks it up among the listeners, and no
  // take begins for an id it can't find.
  const listener = SELF_INTRO_SITUATIONS[0]?.listeners[0] ?? null;

  const screen = await open();
  await expect.element(page.getByRole("heading").first()).toBeVisible();
  startChallengeLaunch(launchOf("diagnosis", "a", { issued: [listener] }));
  await expect.element(attempt).toBeVisible();
  await screen.unmount();

  await open();
  // Waiting for the heading first makes sure the absent message is looked for on a drawn screen,
  // not on an empty page.
  await expect.element(page.getByRole("heading").first()).toBeVisible();
  await expect.element(attempt).not.toBeInTheDocument();
});

test.each([
  ["diagnosis", SpeechDiagnosisScreen, SELF_INTRO_SITUATIONS[0]?.listeners[0]],
  ["situation", TextCoachScreen, PERSUASION_CHARACTERS[0]?.id],
] as const)(
  "with the analyses used up, a challenge of %s is recorded all the same",
  async (trainer, Screen, issued) => {
    // Three of three analyses are used and none remain, for both counters, so one answer serves
    // both rows of the table.
    const spent = { allowed: false, reason: "free_limit", remaining: 0, used: 3, limit: 3 };
    const counters = { diagnosis: spent, persuasion: spent };
    fakeNetwork(({ url }) => (url.endsWith("/quotas") ? Response.json({ counters }) : 404));
    setLevelChallengesEnabled(true);
    setTrainerLooks({ trainer_entry_v2: true, trainer_entry_v3: true, trainer_round_v11: true });
    localStorage.setItem(`sanvel.trainerExperience.v1:anna:${trainer}`, "game");
    await render(<Screen accessToken={signIn("anna")} onBack={vi.fn()} />);
    await expect.element(page.getByRole("heading").first()).toBeVisible();
    // The spy goes in before the launch, or an early request for the microphone would go
    // uncounted.
    const acquire = vi.spyOn(navigator.mediaDevices, "getUserMedia");
    startChallengeLaunch(launchOf(trainer, "a", { issued: [issued ?? null] }));
    await expect.poll(() => acquire.mock.calls.length).toBeGreaterThan(0);
    await expect.element(page.getByRole("timer").first()).toBeVisible();
  },
);
