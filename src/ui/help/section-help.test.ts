/*
 * Checks what is remembered about a person's first steps and how the stories of a section are
 * prepared and signed. The marks are kept on the device and, where a messenger is given, in its
 * cloud storage; the tests play several devices by handing the same map to several messengers.
 * Storage is replaced before each test and the person is signed in anew, so no mark leaks from one
 * test to the next.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { Story } from "../../api/home/home";
import type { MessengerWebApp } from "../../core/host/platform";
import { memoryStorage, signIn } from "../../core/util/testing";
import {
  checkIntroSeen,
  isIntroSeen,
  isOptInUnasked,
  isWelcomeSeen,
  markIntroSeen,
  markIntroSeenByAge,
  markOptInAsked,
  markWelcomeSeen,
} from "../state/seen-marks";
import { prepareHelpSlides, sectionHelpSignature } from "./section-help";

const NOW = Date.parse("2026-03-09T12:00:00Z");
const MINUTE_MS = 60_000;

/** A messenger with its storage, which all devices of a person share. */
function messenger(cloud = new Map<string, string>()): MessengerWebApp {
  return {
    initData: "signed",
    CloudStorage: {
      // Answers through a callback with the error first; a key that was never set gives undefined.
      getItem: (key, answer) => answer(null, cloud.get(key)),
      setItem: (key, value) => void cloud.set(key, value),
    },
  } as MessengerWebApp;
}

beforeEach(() => {
  vi.stubGlobal("localStorage", memoryStorage());
  vi.stubGlobal("sessionStorage", memoryStorage());
  signIn("boris");
  signIn("anna");
});

test("what was seen on one device is seen on the next, and by nobody else", async () => {
  const cloud = new Map<string, string>();
  markIntroSeen(messenger(cloud));
  markWelcomeSeen("lead_ключ 7", messenger(cloud));
  // Each character of `ключ` and the space become an underscore. With the one already there that
  // makes six.
  expect([...cloud.keys()]).toEqual(["sanvel_section_help_intro", "sanvel_welcome_lead______7"]);

  // Somebody else signs in, and the marks of the first one go.
  signIn("boris");
  expect(isIntroSeen()).toBe(false);
  // This messenger has an empty cloud of its own, so nothing is found there either.
  expect(await checkIntroSeen(messenger())).toBe(false);

  expect(await checkIntroSeen(messenger(cloud))).toBe(true);
  expect(await isWelcomeSeen("lead_ключ 7", messenger(cloud))).toBe(true);
  // No messenger this time: the answer from the cloud has been noted on the device.
  expect(await isWelcomeSeen("lead_ключ 7")).toBe(true);
  expect(isIntroSeen()).toBe(true);
});

test("a messenger that doesn't answer keeps nobody waiting", async () => {
  vi.useFakeTimers();
  // Its getItem never calls back, so the answer has to come from a time limit.
  const silent = { ...messenger(), CloudStorage: { getItem() {}, setItem() {} } };
  const answer = isWelcomeSeen("intro", silent as MessengerWebApp);
  // By 900 ms the wait must be over, and silence counts as not seen.
  await vi.advanceTimersByTimeAsync(900);
  expect(await answer).toBe(false);
  vi.useRealTimers();
});

// The limit lies between 59 and 61 minutes, and age alone isn't enough: after 600 minutes without
// finished onboarding the introduction is still due.
test.each([
  ["an hour ago", true, 61, true],
  ["just now", true, 59, false],
  ["long ago, and never got started", false, 600, false],
])("somebody who joined %s", (_, onboardingCompleted, minutes, isSeen) => {
  const createdAt = new Date(NOW - minutes * MINUTE_MS).toISOString();
  expect(markIntroSeenByAge({ onboardingCompleted, createdAt }, NOW)).toBe(isSeen);
  expect(isIntroSeen()).toBe(isSeen);
});

test("reminders are offered once, and never where that can't be noted", () => {
  expect(isOptInUnasked()).toBe(true);
  markOptInAsked();
  expect(isOptInUnasked()).toBe(false);
  // Without storage the question couldn't be marked as asked and would come back each time, so it
  // counts as not open.
  vi.stubGlobal("localStorage", null);
  expect(isOptInUnasked()).toBe(false);
});

test("a rewritten story makes the section's help new again", () => {
  const stories = [
    { id: "a", updatedAt: "2026-03-01" },
    { id: "b", updatedAt: null },
  ];
  // A story without a date is signed with 0, so giving it one later changes the signature too.
  expect(sectionHelpSignature(stories)).toBe("a:2026-03-01|b:0");
  // An empty signature is what the help button takes for nothing unread.
  expect(sectionHelpSignature([])).toBe("");
});

test("the guide keeps the covers of its chapters only", () => {
  const pictures = ["/highlights/faq.png", "/highlights/how/home.png", "/stories/a.png", null];
  const stories = pictures.map((imageUrl) => ({ imageUrl }) as Story);
  const shown = (section: "guide" | "courses") =>
    prepareHelpSlides(section, stories).map(({ imageUrl }) => imageUrl);
  // The stories keep their number and order; just the pictures go, even one deeper under
  // `/highlights/`.
  expect(shown("guide")).toEqual(["/highlights/faq.png", null, null, null]);
  expect(shown("courses")).toEqual(pictures);
});
