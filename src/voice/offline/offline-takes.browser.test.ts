/*
 * Follows takes that could not be sent through the whole queue: parked in the browser's database
 * and listed in localStorage, then sent, handed to another account, or removed. `sendTake` plays
 * the trainer and parks a take when sending fails; `openNetwork` sets how the server answers and
 * records which takes were uploaded. The queue is then emptied by a direct call of
 * `flushQueuedTakesIfListed`, or by `keepSendingQueuedTakes` with its events and timers.
 * localStorage is cleared before each test but the database is not, so a take left behind would
 * turn up in a later test with the same account.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { fakeNetwork, type Outcome } from "../../core/api/testing";
import { DAY_MS, HOUR_MS } from "../../core/app-day";
import { forgetServerTime, noteServerTime } from "../../core/server-time";
import { signIn, slowAnswer } from "../../core/util/testing";
import {
  setLevelChallengesEnabled,
  startChallengeLaunch,
  useChallengeLaunch,
} from "../../ui/state/levels/challenge";
import { launchOf } from "../../ui/state/testing";
import { readCoachAttempt, writeCoachAttempt } from "../poll/coach-attempt";
import type { VoiceAnalyzeRequest } from "../send/analyze-request";
import { sendTake as send } from "../send/send-take";
import { recordedRequest } from "../testing";
import {
  carryQueuedTakes,
  dropTakesOfLeaver,
  flushQueuedTakesIfListed,
  keepSendingQueuedTakes,
} from "./offline-take-flush";
import { hasListedTakes, isTakeQueued } from "./offline-take-list";
import { createIndexedDbTakeStore } from "./offline-take-store";
import { savedTakeNotice } from "./offline-takes";

const SAVED = "Запись сохранена — отправим, когда появится сеть";
const SERVER_SILENT = expect.stringMatching(/^Сервер не ответил\. Запись сохранена на /);
/**
 * A function, because the body of a Response can be read only once and several uploads may need
 * one.
 */
const QUEUED = () =>
  Response.json({ status: "queued", sessionId: "8a1b7a5e-00aa-4000-8000-000000000001" });

beforeEach(() => localStorage.clear());
afterEach(() => vi.useRealTimers());

/** A network that the test takes away and gives back. */
function openNetwork(outcome: () => Outcome | Promise<Outcome>) {
  let answer = outcome;
  const isOnline = vi.spyOn(navigator, "onLine", "get");
  // `answer` is looked up at each request, so a change also holds for callers that are already
  // running.
  const calls = fakeNetwork(({ url }) => (url.endsWith("/analyze") ? answer() : 404));
  const change = (next: typeof outcome) => {
    answer = next;
    // Compared by identity: only the `offline` function itself takes `onLine` away. Another
    // function that answers "offline" gives a request that fails while the browser believes it is
    // connected, and people then read that the server was silent.
    isOnline.mockReturnValue(next !== offline);
    // A running `keepSendingQueuedTakes` flushes on this event, so a change can start an upload at
    // once.
    if (next !== offline) window.dispatchEvent(new Event("online"));
  };
  change(outcome);
  // Counts requests made, answered or not. Tests note the length beforehand and look at what was
  // added.
  const sentIds = () =>
    calls
      .filter(({ url }) => url.endsWith("/analyze"))
      .map(({ body }) => (body as VoiceAnalyzeRequest).clientSessionId);
  return { change, sentIds };
}
const offline = (): Outcome => "offline";

/** What a trainer does with a take; gives what people read when it could not be sent. */
async function sendTake(token: string, request = recordedRequest()): Promise<string | null> {
  const { clientSessionId, scenarioId } = request;
  const attempt = { clientSessionId, scenarioId, startedAt: Date.now(), mode: "voice" } as const;
  const outcome = await send(token, { attempt, request: () => request });
  // A failure alone isn't enough: `saved` must also turn out true. Null means that the take was
  // sent or could not be kept.
  return outcome.kind === "failed" && (await outcome.saved)
    ? savedTakeNotice(clientSessionId)
    : null;
}

