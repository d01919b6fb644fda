/*
 * Sums up what one account has done in a trainer: the last and best results, the days in a row,
 * and the tasks and groups already covered. Coach takes, trainer rounds and diction attempts are
 * first turned into one common dated record, then sorted and reduced afresh on each request, so no
 * total can go stale. The only state kept here is a capped list per trainer, which other code
 * fills through the exported noting function and which joins the derived records before sorting.
 */
import { DICTION_ROUND_CARDS } from "../../src/api/schemas/diction";
import type { EntryStats } from "../../src/api/trainers/entry-stats";
import {
  IMPROMPTU_SCENARIO_ID,
  isSituationKey,
  overallScore,
  SELF_INTRO_SCENARIO_ID,
} from "../../src/api/trainers/trainer-constants";
import { isTrainerKey, type TrainerKey } from "../../src/core/trainer-key";
import { refuse } from "../answers";
import { type CoachTake, statusOf } from "../coach/takes";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { coach } from "./coach";
import { diction } from "./diction";
import { dayAfter } from "./progress";
import { topicById } from "./topics";
import { roundTrainer, trainerRounds } from "./trainer-rounds";

/** One task of a trainer, as its entry counts it. */
interface Done {
  /**
   * Records are sorted by this as text, so the strings must order as time does. Diction attempts
   * put just their day here.
   */
  at: string;
  /**
   * The app's day as `service.today` gives it, which the streak counts.
   */
  day: string;
  /** What came of it, if that was measured. */
  value?: number;
  /**
   * What `value` is out of; the answer gives null without it.
   */
  of?: number;
  /** In percent. */
  best?: number;
  group?: string;
  /** Key of the library's item. */
  item?: string;
}

/**
 * Applies to each account and trainer separately.
 */
const KEPT = 500;

/** What people did in a trainer, for the entry that opens it. */
export const entryStats = defineFamily({
  name: "entry-stats",
  account: () => ({ noted: {} as Partial<Record<TrainerKey, Done[]>> }),
  routes(app, service) {
    app.get("/v1/trainer/entry-stats", (c) => {
      const account = service.account(c);
      const trainer = c.req.query("trainer") ?? "";
      return c.json(
        isTrainerKey(trainer) ? statsOf(service, account, trainer) : refuse(404, "TRAINER_UNKNOWN"),
      );
    });
  },
});

/** For trainers whose rounds nobody else keeps: the voice warm-up, the words, the retold texts. */
export function noteEntryTask(
  service: Service,
  account: Account,
  trainer: TrainerKey,
  task: Omit<Done, "at" | "day">,
): void {
  const { noted } = entryStats.of(account);
  const own = noted[trainer] ?? [];
  noted[trainer] = own;
  own.push({ at: service.isoNow(), day: service.today(), ...task });
  // Below the cap the count is negative, which splice takes as zero. With 501 records it is 1, and
  // the oldest goes.
  own.splice(0, own.length - KEPT);
}

const sources: Record<TrainerKey, (service: Service, account: Account) => Done[]> = {
  trainer: (service, account) => [
    ...takes(service, account, ({ scenarioId }) => scenarioId === IMPROMPTU_SCENARIO_ID),
    ...rounds(service, account, "impromptu", ({ topicId }) => {
      // These rounds carry no value, so they add to the streak and the done lists but are passed
      // over for the last result.
      const group = topicById(service, topicId).categoryId;
      return group ? { group, item: `${group} · ${topicId}` } : {};
    }),
  ],
  tongue: (_, account) => dictionRounds(account),
  diagnosis: (service, account) =>
    takes(service, account, ({ scenarioId }) => scenarioId === SELF_INTRO_SCENARIO_ID),
  situation: (service, account) =>
    takes(service, account, ({ scenarioId }) => isSituationKey(scenarioId)),
  speech: (service, account) =>
    rounds(service, account, "speech", ({ topicId, roleId, speakElapsedSec: value }) =>
      typeof roleId === "string"
        ? { value, group: roleId, item: `${roleId} · ${topicId}` }
        : { value },
    ),
  // Nothing to derive for these two: their records come from `noted` alone.
  retell: () => [],
  voice_warmup: () => [],
  erudition: (service, account) =>
    rounds(service, account, "erudition", ({ topicId, resultHits, resultTotal }) => {
      // The last colon parts the word from a single closing character: `erudition-synonyms:big:s`
      // gives the item `s · big`. Rounds on other topics still count as a day of practice.
      const [, word, letter] = topicId.match(/^erudition-synonyms:(.+):(.)$/) ?? [];
      if (!word) return {};
      const value = Number(resultHits) || 0;
      return { value, of: Number(resultTotal) || undefined, item: `${letter} · ${word}` };
    }),
};

