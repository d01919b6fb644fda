/*
 * Plans short daily steps from the scores of one analysed minute and keeps track of which are
 * done. Little is stored: the baseline, the day it started and what was done on each day. describe
 * works out the whole plan anew from these at each call, and the routes use its result both to
 * answer and to decide what is allowed. On two of the days the only step is to repeat the minute,
 * which is compared with the baseline; progress is told when those minutes come up.
 */
import { randomUUID } from "node:crypto";
import type { CriterionKey } from "../../src/api/schemas/criteria";
import { DICTION_CONTRACT_MODES } from "../../src/api/schemas/diction";
import {
  buildProgramComparison,
  PROGRAM_DAYS,
  type Program,
  type ProgramDay,
  type ProgramRepeatDay,
  type ProgramStep,
  weakestTwoCriteria,
} from "../../src/api/schemas/program";
import { SELF_INTRO_SCENARIO_ID, SITUATION_KEYS } from "../../src/api/trainers/trainer-constants";
import { DAY_MS } from "../../src/core/app-day";
import { type Call, readBody, refuse } from "../answers";
import { type CoachTake, statusOf } from "../coach/takes";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { coach } from "./coach";
import { profile } from "./profile";
import { dayAfter, progress } from "./progress";

interface DoneDay {
  /** By their place in the day. */
  steps: number[];
  /**
   * Set once, when the last step is done; it is what makes the day "done" in describe.
   */
  completedAt: string | null;
  repeat: ProgramDay["repeat"];
}

interface KeptProgram extends Pick<Program, "id" | "goal" | "baselineScores" | "startDay"> {
  /** By the number of the day; those on which nothing was done are missing. */
  done: Record<number, DoneDay>;
}

/**
 * On these days the minute takes the place of the usual steps. The plan, the repeat route and the
 * dates given to progress all read this list.
 */
const REPEAT_DAYS: ProgramRepeatDay[] = [7, 14];

