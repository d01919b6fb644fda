/*
 * Leads a person through the steps of a scenario and keeps, for each run, how far they have come.
 * The client sends events; the route checks that an event is new and was made for the present
 * step, applyEvent changes the run or refuses, and moveOn goes to the next step or completes the
 * run. A run keeps only the place of its step: stepOf looks the step up in the content each time,
 * and describe joins both into what the client sees. Scenarios are offered by the facts that the
 * person has told.
 */
import { randomUUID } from "node:crypto";
import type {
  MyPracticeAttempt,
  MyPracticeEvent,
  MyPracticeRun,
  MyPracticeStep,
} from "../../src/api/practice/own-practice";
import { OWN_PRACTICE_ANSWER_MAX } from "../../src/api/text-limits";
import { DAY_MS } from "../../src/core/app-day";
import { type Call, isRecord, readBody, refuse } from "../answers";
import content from "../content/own-practice.json" with { type: "json" };
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { findCourse } from "./courses";

interface Step extends MyPracticeStep {
  waitDays?: number;
  /** The course that is offered. */
  course?: string;
}

type Facts = Record<string, boolean | number | string>;

interface Scenario {
  id: string;
  name: string;
  description: string;
  reason: string;
  /** For whom it is made: a fact that says otherwise hides it. A number is the most that it may be. */
  suits?: Facts;
  suitsReason?: string;
  steps: Step[];
}

type KeptRun = Omit<MyPracticeRun, "stepId" | "step" | "course"> & {
  /** The place of its step in the scenario. */
  place: number;
  /** Ids of what has been done already. */
  events: string[];
};

/** People prepare for a talk that lies ahead, one step after the other. */
export const ownPractice = defineFamily({
  name: "own-practice",
  account: () => ({ facts: {} as Facts, runs: [] as KeptRun[] }),
  content: content as { enabled: boolean; profileFields: object[]; scenarios: Scenario[] },
  routes(app, service) {
    const caller = (c: Call): Account => {
      const account = service.account(c);
      return ownPractice.content(service).enabled ? account : refuse(403, "PRACTICE_DISABLED");
    };
    // Looks among the caller's own runs alone, so the id of somebody else's run ends in the same
    // 404 as an unknown one. Through caller it also refuses while the practice is switched off.
    const findRun = (c: Call): KeptRun => {
      const { runs } = ownPractice.of(caller(c));
      return runs.find(({ id }) => id === c.req.param("id")) ?? refuse(404, "RUN_NOT_FOUND");
    };

    app.get("/v1/my-practice/access", (c) => {
      service.account(c);
      return c.json({ enabled: ownPractice.content(service).enabled });
    });

    app.get("/v1/my-practice", (c) => {
      const { facts, runs } = ownPractice.of(service.account(c));
      const { enabled, profileFields, scenarios } = ownPractice.content(service);
      if (!enabled) return c.json({ enabled, runs: [], scenarios: [] });
      return c.json({
        enabled,
        // A run may outlive its scenario.
        runs: runs
          .filter(({ scenarioId }) => scenarios.some(({ id }) => id === scenarioId))
          .map((run) => describe(service, run)),
        scenarios: scenariosFor(service, facts),
        facts,
        profileFields,
      });
    });

    app.put("/v1/my-practice/profile", async (c) => {
      const own = ownPractice.of(caller(c));
      const { facts } = await readBody(c);
      if (!isRecord(facts)) refuse(400, "FACTS_REQUIRED");
      // Replaces the facts whole: one that is missing from the call is forgotten, and scenariosFor
      // no longer weighs it.
      own.facts = facts as Facts;
      return c.json({ facts });
    });

    app.post("/v1/my-practice/runs", async (c) => {
      const own = ownPractice.of(caller(c));
      const { scenarioId } = await readBody(c);
      const scenario = findScenario(service, String(scenarioId));
      // Pressed twice, begun once.
      const isOpen = (run: KeptRun) => run.scenarioId === scenario.id && run.status !== "completed";
      const known = own.runs.find(isOpen);
      if (known) return c.json({ run: describe(service, known) });

      const run: KeptRun = {
        id: randomUUID(),
        scenarioId: scenario.id,
        status: "active",
        place: 0,
        revision: 1,
        attempts: [],
        answers: {},
        helpUsed: [],
        events: [],
        updatedAt: service.isoNow(),
      };
      own.runs.unshift(run);
      return c.json({ run: describe(service, run) });
    });

    app.get("/v1/my-practice/runs/:id", (c) => c.json({ run: describe(service, findRun(c)) }));

    app.post("/v1/my-practice/runs/:id/events", async (c) => {
      const run = findRun(c);
      const event = (await readBody(c)) as unknown as MyPracticeEvent;
      if (typeof event.eventId !== "string") refuse(400, "EVENT_ID_REQUIRED");
      // An event that was already done is answered with the run as it stands and changes nothing.
      // This comes before the check of the revision, because a call sent again still carries the
      // old revision and would otherwise get a 409.
      if (!run.events.includes(event.eventId)) {
        const step = stepOf(service, run);
        // Two devices may both show revision 4. The first event makes it 5; the second, still
        // naming 4, is refused instead of being applied to a step its sender has not seen.
        if (event.revision !== run.revision || event.stepId !== step.id) {
          refuse(409, "PRACTICE_STEP_CHANGED");
        }
        // Goes before the three lines that record the event. When it refuses, neither the id nor
        // the revision is kept, so the same event can be corrected and sent again.
        applyEvent(service, run, step, event);
        run.events.push(event.eventId);
        run.revision += 1;
        run.updatedAt = service.isoNow();
      }
      return c.json({ run: describe(service, run) });
    });
  },
});

