/*
 * Ties the first week to home: it builds the week from the home model, opens its steps, answers a
 * link that asks for today's step and reports whether there is a week. It also works out whether
 * something more can be tried today, from the server's list of practised trainers or from today's
 * count of attempts. The week is null while home is loading or offline, so the reports wait for a
 * settled, connected view.
 */
import { useEffect, useEffectEvent, useRef } from "react";
import { readQuizTrainerChoice } from "../../ui/state/home/quiz-trainer-choice";
import { useFirstWeekSwitches } from "../../ui/switches/switches";
import type { HomeModel } from "../home-model";
import type { HomeV11Options } from "../home-props";
import type { QuestTrainer } from "../v3/quest";
import { useTodayAttempts } from "../v3/use-today-attempts";
import {
  buildFirstWeek,
  type FirstWeekModel,
  type FirstWeekStep,
  firstWeekStepMark,
} from "./first-week";
import { chosenStep } from "./wow-state";

interface FirstWeek {
  week: FirstWeekModel | null;
  /** Something more can be tried today. */
  tryToday: boolean;
  startWeekStep: (step: FirstWeekStep) => void;
}

/** The first seven days of practice, for those who are in them. `v11` is absent while they are off. */
export function useFirstWeek(model: HomeModel, v11: HomeV11Options | undefined): FirstWeek {
  const { props, view, data, pending } = model;
  const { flags, handlers, tabActive } = props;
  const { progress } = data;
  const d2 = useFirstWeekSwitches().firstWeekD2 === true;
  const trainers = model.trainers.map(({ id }) => id);
  const isSettled = view.kind !== "loading";
  const isOffline = view.kind === "offline";

  const week =
    v11 && isSettled && !isOffline
      ? buildFirstWeek({
          firstWeek: progress?.firstWeek,
          todayKey: model.todayKey,
          trainers,
          firstMinute:
            flags.firstMinute && handlers.onFirstMinute !== undefined && data.firstMinuteEligible,
          voiceWarmup: model.extraTiles.some(({ id }) => id === "voice_warmup"),
          pendingImpromptu: pending?.trainer === "trainer",
          d2,
          streak: progress?.streak.current ?? null,
        })
      : null;

  function startWeekStep({ target }: FirstWeekStep) {
    switch (target.kind) {
      case "first_minute":
        // The handler may have gone missing since the step was planned or may never have been
        // there; the speech diagnosis opens instead.
        return (handlers.onFirstMinute ?? handlers.onSpeechDiagnosis)();
      case "voice_warmup":
        return model.openExtraTrainer("voice_warmup");
      case "continue":
        // The step can outlive its attempt, and the handler is optional; without either one the
        // trainer opens from the start.
        if (pending && handlers.onContinueSecondAttempt) {
          return handlers.onContinueSecondAttempt(pending);
        }
        return model.openTrainer("trainer");
      case "trainer":
        return model.openTrainer(target.trainer);
    }
  }

  // A link has asked for today's step. It waits until home knows which one that is.
  const hasLaunched = useRef(false);
  const launch = useEffectEvent(() => {
    // Reported even when no step opens, as with a week that is over or a day already practised, so
    // the request doesn't stay open.
    v11?.onWeekStepLaunched();
    if (week && !week.practicedToday) startWeekStep(week.today);
  });
  const isLaunching = v11?.weekStepLaunch === true;
  useEffect(() => {
    // Once the request is withdrawn the next one may launch again. Until then the ref keeps
    // changes of tab or view from opening the step twice.
    if (!isLaunching) hasLaunched.current = false;
    else if (tabActive && isSettled && !hasLaunched.current) {
      hasLaunched.current = true;
      launch();
    }
  }, [isLaunching, tabActive, isSettled]);

  const hasWeek = week !== null;
  // An effect event reads the current callback, so a new v11 object alone doesn't repeat the
  // report.
  const tellFirstWeek = useEffectEvent(() => v11?.onFirstWeek(hasWeek));
  // Without a line home shows no week, which says nothing about the person.
  const isKnown = v11 !== undefined && isSettled && !isOffline;
  // biome-ignore lint/correctness/useExhaustiveDependencies: each change is news
  useEffect(() => {
    if (isKnown) tellFirstWeek();
  }, [isKnown, hasWeek]);

  return {
    week,
    tryToday: useTryToday(model, week, v11?.firstrunWow === true),
    startWeekStep,
  };
}

/** Whose takes of today can be counted. */
const canBeTried = (step: FirstWeekStep | null): QuestTrainer | null => {
  // Only three trainers have takes to count. For "tongue", "diagnosis" and the targets that are no
  // trainer the answer is null.
  if (step?.target.kind !== "trainer") return null;
  const { trainer } = step.target;
  return trainer === "trainer" || trainer === "situation" || trainer === "speech" ? trainer : null;
};

function useTryToday(
  { props, data, trainers, todayKey }: HomeModel,
  week: FirstWeekModel | null,
  wow: boolean,
) {
  const isDone = week?.practicedToday === true;
  // The choice from the quiz matters only here, on a practised first day; from day 2 on the step
  // of the day decides.
  const isFirstDone = wow && isDone && week.day === 1;
  const chosen = week && isFirstDone ? chosenStep(week, readQuizTrainerChoice()) : null;

  function trainerToTry(): QuestTrainer | null {
    // With "trainer" on, the chosen step is counted, or "trainer" itself when there is none.
    // Otherwise the second wording may still offer today's own step.
    if (isFirstDone && trainers.some(({ id }) => id === "trainer")) {
      return chosen ? canBeTried(chosen) : "trainer";
    }
    return isDone && week.d2 ? canBeTried(week.today) : null;
  }
  const attempts = useTodayAttempts({
    accessToken: props.accessToken,
    trainer: trainerToTry(),
    active: props.tabActive,
    todayKey,
    refreshNonce: props.refreshNonce,
  });

  // The takes of the others aren't counted: they can be tried until the day names them.
  if (chosen && !canBeTried(chosen)) {
    // With no list for today this is undefined, and the step counts as not yet tried.
    const done = data.progress?.firstWeek?.trainers?.[todayKey];
    return !done?.includes(firstWeekStepMark(chosen));
  }
  // Only a known zero counts; while there is no answer nothing is offered on this ground.
  if (attempts?.count === 0) return true;
  // The first minute has no count of takes, so its state decides: a first day practised with
  // another trainer still lacks it.
  return (
    isDone && week.d2 && week.today.target.kind === "first_minute" && week.today.state !== "done"
  );
}
