/*
 * Checks how answers from the phone are validated, how topics are shortened and picked, and what
 * is sent back to the phone. The parsing and topic tests call plain functions; the later ones go
 * through a stubbed native bridge whose single mock both supplies answers and records calls.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { memoryStorage, signIn } from "../../core/util/testing";
import {
  configureDevice,
  parseDeviceStatus,
  pickDayTopic,
  readDeviceStatus,
  sanitizeTopic,
  takeOpenReason,
  takeShellLaunchAction,
} from "./device-plugin";

const WAITING = { durationSec: 75, recordedAt: 1000, expiresAt: 2000, reason: "user", topic: null };
/**
 * A valid status to start from; each row of the table below changes one field, so a rejection can
 * be put down to that field.
 */
const STATUS = {
  quickTake: true,
  topic: null,
  capSeconds: 180,
  supported: { liveActivities: true, recordFromButton: true, controls: true },
  recording: null,
  waiting: null,
  openedFor: null,
};

// The limits are tested on both sides: 605 seconds pass and 606 don't. A take that expires at 1000
// and was recorded at 1000 fails because the end must be strictly later. A topic of control
// characters and blanks is cleaned to null and refused, though a plain null topic is valid.
test.each([
  ["a key that is new", { battery: 1 }, true],
  ["the longest button recording", { capSeconds: 605 }, true],
  ["a longer one", { capSeconds: 606 }, false],
  ["a topic of nothing", { topic: "\u0007 \n" }, false],
  ["no word about a topic", { topic: undefined }, false],
  ["a take that is gone already", { waiting: { ...WAITING, expiresAt: 1000 } }, false],
  ["a take that waits", { waiting: WAITING }, true],
  ["a recording without an end", { recording: { startedAt: 1000 } }, false],
  ["a reason nobody knows", { openedFor: "fun" }, false],
])("a status with %s", (_, change, isGood) => {
  const read = () => parseDeviceStatus({ ...STATUS, ...change });
  if (isGood) expect(read()).toMatchObject({ quickTake: true });
  else expect(read).toThrow("INVALID_RESPONSE");
});

test("a topic fits on a lock screen", () => {
  expect(sanitizeTopic("  Первый\n\tзвонок\u0085")).toBe("Первый звонок");
  expect(sanitizeTopic("я".repeat(140))).toHaveLength(140);
  expect(sanitizeTopic("я".repeat(141))).toBe(`${"я".repeat(139)}…`);
  // 23 words of six characters make 138, and the last word brings it to 147. The cut at 139 leaves
  // one letter of that word, which is dropped with the space before it. In the case above there is
  // no space to cut at, so 139 letters and the ellipsis fill all 140.
  expect(sanitizeTopic(`${"слово ".repeat(23)}последнее`)).toBe(`${"слово ".repeat(23).trim()}…`);
});

test("everybody has the same topic on one day, whatever their order", () => {
  const items = ["a", "b", "c", "d"].map((id) => ({
    id,
    title: `Тема ${id}`,
    mode: "cuff" as const,
  }));
  const research = { id: "0", title: "Факты", mode: "research" as const };
  const topic = pickDayTopic(items, "2026-03-09");
  // Sorting by id undoes the reversed order, and the research item is filtered out before the hash
  // picks an index, so it can't shift the result.
  expect(pickDayTopic([research, ...items].reverse(), "2026-03-09")).toBe(topic);
  const days = Array.from({ length: 9 }, (_, day) => pickDayTopic(items, `2026-03-0${day + 1}`));
  expect(new Set(days).size).toBeGreaterThan(1);
  // With no cuff item left the remainder by zero is NaN, which finds no entry and gives null.
  expect(pickDayTopic([research], "2026-03-09")).toBeNull();
});

const answer = vi.fn();
beforeEach(() => {
  answer.mockReset();
  vi.stubGlobal("localStorage", memoryStorage());
  vi.stubGlobal("window", {
    location: new URL("https://app.example/"),
    phoneShell: { isNativePlatform: () => true, nativePromise: answer },
  });
});

// The second status replaces "busy" with "pending"; the first take clears the reason, so the
// second gets null.
test("the last reason for which the app was opened is taken once", async () => {
  for (const openedFor of ["busy", "pending"]) {
    answer.mockResolvedValueOnce({ ...STATUS, openedFor });
    await readDeviceStatus();
  }
  expect([takeOpenReason(), takeOpenReason()]).toEqual(["pending", null]);
});

// The first session isn't native, so null comes back without a call. The second configures with
// quickTake off, which turns the topic into null; hence exactly one recorded call.
test("the phone is told of a topic only while it may record, and only by its own account", async () => {
  answer.mockResolvedValue(STATUS);
  signIn("anna");
  expect(await configureDevice({ quickTake: true, topic: "Зонты" })).toBeNull();
  signIn("anna", { provider: "native" });
  await configureDevice({ quickTake: false, topic: "Зонты" });
  expect(answer.mock.calls).toEqual([
    ["SanvelNativeDevice", "configure", { quickTake: false, topic: null }],
  ]);
});

// An unknown action and an empty answer both fail the schema, and the failure is turned into null.
test.each([
  [{ action: "warmup" }, "warmup"],
  [{ action: "dance" }, null],
  [null, null],
])("the launch action of %j", async (given, action) => {
  answer.mockResolvedValue(given);
  expect(await takeShellLaunchAction()).toBe(action);
});
