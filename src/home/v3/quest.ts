import type { BaseTrainerKey } from "../../api/trainers/start-now";
import type { WeakestCriterion } from "../../practice/history/weakest-criterion";
import { HOME_CRITERION_LABELS, HOME_TRAINER_DURATION, HOME_WEAKEST_TIP } from "../copy";
import { SUGGESTED_TRAINER_KEY } from "../suggested-trainer";
import type { EveningThreat, TodayView } from "../today/view";
import { HOME_V3_BLOCK_COPY as COPY } from "./copy";

/*
 * The training of the day: the recommended trainer in three short steps, a diction card to warm up,
 * the take itself, and a second one with its advice. Only its trainer is stored, for the day; what was
 * practised today says how far it has come.
 */

/** Diction is the warm-up of all the others. */
export type QuestTrainer = Exclude<BaseTrainerKey, "tongue">;

export interface QuestStep {
  key: "warmup" | "main" | "advice";
  name: string;
  state: "done" | "now" | "next";
}

export interface TodayAttempts {
  /** Takes of the trainer on this app day. */
  count: number;
  /** The latest one. */
  last: { topicId: string; topicTitle: string | null } | null;
  /** A diction card was recorded today. */
  warmupRated: boolean;
}

type QuestAction =
  | { kind: "tongue" | "continue" }
  | { kind: "open"; trainer: QuestTrainer }
  | {
      kind: "repeat";
      trainer: "trainer" | "situation";
      topicId: string;
      topicTitle: string | null;
    };

/** The day's view as the card shows it. */
export interface TodayDecoration {
  view: TodayView;
  /** An eyebrow that the time left until the end of the app day follows. */
  eyebrowLive: string | null;
  steps: QuestStep[] | null;
  /** In place of the trainer's figure. */
  art: string | null;
  questAction: QuestAction | null;
  /** It gives advice that can be hidden. */
  hasTip: boolean;
}

const QUEST_WARMUP_MINUTES = 2;
const QUEST_MIN_MINUTES = 5;
const QUEST_ART = "/trainers/modes/practice_day.webp";
const QUEST_DONE_ART = "/communications/mascot-v2/streak_week.jpg";

interface PickInput {
  view: TodayView;
  weakest: WeakestCriterion | null;
  trainers: readonly BaseTrainerKey[];
  pendingTrainer: BaseTrainerKey | null;
  /** What the card offered before today's practice. */
  dayTrainer: string | null;
}

const questTrainerOf = (trainer: BaseTrainerKey | null | undefined): QuestTrainer | null =>
  trainer && trainer !== "tongue" ? trainer : null;

/** Null: today has no quest. */
export function pickQuestTrainer({
  view,
  weakest,
  trainers,
  pendingTrainer,
  dayTrainer,
}: PickInput): QuestTrainer | null {
  if (!trainers.includes("tongue")) return null;
  const impromptu = trainers.includes("trainer") ? "trainer" : null;
  switch (view.kind) {
    case "continue":
      // With the streak at risk, its time runs on the card, and the steps would hide it.
      return view.resetCountdown ? null : questTrainerOf(pendingTrainer);
    case "next":
      return questTrainerOf(openedTrainer(view)) ?? impromptu;
    case "done": {
      const begun = trainers.find((trainer) => trainer === dayTrainer);
      const wanted = begun ?? (weakest && SUGGESTED_TRAINER_KEY[weakest.trainerId]);
      return (wanted && trainers.includes(wanted) && questTrainerOf(wanted)) || impromptu;
    }
    default:
      return null;
  }
}

/**
 * What "Почему это?" explains: that which the card shows, by the reason that has chosen its trainer. A
 * second take that waits is the reason only when it is the next step.
 */
export function explainedView(
  view: TodayView,
  { view: shown, steps, questAction }: Pick<TodayDecoration, "view" | "steps" | "questAction">,
  weakest: WeakestCriterion | null,
): TodayView {
  if (shown.kind === "done") return shown;
  const isAfterPractice = view.kind === "done";
  const waits = view.kind === "continue" && questAction !== null && questAction.kind !== "continue";
  const trainer = (isAfterPractice || waits) && shown.kind === "next" ? shown.recommended : null;
  if (trainer && focusOf(weakest, trainer)) {
    return { ...shown, action: { kind: "trainer", trainer }, basis: "weakest" };
  }
  const hasBegun = steps?.some(({ state }) => state === "done");
  return waits && hasBegun ? { ...shown, kind: "done" } : view;
}

const openedTrainer = ({ action }: TodayView) =>
  action.kind === "trainer" ? action.trainer : null;

interface QuestState {
  trainer: QuestTrainer;
  warmupDone: boolean;
  count: number;
}

function questSteps({ trainer, warmupDone, count }: QuestState): QuestStep[] {
  const { warmup, main, advice } = COPY.questSteps;
  const steps = [
    { key: "warmup", name: warmup, isDone: warmupDone },
    { key: "main", name: main[trainer], isDone: count >= 1 },
    { key: "advice", name: advice, isDone: count >= 2 },
  ] as const;
  const now = steps.find(({ isDone }) => !isDone);
  return steps.map(({ isDone, ...step }) => ({
    ...step,
    state: isDone ? "done" : step.key === now?.key ? "now" : "next",
  }));
}

export interface DecorationInput {
  view: TodayView;
  weakest: WeakestCriterion | null;
  nameOf: (trainer: BaseTrainerKey) => string;
  evening: EveningThreat | null;
  questTrainer: QuestTrainer | null;
  /** Null until they are loaded. */
  attempts: TodayAttempts | null;
  /** A second attempt waits in the quest's trainer. */
  pending: boolean;
  streak: number | null;
}

