/*
 * Works out each trainer's level from rounds, analysed takes, diction cards and days of practice
 * kept by other families. Everything meets in answerFor, which gathers the practice, checks the
 * challenges through a gate, stores a level that has risen and builds the row with its challenge
 * and ceremony. Asking is therefore what raises a level, and reading has an effect on the state.
 * The attempts kept here are filled in by the level challenges, which call answerFor before and
 * after deciding one.
 */
import { challengeFor } from "../../src/api/trainers/challenges/table";
import { levelName, MASTER_LEVEL, TOP_LEVEL } from "../../src/api/trainers/level-keys";
import {
  IMPROMPTU_SCENARIO_ID,
  isSituationKey,
  SELF_INTRO_SCENARIO_ID,
} from "../../src/api/trainers/trainer-constants";
import { isTrainerKey, TRAINER_KEYS, type TrainerKey } from "../../src/core/trainer-key";
import { readBody, refuse } from "../answers";
import type { KeptAttempt } from "../challenges/attempt";
import { BARS, challengesOf, isPassed } from "../challenges/path";
import { type CoachTake, statusOf } from "../coach/takes";
import { defineFamily } from "../family";
import {
  areTasksDone,
  type ChallengeGate,
  levelFor,
  levelRow,
  type Practised,
  RULES_VERSION,
} from "../level-rules";
import type { Service } from "../service";
import type { Account } from "../state";
import { coach } from "./coach";
import { diction } from "./diction";
import { daysInRow } from "./entry-stats";
import { progress } from "./progress";
import { roundTrainer, trainerRounds } from "./trainer-rounds";

/**
 * The stored part of a level. The time stays null until the first rise, because a starting level
 * wasn't reached by practice.
 */
interface Reached {
  level: number;
  reachedAt: string | null;
  /** The highest level that was celebrated. */
  celebrated: number;
}

/** Trainers' levels: worked out from what the other families keep, whenever somebody asks. */
export const levels = defineFamily({
  name: "levels",
  account: () => ({
    reached: {} as Partial<Record<TrainerKey, Reached>>,
    /** At level challenges, newest first. */
    attempts: {} as Partial<Record<TrainerKey, KeptAttempt[]>>,
  }),
  content: {
    /** Where people begin, by trainer; for all others at the first level. */
    from: {} as Partial<Record<TrainerKey, number>>,
    /** A challenge opens when the level's tasks are done. */
    tasksFirst: true,
  },
  routes(app, service) {
    app.get("/v1/me/trainer-levels", (c) => {
      const account = service.account(c);
      const answers = TRAINER_KEYS.map((trainer) => answerFor(service, account, trainer));
      const trainers = answers.map(({ trainer }) => trainer);
      return c.json({
        trainers,
        rulesVersion: RULES_VERSION,
        total: trainers.reduce((sum, { level }) => sum + level, 0),
        maxTotal: trainers.length * MASTER_LEVEL,
        ceremonies: answers.flatMap(({ ceremony }) => ceremony ?? []),
      });
    });

    app.get("/v1/me/trainer-levels/:trainer", (c) => {
      const account = service.account(c);
      return c.json(answerFor(service, account, trainerIn(c.req.param("trainer"))));
    });

    app.post("/v1/me/trainer-levels/:trainer/ceremony/ack", async (c) => {
      const { reached } = levels.of(service.account(c));
      const own = reached[trainerIn(c.req.param("trainer"))];
      const { level } = await readBody(c);
      if (typeof level !== "number") refuse(400, "LEVEL_REQUIRED");
      // Kept between what was celebrated and what was reached. With level 3 reached and 2
      // celebrated, an ack of 5 gives 3 and an ack of 1 leaves 2.
      if (own) own.celebrated = Math.max(own.celebrated, Math.min(level, own.level));
      return c.json({ ok: true });
    });
  },
});

export const trainerIn = (key: string) =>
  isTrainerKey(key) ? key : refuse(404, "TRAINER_UNKNOWN");

