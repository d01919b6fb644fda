/*
 * Fixtures for building the day's view in tests. A default input goes through the real
 * buildTodayView, so a test names just the facts that differ.
 */
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import { HOME_TRAINER_COPY } from "../../ui/trainer-names";
import { buildTodayView, type TodayInput, type TodayView } from "../today/view";

/* For tests: somebody who has practised before, has all trainers, and nothing yet today. */

export const ALL_TRAINERS: BaseTrainerKey[] = [
  "tongue",
  "trainer",
  "diagnosis",
  "situation",
  "speech",
];

export const nameOf = (trainer: BaseTrainerKey) => HOME_TRAINER_COPY[trainer].title;

/**
 * The change is spread last and shallowly: `{ trainers: [] }` replaces the whole default list, and
 * a key set explicitly to undefined overrides its default too.
 */
export const todayViewOf = (change: Partial<TodayInput> = {}): TodayView =>
  buildTodayView({
    loading: false,
    offline: false,
    trainers: ALL_TRAINERS.map((id) => ({ id, title: nameOf(id) })),
    quotas: null,
    practicedToday: false,
    firstMinuteEligible: false,
    hasHistory: true,
    weakest: null,
    pending: null,
    goalChosen: false,
    impromptuAi: false,
    dismissedTip: null,
    ...change,
  });
