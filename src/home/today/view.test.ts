/*
 * Pins down which single card `buildTodayView` puts on home in a given situation. A table of cases
 * lays small changes over one ordinary input, `usual`, and compares the card's kind, its texts in
 * reading order, what its button opens and which tile is marked. Separate tests follow the next
 * trainer through hidden tips and spent analyses, and diction on a day that is done. Counters go
 * through the real `normalizeUsageCounters`, so the results rest on that function too.
 */
import { describe, expect, test, vi } from "vitest";
import { normalizeUsageCounters } from "../../api/trainers/usage";
import { moscowDayKey } from "../../core/app-day";
import { buildTodayView, type TodayInput, type TodayView } from "./view";

/**
 * These titles are what the cards show: `titleOf` takes the title from the input first and falls
 * back on the built-in copy only for a trainer that is not in the list.
 */
const trainers = [
  { id: "tongue", title: "Дикция" },
  { id: "trainer", title: "Экспромт" },
  { id: "diagnosis", title: "Самопрезентация" },
  { id: "situation", title: "Убеждение" },
  { id: "speech", title: "Выступление" },
] as const;

/**
 * Filtering keeps the order of `trainers`, whatever the order of the arguments.
 */
const only = (...ids: string[]) => trainers.filter(({ id }) => ids.includes(id));

/**
 * The period is left out on purpose of reuse: "day" leads to the text that promises analyses for
 * tomorrow, "lifetime" to the one that doesn't.
 */
const spent = { allowed: false, reason: "free_limit", remaining: 0, used: 3, limit: 3 };
/**
 * Takes counter keys, not trainer ids. The trainer "trainer" meets two of them: "impromptu"
 * decides whether its first step or next step becomes a limit card, while "spin" takes it off the
 * list of extras on a day that is done.
 */
const spentCounters = (...keys: string[]) => {
  const counter = { ...spent, period: "day" };
  return normalizeUsageCounters({
    counters: Object.fromEntries(keys.map((key) => [key, counter])),
  });
};

/** Somebody who has practised before, though not today. */
const usual: TodayInput = {
  loading: false,
  offline: false,
  trainers,
  quotas: null,
  practicedToday: false,
  firstMinuteEligible: false,
  hasHistory: true,
  weakest: null,
  pending: null,
  goalChosen: false,
  impromptuAi: true,
  dismissedTip: null,
};

/**
 * 25,500,000 ms are 7 hours (25,200,000) and 5 minutes (300,000), which the cards below read as
 * "7_ч_5_мин".
 */
const evening = { streak: 5, msLeft: 25_500_000, freeMiss: false };
/**
 * `freeAnalysis` adds the second half of "1 мин · та же тема"; with a streak at risk the time left
 * replaces that whole line.
 */
const pending = { trainer: "trainer", topic: "Отпуск", freeAnalysis: true } as const;
/**
 * Leads to the trainer "diagnosis", whose analyses have a counter of their own. Spending
 * "diagnosis" is therefore enough to push this suggestion aside.
 */
const clarity = { criterion: "clarity", score: 48, trainerId: "diagnosis" } as const;

/**
 * What a case expects of the view. A case that leaves out `recommended` still checks it: the test
 * then wants null, so no tile may be marked.
 */
interface Shown {
  kind: TodayView["kind"];
  /** Eyebrow, title, why, meta and button, as far as they are not empty. */
  reads?: string[];
  /**
   * A trainer's key, or the kind of an action that opens no trainer, such as "retry" or
   * "practice_hub".
   */
  opens: string;
  recommended?: TodayView["recommended"];
}

/**
 * The result "trainer" means the trainer with that key, because an action of kind "trainer" is
 * replaced by the key it carries.
 */
const opened = ({ action }: TodayView) =>
  action.kind === "trainer" ? action.trainer : action.kind;

/**
 * Empty texts drop out, so a loading card reads as an empty list. Non-breaking spaces become
 * underscores, which makes them visible in the expected strings: a plain space in "7_ч_5_мин"
 * would fail the case.
 */
const readAloud = ({ eyebrow, title, why, meta, cta }: TodayView) =>
  [eyebrow, title, why, meta, cta].filter(Boolean).map((text) => text.replaceAll("\u00a0", "_"));

/**
 * Several cases set two competing facts at once to fix which one wins: loading beats offline,
 * offline beats a day that is done, and a waiting second attempt beats both the streak and a
 * finished day. Keep such pairs when editing, since one fact alone would not prove the order.
 */