/** Two weeks of short steps, made from the analysis of a minute about oneself. */
export const program = defineFamily({
  name: "program",
  account: () => ({ program: null as KeptProgram | null }),
  routes(app, service) {
    // Without the feature, each route here answers 404, as if there were no program at all.
    const caller = (c: Call): Account => {
      const account = service.account(c);
      return service.isOn(account, "program_v1") ? account : refuse(404, "FEATURE_DISABLED");
    };

    app.get("/v1/me/program", (c) => {
      const { program: own } = program.of(caller(c));
      return c.json({ program: own && describe(service, own) });
    });

    app.post("/v1/me/program", async (c) => {
      const account = caller(c);
      const own = program.of(account);
      // A running program can't be replaced. One that is completed, or whose days have run out,
      // gives way to the new one together with all that was done in it.
      if (own.program && !isOver(describe(service, own.program))) refuse(409, "PROGRAM_ACTIVE");

      const { sessionId } = await readBody(c);
      // Without a sessionId, findMinute takes any analysed minute, so a program can start from the
      // one at hand.
      const take = findMinute(service, account, sessionId) ?? refuse(409, "PROGRAM_NO_ANALYSIS");
      const startDay = service.today();
      own.program = {
        id: randomUUID(),
        goal: profile.of(account).focusKey,
        baselineScores: take.scores,
        startDay,
        done: {},
      };
      // The day of the start is day 1, so day 7 lies 6 days after it. This has to agree with
      // todayIndex in describe, or the minute would be announced on a day that isn't open. The
      // list replaces what an earlier program left there.
      progress.of(account).repeatMinutes = REPEAT_DAYS.map((day) => ({
        day,
        from: dayAfter(startDay, day - 1),
      }));
      return c.json({ program: describe(service, own.program) });
    });

    /** The day that the path names, unless it lies ahead. */
    function openDay(c: Call) {
      const account = caller(c);
      const own = program.of(account).program ?? refuse(404, "PROGRAM_NOT_FOUND");
      const number = Number(c.req.param("day"));
      // A path that holds no number becomes NaN, which equals no day and so ends in the 404.
      const day = describe(service, own).days.find((one) => one.day === number);
      if (!day) refuse(404, "PROGRAM_DAY_NOT_FOUND");
      if (day.state === "upcoming") refuse(409, "PROGRAM_DAY_NOT_OPEN");
      // For an untouched day this is a new record that isn't part of the program yet: whoever
      // changes it has to store it in own.done.
      const done = own.done[number] ?? { steps: [], completedAt: null, repeat: null };
      return { account, own, day, done };
    }

    app.post("/v1/me/program/days/:day/steps/:step/complete", (c) => {
      const { own, day, done } = openDay(c);
      const index = Number(c.req.param("step"));
      const step = day.steps[index] ?? refuse(404, "PROGRAM_STEP_NOT_FOUND");
      // This step can't just be ticked off: it needs an analysed minute, which the repeat route
      // asks for.
      if (step.kind === "repeat_minute") refuse(409, "PROGRAM_MINUTE_REQUIRED");

      // A step completed twice is kept once; otherwise the comparison of lengths below would count
      // it double and close the day too early.
      if (!done.steps.includes(index)) done.steps.push(index);
      const dayCompleted = done.steps.length === day.steps.length;
      // Keeps the first time, so a call sent again for a finished day doesn't move it.
      if (dayCompleted) done.completedAt ??= service.isoNow();
      own.done[day.day] = done;
      return c.json({ program: describe(service, own), dayCompleted });
    });

    app.post("/v1/me/program/days/:day/repeat", async (c) => {
      const { account, own, day, done } = openDay(c);
      const repeatDay = REPEAT_DAYS.find((one) => one === day.day);
      if (!repeatDay) refuse(409, "PROGRAM_DAY_HAS_NO_REPEAT");
      // The default keeps a missing id from being undefined, which findMinute would take as leave
      // to pick any minute, perhaps the very one the program started from.
      const { sessionId = "" } = await readBody(c);
      const take = findMinute(service, account, sessionId) ?? refuse(409, "PROGRAM_NO_ANALYSIS");

      // Such a day has a single step, at place 0, so the minute completes it. Sending another
      // minute later replaces the scores but leaves the time of the first.
      own.done[repeatDay] = {
        steps: [0],
        completedAt: done.completedAt ?? service.isoNow(),
        repeat: { sessionId: take.sessionId, scores: take.scores },
      };
      const record = progress.of(account);
      // The minute is done, so progress stops expecting it; the one of the other day stays.
      record.repeatMinutes = record.repeatMinutes.filter((minute) => minute.day !== repeatDay);
      const { baselineScores: baseline } = own;
      return c.json({
        program: describe(service, own),
        comparison: buildProgramComparison({ day: repeatDay, baseline, repeat: take.scores }),
      });
    });
  },
});

/** An analysed minute about oneself: the one that is meant, or the latest. */
function findMinute(service: Service, account: Account, sessionId: unknown): CoachTake | undefined {
  const isMinute = (take: CoachTake) =>
    take.scenarioId === SELF_INTRO_SCENARIO_ID && statusOf(take, service.now()) === "succeeded";
  const isMeant = (take: CoachTake) => sessionId === undefined || take.sessionId === sessionId;
  // Takes the first that fits, so it is the latest only as long as the coach keeps its takes
  // newest first.
  return coach.of(account).takes.find((take) => isMinute(take) && isMeant(take));
}

const isOver = ({ status, todayIndex }: Program) =>
  status === "completed" || todayIndex > PROGRAM_DAYS;

