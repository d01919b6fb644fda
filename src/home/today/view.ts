/*
 * Chooses the one thing that home suggests now and builds its card. `buildTodayView` tries the
 * situations in order of priority, and the first that applies wins. Small builders fill a draft
 * from the trainer's card and the copy, and `viewOf` completes it with defaults. Suggestions for a
 * first or next step then pass through `withinLimits`, which may swap them for an impromptu
 * without analysis. Nothing is kept between calls: the result follows from the input alone.
 */
import type { GoalKey } from "../../api/onboarding/onboarding";
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import type { CounterKey, UsageCounters } from "../../api/trainers/usage";
import { inQuotes } from "../../core/quotes";
import type { TrainerKey } from "../../core/trainer-key";
import type { WeakestCriterion } from "../../practice/history/weakest-criterion";
import { pickGoalTrainer } from "../../practice/start-now";
import { counterGateState, isOverForGood, QUOTA_COPY } from "../../trainers/framework/quota";
import { HOME_TRAINER_COPY } from "../../ui/trainer-names";
import type { PendingSecondAttempt } from "../../voice/second-attempt/pending-second";
import {
  HOME_COPY,
  HOME_CRITERION_LABELS,
  HOME_EXTRA_WHY,
  HOME_GOAL_WHY,
  HOME_STREAK_COPY,
  HOME_TRAINER_DURATION,
  HOME_WEAKEST_TIP,
} from "../copy";
import { SUGGESTED_TRAINER_KEY } from "../suggested-trainer";
import { homeTileStatus } from "./tile-status";

/* What home says to do now: one thing, why, and the button that starts it. */

type TodayAction =
  | { kind: "trainer"; trainer: BaseTrainerKey }
  | { kind: "first_minute" | "practice_hub" | "retry" };

export interface TodayView {
  /**
   * Other code branches on this: a tip can be hidden only for "next", and repeating the last
   * practice is offered only beside "next" and "done". Turning a "next" card into "limit"
   * therefore switches off both.
   */
  kind: "loading" | "offline" | "continue" | "streak" | "done" | "new" | "next" | "limit";
  eyebrow: string;
  eyebrowTone: "wine" | "teal";
  title: string;
  /** Empty texts are not shown. */
  why: string;
  meta: string;
  cta: string;
  ctaVariant: "primary" | "secondary";
  mascot: BaseTrainerKey;
  action: TodayAction;
  /** Its tile is marked. */
  recommended: BaseTrainerKey | null;
  /** Why this trainer and no other. */
  basis?: "weakest" | "goal";
  /** `meta` is the time until the app day ends: it may run. */
  resetCountdown?: boolean;
}

/** A streak that ends with this app day, unless somebody practises. */
export interface EveningThreat {
  streak: number;
  msLeft: number;
  /** It forgives a missed day. */
  freeMiss: boolean;
}

export interface TodayInput {
  /** Something that decides is still on its way. */
  loading: boolean;
  offline: boolean;
  /** Those that are on, in the order of their tiles. */
  trainers: readonly { id: BaseTrainerKey; title: string }[];
  quotas: UsageCounters | null;
  practicedToday: boolean;
  trainersDoneToday?: ReadonlySet<TrainerKey>;
  firstMinuteEligible: boolean;
  hasHistory: boolean;
  weakest: WeakestCriterion | null;
  /**
   * Ignored while its trainer is off; the choice then goes on as if nothing were waiting.
   */
  pending: Pick<PendingSecondAttempt, "trainer" | "topic" | "freeAnalysis"> | null;
  goalChosen: boolean;
  goalKey?: GoalKey;
  /** Impromptu takes get an analysis. */
  impromptuAi: boolean;
  /** A tip that was hidden: "weakest:clarity", "goal:tongue". */
  dismissedTip: string | null;
  evening?: EveningThreat | null;
}

/**
 * The order of the checks is the order of priority. A second attempt comes before the finished
 * day, so it is offered even to somebody who has practised today, and the first minute comes after
 * it, where `doneView` offers it as an extra instead.
 */