const cases: [string, Partial<TodayInput>, Shown][] = [
  [
    "nothing while it loads",
    { loading: true, offline: true },
    { kind: "loading", opens: "retry", reads: [] },
  ],
  [
    "diction without a network",
    { offline: true, practicedToday: true },
    {
      kind: "offline",
      opens: "tongue",
      reads: [
        "Можно без интернета",
        "Дикция",
        "Разборы вернутся, когда появится сеть.",
        "2 мин",
        "Начать",
      ],
    },
  ],
  [
    "another try without a network and without diction",
    { offline: true, trainers: only("trainer") },
    {
      kind: "offline",
      opens: "retry",
      reads: [
        "Можно без интернета",
        "Нет сети",
        "Тренажёры откроются, когда появится сеть.",
        "Повторить",
      ],
    },
  ],
  [
    "the second attempt that waits",
    { pending, practicedToday: true },
    {
      kind: "continue",
      opens: "trainer",
      recommended: "trainer",
      reads: [
        "Продолжить",
        "Экспромт: «Отпуск»",
        "Вторая попытка: запишите ответ ещё раз.",
        "1 мин · та же тема",
        "Продолжить",
      ],
    },
  ],
  [
    "the second attempt, which saves the streak too",
    { pending, evening },
    {
      kind: "continue",
      opens: "trainer",
      recommended: "trainer",
      reads: [
        "Продолжить",
        "Экспромт: «Отпуск»",
        "Запишите ответ ещё раз — это сохранит и серию.",
        "До 05:00 по Москве осталось 7_ч_5_мин",
        "Продолжить",
      ],
    },
  ],
  [
    "a card of diction for a streak in the evening, when the second attempt's trainer is off",
    { pending, evening, trainers: only("tongue", "speech") },
    {
      kind: "streak",
      opens: "tongue",
      recommended: "tongue",
      reads: [
        "Серия ждёт",
        "Серия 5 дней_— продолжим сегодня?",
        "Хватит одной карточки дикции — это минута.",
        "До 05:00 по Москве осталось 7_ч_5_мин",
        "Сохранить серию — 1_минута",
      ],
    },
  ],
  [
    "any trainer for the streak without diction, and one whose analyses are not spent",
    {
      evening: { ...evening, streak: 21 },
      weakest: clarity,
      trainers: only("trainer", "diagnosis"),
      quotas: spentCounters("diagnosis"),
    },
    {
      kind: "streak",
      opens: "trainer",
      recommended: "trainer",
      reads: [
        "Серия ждёт",
        "Серия 21 день_— продолжим сегодня?",
        "Хватит любой одной тренировки.",
        "До 05:00 по Москве осталось 7_ч_5_мин",
        "Сохранить серию",
      ],
    },
  ],
  [
    "the first minute on top of a day that is done",
    { practicedToday: true, evening, firstMinuteEligible: true },
    {
      kind: "done",
      opens: "first_minute",
      reads: [
        "Сегодня сделано",
        "Можно ещё: Минута о себе",
        "Бесплатно: подскажем, что улучшить в речи.",
        "1 мин · бесплатно",
        "Начать",
      ],
    },
  ],
  [
    "on top of a day that is done, the lightest trainer that is left",
    {
      practicedToday: true,
      trainersDoneToday: new Set(["tongue"]),
      quotas: spentCounters("spin"),
    },
    {
      kind: "done",
      opens: "speech",
      recommended: "speech",
      reads: [
        "Сегодня сделано",
        "Можно ещё: Выступление",
        "Проговорите короткую речь по суфлёру.",
        "5 мин",
        "Размяться",
      ],
    },
  ],
  [
    "that the day is done, when nothing is left",
    {
      practicedToday: true,
      trainers: only("tongue", "trainer"),
      trainersDoneToday: new Set(["tongue", "trainer"]),
    },
    {
      kind: "done",
      opens: "practice_hub",
      reads: [
        "Сегодня сделано",
        "На сегодня всё",
        "Завтра после 05:00 по Москве всё откроется снова.",
        "Все тренажёры",
      ],
    },
  ],
  [
    "the first minute to somebody new",
    { firstMinuteEligible: true, hasHistory: false },
    {
      kind: "new",
      opens: "first_minute",
      reads: [
        "Первая минута",
        "Минута о себе",
        "Расскажите о себе минуту — подскажем, что улучшить.",
        "1 мин · бесплатно",
        "Начать",
      ],
    },
  ],
  [
    "a first step without analysis while that is switched off, whatever its counter says",
    { hasHistory: false, impromptuAi: false, quotas: spentCounters("impromptu") },
    {
      kind: "new",
      opens: "trainer",
      reads: [
        "Первый шаг",
        "Экспромт",
        "Тема выпадет сама. Скажите минуту без подготовки.",
        "1 мин",
        "Начать",
      ],
    },
  ],
  [
    "the same first step without analysis, when its counter is spent",
    { hasHistory: false, quotas: spentCounters("impromptu") },
    {
      kind: "limit",
      opens: "trainer",
      recommended: "trainer",
      reads: [
        "Разборы на сегодня закончились",
        "Экспромт без разбора",
        "Запись и самооценка останутся. Разбор снова будет завтра после 05:00 по Москве.",
        "1 мин",
        "Начать без разбора",
      ],
    },
  ],
  [
    "an impromptu without analysis, and none for tomorrow, when those for a lifetime are spent",
    {
      weakest: clarity,
      quotas: normalizeUsageCounters({ counters: { diagnosis: { ...spent, period: "lifetime" } } }),
    },
    {
      kind: "limit",
      opens: "trainer",
      recommended: "trainer",
      reads: [
        "Разборы закончились",
        "Экспромт без разбора",
        "Запись и самооценка останутся.",
        "1 мин",
        "Начать без разбора",
      ],
    },
  ],
  [
    "the trainer for the weakest score",
    { weakest: clarity, goalChosen: true, goalKey: "work" },
    {
      kind: "next",
      opens: "diagnosis",
      recommended: "diagnosis",
      reads: [
        "Следующий шаг",
        "Самопрезентация",
        "Ясность — 48 из 100 в последнем разборе, ниже других. Запишите минуту о себе ещё раз с правками.",
        "1 мин · с разбором",
        "Начать",
      ],
    },
  ],
  [
    "the trainer for the goal, when the tip about the weakest score is hidden",
    { weakest: clarity, dismissedTip: "weakest:clarity", goalChosen: true, goalKey: "work" },
    {
      kind: "next",
      opens: "situation",
      recommended: "situation",
      reads: [
        "Следующий шаг",
        "Убеждение",
        "Разговор с возражениями: держите позицию спокойно.",
        "5 мин",
        "Начать",
      ],
    },
  ],
  [
    "all trainers, when none is on",
    { trainers: [], evening },
    { kind: "next", opens: "practice_hub", reads: ["Следующий шаг", "Тренажёры", "Все тренажёры"] },
  ],
];