/** The program as it stands today: one more day opens each morning. */
function describe(service: Service, own: KeptProgram): Program {
  const { done, ...plan } = own;
  const today = service.today();
  // Started today gives 0 + 1 = 1, started three days ago gives 3 + 1 = 4. It goes on growing past
  // the last day, which is how isOver notices a program that was left unfinished.
  const todayIndex = (Date.parse(today) - Date.parse(own.startDay)) / DAY_MS + 1;
  // Comes from the baseline, which stays the same while the program runs. A repeated minute
  // therefore doesn't change the plan of the days that follow.
  const focus = weakestTwoCriteria(own.baselineScores);
  const days = Array.from({ length: PROGRAM_DAYS }, (_, index): ProgramDay => {
    const day = index + 1;
    const { steps: doneSteps = [], completedAt = null, repeat = null } = done[day] ?? {};
    // The two weakest criteria take turns: days 1, 3 and 5 work on the first, days 2, 4 and 6 on
    // the second.
    const dayFocus = focus[index % 2] as CriterionKey;
    const repeatDay = REPEAT_DAYS.find((one) => one === day);
    const steps = repeatDay ? [minuteAgain(repeatDay)] : stepsFor(dayFocus, index);
    // What is done goes before the calendar. A day that was missed stays "open" and can be made up
    // for later; just the days after today are "upcoming".
    return {
      day,
      kind: repeatDay ? "repeat" : "steps",
      focus: dayFocus,
      steps: steps.map((step, place) => ({ ...step, done: doneSteps.includes(place) })),
      state: completedAt ? "done" : day <= todayIndex ? "open" : "upcoming",
      today: day === todayIndex,
      completedAt,
      repeat,
    };
  });
  const daysDone = days.filter(({ state }) => state === "done").length;
  const status = daysDone === PROGRAM_DAYS ? "completed" : "active";
  return { ...plan, status, focus, today, todayIndex, daysDone, days };
}

type PlannedStep = Omit<ProgramStep, "done">;

const minuteAgain = (repeatDay: ProgramRepeatDay): PlannedStep => ({
  kind: "repeat_minute",
  minutes: 2,
  target: { screen: "first_minute", repeatDay },
});

/**
 * Starts over at the end of the list: index 5 in a list of 3 gives the item at 2. The list must
 * not be empty.
 */
const turn = <Item>(items: readonly Item[], index: number) => items[index % items.length] as Item;

/** A warm-up, a trainer for what the day works on, and something to take along. */
function stepsFor(focus: CriterionKey, index: number): PlannedStep[] {
  const warmUp: PlannedStep = {
    kind: "diction_warmup",
    minutes: 2,
    target: {
      screen: "tongue_deck",
      dictionMode: turn(DICTION_CONTRACT_MODES, index),
      cards: 3,
    },
  };
  // Days that work on vocabulary get the word of the day, and so does every third day counted from
  // the first: 1, 4, 10 and 13, as 7 is a repeat day.
  const isWordDay = focus === "vocabulary" || index % 3 === 0;
  const takeAlong: PlannedStep = isWordDay
    ? { kind: "word_of_day", minutes: 1, target: { screen: "word_of_day" } }
    : { kind: "materials", minutes: 5, target: { screen: "materials" } };
  // Done steps are remembered by their place in this list. Another order or number of steps would
  // shift the ticks of programs already under way. A day takes 2 + 5 + 1 = 8 minutes with the
  // word, or 2 + 5 + 5 = 12 with materials.
  return [warmUp, trainerFor(focus, index), takeAlong];
}

function trainerFor(focus: CriterionKey, index: number): PlannedStep {
  // To hold a position one has to know the goal, and to find the words for it.
  if (focus === "goalFit" || focus === "vocabulary") {
    // Goes by the day and not by what was done, so the same day shows the same situation at each
    // call.
    const scenarioId = turn(SITUATION_KEYS, index);
    return { kind: "persuasion", minutes: 5, target: { screen: "situation", scenarioId } };
  }
  const mode = focus === "specificity" ? "research" : "prep";
  return { kind: "impromptu_research", minutes: 5, target: { screen: "trainer", mode } };
}
