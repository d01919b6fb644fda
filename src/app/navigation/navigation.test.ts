/*
 * Checks where links, openers and leave functions lead, by reading root.screen and root.opening
 * after the calls; nothing is drawn. openApp gives each test a fresh root with a session, and the
 * flags a test names are laid over the defaults. Two modules are mocked, so that web links open no
 * page and the tongue deck isn't really fetched.
 */
import { afterEach, expect, test, vi } from "vitest";
import { prefetchTongueDeck } from "../../api/learn/knowledge";
import { openOutsideLink } from "../../ui/links";
import { startRotationGuard } from "../../ui/state/rotation-guard";
import { createRoot } from "../root/root";
import {
  continueSecondAttempt,
  leaveCoachHistory,
  leaveTrainer,
  openCourse,
  openHref,
  openMentorMaterial,
  openProgramStep,
  openTrainer,
  returnScreenOf,
  trainerExitScreen,
} from "./navigation";
import { openScreen } from "./open-screen";

vi.mock("../../ui/links", () => ({ openOutsideLink: vi.fn() }));
vi.mock("../../api/learn/knowledge", () => ({ prefetchTongueDeck: vi.fn() }));

const SESSION_ID = "3f2a91c0-1111-4222-8333-0123456789ab";
/**
 * Builds a result link: a letter for the trainer, then the session id, parted by double
 * underscores.
 */
const result = (letter: string) => `coach_result__${letter}__${SESSION_ID}`;

function openApp(flags: Partial<Record<"support_chat" | "practice_ai_mentor", boolean>> = {}) {
  const root = createRoot();
  root.data.set({ flags: { ...root.data.get().flags, ...flags } });
  // The access token matters to the program test, which expects the tongue deck to be prefetched
  // with exactly this string.
  root.boot.set({
    session: {
      accessToken: "token",
      expiresIn: 60,
      profile: { id: "anna", status: "active", locale: "ru" },
    },
  });
  const screen = () => root.screen.get().screen;
  return { root, screen };
}

afterEach(() => {
  // The rotation test fakes the clock; left that way, timers in later tests would stand still.
  vi.useRealTimers();
  startRotationGuard(0);
});

// Each row holds a link, the screen it leads to and what it leaves in root.opening. No flags are
// passed here, so support falls back to home and the mentor to practice_hub, while a word that is
// no link goes home as well.
test.each([
  ["practice", "practice_hub", {}],
  ["profile", "profile", {}],
  ["trainer", "trainer", {}],
  ["tongue_deck", "tongue_deck", {}],
  ["situation__salary", "situation", { scenarioId: "salary" }],
  ["situations", "situation", { scenarioId: null }],
  ["courses", "courses", { courseNonce: 0 }],
  ["courses:abc", "courses", { courseSlug: "abc", courseNonce: 1 }],
  ["knowledge", "knowledge", { knowledgeTab: "materials" }],
  ["knowledge:books", "knowledge", { knowledgeTab: "books" }],
  ["knowledge:news", "knowledge", { knowledgeTab: "materials" }],
  ["knowledge:courses", "courses", {}],
  ["mentor", "practice_hub", {}],
  ["support", "home", {}],
  ["unknown", "home", {}],
  ["constructor", "home", {}],
  [result("i"), "trainer", { impromptuResult: { sessionId: SESSION_ID, title: null } }],
  [
    result("p"),
    "coach_history",
    { coachHistory: { trainer: "persuasion", sessionId: SESSION_ID } },
  ],
  ["coach_history__diagnosis", "coach_history", { coachHistory: { trainer: "diagnosis" } }],
])("the link %j leads to %s", (href, expected, opensOn) => {
  const { root, screen } = openApp();
  openHref(root, href);
  expect(screen()).toBe(expected);
  // Only the fields named in the row are compared, so an empty object checks the screen alone.
  expect(root.opening.get()).toMatchObject(opensOn);
});

test("links to the web leave the app as it is", () => {
  const { root, screen } = openApp();
  openScreen(root, "courses");
  // The scheme counts in capitals too, and the space comes out as %20. The second link has no
  // host, so it is no valid URL and undefined is handed on.
  openHref(root, "HTTPS://sanvel.example/a b");
  openHref(root, "https://");
  expect(screen()).toBe("courses");
  expect(vi.mocked(openOutsideLink).mock.calls).toEqual([
    ["https://sanvel.example/a%20b", "navigate"],
    [undefined, "navigate"],
  ]);
});

test("support and the mentor open by links once they are switched on", () => {
  const { root, screen } = openApp({ support_chat: true, practice_ai_mentor: true });
  openScreen(root, "profile");
  openHref(root, `support:${SESSION_ID}`);
  expect(screen()).toBe("support");
  openHref(root, "support:new:idea");
  expect(root.opening.get().supportRoute).toEqual({ view: "new", kind: "idea" });
  // The second support link was opened from support itself, yet the way back must still be
  // profile.
  expect(returnScreenOf(root, "support")).toBe("profile");
  openHref(root, "mentor");
  expect(screen()).toBe("ai_mentor");
});

