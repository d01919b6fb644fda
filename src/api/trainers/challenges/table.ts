/*
 * Holds the challenge rows of each trainer and builds the full definition of one on demand. A
 * trainer's entry is a function of the bars, so scores and streak lengths are filled in at lookup,
 * and the whole path is made before one level is picked from it. Small builders at the top produce
 * the checks; `buildChallenge` then adds the defaults, the check for what was issued and the
 * in-a-row condition. `challengeFor` is the way in, and it keeps unknown trainers and levels away
 * from the table.
 */
import { isTrainerKey, type TrainerKey } from "../../../core/trainer-key";
import type { RetellLevel } from "../../schemas/retell";
import { CHALLENGE_TARGET_LEVELS } from "../level-keys";
import { RETELL_EXCELLENT_WORDS, RETELL_QUICK_READ_SEC, RETELL_SIZES } from "../trainer-constants";
import {
  buildChallenge,
  type ChallengeBars,
  type ChallengeDefinition,
  type ChallengeRow,
  type CheckRow,
  DEFAULT_CHALLENGE_BARS,
  streakDaysText,
} from "./definition";

/*
 * Every level challenge, by trainer and the level that it leads to. The server issues and judges
 * them by the same table; the app takes its advice from here.
 */

type TargetLevel = (typeof CHALLENGE_TARGET_LEVELS)[number];
/**
 * A record makes each target level mandatory, which is why `challengeFor` can index a path without
 * a fallback.
 */
type Path = Record<TargetLevel, ChallengeRow>;

/**
 * Any `waits` text makes `buildChallenge` set `ready` to false, so a row with this one is defined
 * but not yet ready to run.
 */
const GURU_WAITS_TEXT = "Условие «Гуру» для тренажёра без оценки ждёт решения владельца";

/**
 * Takes count from 0. Both "each" and 0 keep the plain id, and a later take gets a suffix:
 * `idOf("score", 1)` gives "score-1". One row must therefore not check the same thing for "each"
 * and for take 0, or two checks would share an id.
 */
type Take = CheckRow["take"];
/** Checks of a later take have ids of their own. */
const idOf = (id: string, take: Take) =>
  typeof take === "number" && take > 0 ? `${id}-${take}` : id;

/**
 * `more` is spread last and can override what stands before it. That is how ranges are made: need
 * 25 with `{ op: "between", max: 47 }` becomes a check from 25 to 47.
 */
const gte = (
  id: string,
  measure: CheckRow["measure"],
  need: number,
  label: string,
  more: Partial<CheckRow> = {},
): CheckRow => ({ id, measure, op: "gte", need, label, ...more });
/**
 * Sets `op` after the spread, so unlike in `gte`, an `op` passed in `more` has no effect here.
 */
const lte = (...check: Parameters<typeof gte>): CheckRow => ({ ...gte(...check), op: "lte" });
/**
 * There is no number to compare with, so `need` is left out and `normaliseCheck` fills in 0.
 */
const holds = (
  id: string,
  measure: CheckRow["measure"],
  label: string,
  hidden = false,
): CheckRow => ({
  id,
  measure,
  op: "true",
  label,
  hidden,
});

/**
 * In-a-row rows find their bar by the id "score", so they must keep the default take (or 0). With
 * take 1 the id would be "score-1", the lookup would find nothing, and the label would lose its
 * "от 75".
 */
const score = (need: number, label = `Оценка от ${need}`, take: Take = "each") =>
  gte(idOf("score", take), "score", need, label, { take });
/**
 * The limit goes into both the check and its label, so the two can't drift apart.
 */
const fillers = (need: number, take: Take = "each") =>
  lte(idOf("fillers", take), "fillersPerMinute", need, `Не больше ${need} «э-э» в минуту`, {
    take,
  });

/**
 * At most 0 seconds, which means none. The object is shared between rows, so a row that needs it
 * for one take spreads a copy, as in `{ ...NO_PREP, take: 0 }`, and leaves this one unchanged.
 */
