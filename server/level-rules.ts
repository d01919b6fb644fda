/*
 * Turns a history of practice into a trainer's level and the row that describes it. Small counters
 * reduce the history to numbers, PATHS pairs them with what each level needs, and a number of
 * practice days is added to every level's list. levelFor climbs from the level already reached for
 * as long as those lists or a challenge allow, and levelRow tells how near the next level is and
 * whether the newest entry helped. Entries that whyNot refuses are dropped before any counting.
 * Nothing is stored here, so the caller has to bring the reached level along.
 */
import type { CriterionKey, CriterionScores } from "../src/api/schemas/criteria";
import type { DICTION_CONTRACT_TEMPOS, DictionMode } from "../src/api/schemas/diction";
import {
  type LevelTakeReason,
  levelName,
  MASTER_LEVEL,
  TOP_LEVEL,
} from "../src/api/trainers/level-keys";
import {
  overallScore,
  RETELL_QUICK_READ_SEC,
  RETELL_SIZES,
  SITUATION_KEYS,
} from "../src/api/trainers/trainer-constants";
import { countWithPluralRu } from "../src/core/plural-ru";
import type { TrainerKey } from "../src/core/trainer-key";

/*
 * What each level asks for. Everything counts from somebody's first day, so a level is a question to
 * what they have done, and practice of any kind moves it.
 */

/** One thing that somebody did in a trainer: a round, an analysed take, or a diction card. */
export interface Practised {
  id: string;
  /** A moment, or an app day where no more is known. */
  at: string;
  /**
   * Compared only as text: entries with the same string make one day of practice.
   */
  day: string;
  /**
   * An entry may carry a round, an analysis and a card at once. Each counter reads the part it is
   * about and passes over entries without it.
   */
  round?: {
    topicId: string;
    mode: string;
    seconds: number;
    roleId?: string;
    prompter?: string;
    /** How much was found of what there was to find, 0 to 1. */
    foundShare?: number;
  };
  analysis?: { scores: CriterionScores; scenarioId: string; isText: boolean; isRetake: boolean };
  card?: { mode: DictionMode; tempo: (typeof DICTION_CONTRACT_TEMPOS)[number]; isClean: boolean };
}

/**
 * Gets a history that `counted` has already filtered, and gives the full total, which may exceed
 * what is needed.
 */
type Count = (done: readonly Practised[]) => number;

/**
 * levelRow sends everything but `name` and `count` to the app as it stands. The name becomes part
 * of an id, and the count becomes `have`.
 */
interface Requirement {
  /** The app has words of its own for most of them. */
  name: string;
  label: string;
  /**
   * Must be above zero, since levelRow divides by it.
   */
  need: number;
  count: Count;
  note?: string;
  selfReported?: boolean;
}

type Round = NonNullable<Practised["round"]>;
type Card = NonNullable<Practised["card"]>;

/**
 * Without a condition it counts every entry that has a round. The condition is only asked about
 * entries with one, so it can read the fields freely.
 */
const rounds =
  (isMeant: (round: Round) => boolean = () => true): Count =>
  (done) =>
    done.filter(({ round }) => round && isMeant(round)).length;

const lasting = (seconds: number) => rounds((round) => round.seconds >= seconds);

const analyses =
  (isMeant: (scores: CriterionScores) => boolean): Count =>
  (done) =>
    done.filter(({ analysis }) => analysis && isMeant(analysis.scores)).length;

const scored = (score: number) => analyses((scores) => overallScore(scores) >= score);
const scoredIn = (key: CriterionKey, score: number) => analyses((scores) => scores[key] >= score);
/**
 * The lowest criterion decides here: 90, 90, 90, 90 and 59 fail a bar of 60, whatever the overall
 * score says.
 */
const allScored = (score: number) =>
  analyses((scores) => Math.min(...Object.values(scores)) >= score);

const cards =
  (isMeant: (card: Card) => boolean = () => true): Count =>
  (done) =>
    done.filter(({ card }) => card && isMeant(card)).length;

/** Counts what differs. */
const different =
  (nameOf: (one: Practised) => string | false | undefined): Count =>
  (done) =>
    new Set(done.map(nameOf).filter(Boolean)).size;

const situations = different(({ analysis }) => analysis?.scenarioId);
/**
 * Gives a card's mode only if the card was clean and at this tempo; anything else gives a falsy
 * value that `different` drops. Three such cards in two modes count as 2.
 */
