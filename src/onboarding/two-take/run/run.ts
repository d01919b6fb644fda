/*
 * Joins the pure reducer of a run to storage, the server and the analytics. createT10Run starts
 * from the account's saved state if one can be read, else from a fresh one, and puts it into a
 * store. A dispatched action goes through reduceT10, and a changed state is saved before it
 * reaches the store. screenShown sends changed answers and logs the step, and finish closes the
 * run once. In a replay the storage is null and the sending and logging are skipped, while the
 * reducer works as usual.
 */
import type { UsageCounters } from "../../../api/trainers/usage";
import { localStorageOrNull } from "../../../core/storage";
import { createStore } from "../../../core/store";
import { writeQuizTrainerChoice } from "../../../ui/state/home/quiz-trainer-choice";
import { findImproveOption } from "../../shared/answers";
import { completeFirstRun, saveRunAnswers } from "../../shared/complete-run";
import type { FirstRunPlatform } from "../../shared/run-platform";
import type { T10Motion } from "../chrome/T10Step";
import { typedTake } from "../take/typed-take";
import { T10_QUIZ_VERSION, type T10Answers, t10Answers } from "./answers";
import { readT10State, resumeT10State, writeT10State } from "./saved-run";
import { createT10State, reduceT10, type T10Action, type T10ScreenKey } from "./state";
import { T10_STEP_EVENTS, type T10Track, trackT10Step } from "./steps";

export interface T10RunSetup {
  platform: FirstRunPlatform;
  accessToken: string;
  accountId: string;
  /** An administrator looks at the run again: nothing is stored, logged or sent. */
  replay: boolean;
  onFinish: (end: { answers: T10Answers }) => void;
}

/** What every stage after the welcome is given. */
export interface T10Context extends Omit<T10RunSetup, "onFinish"> {
  run: ReturnType<typeof createT10Run>;
  /** Motion is reduced. */
  still: boolean;
  weekSchedule?: UsageCounters["schedule"];
}

/** The countdown opens over the situation's card, which stays. */
export const t10StepKey = (screen: T10ScreenKey) => (screen === "intro" ? "situation" : screen);

/**
 * Goes by the action alone, whatever the screens are: three actions pop back, "sent" has a motion
 * of its own, and the rest push forward.
 */
function t10MotionOf({ type }: T10Action): T10Motion {
  if (type === "back" || type === "cancel_take" || type === "retake") return "pop";
  return type === "sent" ? "stage" : "push";
}

/** The one live run: every change is saved, and the server hears the answers as screens are left. */
export function createT10Run(setup: () => T10RunSetup) {
  // These are read once and hold for the run's whole life. The token and onFinish are read through
  // setup() at the moment of use, so a renewed token is picked up.
  const { platform, accountId, replay } = setup();
  const storage = replay ? null : localStorageOrNull();
  const saved = readT10State(accountId, storage);
  const state = createStore(saved ? resumeT10State(saved) : createT10State(Date.now()));

  const loggedSteps = new Set<string>();
  // The answers present at creation are the baseline: a resumed run sends nothing until they
  // differ from it.
  let lastAnswers = JSON.stringify(t10Answers(state.get()));
  let lastMotion: T10Motion = "none";
  let isFinished = false;

  const track: T10Track = (step, details) => {
    if (!replay) trackT10Step(step, platform, { ...details, startedAt: state.get().startedAt });
  };

  const trackOnce: T10Track = (step, details) => {
    if (!loggedSteps.has(step)) track(step, details);
    loggedSteps.add(step);
  };

  function sendChangedAnswers() {
    const answers = t10Answers(state.get());
    const written = JSON.stringify(answers);
    if (written === lastAnswers || replay) return;
    // Noted before the request and without waiting for it, so the next screen with the same
    // answers doesn't send them again.
    lastAnswers = written;
    void saveRunAnswers(setup().accessToken, T10_QUIZ_VERSION, answers);
  }

  return {
    state,
    track,
    /** A saved run was found. */
    isResumed: saved !== null,
    lastMotion: () => lastMotion,

    dispatch(action: T10Action) {
      const former = state.get();
      const next = reduceT10(former, action);
      if (next === former) return;
      writeT10State(accountId, next, storage);
      // Set before the store changes, so whoever reacts to the change reads the new motion. From
      // "situation" to "intro" the step key stays "situation", and the former motion is kept.
      if (t10StepKey(next.screen) !== t10StepKey(former.screen)) lastMotion = t10MotionOf(action);
      state.set(next);
    },

    /** For the first screen and for each after it. */
    screenShown() {
      const { screen, problems, situation, weekDays } = state.get();
      trackOnce("launch");
      sendChangedAnswers();
      const step = T10_STEP_EVENTS[screen];
      const answered = { problems: problems.length, situation, weekDays };
      // Screens without an entry, such as "record" or "result", log nothing here. Only "howto"
      // carries the answers.
      if (step) trackOnce(step, step === "howto" ? answered : undefined);
    },

    finish() {
      if (isFinished) return;
      // Set before anything else runs, so a second call can't complete the run twice.
      isFinished = true;
      const { accessToken, onFinish } = setup();
      const answers = t10Answers(state.get());
      if (!replay) {
        typedTake.forget();
        void completeFirstRun(accessToken, T10_QUIZ_VERSION, answers);
        // Home's first days begin with it.
        writeQuizTrainerChoice(findImproveOption(answers.improve?.[0])?.trainer ?? null);
      }
      onFinish({ answers });
    },
  };
}
