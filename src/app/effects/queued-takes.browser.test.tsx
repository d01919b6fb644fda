/*
 * Checks that what waits on the device is sent in the end, without flooding a server that refuses
 * it. The tests run the hook against a fake network whose answers they switch from failing to
 * working, and count the calls in between. Each test chooses which timers are faked, and that
 * choice decides which work moves with the simulated time and which with the real one.
 */
import { afterEach, expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { reportTrainerRound } from "../../api/trainers/rounds";
import { countUnsentReports } from "../../api/trainers/unsent-reports";
import { request } from "../../core/api/request";
import { fakeNetwork, type Outcome, type SentCall } from "../../core/api/testing";
import { accountScopedKey, currentSession } from "../../core/session/scope";
import { randomUuid } from "../../core/util/random-uuid";
import { signIn } from "../../core/util/testing";
import { useWhenOnline } from "../../core/util/use-when-online";
import { isTakeQueued } from "../../voice/offline/offline-take-list";
import { keepTake } from "../../voice/offline/offline-takes";
import { recordedRequest } from "../../voice/testing";
import { useQueuedTakes } from "./queued-takes";

const ANNA = "3f1f4a52-8f5e-4c39-9d4e-000000000001";

afterEach(() => vi.useRealTimers());

/** Renews every token. Beside that, it refuses what `isRefused` names. */
function openServer(isRefused: (call: SentCall) => boolean) {
  // Numbers the renewed tokens, so each differs from the one before and an outdated one can be
  // told apart.
  let renewals = 0;
  return fakeNetwork((call) => {
    const { url } = call;
    if (!url.endsWith("/v1/auth/refresh")) {
      if (isRefused(call)) return 401;
      if (!url.endsWith("/v1/speech/analyze")) return Response.json({});
      return Response.json({ status: "queued", sessionId: randomUuid() }, { status: 202 });
    }
    renewals += 1;
    // The middle part carries the account as its subject, so the renewed token still belongs to
    // the same person, as in "renewed.<payload>.1".
    return Response.json({
      accessToken: `renewed.${btoa(JSON.stringify({ sub: ANNA }))}.${renewals}`,
      expiresIn: 3600,
      user: { id: 1, first_name: "Анна" },
      profileExists: true,
      profile: { id: ANNA, status: "active", locale: "ru" },
    });
  });
}

const practise = (token: string) =>
  reportTrainerRound(token, {
    topicId: "t",
    mode: "speech",
    speakElapsedSec: 30,
    clientRoundId: randomUuid(),
  });

// In the second row reading succeeds while sending is refused. Successful answers to the constant
// /v1/me calls must then not set off a storm of sending.
test.each<[string, (call: SentCall) => boolean]>([
  ["everything", () => true],
  ["what waits", ({ method }) => method === "POST"],
])(
  "a server that refuses %s even with a renewed token isn't stormed, and gets all once it has recovered",
  async (_, isRefused) => {
    // setInterval and animation frames stay real: the constant asking goes on in real time, while
    // pauses between attempts follow the simulated clock.
    vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "Date"] });
    let isUp = false;
    const calls = openServer((call) => !isUp && isRefused(call));
    const token = signIn(ANNA);
    const take = recordedRequest();
    const { clientSessionId, scenarioId } = take;
    const attempt = { clientSessionId, scenarioId, startedAt: Date.now(), mode: "voice" } as const;
    await keepTake(token, take, attempt);
    // Together with the recording and the answer below, four things now wait for the server.
    await Promise.all([practise(token), practise(token)]);
    // A failed attempt ends in undefined, so a defined last result shows at the end that the
    // answer got through.
    const sendAnswer = vi.fn(() =>
      request("/v1/answer", { method: "POST" }, token).catch(() => {}),
    );
    await renderHook(() => {
      useQueuedTakes();
      useWhenOnline(true, sendAnswer);
    });
    // Another part of the page asks for something all the time.
    const asking = setInterval(() => request("/v1/me", {}, token).catch(() => {}), 20);
    // Goes second by second and gives the page a real frame after each, so that requests and
    // renders can finish before the next timers fire.
    const pass = async (seconds: number) => {
      for (let second = 0; second < seconds; second += 1) {
        await vi.advanceTimersByTimeAsync(1000);
        await new Promise((resolve) => requestAnimationFrame(resolve));
      }
    };
    await pass(60);
    // Renewals are POST calls too and are left out; only attempts to deliver something count.
    // Fewer than 15 in a minute are allowed for all four together.
    const sent = calls.filter(({ method, url }) => method === "POST" && !url.endsWith("/refresh"));
    expect(sent.length).toBeLessThan(15);

    isUp = true;
    await pass(120);
    clearInterval(asking);
    expect(countUnsentReports(token)).toBe(0);
    expect(isTakeQueued(ANNA, clientSessionId)).toBe(false);
    expect(await sendAnswer.mock.results.at(-1)?.value).toBeDefined();
  },
);

