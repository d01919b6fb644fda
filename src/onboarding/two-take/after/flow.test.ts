/*
 * Checks the moves after take 1 against a plain object instead of the run's store. Each case
 * starts from the initial state with a few fields changed, calls the flow and compares the state
 * that its patches leave behind. The last table checks only which motion leads from one state to
 * another.
 */
import { expect, test } from "vitest";
import { T10_INITIAL_AFTER, type T10AfterState } from "../run/state";
import { type AfterFlow, createAfterFlow, t10AfterMotion } from "./flow";

type After = Partial<T10AfterState>;

/**
 * The returned state is the very object that patches write to, so a test sees each move at once.
 */
function flowAt(start: After, hasReward = false) {
  const after = { ...T10_INITIAL_AFTER, ...start };
  const flow = createAfterFlow({
    // A copy, so that a state the flow has read doesn't change under it when a patch comes.
    after: () => ({ ...after }),
    patch: (change) => Object.assign(after, change),
    hasReward: () => hasReward,
  });
  return { flow, after };
}

const take = (clientSessionId: string) => ({ clientSessionId, at: 5, mode: "voice" as const });
/**
 * A take that has been sent and awaits its analysis, with the same attempt in the state and in the
 * sent take.
 */
const waiting = (attempt: 2 | 3): After => ({
  stage: "compare",
  attempt,
  sent: { attempt, ...take("a") },
});

// Each row gives a name, the starting fields, the move and the fields that should differ
// afterwards.
test.each<[string, After, (flow: AfterFlow) => unknown, After]>([
  [
    "a variant starts take 2, and an old guess goes",
    { stage: "variants", guess: "same" },
    (flow) => flow.startTake(2, "withExample"),
    { stage: "take", attempt: 2, variant: "withExample", guess: null },
  ],
  [
    "take 2 is made only once",
    { stage: "variants", take2: "2", variant: "direct" },
    (flow) => flow.startTake(2, "withExample"),
    { stage: "outcome", attempt: 2 },
  ],
  [
    "take 3 is made only once",
    { stage: "outcome", attempt: 2, take2: "2", take3: "3" },
    (flow) => flow.startTake(3, null),
    { attempt: 3 },
  ],
  [
    "a sent take is awaited",
    { stage: "take", attempt: 3 },
    (flow) => flow.sent(take("a")),
    waiting(3),
  ],
  ["leaving take 2", waiting(2), (flow) => flow.leaveTake(), { stage: "variants", attempt: null }],
  ["leaving take 3", waiting(3), (flow) => flow.leaveTake(), { stage: "outcome", attempt: 2 }],
  ["the analysis of take 2", waiting(2), (flow) => flow.analysed("2"), { take2: "2", sent: null }],
  ["going on without an award", waiting(2), (flow) => flow.goOn(), { stage: "week" }],
  [
    "a used attempt without an earlier take",
    waiting(2),
    (flow) => flow.refused("COACH_FIRST_RUN_ATTEMPT_USED"),
    { stage: "week", sent: null },
  ],
])("%s", (_, start, event, change) => {
  // The whole state is compared, so fields that a row doesn't name must stay as they were; leaving
  // a take, for one, keeps what was sent.
  const { flow, after } = flowAt(start);
  event(flow);
  expect(after).toEqual({ ...T10_INITIAL_AFTER, ...start, ...change });
});

// Sending "b" while "a" of the same attempt is pending makes "a" the earlier take. A used attempt
// brings "a" back to be awaited, while an expired run drops both and goes on to the award.
test.each([
  ["COACH_FIRST_RUN_ATTEMPT_USED", "compare", "a"],
  ["COACH_FIRST_RUN_EXPIRED", "reward", undefined],
] as const)("a second recording of an attempt, refused with %s, leads to %s", (code, stage, id) => {
  const { flow, after } = flowAt({ ...waiting(2), stage: "take" }, true);
  flow.sent(take("b"));
  expect(flow.refused(code)?.clientSessionId).toBe(id);
  expect([after.stage, after.sent?.clientSessionId]).toEqual([stage, id]);
});

// Going back sets the attempt to 2, so the result finds its place only through the attempt in
// flight, which resume has set to 3.
test("take 3 of an earlier page stays take 3, though its analysis comes after going back", () => {
  const { flow, after } = flowAt({ ...waiting(3), take2: "2" });
  expect(flow.resume()?.clientSessionId).toBe("a");
  flow.leaveTake();
  flow.analysed("3");
  expect(after).toMatchObject({ take2: "2", take3: "3" });
});

// Sending a take, starting take 3 and going back from it have rules of their own; the first and
// last rows follow the order of the stages.
test.each<[After, After, string]>([
  [{ stage: "variants" }, { stage: "result" }, "pop"],
  [{ stage: "take" }, { stage: "compare" }, "stage"],
  [{ stage: "outcome" }, { stage: "take", attempt: 3 }, "push"],
  [{ stage: "take", attempt: 3 }, { stage: "outcome", attempt: 2 }, "pop"],
  [{ stage: "compare", attempt: 3 }, { stage: "outcome", attempt: 3 }, "push"],
])("from %j to %j is a %s", (from, to, motion) => {
  expect(t10AfterMotion(flowAt(from).after, flowAt(to).after)).toBe(motion);
});