function scenariosFor(service: Service, facts: Facts) {
  return ownPractice.content(service).scenarios.flatMap(({ suits = {}, suitsReason, ...one }) => {
    // Facts that the person has not told don't count against a scenario. With suits of { level: 3
    // }, a told level of 3 or less shows it, 4 hides it, and no level at all shows it.
    const told = Object.entries(suits).filter(([field]) => facts[field] !== undefined);
    const isSuited = told.every(([field, value]) =>
      typeof value === "number" ? Number(facts[field]) <= value : facts[field] === value,
    );
    if (!isSuited) return [];
    const { id, name, description } = one;
    // suitsReason speaks of what the person told, so it needs at least one told fact; without one,
    // or without such a text, the general reason stands.
    const reason = (told.length > 0 && suitsReason) || one.reason;
    return [{ id, name, description, reason }];
  });
}

const findScenario = (service: Service, wanted: string): Scenario =>
  ownPractice.content(service).scenarios.find(({ id }) => id === wanted) ??
  refuse(404, "SCENARIO_NOT_FOUND");

function stepOf(service: Service, { scenarioId, place }: KeptRun): Step {
  const { steps } = findScenario(service, scenarioId);
  // The content may have lost steps since the run began: place 5 in a scenario of four steps gives
  // the last one, at 3. A scenario without steps ends in a 404.
  return steps[Math.min(place, steps.length - 1)] ?? refuse(404, "SCENARIO_NOT_FOUND");
}

function describe(service: Service, run: KeptRun): MyPracticeRun {
  // The place and the ids of events are for the server alone. From the step, waitDays and the
  // course's slug are taken out as well; a course that is found is shown beside the step.
  const { place: _place, events: _events, ...shown } = run;
  const { waitDays: _days, course: courseSlug, ...step } = stepOf(service, run);
  const course = courseSlug ? findCourse(service, courseSlug) : undefined;
  return {
    ...shown,
    stepId: step.id,
    step,
    ...(course && {
      course: { id: course.id, slug: course.slug, title: course.title, available: true },
    }),
  };
}