/** The row of a trainer, and the ceremony of what was reached since the last one. */
export function answerFor(service: Service, account: Account, trainer: TrainerKey) {
  const { reached, attempts } = levels.of(account);
  const { from, tasksFirst } = levels.content(service);
  const start = from[trainer] ?? 1;
  // The starting level counts as celebrated, so beginning at level 3 brings no ceremony for 1 to
  // 3.
  const own = reached[trainer] ?? { level: start, reachedAt: null, celebrated: start };
  reached[trainer] = own;
  const done = practisedIn(service, account, trainer);
  const hasChallenges = service.isOn(account, "level_challenges_v1");
  const tried = attempts[trainer] ?? [];
  const today = service.today();
  /** Since the level was reached. */
  const rowOfDays = () => {
    const since = own.reachedAt ? service.today(Date.parse(own.reachedAt)) : "";
    // The day on which the level was reached counts as well.
    const days = done.map(({ day }) => day).filter((day) => day >= since);
    return daysInRow(new Set(days), today);
  };
  // Tells levelFor how a target level's challenge stands: none where challenges are off or this
  // one isn't ready, otherwise passed or owed.
  const gate: ChallengeGate = (target) => {
    const challenge = hasChallenges ? challengeFor(trainer, target, BARS) : null;
    if (!challenge?.ready) return "none";
    return isPassed(challenge, tried, rowOfDays()) ? "passed" : "owed";
  };
  const level = levelFor(trainer, done, own.level, gate);
  // Stored only when it went up, so a level is never taken away if old practice is forgotten. The
  // object is changed in place, and the row and the challenge below already see the new level.
  if (level > own.level) Object.assign(own, { level, reachedAt: service.isoNow() });

  // Works with the new level, so tasks are checked for the one after it. With tasksFirst off they
  // count as done.
  const challenge = challengesOf(trainer, {
    attempts: tried,
    today,
    level,
    areTasksDone: !tasksFirst || areTasksDone(trainer, done, level + 1),
    daysInRow: rowOfDays(),
    hasPractisedToday: done.some(({ day }) => day === today),
  });
  const row = {
    ...levelRow(trainer, done, own),
    trial: trialOf(challenge, hasChallenges),
    challenge: hasChallenges ? challenge : null,
  };
  const { next } = challenge;
  // The top level is shown as the next one only while challenges are on and its own challenge is
  // more than announced.
  if (hasChallenges && next?.targetLevel === TOP_LEVEL && next.status !== "soon") {
    row.next = { level: TOP_LEVEL, tier: levelName(TOP_LEVEL, TOP_LEVEL) };
  }
  // Every level since the last celebration: 4 reached and 2 celebrated give 3 and 4. The list
  // stays the same at each question until the app acknowledges it.
  const news = Array.from({ length: level - own.celebrated }, (_, i) => own.celebrated + i + 1);
  const ceremony = { trainer, level, tier: row.tier, title: row.title, levels: news };
  return { trainer: row, rulesVersion: RULES_VERSION, ceremony: news.length > 0 ? ceremony : null };
}

/** The next level's challenge, in the short form that the first path of levels shows. */
function trialOf({ next, challenges }: ReturnType<typeof challengesOf>, isOn: boolean) {
  const item = challenges.find(({ targetLevel }) => targetLevel === next?.targetLevel);
  if (!next || !item) return null;
  // Without the feature the challenge is still named, but only as something to come.
  const status = isOn ? next.status : "soon";
  // This form knows three states only. A pending challenge and one used up for today both read as
  // open, and usedToday tells the second apart. With no streak or row to count, progress is 0 of
  // 1.
  return {
    id: `${next.targetLevel}.trial`,
    label: item.name,
    note: item.task,
    state: status === "soon" || status === "locked" ? status : "open",
    ...(next.streak ?? next.inARow ?? { have: 0, need: 1 }),
    usedToday: status === "tomorrow",
  };
}