const cleanModes = (tempo: Card["tempo"]) =>
  different(({ card }) => card?.isClean && card.tempo === tempo && card.mode);

const isStory = ({ topicId }: Round) => topicId === "erudition-story";
/**
 * A round without a share counts as nothing found, and the share itself is enough: 0.5 passes a
 * bar of 0.5.
 */
const found = (share: number) =>
  rounds((round) => !isStory(round) && (round.foundShare ?? 0) >= share);

export const RULES_VERSION = 3;

/**
 * The first number is for level 2 and the last for level 5. They are totals since the beginning,
 * not days to add: the 10 for level 3 include the 4 that brought level 2.
 */
const OWN_DAYS: Partial<Record<TrainerKey, number[]>> = {
  tongue: [4, 10, 25, 45],
  retell: [4, 10, 20, 40],
  voice_warmup: [5, 18, 35, 45],
};

/** Days of practice for the levels from 2 on, as the app's path promises them under these rules. */
const daysOf = (trainer: TrainerKey) => OWN_DAYS[trainer] ?? [4, 10, 20, 35];

interface Path {
  title: string;
  masterTitle: string;
  /** For each level from 1 on. */
  tasks: [string, string, string, string, string];
  /** What the levels from 2 on ask for besides their days. */
  levels: [Requirement[], Requirement[], Requirement[], Requirement[]];
}

/**
 * Travels to the app with the requirement and has no effect on the counting.
 */
const self = { selfReported: true };

const asks = (
  name: string,
  label: string,
  need: number,
  count: Count,
  more: Pick<Requirement, "note" | "selfReported"> = {},
): Requirement => ({ name, label, need, count, ...more });

/**
 * `tasks` starts at level 1 but `levels` at level 2, so the same index means different levels in
 * the two. A level's list stands alone and the whole history is counted against it: the 25 answers
 * for level 4 of `trainer` include those given on the way there. An empty list, as in
 * `voice_warmup`, leaves only the days to decide.
 */
