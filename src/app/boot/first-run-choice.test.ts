/*
 * Holds both choices to their outcomes. The table lays each row's changes over one base question,
 * so a row shows what its circumstances change; the second test follows somebody through four
 * questions and watches the position and the stories together.
 */
import { expect, test } from "vitest";
import {
  chooseFirstRunVariant,
  chooseOnboardingRoute,
  type FirstRunQuestion,
} from "./first-run-choice";

/**
 * Gets the first run as it stands, so every "today" in the table comes from the row's own change.
 */
const newcomer: FirstRunQuestion = {
  flagOn: true,
  config: {},
  accountId: "anna",
  onboardingCompleted: false,
};

// The odd values are on purpose: " First_Run " has spaces and capitals and still counts, and "130"
// is a text above one hundred that draws everybody.
test.each<[who: string, question: Partial<FirstRunQuestion>, choice: object]>([
  ["somebody new", {}, { kind: "v9", replay: false }],
  ["somebody new without the switch", { flagOn: false }, { kind: "today" }],
  ["a member", { onboardingCompleted: true }, { kind: "today" }],
  [
    "a member who is offered it once more",
    { onboardingCompleted: true, reoffer: true },
    { kind: "v9", replay: false },
  ],
  [
    "an admin who asks for it",
    { isAdmin: true, onboardingCompleted: true, startParam: " First_Run " },
    { kind: "v9", replay: true },
  ],
  ["somebody whose link still waits", { pendingIntent: true }, { kind: "today" }],
  ["somebody with a link to a trainer", { startParam: "trainer__rhetoric" }, { kind: "today" }],
  ["somebody with a material", { startParam: "lead_7" }, { kind: "today" }],
  ["somebody with a link to home", { startParam: "home" }, { kind: "v9", replay: false }],
  [
    "everybody drawn for the other half",
    { config: { variantBPercent: "130" } },
    { kind: "today", variant: "b" },
  ],
])("the first run for %s", (_, question, choice) => {
  expect(chooseFirstRunVariant({ ...newcomer, ...question })).toEqual(choice);
});

test("the questions go on where they were left, and the stories show once", () => {
  const situation = {
    onboardingCompleted: false,
    leadFirstEntry: false,
    onboardingAnswers: {},
    questionIds: ["goal", "friction", "format", "pace"],
    introSeen: false,
    nativeShell: true,
  };
  // Two of four answered means going on at index 2, the third question. With all four answered the
  // index stays on the last one, 3, and doesn't run past the list.
  const some = { goal: "public", friction: "structure" };
  const all = { ...some, format: "voice", pace: "5" };
  expect(chooseOnboardingRoute(situation)).toMatchObject({
    screen: "home",
    quizIndex: 0,
    pendingLeadStories: true,
  });
  expect(chooseOnboardingRoute({ ...situation, onboardingAnswers: some })).toMatchObject({
    quizIndex: 2,
    pendingLeadStories: true,
  });
  // Who has answered everything for themselves knows what the app is about.
  expect(chooseOnboardingRoute({ ...situation, onboardingAnswers: all })).toMatchObject({
    quizIndex: 3,
    pendingLeadStories: false,
  });
  expect(chooseOnboardingRoute({ ...situation, introSeen: true }).reason).toBe("cold_welcome");
});
