/*
 * Checks the queue of level-ups and the two slots that show levels, with simple components plugged
 * in for the real ones. Level-ups enter through enqueueLevelUps and leave once acknowledged, and
 * the ceremony slot appears or goes as the queue, the screen and the challenge state change. The
 * queue and the record of what was celebrated are module-wide, so each test signs in as somebody
 * new.
 */
import { beforeEach, expect, test } from "vitest";
import { render, renderHook } from "vitest-browser-react";
import type { ScreenKey } from "../../../core/screen-key";
import { signIn } from "../../../core/util/testing";
import { launchOf } from "../testing";
import {
  markChallengeAttemptSent,
  setChallengeOverlayBusy,
  setLevelChallengesEnabled,
  startChallengeLaunch,
} from "./challenge";
import { LevelCeremonySlot } from "./LevelCeremonySlot";
import {
  acknowledgeLevelUps,
  allowLevelCeremony,
  enqueueLevelUps,
  type LevelCeremony,
  levelUpKey,
  loadTrainerLevelsUi,
  plugInTrainerLevelsUi,
  setTrainerLevels,
  usePendingLevelUps,
} from "./levels";
import { ProfileLevelsSlot } from "./ProfileLevelsSlot";

/**
 * Queueing compares trainer and level alone, so the fixed tier and title don't affect what counts
 * as a duplicate.
 */
const ceremony = (trainer: LevelCeremony["trainer"], level: number): LevelCeremony => ({
  trainer,
  level,
  tier: "Оратор",
  title: "Выступление",
  levels: [level],
});

const usePendingKeys = () => usePendingLevelUps().map(levelUpKey);

const levelsUi = {
  LevelCeremonyHost: () => <p>Новый уровень</p>,
  ProfileLevelsBlock: () => <p>Блок уровней</p>,
  TrainerPathSection: () => null,
  TrainerLevelTop: () => null,
};

const slot = (screen: ScreenKey, active = true) => (
  <LevelCeremonySlot token="token" active={active} screen={screen} />
);

/**
 * Grows with each test: the new name makes an account change, which empties both the queue and the
 * acknowledged levels.
 */
let people = 0;

beforeEach(async () => {
  plugInTrainerLevelsUi(async () => levelsUi);
  people += 1;
  signIn(`person ${people}`);
  // Must be on before a test queues anything, because enqueueLevelUps ignores its input while the
  // switch is off.
  setTrainerLevels(true);
  await loadTrainerLevelsUi();
});

test("each new level waits once, and never again after it was shown", async () => {
  const { result, act } = await renderHook(usePendingKeys);
  // The repeated speech:3 is dropped within the same batch, as a key counts as known once it has
  // been let through.
  await act(() =>
    enqueueLevelUps([ceremony("speech", 3), ceremony("speech", 3), ceremony("retell", 2)]),
  );
  expect(result.current).toEqual(["speech:3", "retell:2"]);

  await act(() => acknowledgeLevelUps([ceremony("speech", 3)]));
  await act(() => enqueueLevelUps([ceremony("speech", 3)]));
  expect(result.current).toEqual(["retell:2"]);

  // Switching off empties the queue, retell:2 included, and tongue:2 is refused. Acknowledging
  // still works while off, so erudition:4 is turned away afterwards, just like speech:3.
  await act(() => {
    setTrainerLevels(false);
    enqueueLevelUps([ceremony("tongue", 2)]);
    acknowledgeLevelUps([ceremony("erudition", 4)]);
    setTrainerLevels(true);
    enqueueLevelUps([ceremony("speech", 3), ceremony("erudition", 4)]);
  });
  expect(result.current).toEqual([]);
});

test("levels are celebrated with the one who reached them", async () => {
  const { result, act } = await renderHook(usePendingKeys);
  await act(() => enqueueLevelUps([ceremony("speech", 3)]));
  // retell:2 isn't queued, yet it is remembered as celebrated. That memory must go with the
  // account, or the next person's retell:2 would be lost.
  acknowledgeLevelUps([ceremony("retell", 2)]);

  await act(() => signIn("somebody else"));
  expect(result.current).toEqual([]);
  await act(() => enqueueLevelUps([ceremony("retell", 2)]));
  expect(result.current).toEqual(["retell:2"]);
});

test("a ceremony shows on the main tabs, and elsewhere only over a screen that lets it", async () => {
  enqueueLevelUps([ceremony("speech", 3)]);
  const screen = await render(slot("home"));
  const text = screen.getByText("Новый уровень");
  await expect.element(text).toBeVisible();

  await screen.rerender(slot("home", false));
  await expect.element(text).not.toBeInTheDocument();

  await screen.rerender(slot("courses"));
  await expect.element(text).not.toBeInTheDocument();
  // Two permissions are held at once. The first release counts once however often it is called, so
  // the count goes from 2 to 1 and the ceremony stays until releaseOther brings it to 0.
  const [release, releaseOther] = [allowLevelCeremony(), allowLevelCeremony()];
  release();
  release();
  await expect.element(text).toBeVisible();
  releaseOther();
  await expect.element(text).not.toBeInTheDocument();
});

test("a ceremony waits for the verdict on a challenge", async () => {
  setLevelChallengesEnabled(true);
  enqueueLevelUps([ceremony("speech", 3)]);
  const screen = await render(slot("home"));
  const text = screen.getByText("Новый уровень");

  // A launch that is merely under way doesn't hold the ceremony back; marking it as sent does, as
  // its verdict may then appear.
  startChallengeLaunch(launchOf("retell", "a"));
  await expect.element(text).toBeVisible();
  markChallengeAttemptSent("a");
  await expect.element(text).not.toBeInTheDocument();

  // Switching challenges off drops the sent launch, and the hold ends with it.
  setLevelChallengesEnabled(false);
  await expect.element(text).toBeVisible();
  // The busy flag holds the ceremony by itself, without any launch.
  setChallengeOverlayBusy(true);
  await expect.element(text).not.toBeInTheDocument();
  setChallengeOverlayBusy(false);
  await expect.element(text).toBeVisible();
});

test("the profile has its levels while the switch is on", async () => {
  const screen = await render(<ProfileLevelsSlot accessToken="token" />);
  await expect.element(screen.getByText("Блок уровней")).toBeVisible();
  setTrainerLevels(false);
  // An empty container shows that neither the block nor its skeleton is left behind.
  await expect.element(screen.container).toBeEmptyDOMElement();
});