const PATHS: Record<TrainerKey, Path> = {
  trainer: {
    title: "Экспромт",
    masterTitle: "Мастер экспромта",
    tasks: [
      "Минута на случайную тему",
      "Минута без подготовки",
      "Ответ с примером в каждой теме",
      "Минута почти без «э-э»",
      "Минута на любую тему",
    ],
    levels: [
      [
        asks("long-answers", "Ответы от 50 секунд", 2, lasting(50)),
        asks("good", "На «Хорошо»", 1, scored(60), { note: "Оценка от 60" }),
      ],
      [
        asks(
          "no-prep",
          "Ответы без подготовки",
          8,
          rounds(({ mode }) => mode === "cuff"),
        ),
        asks("all-five-60", "Все пять оценок от 60", 1, allScored(60)),
      ],
      [
        asks("answers", "Ответы", 25, rounds()),
        asks("score-70", "Ответы с оценкой от 70", 5, scored(70)),
      ],
      [
        asks("answers", "Ответы", 60, rounds()),
        asks("score-80", "От 80", 5, scored(80), { note: "Оценка от 80" }),
      ],
    ],
  },
  tongue: {
    title: "Дикция",
    masterTitle: "Мастер дикции",
    // The deck draws its cards by the last clause, and leaves that out where it shows the task.
    tasks: [
      "Карточки в темпе «Медленно», уровня 1–2",
      "Карточки в темпе «Обычно», уровня 2–3",
      "Карточки в темпе «Быстро», уровня 3–4",
      "Сложные карточки в темпе «Быстро», уровня 4–5",
      "Тексты целиком",
    ],
    levels: [
      [
        asks(
          "clean-cards",
          "Карточки «Чётко»",
          5,
          cards(({ isClean }) => isClean),
          self,
        ),
      ],
      [
        asks("cards", "Карточки", 30, cards()),
        asks("normal-clean-modes", "Все режимы на «Обычно»", 4, cleanModes("normal"), self),
      ],
      [
        asks("cards", "Карточки", 90, cards()),
        asks(
          "fast-clean",
          "На «Быстро»",
          10,
          cards(({ isClean, tempo }) => isClean && tempo === "fast"),
          self,
        ),
      ],
      [
        asks("cards", "Карточки", 200, cards()),
        asks(
          "all-modes-tempos",
          "Все режимы и темпы",
          12,
          different(({ card }) => card?.isClean && `${card.mode} ${card.tempo}`),
          self,
        ),
      ],
    ],
  },
  diagnosis: {
    title: "Самопрезентация",
    masterTitle: "Мастер самопрезентации",
    tasks: [
      "Минута о себе: кто вы и чем полезны",
      "Рассказ с цифрой или случаем из жизни",
      "Рассказ точными словами",
      "Рассказ для любого слушателя",
      "Рассказ о себе без подготовки",
    ],
    levels: [
      [asks("four-steps", "«Структура» от 60", 1, scoredIn("structure", 60))],
      [asks("proof", "«Примеры» от 60", 2, scoredIn("specificity", 60))],
      [asks("precise-words", "«Точные слова» от 75", 3, scoredIn("vocabulary", 75))],
      [
        asks("stories", "Рассказы", 30, rounds()),
        asks("score-80", "От 80", 5, scored(80), { note: "Оценка от 80" }),
      ],
    ],
  },
  situation: {
    title: "Убеждение",
    masterTitle: "Мастер убеждения",
    tasks: [
      "Скажите, чего хотите добиться",
      "Добавьте довод к просьбе",
      "Ответьте на возражение",
      "Закончите следующим шагом",
      "Держите позицию в любой ситуации",
    ],
    levels: [
      [asks("situations", "Разные ситуации", 2, situations)],
      [
        asks("talks", "Разговоры", 8, rounds()),
        asks("agreed", "Согласия", 3, scoredIn("goalFit", 60), { note: "«По делу» от 60" }),
      ],
      [
        asks("talks", "Разговоры", 20, rounds()),
        asks("all-situations", "Все ситуации", SITUATION_KEYS.length, situations),
      ],
      [
        asks("talks", "Разговоры", 45, rounds()),
        asks("convincing", "Разговоры с «По делу» от 80", 5, scoredIn("goalFit", 80)),
      ],
    ],
  },
  speech: {
    title: "Выступление",
    masterTitle: "Мастер выступления",
    tasks: [
      "Прочитайте текст роли до конца",
      "Попробуйте пять ролей",
      "Говорите по главным словам",
      "Говорите по плану",
      "Выступайте без текста",
    ],
    levels: [
      [asks("finished", "Выступления до конца", 2, rounds())],
      [
        asks("finished", "Выступления", 8, rounds()),
        asks(
          "roles",
          "Все пять ролей",
          5,
          different(({ round }) => round?.roleId),
        ),
      ],
      [
        asks("finished", "Выступления", 20, rounds()),
        asks(
          "keywords",
          "По главным словам",
          3,
          rounds(({ prompter }) => prompter === "keywords"),
        ),
      ],
      [
        asks("finished", "Выступления", 45, rounds()),
        asks(
          "no-text",
          "По плану",
          5,
          rounds(({ prompter }) => prompter === "plan"),
        ),
      ],
    ],
  },
  retell: {
    title: "Пересказ",
    masterTitle: "Мастер пересказа",
    tasks: [
      "Три главные мысли коротко",
      `Тексты на ${RETELL_SIZES[2].words} слов`,
      `Тексты на ${RETELL_SIZES[3].words} слов`,
      "Длинный текст без лишних слов",
      "Любой текст своими словами",
    ],
    levels: [
      [asks("retells", "Пересказы", 3, rounds())],
      [asks("retells", "Пересказы", 12, rounds())],
      [
        asks("retells", "Пересказы", 30, rounds()),
        asks("all-facts", "Пересказы с тремя главными мыслями", 5, found(1)),
      ],
      [asks("retells", "Пересказы", 60, rounds())],
    ],
  },
  voice_warmup: {
    title: "Голос и дыхание",
    masterTitle: "Мастер голоса",
    tasks: [
      "Три упражнения по минуте",
      "Тяните «м-м-м» ровно",
      "Расширяйте диапазон",
      "Разминайтесь перед выступлением",
      "Разминайтесь без подсказок",
    ],
    levels: [[], [], [], []],
  },
  erudition: {
    title: "Словарный запас",
    masterTitle: "Мастер словарного запаса",
    tasks: [
      "Минута на синонимы",
      "Половина списка синонимов",
      "Весь список синонимов",
      "Небылица без заминки",
      "Весь список на любое слово",
    ],
    levels: [
      [
        asks(
          "minutes",
          "Минуты синонимов",
          2,
          rounds((round) => !isStory(round)),
        ),
      ],
      [
        asks("half-list", "Половина списка", 3, found(0.5)),
        asks("stories", "Небылицы", 2, rounds(isStory)),
      ],
      [asks("full-list", "Весь список", 3, found(1))],
      [asks("full-lists", "Весь список", 12, found(1))],
    ],
  },
};

