/*
 * Plays whole rounds through the session's pure reducer and checks the state between steps. A
 * helper holds the state and a made-up clock in a closure: dispatching replaces the state, letting
 * time pass moves the clock, and both hand the helper back so that a round reads as one chain. The
 * order in a chain matters, because the reducer passes over an action that doesn't fit the phase.
 * Expectations are partial, so fields left unnamed go unchecked.
 */
import { expect, test } from "vitest";
import {
  TRAINER_PREFS_DEFAULTS,
  type TrainerPrefs,
} from "../../../ui/state/trainers/trainer-prefs";
import { findTopic, type TrainerTopic, topicsOf } from "../topics";
import {
  type ImpromptuSessionAction,
  type ImpromptuSessionState,
  impromptuSessionReducer,
  initialSessionState,
  speakCueIndex,
} from "./state";

const topicOf = (id: string) => findTopic(id) as TrainerTopic;
const TOPIC = topicOf("cuff_general_01");

/** A round with a clock of its own, in seconds. */
function begin(prefs: Partial<TrainerPrefs> = {}) {
  let now = 1_700_000_000_000;
  let state = initialSessionState({ ...TRAINER_PREFS_DEFAULTS, ...prefs });
  const round = {
    do(...actions: (ImpromptuSessionAction | ImpromptuSessionAction["type"])[]) {
      for (const action of actions) {
        // A bare name stands for an action without its payload. The cast silences the type check,
        // so an action that needs data, such as `spin_done`, has to be given as an object.
        const full = typeof action === "string" ? ({ type: action } as never) : action;
        state = impromptuSessionReducer(state, full, now);
      }
      return round;
    },
    /** Lets the time pass, with a look at the clock at its end. */
    after(seconds: number) {
      // However long the time, one tick follows it: a leap of 600 seconds is seen as a page that
      // slept, not as 600 ticks.
      now += seconds * 1000;
      return round.do("timer_tick");
    },
    draw: (topic = TOPIC) => round.do("spin_start", { type: "spin_done", topic }),
    expect: (expected: Partial<ImpromptuSessionState>) => {
      expect(state).toMatchObject(expected);
      return round;
    },
    state: () => state,
  };
  return round;
}

const RECORDED = { type: "capture_preference", enabled: true } as const;
const ANALYSED = { type: "speak_cap", seconds: 60 } as const;

// At 29.1 of 30 seconds the remaining 0.9 rounds up to 1. The next tick comes at 44.1, and the
// speech is timed from that tick rather than from the missed end, so it keeps all 90 seconds.
test("a prepared round goes from its topic through the preparation to its end", () => {
  begin({ prepEnabled: true, speakSeconds: 90 })
    .draw()
    .expect({ phase: "drawn", topic: TOPIC, recentIds: [TOPIC.id] })
    .do("begin")
    .expect({ phase: "prep", timerRemaining: 30 })
    .after(29.1)
    .expect({ phase: "prep", timerRemaining: 1 })
    // The page slept. The speech has its whole time all the same.
    .after(15)
    .expect({ phase: "speak", timerRemaining: 90, cueIndex: 0 })
    .after(30)
    .expect({ cueIndex: 1, speakElapsed: 30 })
    .after(30)
    .expect({ cueIndex: 2 })
    .after(31)
    // The recording is closed first.
    .expect({ phase: "speak", timerRemaining: 0, speakElapsed: 90 })
    .do("finish_capture")
    .expect({ phase: "done", speakElapsed: 90, timerEndsAt: null });
});

// The ticks of those 600 seconds change nothing, since the gate is no timed phase; the speech's
// clock starts with `start_speak`.
test("a researched round waits for its speaker", () => {
  begin({ mode: "research", categoryId: "cognition", researchSeconds: 60 })
    .draw(topicOf("res_cognition_01"))
    .do("begin")
    .expect({ phase: "research", timerRemaining: 60 })
    .after(61)
    .expect({ phase: "ready_gate", micGate: false, timerEndsAt: null })
    .after(600)
    .do("start_speak")
    .expect({ phase: "speak", timerRemaining: 60 });
});

// The 20 seconds at the gate cost nothing. After 12.4 seconds of speech 47.6 are left, which count
// as 48, so 60 - 48 gives 12 elapsed.
test("a recorded speech begins with its recording", () => {
  begin()
    .do(RECORDED)
    .draw()
    .do("begin")
    .expect({ phase: "ready_gate", micGate: true, timerRemaining: 60, timerEndsAt: null })
    .after(20)
    .do("capture_ready")
    .expect({ phase: "speak", micGate: false, timerRemaining: 60 })
    .after(12.4)
    .do("finish_capture")
    .expect({ phase: "done", speakElapsed: 12 });
});