test("a trainer goes back to where it was opened, but not while the phone is being turned", () => {
  vi.useFakeTimers();
  const { root, screen } = openApp();
  openTrainer(root, "knowledge", { trainerTopicId: "7" });
  startRotationGuard();
  leaveTrainer(root);
  expect(screen()).toBe("trainer");
  // By now the guard must have run out, and the same call that did nothing before takes effect.
  vi.advanceTimersByTime(700);
  leaveTrainer(root);
  expect(screen()).toBe("knowledge");
  // Leaving also forgets the topic, so it can't turn up on a later visit.
  expect(root.opening.get().trainerTopicId).toBeNull();
});

test("a picked session goes back to the history, and that to where it was opened", () => {
  const { root, screen } = openApp();
  openScreen(root, "profile");
  openHref(root, result("d"));
  // Opened while the history is already on screen: the history must not become its own origin, or
  // the last step below would never reach profile.
  openHref(root, result("p"));
  // An open detail is a layer of its own. The first leave closes it and stays in the history; the
  // second goes to profile.
  root.opening.set({ coachHistoryDetail: { kind: "repeat", session: {} as never } });
  leaveCoachHistory(root);
  expect(screen()).toBe("coach_history");
  leaveCoachHistory(root);
  expect(screen()).toBe("profile");
});

test("support and a result that open each other still lead back to the beginning", () => {
  const { root, screen } = openApp({ support_chat: true });
  openScreen(root, "profile");
  openHref(root, result("d"));
  // Each link is opened from the screen the one before it led to, so support and the history take
  // turns as each other's origin.
  for (const href of ["support", result("p"), "support", result("d")]) openHref(root, href);
  const way = [screen()];
  // The limit stops the walk if the two screens lead to each other for ever; the comparison then
  // fails, and the test doesn't hang.
  while (way.length < 9 && way.at(-1) !== "profile") {
    openScreen(root, returnScreenOf(root, screen()) ?? "home");
    way.push(screen());
  }
  // Five openings, but only two steps back: no pair of screens is walked through twice.
  expect(way).toEqual(["coach_history", "support", "profile"]);
});

test("a step of the program ends in the program, and the program at home", () => {
  const { root, screen } = openApp();
  openScreen(root, "program");
  // No way back is passed in, so the program has to be picked up from the screen that is open now.
  openProgramStep(root, { target: { screen: "trainer", mode: "prep" } });
  expect([screen(), trainerExitScreen(root)]).toEqual(["trainer", "program"]);
  leaveTrainer(root);
  expect(screen()).toBe("program");
  openScreen(root, "home");
  expect(screen()).toBe("home");

  openProgramStep(root, {
    target: { screen: "tongue_deck", dictionMode: "simple_sounds", cards: 3 },
  });
  expect(prefetchTongueDeck).toHaveBeenCalledWith("token");
  // After a step of the program, going on to a tab and then home must really end at home, not back
  // in the program.
  openScreen(root, "courses");
  openScreen(root, "home");
  expect(screen()).toBe("home");
});

const sameTopic = { trainer: "trainer", topicId: "7", firstSessionId: SESSION_ID } as const;
// The two situation rows differ only in the id: with a proper one the history opens, while
// "broken" hasn't the form of a session id and the situation itself opens.
test.each([
  [{ trainer: "diagnosis", source: "first_minute" }, "speech_diagnosis", {}],
  [sameTopic, "trainer", { trainerFocus: { firstSessionId: SESSION_ID, first: null } }],
  [{ trainer: "situation", firstSessionId: SESSION_ID }, "coach_history", {}],
  [{ trainer: "situation", firstSessionId: "broken" }, "situation", {}],
  [{ trainer: "diagnosis" }, "speech_diagnosis", {}],
] as const)("a second attempt goes on from %o", (attempt, expected, opensOn) => {
  const { root, screen } = openApp();
  continueSecondAttempt(root, attempt);
  expect(screen()).toBe(expected);
  expect(root.opening.get()).toMatchObject(opensOn);
});

test("the same course or material can be asked for twice", () => {
  const { root } = openApp();
  openCourse(root, "abc");
  openCourse(root, "abc");
  openMentorMaterial(root, SESSION_ID);
  openMentorMaterial(root, SESSION_ID);
  // Asking again leaves the id the same, so only the counter, 2 after two calls, tells the second
  // request from the first.
  expect(root.opening.get()).toMatchObject({
    ...{ courseNonce: 2, leadContentId: SESSION_ID, leadNonce: 2 },
  });
  // This id hasn't the form of SESSION_ID, so no material is picked, and the one asked for before
  // is cleared.
  openMentorMaterial(root, "book-set");
  expect(root.opening.get()).toMatchObject({ leadContentId: null });
});