/** What the levels from 2 to 4 bring; the next one brings the title. */
const OPENS: Record<TrainerKey, [string, string, string]> = {
  trainer: ["Ответы без подготовки", "Вопрос после ответа", "Две минуты ответа"],
  tongue: ["Все четыре режима", "Быстрый темп", "Проверка распознаванием"],
  diagnosis: ["Слушатели «Рекрутер» и «Новая команда»", "Слушатель «Инвестор»", "Вопрос слушателя"],
  situation: ["Собеседник «Спешит»", "Собеседник «Сомневается»", "Собеседник «Жёсткий»"],
  speech: ["Пять ролей и своя речь", "Режим «Только главные слова»", "Режим «Только план»"],
  retell: [
    `Тексты на ${RETELL_SIZES[2].words} слов`,
    `Тексты на ${RETELL_SIZES[3].words} слов`,
    `Чтение за ${RETELL_QUICK_READ_SEC} секунд`,
  ],
  voice_warmup: ["Счёт ровности", "«Ням-ням» и «Мой-май-мей»", "Разминка перед выступлением"],
  erudition: ["Половина списка", "Весь список и рекорды по буквам", "Быстрая небылица"],
};

/**
 * Given a filtered history, a day with nothing but refused entries is no day of practice.
 */
const practiceDays = different(({ day }) => day);

/**
 * Level 2 reads index 0 and level 5 index 3. A target outside that range finds nothing and gets an
 * empty list, whereas a level whose own list is empty still gets its days.
 */
function requirementsOf(trainer: TrainerKey, target: number): Requirement[] {
  const own = PATHS[trainer].levels[target - 2];
  const days = daysOf(trainer)[target - 2];
  return own && days ? [...own, asks("days", "Дни практики", days, practiceDays)] : [];
}

const GOOD = 60;
const SHORTEST_READING_SEC = 10;

/** Why something counts towards no level at all. */
function whyNot({ round, analysis }: Practised): LevelTakeReason | null {
  // Text comes first, so a written retake is reported as text. A reason refuses the whole entry,
  // including its day and any other part it carries.
  if (round?.mode === "text" || analysis?.isText) return "text_answer";
  // Applies to the `speech` mode alone, and exactly 10 seconds is enough.
  if (round?.mode === "speech" && round.seconds < SHORTEST_READING_SEC) return "short";
  // Only second tries have to reach the bar; a first try with the same low score counts.
  const isWeakRetake = analysis?.isRetake && overallScore(analysis.scores) < GOOD;
  return isWeakRetake ? "retake_below_good" : null;
}

const counted = (done: readonly Practised[]) => done.filter((one) => !whyNot(one));

/**
 * Between two levels may stand a challenge: without one the practice alone is enough, and with one
 * the level comes when it is passed.
 */
export type ChallengeGate = (target: number) => "none" | "owed" | "passed";

export const areTasksDone = (
  trainer: TrainerKey,
  done: readonly Practised[],
  target: number,
): boolean => {
  const counting = counted(done);
  // Only this target's list is asked, not those of the levels below. An empty list is met at once,
  // so callers have to keep the target within the levels that have one.
  return requirementsOf(trainer, target).every(({ need, count }) => count(counting) >= need);
};

/** What the practice is worth, from the level that was reached before: levels never fall. */
export function levelFor(
  trainer: TrainerKey,
  done: readonly Practised[],
  reached: number,
  gate: ChallengeGate = () => "none",
): number {
  // A challenge settles the matter alone: "passed" raises the level without looking at the
  // practice again, and "owed" holds it back even if all the tasks are done. The limit at
  // MASTER_LEVEL applies to practice only, and without it targets with no list would be granted
  // for nothing.
  const mayRise = (target: number) => {
    const challenge = gate(target);
    if (challenge !== "none") return challenge === "passed";
    return target <= MASTER_LEVEL && areTasksDone(trainer, done, target);
  };
  let level = reached;
  // One step at a time, so no level is skipped: a history that would do for level 4 but lacks
  // something for level 3 stays at 2. Starting from `reached` means that levels already held are
  // not tested again, even if the rules ask for more now.
  while (level < TOP_LEVEL && mayRise(level + 1)) level += 1;
  return level;
}

