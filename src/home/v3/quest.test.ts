/*
 * Checks how the training of the day is chosen, shown and explained. `pickQuestTrainer` names its
 * trainer, `decorateTodayView` turns the view and today's takes into the card, and `explainedView`
 * picks the view that the reason is given for. The tests change one base input a little at a time,
 * so each case shows only what matters to it.
 */
import { describe, expect, test } from "vitest";
import type { WeakestCriterion } from "../../practice/history/weakest-criterion";
import type { TodayView } from "../today/view";
import {
  type DecorationInput,
  decorateTodayView,
  explainedView,
  pickQuestTrainer,
  type TodayAttempts,
} from "./quest";
import { ALL_TRAINERS, nameOf, todayViewOf } from "./testing";

/**
 * The two weaknesses lead to different trainers, this one to "diagnosis" and `vague` to "trainer".
 * With the quest on "trainer", only `vague` is a reason for it.
 */
const unclear: WeakestCriterion = { criterion: "clarity", score: 54, trainerId: "diagnosis" };
const vague: WeakestCriterion = {
  criterion: "specificity",
  score: 41,
  trainerId: "trainer_research",
};
const fresh: TodayAttempts = { count: 0, last: null, warmupRated: false };
const topic = { topicId: "pauses", topicTitle: "Паузы" };

/**
 * By default the quest is on "trainer", and nothing has been practised today.
 */
const decorate = (change: Partial<DecorationInput> = {}) =>
  decorateTodayView({
    view: todayViewOf(),
    weakest: null,
    nameOf,
    evening: null,
    questTrainer: "trainer",
    attempts: fresh,
    pending: false,
    streak: null,
    ...change,
  });

describe("which trainer the day is for", () => {
  const pick = (view: TodayView, change: Partial<Parameters<typeof pickQuestTrainer>[0]> = {}) =>
    pickQuestTrainer({
      view,
      weakest: null,
      trainers: ALL_TRAINERS,
      pendingTrainer: null,
      dayTrainer: null,
      ...change,
    });
  const pending = { trainer: "situation", topic: null, freeAnalysis: false } as const;
  const evening = { streak: 5, msLeft: 3_600_000, freeMiss: false };

  // The pending trainer is passed beside the view, because `pickQuestTrainer` doesn't read it from
  // there. The same second attempt gives a quest by day and none in the evening, when the
  // countdown of the streak has to stay visible.
  test.each([
    ["the recommended one", pick(todayViewOf({ weakest: unclear })), "diagnosis"],
    [
      "that of the weakest score, after practice",
      pick(todayViewOf({ practicedToday: true }), { weakest: unclear }),
      "diagnosis",
    ],
    ["impromptu, when nothing is weak", pick(todayViewOf({ practicedToday: true })), "trainer"],
    [
      "the one with a second attempt",
      pick(todayViewOf({ pending }), { pendingTrainer: "situation" }),
      "situation",
    ],
    [
      "none when that one could save a streak tonight",
      pick(todayViewOf({ pending, evening }), { pendingTrainer: "situation" }),
      null,
    ],
    ["none without diction to warm up", pick(todayViewOf(), { trainers: ["trainer"] }), null],
    ["none while a streak is at risk", pick(todayViewOf({ evening })), null],
    ["none for a first step", pick(todayViewOf({ hasHistory: false })), null],
  ])("%s", (_name, picked, expected) => expect(picked).toBe(expected));
});

test("the three steps lead from a diction card to the same topic with advice", () => {
  const start = decorate();
  expect(start.steps?.map(({ name, state }) => `${name}: ${state}`)).toEqual([
    "Разогрев: now",
    "Тема дня: next",
    "С советом: next",
  ]);
  expect(start.view).toMatchObject({ eyebrow: "Сегодня · 5 минут", cta: "Начать" });
  expect(start.questAction).toEqual({ kind: "tongue" });

  const warm = decorate({ attempts: { ...fresh, warmupRated: true } });
  expect(warm.view.cta).toBe("Дальше: тема дня");
  expect(warm.questAction).toEqual({ kind: "open", trainer: "trainer" });

  // One take completes the main step. The topic of that take goes into the action, so that the
  // second is on the same one.
  const attempts = { count: 1, last: topic, warmupRated: true };
  const spoken = decorate({ attempts });
  expect(spoken.view.cta).toBe("Дальше: с советом");
  expect(spoken.questAction).toEqual({ kind: "repeat", trainer: "trainer", ...topic });
  // A second attempt that already waits is continued instead of a new repeat.
  expect(decorate({ attempts, pending: true }).questAction).toEqual({ kind: "continue" });

  // With the second take no step is left to do, so the steps vanish and the button leads to the
  // practice hub.
  const done = decorate({ attempts: { ...attempts, count: 2 }, streak: 5 });
  expect(done.steps).toBeNull();
  expect(done.view).toMatchObject({
    kind: "done",
    eyebrow: "Тренировка дня выполнена",
    why: "Серия — 5 дней. Новые шаги — завтра после 05:00.",
    cta: "Ещё тренажёр",
    ctaVariant: "secondary",
    action: { kind: "practice_hub" },
  });
});

