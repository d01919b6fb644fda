import { vi } from "vitest";

/* What the tests of the calls need. No part of the app imports it. */

export interface SentCall {
  url: string;
  method: string;
  headers: Headers;
  body: unknown;
  /** Milliseconds since the network was faked. */
  at: number;
  /** Set when the client has called it off. */
  isAborted: boolean;
}

/**
 * What the network does with a call: a status or a whole answer, no answer at all ("silent"), or no
 * connection ("offline").
 */
export type Outcome = number | Response | "silent" | "offline";

/** Takes the place of the network. Gives the calls that were sent, in their order. */
export function fakeNetwork(answer: (call: SentCall) => Outcome | Promise<Outcome>): SentCall[] {
  const calls: SentCall[] = [];
  const startedAt = Date.now();

  vi.stubGlobal("fetch", async (url: string, init: RequestInit = {}) => {
    const call: SentCall = {
      url,
      method: init.method ?? "GET",
      headers: new Headers(init.headers),
      body: init.body ? JSON.parse(String(init.body)) : undefined,
      at: Date.now() - startedAt,
      isAborted: false,
    };
    calls.push(call);

    const { signal } = init;
    const abort = new Promise<never>((_, reject) => {
      const giveUp = () => {
        call.isAborted = true;
        reject(signal?.reason);
      };
      if (signal?.aborted) giveUp();
      signal?.addEventListener("abort", giveUp);
    });
    const outcome = await Promise.race([answer(call), abort]);
    if (outcome === "silent") return abort;
    if (outcome === "offline") throw new TypeError("Failed to fetch");
    return typeof outcome === "number" ? Response.json({}, { status: outcome }) : outcome;
  });
  return calls;
}

/** An answer that arrives piece by piece, and perhaps never ends. */
export function slowBody(pieces: string[], gapMs: number, { isEndless = false } = {}): Response {
  const bytes = new TextEncoder();
  return new Response(
    new ReadableStream({
      async pull(stream) {
        const piece = pieces.shift();
        if (piece === undefined) return isEndless ? new Promise(() => {}) : stream.close();
        await new Promise((done) => setTimeout(done, gapMs));
        stream.enqueue(bytes.encode(piece));
      },
    }),
  );
}

/** Gives the outcomes one after the other, the last one for good. */
export function inTurn(...outcomes: Outcome[]): () => Outcome {
  return () => (outcomes.length > 1 ? outcomes.shift() : outcomes[0]) as Outcome;
}

/** Lets the faked clock run until the work is done, and gives what came of it, errors included. */
export async function endOf<T>(work: Promise<T>): Promise<T | Error> {
  const end = work.catch((error: Error) => error);
  await vi.runAllTimersAsync();
  return end;
}