/** Everything that somebody did in a trainer, the newest last. */
function practisedIn(service: Service, account: Account, trainer: TrainerKey): Practised[] {
  const done = [
    ...roundsIn(service, account, trainer),
    ...analysesIn(service, account, trainer),
    ...(trainer === "tongue" ? dictionCards(account) : []),
  ];
  // Days stay when the rest is old enough to be forgotten, and some trainers keep nothing else.
  const known = new Set(done.map(({ day }) => day));
  const { days } = progress.of(account);
  // Takes only days without a detailed entry, so that no day is counted twice. Such a day stands
  // in for its own id and time.
  const otherDays = Object.keys(days)
    .filter((day) => !known.has(day) && days[day]?.trainers.includes(practiceName(trainer)))
    .map((day) => ({ id: day, at: day, day }));
  // Times are compared as text. A bare day is a prefix of the full times on its date and so comes
  // before them, and equal ones keep their order.
  return [...otherDays, ...done].sort((a, b) => (a.at < b.at ? -1 : Number(a.at > b.at)));
}

/** What the days of practice call a trainer. */
function practiceName(trainer: TrainerKey): string {
  // Rounds and days of practice both use these names, so a trainer missing here would match none
  // of its practice.
  if (trainer === "trainer") return "impromptu";
  return trainer === "situation" ? "persuasion" : trainer;
}

const roundsIn = (service: Service, account: Account, trainer: TrainerKey): Practised[] =>
  trainerRounds
    .of(account)
    .rounds.filter(({ mode, topicId }) => roundTrainer(mode, topicId) === practiceName(trainer))
    .map(({ id, completedAt, topicId, mode, speakElapsedSec, ...details }) => {
      // These fields are checked by type because not every round has them. With 6 hits of 8 the
      // share is 0.75; without the numbers the division gives NaN, which becomes 0.
      const { roleId, prompter, resultHits, resultTotal } = details;
      return {
        id,
        at: completedAt,
        day: service.today(Date.parse(completedAt)),
        round: {
          topicId,
          mode,
          seconds: speakElapsedSec,
          roleId: typeof roleId === "string" ? roleId : undefined,
          prompter: typeof prompter === "string" ? prompter : undefined,
          foundShare: Number(resultHits) / Number(resultTotal) || 0,
        },
      };
    });

const analysesIn = (service: Service, account: Account, trainer: TrainerKey): Practised[] =>
  coach
    .of(account)
    .takes.filter((take) => {
      // A take still being analysed doesn't count yet. Once it does, it belongs to the day it
      // arrived on, not the day its analysis ended.
      const isAnalysed = statusOf(take, service.now()) === "succeeded";
      return isAnalysed && takeTrainer(take) === trainer;
    })
    .map(({ sessionId, arrivedAt, scores, scenarioId, mode, training }) => ({
      id: sessionId,
      at: new Date(arrivedAt).toISOString(),
      day: service.today(arrivedAt),
      analysis: {
        scores,
        scenarioId,
        isText: mode === "text",
        isRetake: training?.role === "second",
      },
    }));

/**
 * Scenarios that belong to no trainer give undefined, which equals no key, so their takes are left
 * out.
 */
function takeTrainer({ scenarioId }: CoachTake): TrainerKey | undefined {
  if (scenarioId === IMPROMPTU_SCENARIO_ID) return "trainer";
  if (scenarioId === SELF_INTRO_SCENARIO_ID) return "diagnosis";
  return isSituationKey(scenarioId) ? "situation" : undefined;
}

/**
 * Cards carry a day and no time, so those of one day stay in the order in which they are kept.
 * Whether one was clean is the person's own rating.
 */
const dictionCards = (account: Account): Practised[] =>
  diction.of(account).attempts.map(({ id, day, mode, tempo, selfRating }) => ({
    id,
    at: day,
    day,
    card: { mode, tempo, isClean: selfRating === "clean" },
  }));
