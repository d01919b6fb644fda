/*
 * Checks what the server is told about a round that has ended, and how preparation is timed. The
 * network is fake and the answer to a report is released by hand, which opens a gap in which a
 * round can be rated before the server has accepted it. The preparation test needs no hook: it
 * feeds phases straight into `measurePrep`.
 */
import { expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { fakeNetwork, type Outcome } from "../../core/api/testing";
import { signIn, slowAnswer } from "../../core/util/testing";
import { TRAINER_PREFS_DEFAULTS } from "../../ui/state/trainers/trainer-prefs";
import { measurePrep, type PrepMeter, useRoundNotes } from "./round-notes";
import { type ImpromptuPhase, initialSessionState } from "./session/state";
import { findTopic } from "./topics";

/** A round of 42 seconds that has just ended, and its report on the way. */
async function endRound() {
  const report = slowAnswer<Outcome>();
  // Only the report waits for its answer; a rating is answered at once.
  const calls = fakeNetwork(({ method }) => (method === "POST" ? report.answer : 204));
  const accessToken = signIn("anna");
  const onFirstValue = vi.fn();
  const state = {
    ...initialSessionState(TRAINER_PREFS_DEFAULTS),
    phase: "done" as const,
    topic: findTopic("cuff_general_01"),
    speakElapsed: 42,
  };
  // A rerender with another id starts a new round although the phase stays "done".
  const { result, rerender } = await renderHook((roundId: string = "first") =>
    useRoundNotes({ accessToken, state, roundId, onFirstValue }),
  );
  const sent = (method: string) =>
    calls.filter((call) => call.method === method).map(({ body }) => body);
  return { notes: () => result.current, rerender, report, sent, onFirstValue };
}

const CREATED = () => Response.json({ created: true, totalRounds: 3 });

test("a round is reported once, and rated as soon as the server knows it", async () => {
  const { notes, report, sent, onFirstValue } = await endRound();
  await vi.waitFor(() => expect(sent("POST")).toHaveLength(1));
  expect(sent("POST")).toEqual([
    {
      topicId: "cuff_general_01",
      mode: "cuff",
      speakElapsedSec: 42,
      clientRoundId: "first",
      prepSec: 0,
    },
  ]);
  notes().rate(3);
  notes().rate(4);
  // Neither rating may leave yet, as the server doesn't know the round. Once the report is
  // accepted, only the latest, 4, is sent.
  expect(sent("PATCH")).toEqual([]);

  report.give(CREATED());
  // The milestone is noted after the held rating has been sent, so seeing it means that the next
  // rating comes second.
  await vi.waitFor(() => expect(notes().milestone?.title).toBe("Три раунда завершены"));
  notes().rate(5);
  await vi.waitFor(() => expect(notes().selfRating).toBe(5));
  expect(sent("PATCH")).toEqual([
    { clientRoundId: "first", selfRating: 4 },
    { clientRoundId: "first", selfRating: 5 },
  ]);
  expect(onFirstValue).toHaveBeenCalledOnce();
});

test("rating and reflection are empty for the next round, and a round that wasn't saved is never rated", async () => {
  const { notes, rerender, report, sent, onFirstValue } = await endRound();
  notes().rate(2);
  notes().reflect("Частично");
  await rerender("second");
  expect(notes()).toMatchObject({ selfRating: 0, reflection: null });
  await vi.waitFor(() => expect(sent("POST")).toHaveLength(2));
  report.give(500);
  // A failed report leaves no sign to wait for, so the test gives it some time before rating.
  await new Promise((resolve) => setTimeout(resolve, 100));
  notes().rate(1);
  expect([sent("PATCH"), onFirstValue.mock.calls]).toEqual([[], []]);
});

test("preparing ends with the first word, and nobody prepares for more than an hour", () => {
  const prepare = (...steps: [ImpromptuPhase, number][]) =>
    steps.reduce<PrepMeter>((meter, [phase, second]) => measurePrep(meter, phase, second * 1000), {
      startedAt: null,
      seconds: 0,
    }).seconds;
  // The wait at the gate counts: 34.9 seconds from "prep" to "speak" are cut down to 34, and
  // "done" changes nothing.
  expect(prepare(["prep", 0], ["ready_gate", 30], ["speak", 34.9], ["done", 90])).toBe(34);
  // 5000 seconds are held to the limit of 3600.
  expect(prepare(["research", 0], ["speak", 5000])).toBe(3600);
  // Going back to "idle" drops the start, so the speech at 12 finds nothing to measure.
  expect(prepare(["prep", 0], ["idle", 10], ["drawn", 11], ["speak", 12])).toBe(0);
});