test("the microphone is checked before a preparation, and may be left out", () => {
  const checked = () =>
    begin({ prepEnabled: true }).do(RECORDED).draw().do("check_mic_first").expect({
      phase: "ready_gate",
      checkFirst: true,
      timerTotal: 60,
    });
  // During the check `capture_ready` must not start the speech. The microphone is awaited a second
  // time when the preparation ends.
  checked()
    .do("capture_ready")
    .expect({ checkFirst: true })
    .do({ type: "mic_checked" })
    .expect({ phase: "prep", micGate: false })
    .after(30)
    .expect({ phase: "ready_gate", micGate: true });
  // Skipping holds for this round alone: `repeat_topic` clears it but keeps the wish to record.
  checked()
    .do({ type: "mic_checked", capture: false })
    .after(30)
    .expect({ phase: "speak", captureSkipped: true })
    .do("finish_capture", "repeat_topic")
    .expect({ phase: "drawn", topic: TOPIC, captureSkipped: false, captureRequested: true });
  // Without a preparation the speech would start at once, so the round stays at the gate until
  // `capture_ready`.
  begin().do(RECORDED).draw().do("check_mic_first", "mic_checked").expect({
    phase: "ready_gate",
    micGate: true,
    checkFirst: false,
  });
});

test("an analysed speech lasts a minute, and the chosen length stays", () => {
  const round = begin({ speakSeconds: 300 }).do(ANALYSED).draw().do("begin");
  round.expect({ phase: "speak", timerTotal: 60, prefs: { speakSeconds: 300 } as TrainerPrefs });
  // The running speech keeps its 60 seconds; the patched 240 first counts when the topic is begun
  // again.
  round
    .do({ type: "patch_prefs", patch: { speakSeconds: 240 } }, { type: "speak_cap", seconds: null })
    .do("finish_capture", "repeat_topic", "begin")
    .expect({ timerTotal: 240 });
});

test("topics that were drawn lately are remembered, each once", () => {
  const topics = topicsOf("cuff", "general").slice(0, 9);
  const round = begin();
  for (const topic of [...topics, topics[4] as TrainerTopic]) round.draw(topic);
  const ids = topics.map(({ id }) => id);
  // Of nine topics the first has dropped out, leaving eight. Drawing `topics[4]` again moves it to
  // the end and pushes nothing out.
  round.expect({ recentIds: [...ids.slice(1, 4), ...ids.slice(5), ids[4] ?? ""] });
});

test("a mode or sphere begins anew, but not while somebody speaks", () => {
  const round = begin({ prepEnabled: true }).draw();
  round.do({ type: "set_mode", mode: "research" }).expect({
    phase: "idle",
    topic: null,
    prefs: { mode: "research", categoryId: "cognition" } as TrainerPrefs,
  });
  // The reducer forces the preparation off in research mode, even when a patch asks for it.
  round.do({ type: "patch_prefs", patch: { prepEnabled: true } });
  expect(round.state().prefs.prepEnabled).toBe(false);

  const speaking = begin().draw().do("begin");
  const before = speaking.state();
  speaking.do({ type: "set_mode", mode: "research" }, { type: "set_category", categoryId: "work" });
  speaking.do(
    "begin",
    "spin_start",
    "skip_prep",
    "start_speak",
    "capture_ready",
    "check_mic_first",
  );
  // Compares identity, not content: an action that doesn't apply must return the very same object.
  expect(speaking.state()).toBe(before);
});

test("a round that is broken off leaves nothing but the settings and what was drawn", () => {
  begin()
    .draw()
    .do("begin", "abort_request")
    .expect({ phase: "speak", abortConfirm: true })
    .do("abort_cancel")
    .expect({ phase: "speak", abortConfirm: false })
    .do("abort_request", "abort_confirm")
    .expect({ phase: "idle", topic: null, timerTotal: 0, recentIds: [TOPIC.id] });
});

test("a trainer that is opened on a topic shows it, whatever was chosen last", () => {
  const prefs = { ...TRAINER_PREFS_DEFAULTS, mode: "research", categoryId: "edu" } as const;
  // The cap is set before hydrating, to show that it outlives the otherwise fresh state.
  const open = (initialTopicId: string) =>
    begin().do(ANALYSED, { type: "hydrate", prefs, initialTopicId });
  open(TOPIC.id).expect({
    phase: "drawn",
    topic: TOPIC,
    speakCapSec: 60,
    prefs: { ...prefs, mode: "cuff", categoryId: "general" },
  });
  open("nonsense").expect({ phase: "idle", prefs });
});

// A boundary belongs to the later part: 60 / 3 is 20, so 19 gives part 0 and 20 gives part 1.
test.each([
  [60, 19, 0],
  [60, 20, 1],
  [60, 40, 2],
  [90, 59, 1],
])("of %i seconds, at %i the speaker is at part %i", (total, elapsed, cue) => {
  expect(speakCueIndex(elapsed, total)).toBe(cue);
});
