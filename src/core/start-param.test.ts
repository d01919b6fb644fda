/*
 * Checks the short text that a link carries into the app, from both ends: which source wins at
 * launch, what a built link carries, and what each parser makes of it. Builders are mostly run
 * straight into their parsers, so the two must agree on prefix, trimming and length. For most
 * parsers null means the link leads elsewhere, while an object with a null id means the right
 * screen without a particular item.
 */
import { afterEach, expect, test, vi } from "vitest";
import {
  challengeStartParam,
  courseStartParam,
  isAiMentorStartParam,
  isSpeechStartParam,
  itemStartParam,
  miniAppLink,
  parseChallengeStartParam,
  parseItemStartParam,
  parseLeadStartParam,
  parseReferralStartParam,
  parseSituationStartParam,
  parseSupportHref,
  parseSupportStartParam,
  parseTrainerStartParam,
  readStartParam,
  trainerStartParam,
} from "./start-param";

/**
 * Has letters among its digits, so that upper-casing it below really changes it.
 */
const TICKET = "0f8fad5b-d9cb-469f-a165-70867728950e";

afterEach(() => {
  vi.unstubAllGlobals();
});

test("the messenger's word for where to go counts before the page's address", () => {
  const location = { search: "?startapp=profile&tgWebAppStartParam=%20courses%20" };
  vi.stubGlobal("window", { location });
  expect(readStartParam()).toBe("courses");

  const WebApp = { initDataUnsafe: { start_param: " trainer " } };
  vi.stubGlobal("window", { location, Telegram: { WebApp } });
  expect(readStartParam()).toBe("trainer");

  // "%20" decodes to a space and trims to an empty string, which counts as not given.
  vi.stubGlobal("window", { location: { search: "?startapp=%20" } });
  expect(readStartParam()).toBeUndefined();
});

// The limit of 64 is checked before encoding, so "%26" costs nothing extra. "HTTPS:" passes since
// only a scheme followed by "//" is turned down.
test.each([
  ["course__a&b", "course__a%26b"],
  [undefined, "home"],
  ["x".repeat(64), "x".repeat(64)],
  ["x".repeat(65), "home"],
  [" ", "home"],
  ["HTTPS:", "HTTPS%3A"],
  ["https://example.org", "home"],
  ["a?b", "home"],
])("a link for %j carries %s", (param, carried) => {
  expect(miniAppLink(" @sanvel_bot ", param)).toBe(
    `https://t.me/sanvel_bot/app?startapp=${carried}`,
  );
});

test("what the app writes into a link, it reads again", () => {
  expect(parseItemStartParam(itemStartParam("a-book"))).toBe("a-book");
  // "item__" and 70 letters make 76, cut to 64: 58 letters of the id are left.
  expect(itemStartParam("x".repeat(70))).toHaveLength(64);
  expect(courseStartParam("voice")).toBe("course__voice");
  expect(parseTrainerStartParam(trainerStartParam(" night "))).toEqual({ topicId: "night" });
  expect(parseTrainerStartParam(trainerStartParam("  "))).toEqual({ topicId: null });
  expect(parseTrainerStartParam("trainer__ ")).toEqual({ topicId: null });
  expect(parseTrainerStartParam("trainers")).toBeNull();
  expect(parseSituationStartParam("situations")).toEqual({ scenarioId: null });
  expect(parseReferralStartParam("ref__ANNA7")).toBe("anna7");
  expect(parseChallengeStartParam(challengeStartParam(" day-7 "))).toEqual({
    source: "challenge",
    topicId: "day-7",
  });
  expect(challengeStartParam("a.b")).toBeNull();
  expect(parseChallengeStartParam("topic_a.b")).toBeNull();
  // One more than the 55 characters an id may have.
  expect(parseChallengeStartParam(`topic_${"x".repeat(56)}`)).toBeNull();
});

test("leads come with one underscore or two", () => {
  expect(parseLeadStartParam("lead__guide")).toBe("guide");
  expect(parseLeadStartParam("lead_guide")).toBe("guide");
  // An empty id after "lead__" ends the search; trying "lead_" next would give "_" as the id.
  expect(parseLeadStartParam("lead__")).toBeNull();
});

test("screens with more behind their name are still those screens", () => {
  expect(isAiMentorStartParam("mentor__anything")).toBe(true);
  expect(isSpeechStartParam("teleprompter")).toBe(true);
  expect(isSpeechStartParam("speeches")).toBe(false);
  expect(isAiMentorStartParam(undefined)).toBe(false);
});

test("a link to support opens its ticket, or the list when there is none", () => {
  expect(parseSupportStartParam(`support__${TICKET.toUpperCase()}`)).toEqual({ ticketId: TICKET });
  expect(parseSupportStartParam("support__42")).toEqual({ ticketId: null });
  expect(parseSupportStartParam("supporters")).toBeNull();

  expect(parseSupportHref("support")).toEqual({ view: "home" });
  expect(parseSupportHref("support:new")).toEqual({ view: "new", topic: null });
  expect(parseSupportHref("support:new:billing")).toEqual({ view: "new", topic: "billing" });
  expect(parseSupportHref("support:new:Billing")).toBeNull();
  expect(parseSupportHref(`support:${TICKET}`)).toEqual({ view: "thread", ticketId: TICKET });
  // Links inside the app are matched as written, whereas a start parameter is lower-cased first.
  expect(parseSupportHref(`support:${TICKET.toUpperCase()}`)).toBeNull();
});
