/*
 * Runs the daily challenges that lead from one level to the next: hands out an attempt, takes in
 * recordings or story cues, and decides the outcome. Attempts are kept in the state of the levels
 * family, newest first, while this family keeps what was heard in takes. Most trainer routes
 * settle a pending attempt before they answer, so the outcome is worked out on demand and no timer
 * is needed. The level itself comes from answerFor, which sees a passed attempt as soon as it is
 * stored.
 */
import { randomUUID } from "node:crypto";
import { challengeFor } from "../../src/api/trainers/challenges/table";
import { TRAINER_KEYS, type TrainerKey } from "../../src/core/trainer-key";
import { type Call, readBody, refuse } from "../answers";
import type { KeptAttempt } from "../challenges/attempt";
import { issue } from "../challenges/issue";
import { judge, type Measures } from "../challenges/judge";
import { BARS, progressOf } from "../challenges/path";
import { statusOf } from "../coach/takes";
import content from "../content/challenges.json" with { type: "json" };
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { findTake } from "./coach";
import { answerFor, levels, trainerIn } from "./levels";

/**
 * Counted for each trainer on its own.
 */
const KEPT_ATTEMPTS = 60;
/** A recording with less sound in it can't be measured. */
const SHORTEST_AUDIO_CHARS = 2000;
/** The listener thinks for so long after the first answer was analysed. */
const QUESTION_MS = 2000;

/** A task of its own for each trainer and level, once a day. What it leads to is worked out in `levels`. */
export const levelChallenges = defineFamily({
  name: "level-challenges",
  account: () => ({
    /** What was heard in takes that no trainer keeps; null where nothing was. */
    heard: {} as Record<string, Measures | null>,
  }),
  content,
  routes(app, service) {
    /** Whose challenges they are, with all that has been decided meanwhile. */
    function open(c: Call) {
      const account = service.account(c);
      if (!service.isOn(account, "level_challenges_v1")) refuse(403, "FEATURE_DISABLED");
      return account;
    }
    // Settles before the route looks at anything, so that no handler works with an attempt whose
    // takes are in or whose day has passed.
    const openTrainer = (c: Call) => {
      const account = open(c);
      const trainer = trainerIn(c.req.param("trainer") ?? "");
      settle(service, account, trainer);
      return { account, trainer };
    };

    app.get("/v1/me/level-challenges", (c) => {
      const account = open(c);
      const trainers = TRAINER_KEYS.map((trainer) => {
        // Has to come before answerFor, or the list would show a challenge as pending that is
        // already decided.
        settle(service, account, trainer);
        return answerFor(service, account, trainer).trainer.challenge;
      });
      const sum = (of: "passed" | "total") =>
        trainers.reduce((total, one) => total + (one?.[of] ?? 0), 0);
      const trainersComplete = trainers.filter((one) => one?.complete).length;
      return c.json({
        trainers,
        summary: {
          passed: sum("passed"),
          total: sum("total"),
          trainersComplete,
          trainers: trainers.length,
          allComplete: trainersComplete === trainers.length,
        },
      });
    });

    app.get("/v1/me/level-challenges/:trainer", (c) => {
      const { account, trainer } = openTrainer(c);
      // The row called trainer is sent as level. What remains in answer is the rules version and
      // the ceremony.
      const { trainer: level, ...answer } = answerFor(service, account, trainer);
      return c.json({ bars: BARS, challenge: level.challenge, level, ...answer });
    });

    app.post("/v1/me/level-challenges/:trainer/start", async (c) => {
      const { account, trainer } = openTrainer(c);
      const { requestId } = await readBody(c);
      if (typeof requestId !== "string" || !requestId) refuse(400, "REQUEST_ID_REQUIRED");
      return c.json({ attempt: shown(begin(service, account, trainer, requestId)) });
    });

    app.post("/v1/me/level-challenges/:trainer/finish", async (c) => {
      const { account, trainer } = openTrainer(c);
      const attempt = attemptIn(account, trainer, (await readBody(c)).attemptId);
      // Nothing is decided here: openTrainer has just tried to, and an attempt still pending lacks
      // takes. That makes it harmless to call finish again, since a decided attempt is only read.
      if (attempt.outcome === "pending") refuse(409, "TAKES_NOT_READY");
      const { trainer: level, ...answer } = answerFor(service, account, trainer);
      const challenge = challengeFor(trainer, attempt.targetLevel, BARS);
      const inARow = challenge && progressOf(challenge, attemptsIn(account, trainer));
      const { transition } = attempt;
      return c.json({ attempt: shown(attempt), transition, inARow, level, ...answer });
    });

    app.post("/v1/me/level-challenges/:trainer/abandon", async (c) => {
      const { account, trainer } = openTrainer(c);
      const attempt = attemptIn(account, trainer, (await readBody(c)).attemptId);
      // Settling came first, so an attempt with a verdict keeps it, and giving up can't undo a
      // failure. A void attempt leaves the day's chance open.
      if (attempt.outcome === "pending") attempt.outcome = "void";
      return c.json({ ok: true });
    });

    app.post("/v1/me/level-challenges/erudition/story", async (c) => {
      // Uses open and not openTrainer, so stepping through cues never settles the attempt. The
      // verdict follows with the next call that does, such as finish.
      const account = open(c);
      const { attemptId, action, index } = await readBody(c);
      const attempt = attemptIn(account, "erudition", attemptId);
      if (attempt.outcome !== "pending" || !attempt.story) refuse(409, "ATTEMPT_CLOSED");
      return c.json({ story: stepStory(service.now(), attempt, String(action), Number(index)) });
    });

    // Builds the route for one trainer. A take is accepted only if a pending attempt of that
    // trainer handed out its id, compared in lower case.
    const takeRoute = (trainer: TrainerKey) => async (c: Call) => {
      const account = open(c);
      const { takeId, audioBase64 } = await readBody(c);
      const id = String(takeId).toLowerCase();
      if (typeof audioBase64 !== "string") refuse(400, "AUDIO_REQUIRED");
      const isIssued = attemptsIn(account, trainer).some(
        ({ takeIds, outcome }) => outcome === "pending" && takeIds.includes(id),
      );
      if (!isIssued) refuse(404, "TAKE_NOT_ISSUED");
      const { heard } = levelChallenges.of(account);
      // A null entry, left by a recording that was too short, doesn't count as a duplicate, so the
      // person may record that take again. One that was measured keeps its first result.
      const duplicate = Boolean(heard[id]);
      if (!duplicate) {
        const { measure } = levelChallenges.content(service);
        // 1999 characters give null and 2000 give a measure. The figures come from the family's
        // content, not from the sound.
        heard[id] = audioBase64.length < SHORTEST_AUDIO_CHARS ? null : { ...measure, issued: true };
      }
      return c.json({ takeId, measured: heard[id] !== null, duplicate, ...heard[id] });
    };
    app.post("/v1/diction/challenge-take", takeRoute("tongue"));
    app.post("/v1/speech/challenge-take", takeRoute("speech"));

    app.get("/v1/level-challenges/follow-up/:takeId", (c) =>
      c.json(followUp(service, open(c), c.req.param("takeId").toLowerCase())),
    );
  },
});