test("a challenge's take that had to wait has its verdict, also once the page was loaded anew", async () => {
  onTestFinished(() => setLevelChallengesEnabled(false));
  setLevelChallengesEnabled(true);
  const token = signIn("ida");
  const { change } = openNetwork(offline);
  const request = recordedRequest();
  const takeIds = [request.clientSessionId];
  startChallengeLaunch(launchOf("situation", "a", { takeIds }));
  expect(await sendTake(token, request)).toBe(SAVED);

  // The take goes out while challenges are off. Once they are on again, the launch still has to be
  // marked as sent, found through its `takeIds`.
  setLevelChallengesEnabled(false);
  change(QUEUED);
  await flushQueuedTakesIfListed(token);
  setLevelChallengesEnabled(true);
  const { result } = await renderHook(useChallengeLaunch);
  expect(result.current).toMatchObject({ launch: { attemptId: "a" }, sent: true });
});

test.each([
  { when: "while the app is open", isOpen: true, account: "gleb" },
  { when: "at the next start", isOpen: false, account: "hanna" },
])("a take that a full storage could not list is sent $when", async ({ isOpen, account }) => {
  const token = signIn(account);
  const { change, sentIds } = openNetwork(QUEUED);
  if (isOpen) {
    onTestFinished(keepSendingQueuedTakes());
    // Lets the first look at the empty database pass, after which the sender trusts the list.
    // Parking must take that trust back: the full storage can't list the take, and an unforced
    // flush would return without opening the database.
    await flushQueuedTakesIfListed(token, true);
  }
  vi.spyOn(Storage.prototype, "setItem").mockImplementation(() => {
    throw new DOMException("Full", "QuotaExceededError");
  });
  change(offline);
  expect(await sendTake(token)).toBe(SAVED);
  // The notice says saved although the list is empty, since the recording itself lies in the
  // database.
  expect(hasListedTakes()).toBe(false);
  const before = sentIds().length;

  change(QUEUED);
  if (!isOpen) onTestFinished(keepSendingQueuedTakes());
  await expect.poll(() => createIndexedDbTakeStore().list(account)).toEqual([]);
  expect(sentIds()).toHaveLength(before + 1);
});

test("without a network a take is kept, and sent once when the network is back", async () => {
  const token = signIn("anna");
  const { change, sentIds } = openNetwork(offline);
  onTestFinished(keepSendingQueuedTakes());
  const request = recordedRequest();
  const { clientSessionId } = request;
  expect(await sendTake(token, request)).toBe(SAVED);
  const before = sentIds().length;

  change(QUEUED);
  // Comes right after the `online` event of `change`, so two flushes can overlap. With the two
  // further triggers below, the take must still be uploaded once.
  document.dispatchEvent(new Event("visibilitychange"));
  await expect.poll(() => isTakeQueued("anna", clientSessionId)).toBe(false);
  window.dispatchEvent(new Event("online"));
  await flushQueuedTakesIfListed(token, true);
  expect(sentIds().slice(before)).toEqual([clientSessionId]);
  // The trainer finds it on the next visit, and waits for its analysis.
  expect(readCoachAttempt(token, "impromptu")).toMatchObject({ clientSessionId });
});