const NO_PREP = lte("no-prep", "prepSec", 0, "Без подготовки", { hidden: true });
/**
 * The one check in the table that is marked optional. The 3 is repeated by hand in the label, so
 * change both together.
 */
const PAUSES = lte("pauses", "longestPauseSec", 3, "Паузы не дольше 3 секунд", { optional: true });
/**
 * Spread into the rows of all retell levels. The word limit is the same constant for each text
 * size, so it does not grow with the text.
 */
const RETELL: CheckRow[] = [
  gte("facts", "factsCount", 3, "Все три главные мысли"),
  lte("words", "wordCount", RETELL_EXCELLENT_WORDS, `Не больше ${RETELL_EXCELLENT_WORDS} слов`),
];
/**
 * The number is the level of the text, not of the challenge: the level 4 challenge asks for
 * `textOf(3)`. Being a "gte" check, it also accepts a text of a higher level.
 */
const textOf = (level: RetellLevel) =>
  gte("text-level", "retellLevel", level, `Текст на ${RETELL_SIZES[level].words} слов`, {
    hidden: true,
  });

/** The same challenge one level up, for trainers without a score to raise. */
const guruVariant = (row: ChallengeRow): ChallengeRow => ({
  ...row,
  inARow: { tier: "guru" },
  waits: GURU_WAITS_TEXT,
});

/**
 * The names are fixed first and the count comes later, from the bars. Nothing here bounds that
 * count, so one without a name, such as 1 or 6, gets the fallback.
 */
const namedBy = (names: Partial<Record<number, string>>, fallback: string) => (count: number) =>
  names[count] ?? fallback;
const topicStreakName = namedBy(
  { 2: "Две темы подряд", 3: "Три темы подряд", 4: "Четыре темы подряд", 5: "Пять тем подряд" },
  "Темы подряд",
);
const listenerStreakName = namedBy(
  {
    2: "Два слушателя подряд",
    3: "Три слушателя подряд",
    4: "Четыре слушателя подряд",
    5: "Пять слушателей подряд",
  },
  "Слушатели подряд",
);
const weekStreakName = namedBy(
  {
    2: "Две недели без пропуска",
    3: "Три недели без пропуска",
    4: "Четыре недели без пропуска",
    5: "Пять недель без пропуска",
  },
  "Недели без пропуска",
);

/**
 * Functions rather than ready objects, so that the caller's bars reach the rows; `tongue` and
 * `erudition` have no use for them. Rows are made anew at each lookup, but shared checks such as
 * `NO_PREP` remain the same objects and must not be mutated.
 */
