/*
 * Runs the short daily practice: picks one for the day, takes an answer for each step, and records
 * the practice when it is completed. A session holds only ids and answers, and the texts are
 * looked up in the current content whenever they are needed. The usual path is begin, then
 * answers, then complete, which is refused while a step is unanswered. Reading today's practice
 * begins a session if the latest one isn't from today.
 */
import { randomUUID } from "node:crypto";
import { DAY_MS } from "../../src/core/app-day";
import { readBody, refuse } from "../answers";
import practices from "../content/daily-practices.json" with { type: "json" };
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { dayAfter, notePractice, practiceCount } from "./progress";

/**
 * The day and the practice are fixed when the session begins, so one that is finished later still
 * shows the practice it started with.
 */
interface Session {
  id: string;
  day: string;
  practiceId: string;
  /** By step id, the id of the chosen option. */
  answers: Record<string, string>;
  completedAt: string | null;
}

/** Someone who comes back to an open page may still finish what was begun days ago. */
const KEPT_SESSIONS = 20;

export const dailyPractice = defineFamily({
  name: "daily-practice",
  account: () => ({ sessions: [] as Session[] }),
  content: practices,
  routes(app, service) {
    app.get("/v1/practice/today", (c) => c.json(todayPractice(service, service.account(c))));

    // Begins a new session each time, even while an earlier one of today is unfinished.
    app.post("/v1/practice/extra", (c) => {
      const account = service.account(c);
      return c.json(describe(service, account, begin(service, account)));
    });

    app.post("/v1/practice/sessions/:id/answers", async (c) => {
      const account = service.account(c);
      const session = findSession(account, c.req.param("id"));
      const { stepId, answerId } = await readBody(c);
      const step = stepsOf(service, session).find(({ id }) => id === stepId);
      if (!step) refuse(404, "STEP_NOT_FOUND");
      const chosen = step.options.findIndex(({ id }) => id === answerId);
      if (chosen < 0) refuse(400, "ANSWER_UNKNOWN");

      // Answering a step again replaces the earlier choice.
      session.answers[step.id] = String(answerId);
      const { right, note } = step.source;
      // A step without a right option only gets its note. The comparison is with undefined because
      // right counts from 0, and 0 stands for the first option.
      if (right === undefined) return c.json({ feedback: { title: "Записали", detail: note } });
      const correct = chosen === right;
      return c.json({
        feedback: { title: correct ? "Верно" : "Есть вариант сильнее", correct, detail: note },
      });
    });

    app.post("/v1/practice/sessions/:id/complete", (c) => {
      const account = service.account(c);
      const session = findSession(account, c.req.param("id"));
      const isAnswered = ({ id }: { id: string }) => id in session.answers;
      if (!stepsOf(service, session).every(isAnswered)) refuse(409, "PRACTICE_ANSWERS_INCOMPLETE");

      // The session id is part of the key, so completion, time and xp are tied to this one
      // session.
      const ritual = service.once(account, `complete ${session.id}`, () => {
        session.completedAt = service.isoNow();
        const seconds = practiceOf(service, session).durationMinutes * 60;
        return notePractice(service, account, { trainer: "daily_practice", seconds, xp: 10 });
      });
      return c.json({ progress: practiceCount(service, account), ritual });
    });
  },
});

/**
 * Looks only among the sessions of this account; the id of somebody else's session answers 404.
 */
const findSession = (account: Account, id: string): Session =>
  dailyPractice.of(account).sessions.find((session) => session.id === id) ??
  refuse(404, "PRACTICE_SESSION_NOT_FOUND");

/**
 * Content may have been replaced since the session began. The session then exists but its practice
 * doesn't, hence 410 and not 404.
 */
function practiceOf(service: Service, { practiceId }: Session) {
  const all = dailyPractice.content(service);
  return all.find(({ id }) => id === practiceId) ?? refuse(410, "PRACTICE_SESSION_NOT_FOUND");
}

/**
 * Ids come from positions counted from 1: the third step of practice "x" is "x-3", and its first
 * option is "option-1". Stored answers use them, so reordering steps in the content changes what
 * old answers belong to.
 */
const stepsOf = (service: Service, session: Session) =>
  practiceOf(service, session).steps.map((source, index) => ({
    id: `${session.practiceId}-${index + 1}`,
    options: source.options.map((label, option) => ({ id: `option-${option + 1}`, label })),
    source,
  }));

/** Each day has its practice. */
function practiceOn(service: Service, day: string) {
  // The number of days since 1970 goes round the list: with 3 practices, day 10 gives 10 % 3 = 1,
  // the second one. An empty list gives NaN and so no practice, which begin refuses.
  const all = dailyPractice.content(service);
  return all[(Date.parse(day) / DAY_MS) % all.length];
}

/** Whoever wants more than one a day gets those of the coming days. */
function begin(service: Service, account: Account): Session {
  const { sessions } = dailyPractice.of(account);
  const day = service.today();
  // The first session of a day takes today's practice, the second tomorrow's, and so on.
  const begunToday = sessions.filter((session) => session.day === day).length;
  const practice = practiceOn(service, dayAfter(day, begunToday));
  if (!practice) refuse(404, "NO_PRACTICE_TODAY");
  const session = {
    id: randomUUID(),
    day,
    practiceId: practice.id,
    answers: {},
    completedAt: null,
  };
  // New sessions go to the end, which is where todayPractice looks for the latest; the oldest is
  // dropped from the front.
  sessions.push(session);
  if (sessions.length > KEPT_SESSIONS) sessions.shift();
  return session;
}

export function todayPractice(service: Service, account: Account) {
  const latest = dailyPractice.of(account).sessions.at(-1);
  const isTodays = latest?.day === service.today();
  return describe(service, account, isTodays ? latest : begin(service, account));
}

function describe(service: Service, account: Account, session: Session) {
  const { title, focus, durationMinutes } = practiceOf(service, session);
  const steps = stepsOf(service, session);
  // The first unanswered step counted from 0, or the number of steps once all are answered.
  const open = steps.findIndex(({ id }) => !(id in session.answers));
  return {
    session: {
      id: session.id,
      currentStep: open < 0 ? steps.length : open,
      completedAt: session.completedAt,
    },
    practice: { title, focus, durationMinutes },
    steps: steps.map(({ id, options, source }, index) => ({
      id,
      eyebrow: `Шаг ${index + 1} из ${steps.length}`,
      title: source.title,
      body: source.body,
      prompt: source.prompt,
      kind: source.kind,
      options,
    })),
    progress: practiceCount(service, account),
  };
}