const attemptsIn = (account: Account, trainer: TrainerKey): KeptAttempt[] => {
  const { attempts } = levels.of(account);
  // The list is created in the state itself, so callers can add to what they get back and the
  // change stays.
  attempts[trainer] ??= [];
  return attempts[trainer];
};

const attemptIn = (account: Account, trainer: TrainerKey, id: unknown): KeptAttempt =>
  attemptsIn(account, trainer).find((attempt) => attempt.id === id) ??
  refuse(404, "ATTEMPT_UNKNOWN");

/**
 * Leaves out what only the server needs. The cues are among it, as stepStory shows them one at a
 * time, and finish sends the transition beside the attempt.
 */
const shown = ({
  requestId: _request,
  day: _day,
  startedAt: _start,
  cues: _cues,
  transition: _transition,
  ...attempt
}: KeptAttempt) => attempt;

function begin(service: Service, account: Account, trainer: TrainerKey, requestId: string) {
  const attempts = attemptsIn(account, trainer);
  // Checked before any refusal: an app that repeats a start after a lost answer gets its attempt
  // back, even if that is decided by now or the day's chance is used.
  const known = attempts.find((attempt) => attempt.requestId === requestId);
  if (known) return known;

  const { next } = answerFor(service, account, trainer).trainer.challenge ?? {};
  if (!next) refuse(409, "ALL_PASSED");
  const challenge = challengeFor(trainer, next.targetLevel, BARS);
  // The id goes along so that the app can pick up the attempt that is under way.
  if (next.status === "pending") {
    refuse(409, "CHALLENGE_PENDING", { attemptId: next.pendingAttemptId });
  }
  if (challenge?.mechanic === "streak") refuse(409, "CHALLENGE_IS_STREAK");
  if (next.status === "tomorrow") refuse(409, "CHALLENGE_USED_TODAY");
  if (next.status === "locked") refuse(409, "CHALLENGE_LOCKED");
  // The last check also covers a level with no challenge in the table; below it, challenge is
  // known to exist.
  if (next.status === "soon" || !challenge) refuse(409, "CHALLENGE_SOON");

  const attempt: KeptAttempt = {
    id: randomUUID(),
    trainer,
    targetLevel: challenge.targetLevel,
    challengeId: challenge.id,
    outcome: "pending",
    requestId,
    day: service.today(),
    startedAt: service.now(),
    ...issue(service, account, challenge, levelChallenges.content(service)),
  };
  // Newest first is the order that the state promises. With 61 entries, the splice then drops the
  // oldest.
  attempts.unshift(attempt);
  attempts.splice(KEPT_ATTEMPTS);
  return attempt;
}