function moveOn(service: Service, run: KeptRun): void {
  const { steps } = findScenario(service, run.scenarioId);
  // The date belonged to the step that is being left. Kept on, it would make a later "resume" set
  // the run to waiting at a step that has no wait.
  run.dueAt = undefined;
  // On the last step the place stays where it is, so that describe still has a step to show for a
  // completed run.
  if (run.place === steps.length - 1) {
    run.status = "completed";
    return;
  }
  run.place += 1;
  const { waitDays } = stepOf(service, run);
  run.status = waitDays ? "waiting" : "active";
  // stepOf has read the new place by now, so the wait is that of the step just reached: waitDays
  // of 2 makes it due 48 hours from now.
  if (waitDays) run.dueAt = new Date(service.now() + waitDays * DAY_MS).toISOString();
}

/**
 * What each type of step accepts while the run goes on. "stop" and "resume" are missing because
 * applyEvent lets them through by the state of the run, whatever the step.
 */
const POSSIBLE: Record<MyPracticeStep["type"], MyPracticeEvent["type"][]> = {
  question: ["answer"],
  practice: ["attempt", "help", "retry", "continue"],
  material: ["continue"],
  wait: ["continue"],
  course: ["course_view", "course_decline", "continue"],
  summary: ["continue"],
  condition: [],
};

function must(isPossible: boolean): void {
  if (!isPossible) refuse(400, "PRACTICE_EVENT_IMPOSSIBLE");
}

/** Does what the person did. Ends the call when that is not possible here. */
function applyEvent(service: Service, run: KeptRun, step: Step, event: MyPracticeEvent): void {
  const { type, value } = event;
  const isStopped = run.status === "stopped";
  // Both sides have to agree: a stopped run takes nothing but "resume", and "resume" fits nothing
  // but a stopped run. A completed run takes no event at all.
  must(run.status !== "completed" && isStopped === (type === "resume"));
  must(isStopped || type === "stop" || POSSIBLE[step.type].includes(type));
  const attempts = run.attempts.filter(({ stepId }) => stepId === step.id).length;
  // The permission for another attempt is kept among the answers, under a key of its own for each
  // step.
  const retry = `retry_${step.id}`;

  // "course_view" has no case: it leaves the step as it is, though the route still keeps its id
  // and raises the revision.
  switch (type) {
    case "resume":
      // Stopping leaves dueAt alone, which is how a run that was waiting is known here and goes
      // back to waiting.
      run.status = run.dueAt ? "waiting" : "active";
      break;
    case "stop":
      run.status = "stopped";
      break;
    case "answer":
      if (step.required !== false && (value == null || String(value) === "")) {
        refuse(400, "ANSWER_REQUIRED");
      }
      run.answers[step.id] = value ?? null;
      moveOn(service, run);
      break;
    case "attempt":
      // The first attempt is free; each further one needs a "retry" before it. The permission is
      // deleted once the attempt is in, so it serves once, while a refused text leaves it in
      // place.
      must(attempts === 0 || run.answers[retry] === true);
      run.attempts.push(newAttempt(service, run, event));
      delete run.answers[retry];
      break;
    case "help":
      if (!run.helpUsed.includes(step.id)) run.helpUsed.push(step.id);
      break;
    case "retry":
      // With the usual 3 attempts, a retry is possible after the first and the second, but not
      // after the third.
      must(attempts > 0 && attempts < (step.maxAttempts ?? 3));
      run.answers[retry] = true;
      break;
    case "continue":
      must(step.type !== "practice" || attempts > 0);
      moveOn(service, run);
      break;
    case "course_decline":
      moveOn(service, run);
      break;
  }
}

function newAttempt(service: Service, run: KeptRun, event: MyPracticeEvent): MyPracticeAttempt {
  const { stepId, value, selfReport = "unknown" } = event;
  const text = typeof value === "string" ? value.trim() : "";
  // Measured after trimming, so spaces around the text neither count towards the limit nor pass as
  // an answer.
  if (!text || text.length > OWN_PRACTICE_ANSWER_MAX) refuse(400, "TEXT_INVALID");
  const helpUsed = run.helpUsed.includes(stepId);
  return { id: randomUUID(), stepId, text, selfReport, helpUsed, createdAt: service.isoNow() };
}
