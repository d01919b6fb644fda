/*
 * Turns the day's view into an explanation: a lead sentence, and the list of rules with the one
 * that decided marked. The current rule is derived from the view's kind and basis, not worked out
 * again from the facts. The lead is then worded from that rule and the facts behind it, while each
 * rule's detail is written whether or not it is current.
 */
import type { GoalKey } from "../../api/onboarding/onboarding";
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import { daysCountText } from "../../core/plural-ru";
import { track } from "../../core/telemetry/queue";
import type { WeakestCriterion } from "../../practice/history/weakest-criterion";
import type { PendingSecondAttempt } from "../../voice/second-attempt/pending-second";
import { formatTimeLeft, HOME_CRITERION_LABELS } from "../copy";
import type { EveningThreat, TodayView } from "../today/view";

/* Why home recommends what it does, in plain words. */

export const TODAY_WHY_COPY = {
  link: "Почему это?",
  title: "Почему это?",
  orderTitle: "Как мы выбираем",
  footer: "Хотите другое — все тренажёры ниже и в «Практике».",
  now: "сейчас",
} as const;

/** In the order in which home goes by them. */
const RULE_TITLES = {
  continue: "Незаконченная попытка",
  streak: "Серия под угрозой",
  first: "Первый шаг",
  weakest: "Главное из последнего разбора",
  goal: "Ваша цель",
} as const;
/**
 * Derived from the titles, so a new rule starts there; the switch in todayWhyRuleDetail then needs
 * a case for it.
 */
type TodayWhyRuleId = keyof typeof RULE_TITLES;

const GOAL_LABELS: Readonly<Record<GoalKey, string>> = {
  work: "Рабочие разговоры",
  public: "Выступления",
  personal: "Личное общение",
};

export interface TodayWhyInput {
  view: TodayView;
  nameOf: (trainer: BaseTrainerKey) => string;
  weakest: WeakestCriterion | null;
  evening: EveningThreat | null;
  pending: Pick<PendingSecondAttempt, "topic"> | null;
  goalChosen: boolean;
  /**
   * Can be absent even when goalChosen is true; the goal then counts as not chosen in the texts.
   */
  goalKey?: GoalKey;
  /**
   * Null and 0 both leave the series out of the lead.
   */
  streak: number | null;
}

interface TodayWhyRule {
  id: TodayWhyRuleId;
  title: string;
  detail: string;
  /** It has chosen what home recommends now. */
  current: boolean;
}

export interface TodayWhyModel {
  /** Empty when there is nothing to explain. */
  lead: string;
  rules: TodayWhyRule[];
  footer: string;
}

export function buildTodayWhy(input: TodayWhyInput): TodayWhyModel {
  const current = todayWhyCurrentRule(input.view);
  // String keys keep the order they were written in, so the order of RULE_TITLES is the order on
  // screen. The cast is needed because Object.keys returns plain strings.
  const ids = Object.keys(RULE_TITLES) as TodayWhyRuleId[];
  return {
    lead: todayWhyLead(input, current),
    rules: ids.map((id) => ({
      id,
      title: RULE_TITLES[id],
      detail: todayWhyRuleDetail(id, input),
      current: id === current,
    })),
    footer: TODAY_WHY_COPY.footer,
  };
}

/**
 * "streak" and "continue" are rule ids themselves, and "new" stands for "first". "next" and
 * "limit" don't tell why they were chosen, so their basis does. Other kinds, such as "offline" and
 * "done", have no current rule.
 */
function todayWhyCurrentRule({ kind, basis }: TodayView): TodayWhyRuleId | null {
  switch (kind) {
    case "streak":
    case "continue":
      return kind;
    case "new":
      return "first";
    case "next":
    case "limit":
      return basis ?? null;
    default:
      return null;
  }
}

const quoted = (text: string) => `«${text}»`;
const chosenGoal = ({ goalChosen, goalKey }: TodayWhyInput) =>
  goalChosen && goalKey ? quoted(GOAL_LABELS[goalKey]) : null;

/**
 * The order of the checks matters: the state of the day (offline, done, limit) comes before the
 * rules, as a limit view may carry a rule that would otherwise word the lead. A rule whose facts
 * are missing falls through to the empty string.
 */