export function buildTodayView(input: TodayInput): TodayView {
  if (input.loading) return LOADING;
  if (input.offline) return offlineView(input);

  const { pending, practicedToday } = input;
  // Worked out before the second attempt is looked at, because that card changes its texts when
  // finishing it would save the streak as well.
  const threat = streakAtRisk(input);
  if (pending && isOn(input, pending.trainer)) return continueView(input, pending, threat);
  if (threat) return streakView(input, threat);
  if (practicedToday) return doneView(input);
  if (input.firstMinuteEligible) return FIRST_MINUTE;
  // Somebody new gets an impromptu as a first step; if that trainer is off, the ordinary next step
  // serves them too.
  if (!input.hasHistory && isOn(input, "trainer")) return withinLimits(input, firstStepView(input));
  return withinLimits(input, nextView(input));
}

/**
 * What a view can't do without. The other fields have defaults in `viewOf` or may be missing.
 */
type Draft = Partial<TodayView> &
  Pick<TodayView, "kind" | "eyebrow" | "title" | "cta" | "mascot" | "action">;

/**
 * The draft is spread last so that it wins over the defaults. A key that is present but undefined
 * would wipe out its default, so leave such keys out.
 */
const viewOf = (draft: Draft): TodayView => ({
  eyebrowTone: "wine",
  why: "",
  meta: "",
  ctaVariant: "primary",
  recommended: null,
  ...draft,
});

const isOn = ({ trainers }: TodayInput, trainer: BaseTrainerKey) =>
  trainers.some(({ id }) => id === trainer);

const titleOf = ({ trainers }: TodayInput, trainer: BaseTrainerKey) =>
  trainers.find(({ id }) => id === trainer)?.title ?? HOME_TRAINER_COPY[trainer].title;

/** The card of one trainer: its name, its length, its picture and the way in. */
const trainerCard = (input: TodayInput, trainer: BaseTrainerKey) => ({
  title: titleOf(input, trainer),
  meta: HOME_TRAINER_DURATION[trainer],
  mascot: trainer,
  action: { kind: "trainer", trainer } as const,
  recommended: trainer,
});

/**
 * One object shared by all calls, so it must not be changed by whoever receives it. Its texts are
 * empty; the mascot and the action are there because a draft requires them.
 */
const LOADING = viewOf({
  kind: "loading",
  eyebrow: "",
  title: "",
  cta: "",
  mascot: "trainer",
  action: { kind: "retry" },
});

/**
 * Returned as it is to somebody who hasn't practised today, and spread into a new card on a day
 * that is done. It is shared, so don't modify it in place.
 */
const FIRST_MINUTE = viewOf({
  kind: "new",
  eyebrow: HOME_COPY.eyebrowFirstMinute,
  title: HOME_COPY.firstMinuteTitle,
  why: HOME_COPY.firstMinuteWhy,
  meta: HOME_COPY.firstMinuteMeta,
  cta: HOME_COPY.ctaStart,
  mascot: "diagnosis",
  action: { kind: "first_minute" },
});

/** Diction needs no network; without it there is nothing to do but try again. */
function offlineView(input: TodayInput): TodayView {
  const common = { kind: "offline", eyebrow: HOME_COPY.eyebrowOffline } as const;
  if (isOn(input, "tongue")) {
    // `recommended: null` has to come after the trainer's card, which would otherwise mark the
    // tile of diction.
    return viewOf({
      ...common,
      ...trainerCard(input, "tongue"),
      why: HOME_COPY.offlineWhy,
      cta: HOME_COPY.ctaStart,
      recommended: null,
    });
  }
  return viewOf({
    ...common,
    title: HOME_COPY.offlineNoTrainerTitle,
    why: HOME_COPY.offlineNoTrainerWhy,
    cta: HOME_COPY.ctaRetry,
    ctaVariant: "secondary",
    mascot: "tongue",
    action: { kind: "retry" },
  });
}

function streakAtRisk({ evening, practicedToday, trainers }: TodayInput): EveningThreat | null {
  // With no trainer on, nothing on home could save the streak, so there is no threat to show. A
  // missing `evening`, a streak of 0 and a day already practised also give null.
  const isReal = evening && evening.streak > 0 && !practicedToday && trainers.length > 0;
  return isReal ? evening : null;
}