test.each(cases)("home offers %s", (_name, input, { kind, reads, opens, recommended = null }) => {
  // The merge is shallow: a case that changes one part of `evening` has to spread the rest of it,
  // as the one with a streak of 21 days does.
  const view = buildTodayView({ ...usual, ...input });
  expect(view.kind).toBe(kind);
  expect(readAloud(view)).toEqual(reads);
  expect(opened(view)).toBe(opens);
  expect(view.recommended).toBe(recommended);
});

describe("the next trainer", () => {
  // Goes through the whole of `buildTodayView`, so a result also depends on the branches before
  // the next step staying closed, as `usual` keeps them.
  const next = (input: Partial<TodayInput>) => opened(buildTodayView({ ...usual, ...input }));

  test("is another one once its tip is hidden, unless it is the only one", () => {
    expect(next({})).toBe("tongue");
    // The hidden key takes diction off the list that the goal's picker sees, and the choice moves
    // on to "trainer".
    expect(next({ dismissedTip: "goal:tongue" })).toBe("trainer");
    // Here that would leave an empty list, so the full one is used again and diction comes back in
    // spite of the hidden tip.
    expect(next({ dismissedTip: "goal:tongue", trainers: only("tongue") })).toBe("tongue");
  });

  test("gives way to an impromptu only for spent analyses", () => {
    const kindWith = (input: Partial<TodayInput>) =>
      buildTodayView({ ...usual, weakest: clarity, ...input }).kind;
    // "impromptu" is not among the spent counters. Those of diction and speech are, to show that
    // they have no say in the choice of a next step.
    const quotas = spentCounters("diagnosis", "spin", "tongue", "speech");
    // The weakest score leads to "diagnosis", its counter is spent, and an impromptu is there to
    // take its place.
    expect(kindWith({ quotas })).toBe("limit");
    // With no impromptu to fall back on, the card for "diagnosis" stays, spent or not.
    expect(kindWith({ quotas, trainers: only("diagnosis") })).toBe("next");
    // Without a weakest score the goal picks the trainer, and its card stays "next" though four
    // counters are spent.
    expect(kindWith({ quotas, weakest: null })).toBe("next");
  });
});

test("diction stays on offer after its card of the day, unless it counts as practised", () => {
  // A fixed clock gives `moscowDayKey()` a fixed day. Noon UTC is 15:00 in Moscow, far from 05:00,
  // when by the copy a new app day opens.
  vi.useFakeTimers({ now: Date.parse("2026-03-09T12:00:00Z") });
  // Used, but still allowed and without a limit: diction has been practised according to its
  // counter, yet it isn't spent.
  const quotas = normalizeUsageCounters({
    today: moscowDayKey(),
    counters: { tongue: { ...spent, allowed: true, limit: null } },
  });
  // The cast lets plain strings stand for trainer keys, so the compiler won't notice a misspelt
  // one; it would simply match no trainer.
  const extra = (done: string[]) =>
    opened(
      buildTodayView({
        ...usual,
        practicedToday: true,
        quotas,
        trainersDoneToday: new Set(done) as TodayInput["trainersDoneToday"],
      }),
    );
  // The counter alone doesn't take diction off the list of extras; its key in `trainersDoneToday`
  // does, and then the next in order, "trainer", is offered.
  expect(extra([])).toBe("tongue");
  expect(extra(["tongue"])).toBe("trainer");
  vi.useRealTimers();
});