test("while one part of the servers refuses every token, the others' is renewed once it has expired", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "Date"] });
  // Null until the token is meant to expire. Up to then only /v1/refused turns tokens away.
  let expired: string | null = null;
  openServer(({ url, headers }) => {
    const bearer = headers.get("authorization");
    return url.endsWith("/v1/refused") || (expired !== null && bearer === expired);
  });
  const token = signIn(ANNA);
  const ask = (path: string) => request(path, {}, token).catch(() => null);
  // Each refusal makes the pause longer.
  for (const seconds of [15, 60, 60]) {
    await ask("/v1/refused");
    // Steps one millisecond beyond each pause, so that the next request comes when it is over.
    await vi.advanceTimersByTimeAsync(seconds * 1000 + 1);
  }
  // Read after the refusals, because they may have replaced the token given at sign-in. From here
  // on the server refuses exactly the one the session now holds, and /v1/me can succeed only with
  // a renewed one.
  expired = `Bearer ${currentSession()?.accessToken}`;
  expect(await ask("/v1/me")).not.toBeNull();
});

test("a round that the server missed is sent from a page that stays in view", async () => {
  // Intervals are faked here, because a page that stays in view gets no event and relies on the
  // repeated report.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "setInterval", "clearInterval"] });
  let isDown = true;
  fakeNetwork(() => (isDown ? 503 : Response.json({})));
  const token = signIn(ANNA);
  await renderHook(useQueuedTakes);
  const end = practise(token).catch(() => {});
  // Gives the first report a minute to run through its attempts and settle; the round must then be
  // counted as unsent.
  await vi.advanceTimersByTimeAsync(60_000);
  await end;
  expect(countUnsentReports(token)).toBe(1);
  isDown = false;
  // The hook reports every 300 seconds, so these 600 bring two ticks, at 300 and 600 seconds after
  // the start.
  await vi.advanceTimersByTimeAsync(600_000);
  await vi.waitFor(() => expect(countUnsentReports(token)).toBe(0));
});

test.each<[string, Outcome]>([
  ["no line", "offline"],
  ["a busy server", 503],
  ["no answer", "silent"],
])(
  "a live talk whose app was closed is analysed without its screen, also when the start finds %s",
  async (_, firstOutcome) => {
    vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "setInterval", "clearInterval"] });
    let isUp = false;
    const id = randomUuid();
    const recording = { id, mode: "my_speech", status: "processing", hasText: false };
    const facts = { failureReason: null, createdAt: "", finishedAt: null, analysis: null };
    const end = { durationSec: 90, chunkCount: 2, marks: [5] };
    const calls = fakeNetwork(({ url }) => {
      if (!url.endsWith("/finish")) return Response.json({});
      return isUp ? Response.json({ ...recording, ...facts, ...end }) : firstOutcome;
    });
    const finishes = () => calls.filter(({ url }) => url.endsWith(`/recordings/${id}/finish`));
    signIn(ANNA);
    // Built after the sign-in, since the key belongs to the current account.
    const key = accountScopedKey("sanvel.draft.take.live");
    localStorage.setItem(key, JSON.stringify([{ id, keptAt: Date.now(), ...end }]));

    await renderHook(useQueuedTakes);
    // The first attempt comes from the start of the hook alone and must carry the stored duration,
    // count and marks unchanged.
    await vi.waitFor(() => expect(finishes()).toMatchObject([{ body: end }]));
    isUp = true;
    // Two events in a row must not finish the talk twice. With the failed first attempt that makes
    // two calls in all, and the ticks during the next 600 seconds add none once the entry is gone.
    for (const _ of [1, 2]) window.dispatchEvent(new Event("online"));
    await vi.advanceTimersByTimeAsync(600_000);
    await vi.waitFor(() => expect(localStorage.getItem(key)).toBeNull());
    expect(finishes()).toHaveLength(2);
  },
);