function continueView(
  input: TodayInput,
  { trainer, topic, freeAnalysis }: NonNullable<TodayInput["pending"]>,
  threat: EveningThreat | null,
): TodayView {
  const card = trainerCard(input, trainer);
  const { limitMeta: minute, continueFree } = HOME_COPY;
  // The order of the spreads matters. The topic's title replaces the plain one from the card, and
  // a threat comes last to replace both `why` and `meta`: "1 мин · та же тема" becomes the time
  // left. A null threat spreads to nothing.
  return viewOf({
    ...card,
    kind: "continue",
    eyebrow: HOME_COPY.eyebrowContinue,
    title: topic ? `${card.title}: ${inQuotes(topic)}` : card.title,
    why: HOME_COPY.continueWhy,
    meta: freeAnalysis ? `${minute} · ${continueFree}` : minute,
    cta: HOME_COPY.ctaContinue,
    ...(threat && { ...timeLeft(threat), why: HOME_STREAK_COPY.whyContinue }),
  });
}

const timeLeft = ({ msLeft }: EveningThreat) => ({
  meta: HOME_STREAK_COPY.left(msLeft),
  resetCountdown: true,
});

/** The shortest thing there is: one card of diction, if it is on. */
function streakView(input: TodayInput, threat: EveningThreat): TodayView {
  const hasTongue = isOn(input, "tongue");
  // Only the picture, the action and the marked tile are taken over from the next step; its texts
  // and kind are dropped. If the weakest score points to "diagnosis" and that is spent,
  // `withinLimits` turns it into "trainer", and the card still reads as one about the streak.
  const { mascot, action, recommended } = hasTongue
    ? trainerCard(input, "tongue")
    : withinLimits(input, nextView(input));
  return viewOf({
    kind: "streak",
    eyebrow: HOME_STREAK_COPY.eyebrow,
    title: HOME_STREAK_COPY.title(threat.streak),
    why: hasTongue ? HOME_STREAK_COPY.whyTongue : HOME_STREAK_COPY.whyAny,
    cta: hasTongue ? HOME_STREAK_COPY.ctaTongue : HOME_STREAK_COPY.ctaAny,
    mascot,
    action,
    recommended,
    ...timeLeft(threat),
  });
}

/** What to offer on top of a day that is done, the lightest first. */
const EXTRA_ORDER = [
  "tongue",
  "trainer",
  "speech",
  "situation",
  "diagnosis",
] as const satisfies BaseTrainerKey[];

function doneView(input: TodayInput): TodayView {
  const common = {
    kind: "done",
    eyebrow: HOME_COPY.eyebrowDone,
    eyebrowTone: "teal",
    ctaVariant: "secondary",
  } as const;
  if (input.firstMinuteEligible) {
    // `common` must follow `FIRST_MINUTE` to turn its kind from "new" into "done" and to change
    // the eyebrow, the tone and the button's look. The length and the button's text remain.
    return viewOf({
      ...FIRST_MINUTE,
      ...common,
      title: HOME_COPY.extraTitle(HOME_COPY.firstMinuteTitle),
      why: HOME_COPY.firstMinuteExtraWhy,
    });
  }
  // Only a chip that says "out" rules a trainer out; a null status, as for unknown counters, does
  // not. With diction done and "spin" spent, the search passes "tongue" and "trainer" and stops at
  // "speech".
  const extra = EXTRA_ORDER.find(
    (trainer) =>
      isOn(input, trainer) &&
      !input.trainersDoneToday?.has(trainer) &&
      homeTileStatus(trainer, input.quotas)?.kind !== "out",
  );
  if (extra) {
    const card = trainerCard(input, extra);
    return viewOf({
      ...common,
      ...card,
      title: HOME_COPY.extraTitle(card.title),
      why: HOME_EXTRA_WHY[extra],
      cta: HOME_COPY.ctaWarmUp,
    });
  }
  return viewOf({
    ...common,
    title: HOME_COPY.allDoneTitle,
    why: HOME_COPY.allDoneWhy,
    cta: HOME_COPY.ctaAllTrainers,
    mascot: "tongue",
    action: { kind: "practice_hub" },
  });
}

/**
 * The tile isn't marked here, though it is once `withinLimits` replaces this card. Without
 * `impromptuAi` there is no counter to check, and the card stays as it is.
 */
