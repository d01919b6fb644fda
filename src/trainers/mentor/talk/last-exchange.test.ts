/*
 * Checks the pure helpers of the talk view: splitting off filler words, choosing the lines to
 * show, and the height and scroll sums.
 */
import { expect, test } from "vitest";
import { lastExchange, type MentorMessage, markFillers } from "./last-exchange";
import { liveViewHeight, replyScrollTop } from "./live-height";

// Matching goes by whole words, and a comma between two words breaks a phrase.
test.each([
  ["Ну, на самом деле я молчу", ["Ну", "на самом деле"]],
  ["Как бы и просто, э-э, типа", ["Как бы", "просто", "э-э", "типа"]],
  ["в, принципе", []],
  ["нужно и простота", []],
  ["", []],
])("marks the fillers of «%s» and keeps every letter", (line, fillers) => {
  const segments = markFillers(line);
  expect(segments.filter(({ filler }) => filler).map(({ text }) => text)).toEqual(fillers);
  expect(segments.map(({ text }) => text).join("")).toBe(line);
});

test("shows the mentor's last line with what it answers", () => {
  const line = (role: MentorMessage["role"], text: string) => ({
    id: text,
    role,
    text,
    textOnly: false,
  });
  const [question, answer, reply] = [
    line("assistant", "1"),
    line("user", "2"),
    line("assistant", "3"),
  ];
  expect(lastExchange([question, answer, reply])).toEqual({ user: answer, coach: reply });
  // The last mentor line is the first message here, so it answers nothing.
  expect(lastExchange([question, answer])).toEqual({ user: undefined, coach: question });
  expect(lastExchange([answer])).toEqual({ user: answer });
});

test("the view is as high as the room that is left, and never too low to use", () => {
  // 844 − 48.5 − 20 is 775.5, rounded down; 300 is raised to 320.
  expect(liveViewHeight(844, 48.5, [20, 0])).toBe(775);
  expect(liveViewHeight(400, 100, [])).toBe(320);
  expect(liveViewHeight(Number.NaN, 0, [])).toBe(320);
  // The furthest scroll is 300 − 200 = 100, so 500 becomes 100; 90 − 200 is negative and gives 0.
  expect([
    replyScrollTop(50, 300, 200),
    replyScrollTop(500, 300, 200),
    replyScrollTop(50, 90, 200),
  ]).toEqual([50, 100, 0]);
});