test("each trainer has its own length and its own words", () => {
  // The warm-up's 2 minutes and two takes of 5 make 12. For "diagnosis" it would be 2 + 2 × 1 = 4,
  // which is raised to the minimum of 5.
  expect(decorate({ questTrainer: "situation" }).view.eyebrow).toBe("Сегодня · 12 минут");
  const selfIntro = decorate({
    questTrainer: "diagnosis",
    attempts: { ...fresh, warmupRated: true },
  });
  expect(selfIntro.view).toMatchObject({
    eyebrow: "Сегодня · 5 минут",
    cta: "Дальше: минута о себе",
  });
});

test("the weakest score is named when the quest works on it, and only then", () => {
  expect(decorate({ weakest: vague }).view).toMatchObject({
    title: "Главное сейчас — примеры",
    why: "В последнем разборе «Примеры» — 41 из 100. Три коротких шага.",
  });
  // `unclear` belongs to "diagnosis", so a quest on "trainer" keeps its general title.
  expect(decorate({ weakest: unclear }).view.title).toBe("Тренировка дня");
});

test("until today's takes are known, no step is shown, but its trainer is recommended", () => {
  const view = todayViewOf({ practicedToday: true });
  // The view itself recommends diction here. The quest's trainer replaces it even while loading,
  // so that its tile needn't move when the takes arrive.
  expect(view.recommended).toBe("tongue");
  expect(decorate({ view, attempts: null })).toMatchObject({
    view: { kind: "loading", recommended: "trainer" },
    steps: null,
  });
});

test("the reason belongs to what the card shows, also after practice", () => {
  const view = todayViewOf({ practicedToday: true, weakest: vague });
  const next = decorate({ view, weakest: vague });
  // The card's button opens the diction card first, but the reason is about the quest's trainer,
  // so the action names that one.
  expect(explainedView(view, next, vague)).toMatchObject({
    basis: "weakest",
    action: { kind: "trainer", trainer: "trainer" },
  });
  // With no reason that fits the trainer, the very same view comes back, hence `toBe`.
  expect(explainedView(view, next, unclear)).toBe(view);

  // A finished quest explains itself, even though `vague` would fit its trainer.
  const attempts = { count: 2, last: topic, warmupRated: true };
  const done = decorate({ view, attempts });
  expect(explainedView(view, done, vague)).toBe(done.view);
});

test("a second take that waits is explained only when it comes next", () => {
  const pending = { trainer: "trainer", topic: "Паузы", freeAnalysis: false } as const;
  const view = todayViewOf({ practicedToday: true, pending });
  const explained = (attempts: TodayAttempts, weakest: WeakestCriterion | null = null) =>
    explainedView(view, decorate({ view, attempts, weakest, pending: true }), weakest);

  // A take was made before any diction card, so the main step is done and the warm-up is still the
  // next one.
  const beforeWarmup = { count: 1, last: topic, warmupRated: false };
  // The waiting take isn't what the button leads to, and no weakness fits. As a step is done, the
  // quest's view is explained as "done", though its button still leads on.
  expect(explained(beforeWarmup)).toMatchObject({ kind: "done", cta: "Дальше: разогрев" });
  expect(explained(beforeWarmup, vague)).toMatchObject({ kind: "next", basis: "weakest" });
  // After the warm-up the waiting take is the next step, so the view that asks to continue is the
  // right one to explain.
  expect(explained({ ...beforeWarmup, warmupRated: true })).toBe(view);
  // Of another day: it has chosen the trainer for today.
  expect(explained(fresh)).toBe(view);
});

test("a streak at risk asks for itself alone, and its time runs", () => {
  const evening = { streak: 5, msLeft: 3_600_000, freeMiss: false };
  const { view, eyebrowLive, steps } = decorate({
    view: todayViewOf({ evening }),
    evening,
    questTrainer: null,
  });
  expect(view).toMatchObject({
    title: "Сохраните серию",
    why: "Хватит карточки дикции.",
    meta: "",
  });
  // The eyebrow ends in a separator and a space, because the time left is put right after it.
  expect([eyebrowLive, steps]).toEqual(["Серия 5 дней · ещё ", null]);
});

test("without a quest, the length stands above the title", () => {
  const view = todayViewOf({ weakest: unclear });
  // The trainer's length is split: its minutes go into the eyebrow, and the rest joins the
  // trainer's name in `meta`.
  expect(decorate({ view, weakest: unclear, questTrainer: null }).view).toMatchObject({
    eyebrow: "Сегодня · 1 минута",
    title: "Главное сейчас — ясность",
    meta: "Самопрезентация · с разбором",
  });
  // Without a weakness `meta` holds only what follows the minutes, which is nothing for this
  // trainer. The pattern leaves the number of minutes open.
  const byGoal = decorate({ questTrainer: null }).view;
  expect(byGoal.eyebrow).toMatch(/^Сегодня · \d/);
  expect(byGoal.meta).toBe("");
});