const TABLE: Record<TrainerKey, (bars: ChallengeBars) => Path> = {
  trainer(bars) {
    // One recipe for levels 5 and 6. `times` only picks the name; `passesInARow` takes the
    // required count from the bars again by `tier`, so both must belong to the same tier. With the
    // default bars the two levels share the name "Три темы подряд" and differ in the score, 75
    // against 85.
    const inARow = (tier: "master" | "guru", need: number, times: number): ChallengeRow => ({
      name: topicStreakName(times),
      task: "Тему выберет барабан. Говорите минуту без подготовки.",
      issue: "topic",
      checks: [NO_PREP, score(need), fillers(2)],
      inARow: { tier, checkId: "score" },
      advice: "На незнакомой теме начните со случая из жизни.",
      wave: 2,
    });
    // Level 3 has two takes: the minute is take 0, the reply to the question take 1. Each of its
    // checks names its take, because the default "each" would demand the same of both. The seconds
    // leave some slack: level 2 takes 50 of a minute, and level 4 takes 110, that is 1:50 of two
    // minutes.
    return {
      2: {
        name: "Случайная тема",
        task: "Тему выберет барабан. Начинайте сразу и говорите минуту.",
        issue: "topic",
        checks: [
          NO_PREP,
          gte("seconds", "seconds", 50, "Не меньше 50 секунд"),
          score(60),
          fillers(4),
        ],
        advice: "Сначала скажите главную мысль, потом пример.",
        wave: 1,
      },
      3: {
        name: "Вопрос с подвохом",
        task: "Минута на тему без подготовки. Потом вопрос по вашему ответу, на него 30 секунд.",
        issue: "topic",
        takes: 2,
        checks: [
          { ...NO_PREP, take: 0 },
          score(60, "Ответ: оценка от 60", 0),
          gte("question-goal-fit", "goalFit", 60, "Ответ на вопрос по делу: от 60", { take: 1 }),
          fillers(3, 0),
          gte("question-seconds", "seconds", 15, "На вопрос не меньше 15 секунд", {
            take: 1,
            hidden: true,
          }),
        ],
        advice: "Начните с прямого ответа, объяснение потом.",
        needsRulesV3: true,
        wave: 2,
      },
      4: {
        name: "Две минуты",
        task: "Две минуты на случайную тему без подготовки.",
        issue: "topic",
        checks: [
          NO_PREP,
          gte("seconds", "seconds", 110, "Не меньше 1:50"),
          score(70),
          fillers(2),
          PAUSES,
        ],
        advice: "Если мысль закончилась, скажите «например» и расскажите случай.",
        needsRulesV3: true,
        wave: 2,
      },
      5: inARow("master", bars.masterScore, bars.masterStreak),
      6: inARow("guru", bars.guruScore, bars.guruStreak),
    };
  },

  tongue() {
    // The share is a fraction while the label speaks of percent or words, so each call writes its
    // label out, and the two have to be changed together.
    const heard = (need: number, label: string) => gte("heard", "heardShare", need, label);
    const pace = (need: number, label: string) => gte("pace", "wordsPerSec", need, label);
    // Serves levels 5 and 6. `guruVariant` copies it, so `inARow` and `waits` appear on level 6
    // alone. That `inARow` names no check, hence its bar is null and its label is just "3 раза
    // подряд" with the default streak.
    const five: ChallengeRow = {
      name: "Пять без ошибки",
      task: "Пять сложных текстов подряд в быстром темпе. Записываем один раз.",
      issue: "cards",
      takes: 5,
      checks: [
        heard(0.9, "В каждом разборчиво 90% слов"),
        pace(3, "Не медленнее 3 слов в секунду"),
      ],
      advice: "Вдохните перед текстом, чтобы не прерываться посередине.",
      wave: 3,
    };
    // Level 2 has no pace check, as its task asks for an ordinary tempo. From level 3 on the floor
    // is 2.5 words a second, and in the last two levels 3.
    return {
      2: {
        name: "Три карточки",
        task: "Прочитайте три карточки в обычном темпе: скороговорку, сочетания и текст. Записываем один раз.",
        issue: "cards",
        takes: 3,
        checks: [heard(0.8, "В каждой разборчиво 8 слов из 10")],
        advice: "Трудные звуки произносите чуть медленнее.",
        wave: 3,
      },
      3: {
        name: "Быстро и чётко",
        task: "Скажите скороговорку три раза подряд в быстром темпе.",
        issue: "cards",
        checks: [heard(0.85, "Разборчиво 85% слов"), pace(2.5, "Не медленнее 2,5 слова в секунду")],
        advice: "Два раза в обычном темпе, третий сразу быстро.",
        wave: 3,
      },
      4: {
        name: "Три сложные подряд",
        task: "Три сложные карточки подряд в быстром темпе.",
        issue: "cards",
        takes: 3,
        checks: [
          heard(0.9, "В каждой разборчиво 90% слов"),
          pace(2.5, "Не медленнее 2,5 слова в секунду"),
        ],
        advice: "Договаривайте окончания, на них сбиваются чаще всего.",
        wave: 3,
      },
      5: five,
      6: guruVariant(five),
    };
  },

  diagnosis(bars) {
    // The check allows 47 seconds where the task promises 45, so a story that runs two seconds
    // over still fits. The timed rows below do the same, with 47 for 45 and 32 for 30.
    const inARow = (tier: "master" | "guru", need: number, times: number): ChallengeRow => ({
      name: listenerStreakName(times),
      task: "Слушателя выберем мы. Расскажите о себе, у вас до 45 секунд.",
      issue: "listener",
      checks: [
        score(need),
        fillers(2),
        lte("seconds", "seconds", 47, "Рассказ до 45 секунд", { hidden: true }),
      ],
      inARow: { tier, checkId: "score" },
      advice: "Начните с того, что важно этому слушателю.",
      wave: 2,
    });
    // `score` has no parameter for `hidden`, so level 3 spreads the finished check to add it. The
    // score of 60 is still judged there, though it isn't listed.
    return {
      2: {
        name: "45 секунд для рекрутера",
        task: "Расскажите о себе рекрутеру. У вас 45 секунд.",
        issue: "listener",
        checks: [
          gte("seconds", "seconds", 25, "От 25 до 45 секунд", { op: "between", max: 47 }),
          gte("structure", "structure", 60, "«Структура» от 60"),
          score(60),
        ],
        advice: "Что вы умеете, скажите одной фразой.",
        wave: 1,
      },
      3: {
        name: "Лифт с инвестором",
        task: "Расскажите о себе инвестору за 30 секунд. Назовите хотя бы одну цифру.",
        issue: "listener",
        checks: [
          gte("seconds", "seconds", 15, "От 15 до 30 секунд", { op: "between", max: 32 }),
          gte("goal-fit", "goalFit", 70, "«По делу» от 70"),
          gte("figures", "figures", 1, "Есть цифра"),
          { ...score(60), hidden: true },
        ],
        advice: "Например, «плюс 30% за квартал» вместо «вырастил продажи».",
        needsRulesV3: true,
        wave: 1,
      },
      4: {
        name: "Вопрос слушателя",
        task: "Слушателя выберем мы. Расскажите о себе без подготовки и ответьте на его вопрос.",
        issue: "listener",
        takes: 2,
        checks: [
          score(70, "Рассказ: оценка от 70", 0),
          gte("question-goal-fit", "goalFit", 70, "Ответ на вопрос по делу: от 70", { take: 1 }),
          lte("hedges", "hedges", 1, "Не больше одного «наверное»", { take: 1 }),
        ],
        advice: "Скажите то же самое без «наверное», звучит увереннее.",
        needsRulesV3: true,
        wave: 2,
      },
      5: inARow("master", bars.masterScore, bars.masterStreak),
      6: inARow("guru", bars.guruScore, bars.guruStreak),
    };
  },

  situation(bars) {
    const figures = gte("figures", "figures", 1, "Есть цифра");
    // The bar sits on "goal-fit" here and not on a score, so `checkId` points there and `metric`
    // names it in the label: "3 раза подряд «По делу» от 75". The metric ends with a space because
    // `inARowLabel` puts "от" right behind it.
    const threeRounds = (tier: "master" | "guru", need: number): ChallengeRow => ({
      name: "Три раунда",
      task: "Жёсткий собеседник возразит три раза подряд. В конце он должен согласиться.",
      issue: "character",
      checks: [
        gte("objections", "objectionsAnswered", 3, "Три раунда"),
        gte("goal-fit", "goalFit", need, `«По делу» от ${need}`),
        figures,
      ],
      inARow: { tier, checkId: "goal-fit", metric: "«По делу» " },
      advice: "Закончите конкретным шагом и сроком.",
      waits: "Возражения собеседника",
      wave: 2,
    });
    // Levels 3 to 6 all carry `waits`, so level 2 is the only one of this path that comes out
    // ready, and it needs the newer rules.
    return {
      2: {
        name: "Собеседник спешит",
        task: "У собеседника одна минута. Убедите его и ответьте на вопрос.",
        issue: "character",
        checks: [
          lte("seconds", "seconds", 60, "Уложились в минуту"),
          gte("question", "questionsAnswered", 1, "Ответили на вопрос"),
          gte("goal-fit", "goalFit", 60, "«По делу» от 60"),
          holds("new-situation", "newSituation", "Ситуация новая для вас"),
        ],
        advice: "Просьбу скажите в первой фразе.",
        needsRulesV3: true,
        wave: 1,
      },
      3: {
        name: "Сомневается",
        task: "Собеседник сомневается и задаст два вопроса. Ответьте так, чтобы он согласился.",
        issue: "character",
        checks: [
          gte("questions", "questionsAnswered", 2, "Ответили на оба вопроса"),
          gte("goal-fit", "goalFit", 70, "«По делу» от 70"),
          figures,
        ],
        advice: "Одна цифра убеждает лучше трёх доводов.",
        waits: "Второй вопрос собеседника",
        wave: 2,
      },
      4: {
        name: "Два возражения",
        task: "Жёсткий собеседник возразит два раза. Добейтесь согласия.",
        issue: "character",
        checks: [
          gte("objections", "objectionsAnswered", 2, "Ответили на оба возражения"),
          gte("goal-fit", "goalFit", 75, "«По делу» от 75"),
          gte("clarity", "clarity", 70, "«Ясность» от 70"),
        ],
        advice: "Одна мысль в одной фразе.",
        waits: "Возражения собеседника",
        wave: 2,
      },
      5: threeRounds("master", bars.masterScore),
      6: threeRounds("guru", bars.guruScore),
    };
  },

  speech(bars) {
    // The floor of 170 seconds is 2:50, ten seconds short of the three minutes in the task. With
    // issue "none", `buildChallenge` puts no issued check in front, since the speech is the
    // person's own.
    const live = (tier: "master" | "guru", need: number): ChallengeRow => ({
      name: "Прямой эфир",
      task: "Три минуты своей речи. Без текста и без остановок.",
      issue: "none",
      checks: [gte("seconds", "seconds", 170, "Не меньше 2:50"), PAUSES, fillers(2), score(need)],
      inARow: { tier, checkId: "score" },
      advice: "Если сбились, повторите последнюю мысль другими словами.",
      waits: "Голосовой разбор выступления до трёх минут",
      wave: 3,
    });
    // The pace check in level 2 is a floor on time, not on speed: a text that ordinarily takes 60
    // seconds must take at least 48 (0.8 × 60). That is why "no faster than" is written with
    // `gte`.
    return {
      2: {
        name: "Роль до конца",
        task: "Прочитайте вслух текст роли до конца. Роль выберем мы.",
        issue: "role",
        checks: [
          holds("to-end", "readToEnd", "Дочитали до конца"),
          gte("heard", "heardShare", 0.8, "Разборчиво 80% текста"),
          gte("read-pace", "readPace", 0.8, "Не быстрее обычного чтения"),
        ],
        advice: "Поставьте суфлёр на шаг медленнее.",
        optIn: true,
        wave: 3,
      },
      3: {
        name: "По главным словам",
        task: "На экране только главные слова. Расскажите текст своими словами.",
        issue: "role",
        checks: [
          holds("to-end", "readToEnd", "Дошли до конца"),
          gte("keywords", "keywordsShare", 0.7, "Сказали 70% главных слов"),
          fillers(4),
        ],
        advice: "На каждом слове делайте отдельную фразу.",
        optIn: true,
        wave: 3,
      },
      4: {
        name: "Своя речь по плану",
        task: "Напишите свою речь и произнесите её, глядя только на план.",
        issue: "none",
        checks: [
          gte("structure", "structure", 75, "«Структура» текста от 75"),
          gte("plan", "planPoints", 4, "Прошли 4 пункта плана из 5"),
          fillers(3),
        ],
        advice: "Перед записью проговорите план вслух.",
        waits: "Распознавание чтения без хранения звука",
        wave: 3,
      },
      5: live("master", bars.masterScore),
      6: live("guru", bars.guruScore),
    };
  },

  retell({ rulesV3 }) {
    // Level 5 uses it as it stands and is passed once; `guruVariant` adds the series for level 6.
    // It has no `textOf` check, so the size of the text is not judged here.
    const byEar: ChallengeRow = {
      name: "На слух",
      task: "Текст прозвучит один раз, читать его нельзя. Перескажите главное.",
      issue: "text",
      checks: [
        ...RETELL,
        holds("listened", "listenedOnly", "Текст только на слух", true),
        lte("start", "startDelaySec", 10, "Запись не позже 10 секунд после текста", {
          hidden: true,
        }),
      ],
      advice: "Пока слушаете, загибайте палец на каждую мысль.",
      waits: "Озвучка текста",
      wave: 3,
    };
    // Level 4 depends on `rulesV3`: exactly true gives wave 1 and a ready challenge, while false
    // or absent gives wave 2 and a `waits` text. Its reading check allows 3 seconds more than the
    // label says. Level 3 writes "за минуту" out instead of taking `retellSec`, so that text does
    // not follow `RETELL_SIZES`.
    return {
      2: {
        name: `Текст на ${RETELL_SIZES[2].words} слов`,
        task: `Прочитайте текст за ${RETELL_SIZES[2].readSec} секунд и перескажите главное за ${RETELL_SIZES[2].retellSec}.`,
        issue: "text",
        checks: [textOf(2), ...RETELL],
        wave: 1,
      },
      3: {
        name: `Текст на ${RETELL_SIZES[3].words} слов`,
        task: `Прочитайте текст за ${RETELL_SIZES[3].readSec} секунд и перескажите главное за минуту.`,
        issue: "text",
        checks: [textOf(3), ...RETELL],
        advice: "На каждую мысль одно предложение.",
        wave: 1,
      },
      4: {
        name: `${RETELL_QUICK_READ_SEC} секунд на чтение`,
        task: `Тот же длинный текст, но на чтение только ${RETELL_QUICK_READ_SEC} секунд.`,
        issue: "text",
        checks: [
          textOf(3),
          ...RETELL,
          lte(
            "read-window",
            "readWindowSec",
            RETELL_QUICK_READ_SEC + 3,
            `На чтение ${RETELL_QUICK_READ_SEC} секунд`,
            { hidden: true },
          ),
        ],
        advice: "Читайте начало каждого абзаца, главное обычно там.",
        ...(rulesV3 === true
          ? { wave: 1 }
          : { wave: 2, waits: "Время чтения, которое считает сервер" }),
      },
      5: byEar,
      6: guruVariant(byEar),
    };
  },

  voice_warmup({ guruStreak }) {
    const full = (label = "Все три упражнения до конца") => holds("full", "fullRun", label);
    // A percentage from 0 to 100, unlike the shares of other trainers: `steady(60)` needs 60, not
    // 0.6.
    const steady = (need: number) =>
      gte("steady", "steadinessPercent", need, `Ровность от ${need}%`);
    // The guru streak counts weeks for this trainer. A streak of 3 gives 21 days: the name takes
    // the 3, while `streakDays` and the task take the 21.
    const days = 7 * guruStreak;
    // `streakDays` on levels 5 and 6 switches `buildChallenge` to the "streak" mechanic, with
    // `takes` fixed at 1 and no in-a-row condition. The seven days of level 5 are constant and do
    // not follow `masterStreak`.
    return {
      2: {
        name: "Ровный звук",
        task: "Сделайте разминку целиком. Тяните «м-м-м» ровно, без скачков громкости.",
        issue: "none",
        checks: [full(), steady(60)],
        advice: "Тише и на одном выдохе.",
        waits: "Проверка ровности на телефонах",
        wave: 1,
      },
      3: {
        name: "Шире диапазон",
        task: "Сделайте разминку и пропойте на две ноты шире, чем в первый раз.",
        issue: "none",
        checks: [full(), gte("range", "rangeOverFirst", 2, "На 2 ноты шире первой разминки")],
        advice: "Скользите вверх именно на «у».",
        wave: 1,
      },
      4: {
        name: "Пять минут перед выступлением",
        task: "Сделайте пятиминутную разминку перед выступлением от начала до конца.",
        issue: "none",
        checks: [
          full("Все упражнения до конца"),
          steady(75),
          gte("range", "rangeOverFirst", 3, "На 3 ноты шире первой разминки"),
        ],
        advice: "Губы мягче, воздуха меньше.",
        waits: "Разминка «Перед выступлением» и проверка ровности",
        wave: 3,
      },
      5: {
        name: "Неделя без пропуска",
        task: "Делайте разминку семь дней подряд.",
        issue: "none",
        streakDays: 7,
        checks: [full("Каждый день все три упражнения")],
        wave: 1,
      },
      6: {
        name: weekStreakName(guruStreak),
        task: `Делайте разминку ${streakDaysText(days)}.`,
        issue: "none",
        streakDays: days,
        checks: [full("Каждый день все три упражнения")],
        waits: GURU_WAITS_TEXT,
        wave: 3,
      },
    };
  },

  erudition() {
    const whole = gte("share", "listShare", 1, "Все синонимы из списка");
    // Three words within one attempt, not three attempts: `takes` is 3, and the check falls back
    // to "each", so the full list is needed for every word. `guruVariant` then asks for several
    // such attempts in a row.
    const three: ChallengeRow = {
      name: "Три слова подряд",
      task: "Три новых слова подряд. К каждому назовите все синонимы.",
      issue: "group",
      takes: 3,
      checks: [whole],
      advice: "Если застряли, переходите к следующему, время идёт.",
      optIn: true,
      wave: 2,
    };
    // Level 4 plays a different game from the others: its issue is "none", so it gets no issued
    // check, and both of its limits concern the eight answers.
    return {
      2: {
        name: "Половина списка",
        task: "Новое слово и буква. За минуту назовите половину синонимов.",
        issue: "group",
        checks: [gte("share", "listShare", 0.5, "Половина синонимов из списка")],
        advice: "Сначала простые слова, редкие потом.",
        wave: 1,
      },
      3: {
        name: "Весь список",
        task: "Новое слово. Назовите все синонимы из списка за минуту.",
        issue: "group",
        checks: [whole],
        advice: "Если застряли, вспомните, где это слово встречается в жизни.",
        optIn: true,
        wave: 1,
      },
      4: {
        name: "Небылица без заминки",
        task: "Восемь подсказок. На каждую отвечайте не дольше 6 секунд.",
        issue: "none",
        checks: [
          gte("answered", "storyAnswered", 8, "Засчитаны все 8 ответов"),
          lte("turn", "maxTurnSec", 6, "Каждый не дольше 6 секунд"),
        ],
        advice: "Первое, что пришло в голову, уже подходит.",
        optIn: true,
        wave: 3,
      },
      5: three,
      6: guruVariant(three),
    };
  },
};

/**
 * The cast widens the element type so that `includes` accepts any number; the predicate then
 * narrows it back to a key of `Path`.
 */
const isTargetLevel = (level: number): level is TargetLevel =>
  (CHALLENGE_TARGET_LEVELS as readonly number[]).includes(level);

/** Null where no challenge leads. */
export function challengeFor(
  trainer: string,
  targetLevel: number,
  bars: ChallengeBars = DEFAULT_CHALLENGE_BARS,
): ChallengeDefinition | null {
  // Both guards must come before the lookup: an unknown trainer would otherwise mean calling
  // undefined.
  if (!isTrainerKey(trainer) || !isTargetLevel(targetLevel)) return null;
  // The same bars go in twice, for the row's texts and checks and for the in-a-row condition.
  // Different ones would let the name and the required count disagree. With the defaults, trainer
  // "trainer" at level 5 gives the id "trainer.5", a need of 3, a bar of 75 and the label "3 раза
  // подряд от 75".
  return buildChallenge(trainer, targetLevel, TABLE[trainer](bars)[targetLevel], bars);
}