test("a take that was spoken after the phone had slept for a day is sent, and its wait begins then", async () => {
  vi.useFakeTimers({ toFake: ["Date"] });
  onTestFinished(forgetServerTime);
  // Moves Date alone; timers stay real.
  const sleep = (days: number) => vi.setSystemTime(Date.now() + days * DAY_MS);
  const token = signIn("nina");
  const { change, sentIds } = openNetwork(offline);
  noteServerTime(Date.now());
  sleep(1.1);
  const request = recordedRequest();
  expect(await sendTake(token, request)).toBe(SAVED);

  // The take is now 3 days old, while 4.1 days have passed since the server's time was first
  // noted.
  sleep(3);
  noteServerTime(Date.now());
  change(QUEUED);
  const before = sentIds().length;
  expect(await flushQueuedTakesIfListed(token)).toMatchObject({ sent: 1 });
  expect(sentIds().slice(before)).toEqual([request.clientSessionId]);
  const attempt = readCoachAttempt(token, "impromptu");
  // The attempt counts from the sending, not from the speaking three days ago; otherwise the wait
  // for the analysis would look long over.
  expect(attempt?.startedAt).toBeGreaterThan(Date.now() - 60_000);
});

test("a guest's recordings are sent for the account that they sign in to", async () => {
  const guest = signIn("guest", { guest: true });
  const { change, sentIds } = openNetwork(offline);
  // One take is parked already, the other is still uploading when the guest signs in.
  const [waiting, onItsWay] = [recordedRequest(), recordedRequest()];
  await sendTake(guest, waiting);
  const upload = slowAnswer<Outcome>();
  change(() => upload.answer);
  const before = sentIds().length;
  const sending = sendTake(guest, onItsWay);
  await expect.poll(sentIds).toHaveLength(before + 1);

  const account = signIn("olga");
  // Called twice at once, as the function allows; neither take may be lost or doubled.
  await Promise.all([carryQueuedTakes("guest", "olga"), carryQueuedTakes("guest", "olga")]);
  // The upload fails after the handover. Its take is parked only now, and has to land with olga
  // rather than with the guest it was sent for.
  upload.give("offline");
  await sending;
  const idsOf = async (owner: string) =>
    (await createIndexedDbTakeStore().list(owner)).map((take) => take.clientSessionId).sort();
  expect(await idsOf("guest")).toEqual([]);
  expect(await idsOf("olga")).toEqual(
    [waiting, onItsWay].map((take) => take.clientSessionId).sort(),
  );

  change(QUEUED);
  expect(await flushQueuedTakesIfListed(account)).toMatchObject({ sent: 2, kept: 0 });
  expect(hasListedTakes()).toBe(false);
});

test("a server that stays silent is asked again later", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "Date"] });
  const token = signIn("boris");
  const answers: Outcome[] = ["silent"];
  const { sentIds } = openNetwork(() => answers.shift() ?? QUEUED());
  onTestFinished(keepSendingQueuedTakes());
  await flushQueuedTakesIfListed(token, true);
  const notice = sendTake(token);
  await expect.poll(sentIds).toHaveLength(1);
  // Long enough for the unanswered request to be given up and the take to be parked.
  await vi.advanceTimersByTimeAsync(100_000);
  expect(await notice).toEqual(SERVER_SILENT);

  // The first retry is due after 60 000 ms: 59 000 bring no second request, the next 1 000 do.
  await vi.advanceTimersByTimeAsync(59_000);
  expect(sentIds()).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(1_000);
  await expect.poll(hasListedTakes).toBe(false);
  // The retry carries the same id as the first try.
  expect(new Set(sentIds()).size).toBe(1);
});

test("a take that is parked while another is sent goes out next", async () => {
  const token = signIn("vera");
  const { change, sentIds } = openNetwork(offline);
  await sendTake(token);
  const before = sentIds().length;
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const upload = slowAnswer<Outcome>();
  // The parked take's upload hangs, the new take's fails, and whatever follows is accepted.
  const answers = [upload.answer, Promise.resolve<Outcome>("offline")];
  change(() => answers.shift() ?? QUEUED());
  onTestFinished(keepSendingQueuedTakes());
  await expect.poll(sentIds).toHaveLength(before + 1);

  expect(await sendTake(token)).toEqual(SERVER_SILENT);
  // Parking has set a retry timer, and the flush that a return to the page starts clears it. The
  // second take is then missing from the report of the running flush, so only the list can tell
  // that another try is needed.
  document.dispatchEvent(new Event("visibilitychange"));
  upload.give(QUEUED());
  // Each poll moves the clock on by a minute, so the retry comes whichever step of the delays it
  // is at.
  const isListedAfterMinute = () => vi.advanceTimersByTimeAsync(60_000).then(hasListedTakes);
  await expect.poll(isListedAfterMinute).toBe(false);
});

