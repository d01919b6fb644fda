import { afterEach, beforeAll, beforeEach, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { fakeNetwork, type Outcome } from "../../core/api/testing";
import { openTone } from "../../voice/mic/fake-microphone";
import { releaseMicSession } from "../../voice/mic/mic-session";
import { analysisWith } from "../../voice/testing";

/* What tests of whole rounds need. No part of the app imports it. */

export const SESSION_ID = "8a1b7a5e-00aa-4000-8000-000000000001";

/** An analysed take, as the server answers it. */
export const RESULT = {
  sessionId: SESSION_ID,
  transcript: "Я за город, потому что там театр.",
  analysis: analysisWith({}),
  mode: "voice",
  usage: {
    model: "",
    transcriptionModel: null,
    inputTokens: null,
    outputTokens: null,
    costUsd: null,
    latencyMs: 1,
  },
  privacy: { zeroDataRetention: true, rawAudioStored: false, historySaved: true },
};

/** Gives the tests of a file a microphone that hears somebody, and a clock that runs faster on request. */
export function speakInTests() {
  const voice = { loudness: 0 };
  /** Before the first touch a page may not listen to itself. */
  beforeAll(() => userEvent.click(document.body));

  beforeEach(() => {
    voice.loudness = 0.2;
    localStorage.clear();
    // Only the clocks: what the microphone and the page do takes its time.
    vi.useFakeTimers({ toFake: ["Date", "performance"], shouldAdvanceTime: true });
    vi.spyOn(navigator.mediaDevices, "getUserMedia").mockImplementation(async () => {
      const { stream, play } = openTone();
      setTimeout(() => play(voice.loudness), 100);
      return stream;
    });
  });
  afterEach(() => {
    releaseMicSession();
    vi.useRealTimers();
  });
  return voice;
}

export const later = (seconds: number) => vi.advanceTimersByTime(seconds * 1000);

/** The server, and what it says when it is asked for something. */
export function openServer(answers: Record<string, () => Outcome | Promise<Outcome>> = {}) {
  const usual: Record<string, () => Outcome | Promise<Outcome>> = {
    "/v1/me/quotas": () => Response.json({ counters: {} }),
    "/v1/me/quotas/consume": () => Response.json({ allowed: true }),
    "/v1/trainer/topics": () => Response.json({ items: [], categories: [] }),
    "/v1/trainer/rounds": () => Response.json({ created: true, totalRounds: 1 }),
    "/v1/speech/analyze": () =>
      Response.json({ status: "queued", sessionId: SESSION_ID }, { status: 202 }),
    "/v1/speech/sessions/by-client": () => 404,
  };
  const all = { ...usual, ...answers };
  const calls = fakeNetwork(({ url }) => {
    const path = new URL(url, location.href).pathname;
    const [name] = Object.keys(all)
      .filter((known) => path.startsWith(known))
      .sort((a, b) => b.length - a.length);
    return all[name ?? ""]?.() ?? 404;
  });
  return {
    answer: (path: string, outcome: () => Outcome) => {
      all[path] = outcome;
    },
    sent: (path: string) =>
      calls.filter(({ url }) => url.endsWith(path)).map(({ body }) => body as never),
  };
}