/** A trainer's row as the app reads it. `done` has the newest last. */
export function levelRow(
  trainer: TrainerKey,
  done: readonly Practised[],
  { level, reachedAt }: { level: number; reachedAt: string | null },
) {
  const { title, masterTitle, tasks } = PATHS[trainer];
  // Requirements are measured on the filtered history, but lastTake gets the full one, because it
  // has to explain refused entries too.
  const counting = counted(done);
  const isMaster = level >= MASTER_LEVEL;
  const requirements = requirementsOf(trainer, level + 1);
  // The level in the id keeps names that recur apart, as in "4.answers" and "5.answers". `have`
  // stops at the need, so 41 of 30 is shown as 30.
  const reqs = requirements.map(({ name, count, ...requirement }) => ({
    ...requirement,
    id: `${level + 1}.${name}`,
    have: Math.min(count(counting), requirement.need),
  }));
  const shares = reqs.map(({ have, need }) => have / need);
  // The mean of the shares, none of which exceeds 1, so a surplus in one cannot make up for
  // another. At level 1 of `trainer`, 1 of 2 long answers, 1 of 1 good answer and 2 of 4 days give
  // (0.5 + 1 + 0.5) / 3, about 0.67. A master gets a plain 1, as an empty list would end in 0 / 0.
  const progress = isMaster ? 1 : shares.reduce((sum, share) => sum + share, 0) / shares.length;
  // Measured to the days of the last level, not the next one. `weeks` below reckons four practice
  // days to a week: after 11 days of `retell`, 29 of 40 are left, which makes 8 weeks.
  const daysLeft = Math.max(0, (daysOf(trainer).at(-1) ?? 0) - practiceDays(counting));
  // Index 0 is what level 2 brings, so level 1 reads it. At level 4 the list has run out and the
  // title takes its place.
  const opens = OPENS[trainer][level - 1] ?? `Звание «${masterTitle}»`;
  // In `masterProgress` every level is an equal step: with MASTER_LEVEL at 5, being halfway
  // through level 3 gives (2 + 0.5) / 4 = 0.625. `task` stays at the last one for levels beyond
  // the list.
  return {
    trainer,
    title,
    level,
    tier: levelName(level, TOP_LEVEL),
    task: tasks[Math.min(level, tasks.length) - 1],
    masterTitle,
    weeks: isMaster ? "" : countWithPluralRu(Math.ceil(daysLeft / 4), "неделя", "недели", "недель"),
    progress,
    masterProgress: isMaster ? 1 : (level - 1 + progress) / (MASTER_LEVEL - 1),
    next: isMaster ? null : { level: level + 1, tier: levelName(level + 1) },
    reqs,
    opens: isMaster ? [] : [{ id: `${trainer}.${level + 1}`, label: opens, kind: "mode" }],
    reachedAt,
    last: lastTake(requirements, done),
  };
}

function lastTake(requirements: readonly Requirement[], done: readonly Practised[]) {
  const last = done.at(-1);
  if (!last) return null;
  const now = counted(done);
  // The same history without its newest entry, so that any difference between the two counts is
  // that entry's doing.
  const before = counted(done.slice(0, -1));
  // Growth matters only where the need was still unmet. At level 1 of `retell`, a fourth retelling
  // on a day already counted moves nothing: the 3 retellings are there, and the days stay the
  // same.
  const hasMoved = requirements.some(
    ({ need, count }) => count(before) < need && count(now) > count(before),
  );
  const nothing = requirements.length > 0 ? "nothing_new" : "max_level";
  // A refused entry is missing from both histories and so can never have moved anything, which
  // lets its own reason come through. The general answer is left for entries that count but bring
  // nothing new, or that come when no requirements remain.
  const reason = hasMoved ? null : (whyNot(last) ?? nothing);
  return { id: last.id, at: last.at, counted: reason === null, reason };
}