test("a storage that could not be read is looked at again", async () => {
  const token = signIn("igor");
  const { change, sentIds } = openNetwork(offline);
  await sendTake(token);
  const before = sentIds().length;
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const reading = vi.spyOn(IDBDatabase.prototype, "transaction").mockImplementation(() => {
    throw new DOMException("Not now", "UnknownError");
  });
  change(QUEUED);
  onTestFinished(keepSendingQueuedTakes());
  await expect.poll(() => reading.mock.calls.length).toBeGreaterThan(0);
  // The failed read must leave one retry waiting, although no take was seen. Counting it as an
  // empty database would leave the take lying there.
  await expect.poll(vi.getTimerCount).toBe(1);

  reading.mockRestore();
  await vi.advanceTimersByTimeAsync(60_000);
  await expect.poll(sentIds).toHaveLength(before + 1);
});

test.each([
  ["AI_DAILY_CAP", "day", "Разборы на сегодня закончились. Запись сохранена — отправим завтра"],
  [
    "COACH_LIMIT_REACHED",
    "day",
    "Разборы на сегодня закончились. Запись сохранена — отправим завтра",
  ],
  ["COACH_LIMIT_REACHED", "lifetime", "Разборы закончились. Запись сохранена на"],
  ["RATE_LIMITED", "day", "Сервер не ответил. Запись сохранена на"],
])(
  "a kept take that meets a limit (%s of a %s) says so, and goes by itself in its time",
  async (error, period, notice) => {
    // At noon in Moscow.
    const noon = Math.ceil(Date.now() / DAY_MS) * DAY_MS + 9 * HOUR_MS;
    // The next UTC midnight plus 9 hours is 12:00 at UTC+3, which puts the Moscow midnight 12
    // hours ahead.
    vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "Date"], now: noon });
    // A name for each row, so that no row finds another's takes in the database.
    const token = signIn(`fanny-${error}-${period}`);
    let isSpent = true;
    const isOnline = vi.spyOn(navigator, "onLine", "get").mockReturnValue(false);
    const calls = fakeNetwork(({ url }) => {
      if (!navigator.onLine) return "offline";
      const spent = { allowed: false, limit: 1, remaining: 0, used: 1, period };
      // The same error can mean a day's or a lifetime's limit; the period in this answer tells
      // them apart, and with it whether "tomorrow" may be promised.
      if (url.endsWith("/v1/me/quotas")) return Response.json({ counters: { impromptu: spent } });
      if (!url.endsWith("/analyze")) return 404;
      return isSpent ? Response.json({ error }, { status: 429 }) : QUEUED();
    });
    const request = recordedRequest();
    expect(await sendTake(token, request)).toBe(SAVED);
    const before = calls.length;
    const tries = () => calls.slice(before).filter(({ url }) => url.endsWith("/analyze")).length;

    isOnline.mockReturnValue(true);
    onTestFinished(keepSendingQueuedTakes());
    const noticeNow = () => savedTakeNotice(request.clientSessionId);
    await expect.poll(tries).toBe(1);
    await expect.poll(noticeNow).toMatch(notice);

    // Passes time in steps of 5 minutes, with a look at the app after each: 0.9 hours become 11
    // steps, or 55 minutes.
    const pass = async (hours: number) => {
      for (let minutes = 0; minutes < hours * 60; minutes += 5) {
        await vi.advanceTimersByTimeAsync(300_000);
        document.dispatchEvent(new Event("visibilitychange"));
        // The database works in real time and doesn't wait for the mocked clock; this read gives
        // it a turn before the next step.
        await createIndexedDbTakeStore().list("");
      }
    };
    await pass(0.9);
    // Eleven looks at the app within 55 minutes brought no second upload: a refusal holds for an
    // hour.
    expect(tries()).toBe(1);
    isSpent = false;
    // After a day's or lifetime limit the clock now stands at 03:55 in Moscow, and the take still
    // waits although the limit is lifted. The next 90 minutes, up to 05:25, must bring the one
    // further try. A rate limit skips this stretch, as its hour ends within those 90 minutes.
    await pass(error === "RATE_LIMITED" ? 0 : 15);
    expect(tries()).toBe(1);
    await pass(1.5);
    await expect.poll(hasListedTakes).toBe(false);
    expect(tries()).toBe(2);
  },
);