export function decorateTodayView(input: DecorationInput): TodayDecoration {
  const { view, questTrainer, attempts } = input;
  if (view.kind === "streak") return streakDecoration(input);
  if (questTrainer) {
    // Whose day it is, is known already: its tile needn't move when the steps come.
    return attempts
      ? questDecoration(input, questTrainer, attempts)
      : plain({ ...view, kind: "loading", recommended: questTrainer });
  }
  const trainer = openedTrainer(view);
  return plain(view.kind === "next" && trainer ? nextView(input, trainer) : view);
}

const plain = (view: TodayView): TodayDecoration => ({
  view,
  eyebrowLive: null,
  steps: null,
  art: null,
  questAction: null,
  hasTip: true,
});

function streakDecoration({ view, evening }: DecorationInput): TodayDecoration {
  const isTongue = openedTrainer(view) === "tongue";
  return {
    ...plain({
      ...view,
      title: isTongue ? COPY.streakTitleTongue : COPY.streakTitleAny,
      why: isTongue ? COPY.streakWhyTongue : COPY.streakWhyAny,
      meta: "",
      resetCountdown: false,
    }),
    eyebrowLive: COPY.streakEyebrow(evening?.streak ?? 0),
  };
}

/** "1 мин · с разбором" is one minute, and "с разбором". */
function durationOf(trainer: BaseTrainerKey): { minutes: number | null; rest: string } {
  const label = HOME_TRAINER_DURATION[trainer];
  const [all, minutes] = label.match(/^(\d+)\sмин(?:\s·\s)?/) ?? [];
  return all
    ? { minutes: Number(minutes), rest: label.slice(all.length) }
    : { minutes: null, rest: label };
}

/** The weakest score that the trainer works on. */
function focusOf(weakest: WeakestCriterion | null, trainer: BaseTrainerKey) {
  if (!weakest || SUGGESTED_TRAINER_KEY[weakest.trainerId] !== trainer) return null;
  const { criterion, score, trainerId } = weakest;
  return { label: HOME_CRITERION_LABELS[criterion], score, tip: HOME_WEAKEST_TIP[trainerId] };
}

function questDecoration(
  input: DecorationInput,
  trainer: QuestTrainer,
  attempts: TodayAttempts,
): TodayDecoration {
  const { warmupRated: warmupDone, count } = attempts;
  const steps = questSteps({ trainer, warmupDone, count });
  const now = steps.find(({ state }) => state === "now");
  if (!now) {
    return {
      ...plain({
        kind: "done",
        eyebrow: COPY.questDoneEyebrow,
        eyebrowTone: "teal",
        title: COPY.questDoneTitle,
        why: COPY.questDoneWhy(input.streak ?? 0),
        meta: "",
        cta: COPY.questDoneCta,
        ctaVariant: "secondary",
        mascot: trainer,
        action: { kind: "practice_hub" },
        recommended: trainer,
      }),
      art: QUEST_DONE_ART,
    };
  }

  const focus = focusOf(input.weakest, trainer);
  const minutes = QUEST_WARMUP_MINUTES + 2 * (durationOf(trainer).minutes ?? 1);
  const opened = now.key === "warmup" ? "tongue" : trainer;
  const mainNames: Partial<Record<QuestTrainer, string>> = COPY.questNextMain;
  const nextName = (now.key === "main" && mainNames[trainer]) || now.name;
  return {
    view: {
      kind: "next",
      eyebrow: COPY.todayMinutes(Math.max(QUEST_MIN_MINUTES, minutes)),
      eyebrowTone: "wine",
      title: focus ? COPY.focusTitle(focus.label) : COPY.questTitle,
      why: focus ? COPY.questWhyWeakest(focus.label, focus.score) : COPY.questWhy,
      meta: "",
      cta: steps.some(({ state }) => state === "done") ? COPY.questNext(nextName) : COPY.questStart,
      ctaVariant: "primary",
      mascot: opened,
      action: { kind: "trainer", trainer: opened },
      recommended: trainer,
    },
    eyebrowLive: null,
    steps,
    art: QUEST_ART,
    questAction: questActionOf(now, trainer, attempts, input.pending),
    hasTip: focus !== null,
  };
}

function questActionOf(
  { key }: QuestStep,
  trainer: QuestTrainer,
  { last }: TodayAttempts,
  pending: boolean,
): QuestAction {
  if (key === "warmup") return { kind: "tongue" };
  if (key === "advice" && pending) return { kind: "continue" };
  if (key === "advice" && last && (trainer === "trainer" || trainer === "situation")) {
    return { kind: "repeat", trainer, ...last };
  }
  return { kind: "open", trainer };
}

/** Without a quest: how long it takes stands above, what it is good for below. */
function nextView({ view, weakest, nameOf }: DecorationInput, trainer: BaseTrainerKey): TodayView {
  const { minutes, rest } = durationOf(trainer);
  const eyebrow = minutes === null ? view.eyebrow : COPY.todayMinutes(minutes);
  const focus = view.basis === "weakest" ? focusOf(weakest, trainer) : null;
  if (!focus) return { ...view, eyebrow, meta: rest };
  return {
    ...view,
    eyebrow,
    title: COPY.focusTitle(focus.label),
    why: COPY.focusWhy(focus.label, focus.score, focus.tip),
    meta: [nameOf(trainer), rest].filter(Boolean).join(" · "),
  };
}