function todayWhyLead(input: TodayWhyInput, rule: TodayWhyRuleId | null): string {
  const { view, evening, pending, weakest } = input;
  const trainer = view.action.kind === "trainer" ? view.action.trainer : null;
  // Null unless the action opens a trainer, so each sentence that uses the name needs a wording
  // without it.
  const name = trainer && quoted(input.nameOf(trainer));

  if (view.kind === "offline") {
    return trainer
      ? "Нет сети. Карточки дикции работают и без неё, а разборы вернутся, когда сеть появится."
      : "Нет сети. Тренажёры откроются, когда она появится.";
  }
  if (view.kind === "done") return doneLead(input);
  if (view.kind === "limit") {
    return `${view.eyebrow}. «Экспромт» без разбора всё равно тренирует: запись и самооценка останутся.`;
  }
  // The action decides what is enough to save the streak: a single diction card for "tongue", a
  // whole training for another.
  if (rule === "streak" && evening) {
    const enough = trainer === "tongue" ? "Одна карточка дикции" : "Одна тренировка";
    return `Сегодня ещё не было практики. ${enough} до 05:00 сохранит серию.`;
  }
  if (rule === "continue" && pending) {
    const where = name ? `В тренажёре ${name} осталась` : "Осталась";
    const topic = pending.topic ? ` на тему ${quoted(pending.topic)}` : "";
    const lead = `${where} вторая попытка${topic}. Со второго раза слышно, что изменилось.`;
    // A second attempt can save the streak as well. With a streak of 5 and 425 minutes left, the
    // sentence gains "5 дней" and "7 ч 5 мин".
    if (!evening) return lead;
    const days = daysCountText(evening.streak);
    const left = formatTimeLeft(evening.msLeft);
    return `${lead} Она же сохранит серию — ${days}, до 05:00 по Москве осталось ${left}.`;
  }
  if (rule === "first") {
    return view.action.kind === "first_minute"
      ? "Вы ещё не записывали речь. Минута о себе бесплатная — разбор покажет, с чего начать."
      : "Разборов пока нет. «Экспромт» — минута на случайную тему, с него проще всего начать.";
  }
  if (rule === "weakest" && weakest) {
    const label = quoted(HOME_CRITERION_LABELS[weakest.criterion]);
    const score = `В последнем разборе ${label} — ${weakest.score} из 100, ниже других.`;
    return name ? `${score} ${name} тренирует как раз это.` : score;
  }
  if (rule === "goal") return goalLead(name, chosenGoal(input));
  return "";
}

/**
 * The action tells whether there is more to do today: "practice_hub" points to tomorrow, and any
 * other action offers something further now.
 */
function doneLead({ view, streak }: TodayWhyInput): string {
  const series = streak && streak > 0 ? `, серия ${daysCountText(streak)}` : "";
  const next =
    view.action.kind === "practice_hub"
      ? "Завтра после 05:00 по Москве можно продолжить."
      : "Хотите ещё — вот что можно сделать сегодня.";
  return `Сегодня вы уже занимались — день засчитан${series}. ${next}`;
}

/**
 * A missing name wins over a missing goal, since both other sentences recommend a trainer by name.
 */
function goalLead(name: string | null, goal: string | null): string {
  if (!name) return "Выберите любой тренажёр — все они ниже.";
  return goal
    ? `Вы выбрали цель ${goal} — для неё подходит ${name}.`
    : `Цель пока не выбрана — начнём с тренажёра ${name}.`;
}

/**
 * Goes by the facts alone, not by the current rule, so every rule has a text; just "weakest" and
 * "goal" vary with the input.
 */
function todayWhyRuleDetail(rule: TodayWhyRuleId, input: TodayWhyInput): string {
  const { weakest } = input;
  const goal = chosenGoal(input);
  switch (rule) {
    case "streak":
      return "вечером — одна минута, чтобы её не потерять";
    case "continue":
      return "вторая запись той же темы";
    case "first":
      return "первая запись, пока разборов нет";
    case "weakest":
      return weakest
        ? `${quoted(HOME_CRITERION_LABELS[weakest.criterion])} — ${weakest.score} из 100 в последнем разборе`
        : "появится после первого разбора";
    case "goal":
      return goal ? `вы выбрали ${goal}` : "пока не выбрана";
  }
}

/**
 * Sends the kind of the view as the state, without the lead or any of the user's scores.
 */
export const trackTodayWhyOpen = ({ kind }: TodayView) =>
  track("home_today_why_open", { state: kind });
