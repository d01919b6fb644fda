/*
 * Runs a two-word level challenge through the real screen in a browser, with a faked network and
 * clock. The challenge is launched before rendering, each word is then finished by its button, and
 * at the end the recorded requests are checked for the ids that the launch supplied.
 */
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { fakeNetwork } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import {
  setLevelChallengesEnabled,
  startChallengeLaunch,
  useLevelCeremonyHold,
} from "../../ui/state/levels/challenge";
import { EruditionScreen } from "./EruditionScreen";
import { analysedTake } from "./testing";

const FIRST_ID = "0b1b7a5e-00aa-4000-8000-00000000000a";
const LAST_ID = "0b1b7a5e-00aa-4000-8000-00000000000b";

// The switch and the fake clock outlive a single test unless they are put back here.
afterEach(() => {
  setLevelChallengesEnabled(false);
  vi.useRealTimers();
});

/**
 * Makes the ceremony hold visible as text, so the test can wait for it as for any other element on
 * the page.
 */
const Verdict = () => <output>{useLevelCeremonyHold() ? "Ждём вердикт" : "Играем"}</output>;

test("a level challenge leads through its words, whose takes the server knows by its own ids", async () => {
  // Only the listed timers are faked. shouldAdvanceTime lets the fake clock also move with real
  // time, so timers that are not advanced by hand still fire.
  vi.useFakeTimers({
    toFake: ["Date", "performance", "setTimeout", "clearTimeout", "setInterval", "clearInterval"],
    shouldAdvanceTime: true,
  });
  // Only the analysis gets a real answer. Everything else, the saving of rounds included, is
  // answered with 404, yet the requests are still recorded in calls.
  const calls = fakeNetwork(({ url }) =>
    url.includes("/analyze") ? analysedTake("Великий, мгновенный") : 404,
  );
  setLevelChallengesEnabled(true);
  // The key carries the same user name that signIn gets below; with another name the stored choice
  // would belong to someone else.
  localStorage.setItem("sanvel.trainerExperience.v1:anna:erudition", "game");
  // The second id is given in capitals on purpose for the comparison below, which ignores case.
  // Ids and words pair up by position.
  startChallengeLaunch({
    trainer: "erudition",
    attemptId: "a",
    challengeId: "c",
    targetLevel: 2,
    name: "Два слова",
    takeIds: [FIRST_ID, LAST_ID.toUpperCase()],
    issued: ["большой:В", "быстрый:М"],
    cards: null,
    speech: null,
    story: null,
    prompt: null,
    ownScreen: false,
  });
  const screen = await render(
    <>
      <EruditionScreen
        accessToken={signIn("anna")}
        aiSynonyms={false}
        showHelp={false}
        showInlineBack={false}
        onBack={vi.fn()}
      />
      <Verdict />
    </>,
  );

  // Waits for the heading and the place first, so the click cannot land on the previous word's
  // button. Five seconds of fake time then pass before the take is finished.
  async function say(word: string, place: string) {
    await expect.element(screen.getByRole("heading", { name: word })).toBeVisible();
    await expect.element(screen.getByText(place)).toBeVisible();
    const finish = screen.getByRole("button", { name: "Готово" });
    await expect.element(finish).toBeEnabled();
    await vi.advanceTimersByTimeAsync(5_000);
    await finish.click();
  }
  await say("большой", "Слово 1 из 2");
  await say("быстрый", "Слово 2 из 2");
  // Appears once the last word is finished, when the hold turns on.
  await expect.element(screen.getByText("Ждём вердикт")).toBeVisible();

  // Takes one field from each request to a path, in the order sent. Lower case makes the capitals
  // of the second id irrelevant.
  const idsOf = (path: string, field: string) =>
    calls
      .filter(({ url }) => url.includes(path))
      .map(({ body }) => (body as Record<string, string>)[field]?.toLowerCase());
  // The same two ids must reach both the analysis and the round, once each and in the order of the
  // words. An extra request or an id made on the client would fail here.
  expect(idsOf("/analyze", "clientSessionId")).toEqual([FIRST_ID, LAST_ID]);
  expect(idsOf("/trainer/rounds", "clientRoundId")).toEqual([FIRST_ID, LAST_ID]);
});