test("in the morning, a take that met the day's limit is on its way until its next try", async () => {
  const token = signIn("greta");
  const { change } = openNetwork(offline);
  const request = recordedRequest();
  await sendTake(token, request);
  const notice = () => savedTakeNotice(request.clientSessionId);
  change(() => Response.json({ error: "AI_DAILY_CAP" }, { status: 429 }));
  await flushQueuedTakesIfListed(token);
  expect(notice()).toMatch("отправим завтра");

  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() + 1.1 * DAY_MS });
  // No flush has run since, so the notice is worked out from the clock when it is read.
  expect(notice()).toBe("Запись сохранена — скоро отправим");
  change(() => 503);
  await flushQueuedTakesIfListed(token);
  // The newer failure replaces the day's limit as the reason given.
  expect(notice()).toEqual(SERVER_SILENT);
});

test("a sign-in that ran out keeps the take, a refusal drops it", async () => {
  const token = signIn("clara");
  const { change } = openNetwork(offline);
  const request = recordedRequest();
  await sendTake(token, request);
  const isKept = () => isTakeQueued("clara", request.clientSessionId);

  change(() => 401);
  // A 401 says nothing about the recording, so it waits for the next sign-in.
  expect(await flushQueuedTakesIfListed(token)).toEqual({ sent: 0, kept: 1, dropped: 0 });
  expect(isKept()).toBe(true);
  change(() => Response.json({ error: "COACH_SPEECH_NOT_HEARD" }, { status: 422 }));
  const again = signIn("clara");
  // The server has heard this recording and refused it; sending it again would change nothing, so
  // it leaves the list as well.
  expect(await flushQueuedTakesIfListed(again)).toEqual({ sent: 0, kept: 0, dropped: 1 });
  expect(isKept()).toBe(false);
});

test("no voice stays for good: not of those who never come back, and not of who signs out", async () => {
  openNetwork(offline);
  await sendTake(signIn("anna"));
  const waiting = await createIndexedDbTakeStore().list("anna");
  expect(waiting).toHaveLength(1);

  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() + 7.1 * DAY_MS });
  // A new store, because old takes are removed when a store opens its database, and one that is
  // already open doesn't look again.
  const ofNextLaunch = createIndexedDbTakeStore();
  // Opened for emma, yet anna's take must go too: the clean-up covers all accounts.
  await ofNextLaunch.list("emma");
  expect(await ofNextLaunch.list("anna")).toEqual([]);
  // The clean-up also takes the id off anna's list, and an empty list removes its key.
  expect(hasListedTakes()).toBe(false);

  const token = signIn("dora");
  const request = recordedRequest();
  const { clientSessionId, scenarioId } = request;
  writeCoachAttempt(
    token,
    { clientSessionId, scenarioId, startedAt: Date.now(), mode: "voice" },
    scenarioId,
  );
  expect(await sendTake(token, request)).toBe(SAVED);
  // Works without `force` because the take is listed; the account comes from the current session,
  // dora's.
  await dropTakesOfLeaver();
  expect(await ofNextLaunch.list("dora")).toEqual([]);
  // Its trainer would say that it is being sent.
  expect(readCoachAttempt(token, scenarioId)).toBeNull();
});