const firstStepView = (input: TodayInput): TodayView =>
  viewOf({
    ...trainerCard(input, "trainer"),
    kind: "new",
    eyebrow: HOME_COPY.eyebrowFirstStep,
    why: input.impromptuAi ? HOME_COPY.impromptuWhyAi : HOME_COPY.impromptuWhy,
    cta: HOME_COPY.ctaStart,
    recommended: null,
  });

/** By the weakest score, else by the goal. */
function nextView(input: TodayInput): TodayView {
  const common = {
    kind: "next",
    eyebrow: HOME_COPY.eyebrowNext,
    cta: HOME_COPY.ctaStart,
  } as const;
  const byScore = weakestTip(input);
  if (byScore) {
    const { trainer, why } = byScore;
    return viewOf({ ...common, ...trainerCard(input, trainer), why, basis: "weakest" });
  }
  // Nothing is picked when no trainer is on; the card then leads to the list of all trainers.
  const trainer = goalTrainer(input);
  if (trainer) {
    const why = HOME_GOAL_WHY[trainer];
    return viewOf({ ...common, ...trainerCard(input, trainer), why, basis: "goal" });
  }
  return viewOf({
    ...common,
    title: HOME_COPY.trainersTitle,
    cta: HOME_COPY.ctaAllTrainers,
    mascot: "trainer",
    action: { kind: "practice_hub" },
    basis: "goal",
  });
}

function weakestTip(input: TodayInput) {
  if (!input.weakest) return null;
  const { criterion, score, trainerId } = input.weakest;
  const trainer = SUGGESTED_TRAINER_KEY[trainerId];
  // The key has to match what `weakestTipKey` in hidden-tip.ts builds, or a hidden tip would come
  // back. It names the criterion, not the trainer, so a different weakest criterion shows its tip
  // again.
  if (!isOn(input, trainer) || input.dismissedTip === `weakest:${criterion}`) return null;
  const label = HOME_CRITERION_LABELS[criterion];
  return { trainer, why: HOME_COPY.weakestWhy(label, score, HOME_WEAKEST_TIP[trainerId]) };
}

/** Hiding the tip for the only trainer changes nothing. */
function goalTrainer({ trainers, dismissedTip, goalChosen, goalKey }: TodayInput) {
  const ids = trainers.map(({ id }) => id);
  // A hidden "weakest:clarity" matches no id here, so hiding that tip leaves the choice by goal
  // untouched.
  const wanted = ids.filter((id) => dismissedTip !== `goal:${id}`);
  return pickGoalTrainer(wanted.length > 0 ? wanted : ids, { goalChosen, goalKey });
}

/** The counter of the analyses that a trainer lives on. */
function analysisCounter(trainer: BaseTrainerKey, impromptuAi: boolean): CounterKey | null {
  // Diction and speech have no such counter. They yield null, and `withinLimits` never replaces
  // their cards.
  if (trainer === "diagnosis") return "diagnosis";
  if (trainer === "situation") return "persuasion";
  return trainer === "trainer" && impromptuAi ? "impromptu" : null;
}

/** With the analyses spent, an impromptu without one is the next best thing. */
function withinLimits(input: TodayInput, view: TodayView): TodayView {
  // A card that opens no trainer has no analyses to run out of, and without the impromptu trainer
  // there is nothing to put in its place, so a spent trainer is still shown.
  if (view.action.kind !== "trainer" || !isOn(input, "trainer")) return view;
  const key = analysisCounter(view.action.trainer, input.impromptuAi);
  const counter = key && input.quotas?.counters[key];
  const gate = counterGateState(counter);
  if (!key || gate === "open") return view;
  // When the analyses are over for good, the texts must not promise new ones for tomorrow.
  const isForGood = isOverForGood(key, gate, counter);
  // Built afresh from the impromptu's card. Of the old view only `basis` survives, so the reason
  // for the first choice isn't lost.
  return viewOf({
    ...trainerCard(input, "trainer"),
    kind: "limit",
    eyebrow: isForGood ? QUOTA_COPY.analysesOver : HOME_COPY.eyebrowLimitCap,
    title: HOME_COPY.limitTitle,
    why: isForGood ? HOME_COPY.limitWhyForGood : HOME_COPY.limitWhyDay,
    meta: HOME_COPY.limitMeta,
    cta: HOME_COPY.ctaStartNoAnalysis,
    ...(view.basis && { basis: view.basis }),
  });
}