function statsOf(service: Service, account: Account, trainer: TrainerKey): EntryStats {
  // Equal times keep the order of the sources, with noted tasks after derived ones, because the
  // sort is stable.
  const done = [
    ...sources[trainer](service, account),
    ...(entryStats.of(account).noted[trainer] ?? []),
  ].sort((a, b) => (a.at < b.at ? -1 : Number(a.at > b.at)));

  // A measured 0 is a result, too; only records without a value are skipped.
  const last = done.findLast(({ value }) => value !== undefined);
  // Drops the missing ones but keeps zeros. The list may end up empty, and Math.max would then
  // give -Infinity, hence the null below.
  const bests = done.flatMap(({ best }) => best ?? []);
  const distinct = (texts: (string | undefined)[]) => [
    ...new Set(texts.flatMap((text) => text ?? [])),
  ];
  return {
    trainer,
    last: last?.value === undefined ? null : { value: last.value, of: last.of ?? null },
    best: bests.length > 0 ? Math.max(...bests) : null,
    streak: daysInRow(new Set(done.map(({ day }) => day)), service.today()),
    done: distinct(done.map(({ item }) => item)),
    doneGroups: distinct(done.map(({ group }) => group)),
  };
}

/** Today may still come. */
export function daysInRow(days: ReadonlySet<string>, today: string): number {
  // Without practice today the count starts from yesterday: practice on the 3rd and 4th still
  // gives 2 on the 5th, and 0 on the 6th.
  let day = days.has(today) ? today : dayAfter(today, -1);
  let count = 0;
  for (; days.has(day); day = dayAfter(day, -1)) count += 1;
  return count;
}

type Round = ReturnType<typeof trainerRounds.of>["rounds"][number];

/**
 * `read` adds only what differs between trainers; the time and the day are always taken from the
 * round's completion.
 */
const rounds = (
  service: Service,
  account: Account,
  trainer: ReturnType<typeof roundTrainer>,
  read: (round: Round) => Omit<Done, "at" | "day">,
): Done[] =>
  trainerRounds
    .of(account)
    .rounds.filter(({ mode, topicId }) => roundTrainer(mode, topicId) === trainer)
    .map((round) => ({
      at: round.completedAt,
      day: service.today(Date.parse(round.completedAt)),
      ...read(round),
    }));

/**
 * Status depends on the current time, so a take that is still in work is left out now and may
 * appear on a later request.
 */
const takes = (service: Service, account: Account, isMeant: (take: CoachTake) => boolean): Done[] =>
  coach
    .of(account)
    .takes.filter((take) => isMeant(take) && statusOf(take, service.now()) === "succeeded")
    .map((take) => ({
      at: new Date(take.arrivedAt).toISOString(),
      day: service.today(take.arrivedAt),
      value: overallScore(take.scores),
      best: overallScore(take.scores),
      ...settingOf(take),
    }));

/**
 * The scenario decides first: a situation is its own group, and becomes a done item only with a
 * character. Other takes need a situation in their setting, or they have neither group nor item.
 */
function settingOf({ scenarioId, entrySetting }: CoachTake): Pick<Done, "group" | "item"> {
  if (isSituationKey(scenarioId)) {
    const character = entrySetting && "characterId" in entrySetting && entrySetting.characterId;
    return { group: scenarioId, item: character ? `${scenarioId} · ${character}` : undefined };
  }
  if (!entrySetting || !("situationId" in entrySetting)) return {};
  const { situationId, listenerId } = entrySetting;
  return { group: situationId, item: `${situationId} · ${listenerId}` };
}

/** A mode is learnt at a tempo after as many clean cards as a round has. */
function dictionRounds(account: Account): Done[] {
  // Fills up while the attempts are walked in order, so each record sees the clean cards up to and
  // including its own. Cards that weren't clean don't reset it.
  const clean = new Map<string, number>();
  const { attempts } = diction.of(account);
  return attempts.map(({ day, mode, tempo, selfRating }, index) => {
    const item = `${mode} · ${tempo}`;
    if (selfRating === "clean") clean.set(item, (clean.get(item) ?? 0) + 1);
    // With rounds of 5, the attempt at index 6 looks at slice(2, 7). If two of those cards are
    // from the day before, its result is out of 3.
    const lastCards = attempts
      .slice(Math.max(0, index + 1 - DICTION_ROUND_CARDS), index + 1)
      .filter((card) => card.day === day);
    return {
      at: day,
      day,
      value: lastCards.filter((card) => card.selfRating === "clean").length,
      of: lastCards.length,
      group: mode,
      item: (clean.get(item) ?? 0) >= DICTION_ROUND_CARDS ? item : undefined,
    };
  });
}
