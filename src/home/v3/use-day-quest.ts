/*
 * Adds the training of the day to the home model. A trainer is picked from the view and the kept
 * choice, today's attempts with it are loaded, and both go into the decoration that supplies the
 * card and its action. With the quest off, the model's own view, extras and action pass through
 * unchanged.
 */
import { useEffect, useMemo } from "react";
import type { HomeModel, TodayExtras } from "../home-model";
import { weakestTipKey } from "../today/hidden-tip";
import type { TodayView } from "../today/view";
import { keepDayTrainer, readDayTrainer } from "./day-trainer";
import { decorateTodayView, pickQuestTrainer, type TodayDecoration } from "./quest";
import { useTodayAttempts } from "./use-today-attempts";

interface DayQuest {
  /**
   * Null exactly when the quest is off; while it merely waits, there is a decoration built without
   * a quest trainer.
   */
  decoration: TodayDecoration | null;
  /** What the day's card shows. */
  view: TodayView;
  extras: TodayExtras;
  onAction: (view: TodayView) => void;
}

/** The training of the day. It has to wait while `isFree` is false: the first week comes before it. */
export function useDayQuest(model: HomeModel, isOn: boolean, isFree: boolean): DayQuest {
  const { props, view, data, pending, todayKey, extras } = model;
  const { weakest, progress } = data;
  const { accessToken, tabActive, refreshNonce, handlers } = props;

  // biome-ignore lint/correctness/useExhaustiveDependencies: it was kept while they were others
  const dayTrainer = useMemo(
    () => readDayTrainer(accessToken, todayKey),
    [accessToken, todayKey, view.kind, weakest],
  );
  // Null here also keeps useTodayAttempts from loading anything. The trainer kept for this day is
  // one of the inputs to the choice.
  const questTrainer =
    isOn && isFree
      ? pickQuestTrainer({
          view,
          weakest,
          trainers: model.trainers.map(({ id }) => id),
          pendingTrainer: pending?.trainer ?? null,
          dayTrainer,
        })
      : null;
  // Written after the render, so that a later read for the same token and day finds this choice. A
  // null choice leaves what was kept alone.
  useEffect(() => {
    if (questTrainer) keepDayTrainer(accessToken, todayKey, questTrainer);
  }, [accessToken, todayKey, questTrainer]);
  const attempts = useTodayAttempts({
    accessToken,
    trainer: questTrainer,
    active: tabActive,
    todayKey,
    refreshNonce,
  });
  // This return has to stay below all the hooks, since React needs them called in the same order
  // on every render.
  if (!isOn) return { decoration: null, view, extras, onAction: model.onTodayAction };

  // The dismissed tip is compared by the key of the current weakest criterion, so a dismissal
  // holds for as long as that key stays the same.
  const isHidden = weakest !== null && model.dismissedTip === weakestTipKey(weakest);
  const decoration = decorateTodayView({
    view,
    weakest: isHidden ? null : weakest,
    nameOf: model.nameOf,
    evening: model.evening,
    questTrainer,
    attempts,
    pending: pending !== null && pending.trainer === questTrainer,
    streak: progress?.streak.current ?? null,
  });

  // The quest's action goes first; without one, the shown view is handed to the ordinary handler.
  function runQuestAction(shown: TodayView) {
    const action = decoration.questAction;
    if (!action) return model.onTodayAction(shown);
    const { onContinueSecondAttempt, onRepeatLast } = handlers;
    switch (action.kind) {
      case "tongue":
        return model.openTrainer("tongue");
      case "open":
        return model.openTrainer(action.trainer);
      case "continue":
        // Resuming needs both the pending attempt and a handler for it. If either is absent, the
        // trainer is opened afresh.
        if (pending && onContinueSecondAttempt) return onContinueSecondAttempt(pending);
        return model.openTrainer("trainer");
      case "repeat": {
        const { trainer, topicId, topicTitle } = action;
        if (!onRepeatLast) return model.openTrainer(trainer);
        // One topic id fills one of two fields: for "situation" it becomes scenarioId and topicId
        // is null, for "trainer" it is the other way round.
        return onRepeatLast({
          trainer,
          topicId: trainer === "trainer" ? topicId : null,
          topicTitle,
          scenarioId: trainer === "situation" ? topicId : null,
          savedAt: Date.now(),
        });
      }
    }
  }
  return {
    decoration,
    view: decoration.view,
    extras: decoration.hasTip ? extras : { ...extras, dismissTip: null },
    onAction: runQuestAction,
  };
}
