/*
 * Puts `requestBotWriteAccess` through its outcomes with a made-up messenger, storage and clock,
 * so nothing depends on the real device. `ask` fills in a request that would lead to a question,
 * and each test changes only what it is about. The module remembers between calls that a question
 * is open, so the tests share that state.
 */
import { expect, test, vi } from "vitest";
import type { MessengerWebApp } from "../host/platform";
import { requestBotWriteAccess } from "./write-access";

const DAY_MS = 24 * 60 * 60 * 1000;
/**
 * A fixed clock, so that ages such as six or eight days come out exact.
 */
const NOW = 100 * DAY_MS;
const KEY = "sanvel.botWriteAccess.v1.anna";

/**
 * Just enough of a `Storage` to read and write texts; a given record lies under anna's key from
 * the start.
 */
function memoryStorage(record?: unknown) {
  const texts = new Map(record ? [[KEY, JSON.stringify(record)]] : []);
  return {
    getItem: (key: string) => texts.get(key) ?? null,
    setItem: (key: string, text: string) => void texts.set(key, text),
  } as Storage;
}

function ask(more: Partial<Parameters<typeof requestBotWriteAccess>[0]> = {}) {
  return requestBotWriteAccess({
    enabled: true,
    accountId: "anna",
    token: "token-of-anna",
    report: vi.fn(),
    inNativeShell: false,
    webApp: messenger(),
    storage: memoryStorage(),
    now: () => NOW,
    ...more,
  });
}

/** Answers at once, as it does when the person has decided before. */
const messenger = (more: MessengerWebApp = {}): MessengerWebApp => ({
  initData: "user=1",
  initDataUnsafe: { user: { allows_write_to_pm: false } },
  // True for "6.9" alone, so a check for another version would get a no.
  isVersionAtLeast: (version) => version === "6.9",
  // Answering within the call also ends the open question before the next test begins.
  requestWriteAccess: (done) => done?.(false),
  ...more,
});

// The rows follow the order of the checks in the function. Around the limit of seven days, six
// still count as remembered and eight lead to a new question. An agreement needs no time, as it
// doesn't run out.
test.each<[string, Parameters<typeof ask>[0], string]>([
  ["the feature is off", { enabled: false }, "off"],
  ["nobody is signed in", { token: null }, "unsupported"],
  ["the page runs in the phone shell", { inNativeShell: true }, "unsupported"],
  ["there is no launch data", { webApp: messenger({ initData: "" }) }, "unsupported"],
  ["the messenger is old", { webApp: messenger({ isVersionAtLeast: () => false }) }, "unsupported"],
  ["nothing forbids it", { webApp: messenger({ initDataUnsafe: { user: {} } }) }, "not_needed"],
  ["no answer could be kept", { storage: null }, "unsupported"],
  [
    "they refused six days ago",
    { storage: memoryStorage({ result: "denied", at: NOW - 6 * DAY_MS }) },
    "remembered",
  ],
  [
    "they refused eight days ago",
    { storage: memoryStorage({ result: "denied", at: NOW - 8 * DAY_MS }) },
    "pending",
  ],
  ["they agreed long ago", { storage: memoryStorage({ result: "allowed" }) }, "remembered"],
  ["the kept answer is unreadable", { storage: memoryStorage({ result: "maybe" }) }, "pending"],
])("when %s", (_, request, outcome) => {
  // Laid over whichever messenger the row brings, so that the questions can be counted.
  const requestWriteAccess = vi.fn((done?: (isAllowed: boolean) => void) => done?.(false));
  const webApp = { ...(request?.webApp ?? messenger()), requestWriteAccess };

  expect(ask({ ...request, webApp })).toBe(outcome);
  expect(requestWriteAccess).toHaveBeenCalledTimes(outcome === "pending" ? 1 : 0);
});

test("the answer is kept with the time of the question, and the server hears it", () => {
  let answer: ((isAllowed: boolean) => void) | undefined;
  const requestWriteAccess = vi.fn((done) => {
    answer = done;
  });
  const webApp = messenger({ requestWriteAccess });
  const storage = memoryStorage();
  const report = vi.fn().mockRejectedValue(new Error("offline"));

  expect(ask({ webApp, storage, report })).toBe("pending");
  // No answer is stored yet, so it is the open question that stops this second call from asking
  // again.
  expect(ask({ webApp, storage, report })).toBe("pending");
  expect(requestWriteAccess).toHaveBeenCalledOnce();
  answer?.(true);

  // The report starts within the answer itself, so nothing has to be awaited, and its rejection is
  // swallowed.
  expect(report).toHaveBeenCalledExactlyOnceWith("token-of-anna", "allowed");
  expect(JSON.parse(storage.getItem(KEY) ?? "")).toEqual({ result: "allowed", at: NOW });
  expect(ask({ webApp, storage })).toBe("remembered");
});

test("a messenger that fails to ask doesn't block the next question", () => {
  const requestWriteAccess = () => {
    throw new Error("unsupported");
  };
  expect(ask({ webApp: messenger({ requestWriteAccess }) })).toBe("unsupported");
  expect(ask()).toBe("pending");
});