/** Decides what can be decided: an attempt whose takes are in, or whose day is over. */
function settle(service: Service, account: Account, trainer: TrainerKey): void {
  const attempt = attemptsIn(account, trainer).find(({ outcome }) => outcome === "pending");
  const challenge = attempt && challengeFor(trainer, attempt.targetLevel, BARS);
  if (!attempt || !challenge) return;
  const { heard } = levelChallenges.of(account);
  // The verdict is asked for before the day is looked at, so takes that came in on time still
  // count when somebody returns only the day after.
  const verdict = judge({ service, account, heard }, attempt, challenge);
  if (!verdict && attempt.day === service.today()) return;

  // Must be read before the outcome is stored. Once a passed attempt is visible, answerFor raises
  // the level, and from and to would be equal. Passing the first challenge gives from 1, to 2.
  const from = answerFor(service, account, trainer).trainer.level;
  const expired = { reason: "expired" as const, results: [], firstMiss: null };
  Object.assign(attempt, verdict ?? { outcome: "failed", result: expired });
  attempt.decidedAt = service.isoNow();
  const to = answerFor(service, account, trainer).trainer.level;
  attempt.transition = { from, to, raised: to > from };
}

function followUp(service: Service, account: Account, takeId: string) {
  // Only the first take of an attempt leads to a question, and only these two trainers are
  // searched.
  const attempt = [...attemptsIn(account, "trainer"), ...attemptsIn(account, "diagnosis")].find(
    ({ takeIds }) => takeIds[0] === takeId,
  );
  // Covers both an attempt that was decided and a take id that belongs to none.
  if (attempt?.outcome !== "pending") refuse(404, "ATTEMPT_CLOSED");
  const take = findTake(account, takeId);
  if (!take) return { status: "not_recorded" };
  // Asking for the state of 2 seconds ago holds the question back for that long after the analysis
  // is ready.
  const status = statusOf(take, service.now() - QUESTION_MS);
  if (status === "failed") {
    // The person is told that the day's chance is not lost.
    attempt.outcome = "void";
    return { status: "missing" };
  }
  if (status !== "succeeded") return { status: "waiting" };
  const { questions } = levelChallenges.content(service);
  const own = questions[attempt.trainer as keyof typeof questions];
  // Chosen by arrival time, so asking again about the same take gives the same question. With
  // three questions, an arrival at 1000 gives 1000 % 3 = 1, the second one.
  return { status: "ready", question: own[take.arrivedAt % own.length] };
}

/** An answer closes the cue on show, a late one as a missed one, and the next cue begins. */
function stepStory(now: number, attempt: KeptAttempt, action: string, index: number) {
  const { cues = [], story = { count: 0, turnSec: 0 } } = attempt;
  // Undefined means still open, while null means closed as missed. It is a function because
  // closing a cue below moves the answer on.
  const current = () => cues.findIndex(({ spentSec }) => spentSec === undefined);
  const cue = cues[index];
  // Only the cue on show can be closed, so a repeated call for an earlier one changes nothing. Any
  // action but begin closes it, and only said can count as an answer.
  if (action !== "begin" && index === current() && cue?.shownAt !== undefined) {
    const spentSec = (now - cue.shownAt) / 1000;
    // The way here takes a moment too.
    cue.spentSec =
      action === "said" && spentSec <= story.turnSec + 1 ? Math.min(spentSec, story.turnSec) : null;
  }
  const at = current();
  const next = cues[at];
  if (!next) return { ...story, closed: cues.length, cue: null, done: true };
  // Set once, so asking for the same cue again doesn't restart its time. The seconds left are
  // counted from here and stop at zero.
  next.shownAt ??= now;
  return {
    ...story,
    closed: at,
    cue: { index: at, letter: next.letter, fragment: next.fragment },
    leftSec: Math.max(0, story.turnSec - (now - next.shownAt) / 1000),
    done: false,
  };
}
