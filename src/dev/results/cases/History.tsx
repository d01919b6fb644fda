/*
 * Draws a saved training session as the history shows it. Each case is a raw record that goes
 * through `readTrainingSession` first, so the view gets what the reader makes of it.
 */
import { TrainingHistoryResult } from "../../../results/history/TrainingHistoryResult";
import { readTrainingSession } from "../../../results/history/training-session";
import { NEAR, TRANSCRIPT } from "../analyses";
import type { ResultCases } from "../result-case";

/**
 * Typed as a loose `object`, so that a case can hold a record with pieces absent, such as an
 * analysis with a single score.
 */
const kept = (title: string, changes: object) => ({
  title: `История: ${title}`,
  draw: () => {
    const session = readTrainingSession({
      id: "prepared",
      scenarioTitle: "Как спокойно отказать коллеге",
      createdAt: "2026-03-09T09:05:00Z",
      status: "succeeded",
      mode: "voice",
      transcript: TRANSCRIPT,
      analysis: NEAR,
      ...changes,
    });
    // If the reader gives no session back, the case draws nothing.
    return (
      session && (
        <TrainingHistoryResult session={session} accessToken="prepared" trainer="persuasion" />
      )
    );
  },
});

export default {
  history: kept("полный разбор", {}),
  "history-old": kept("старый разбор, в котором многого нет", {
    analysis: { scores: { clarity: 61 }, summary: "Мысль понятна." },
  }),
  "history-queued": kept("разбор ещё готовится", {
    status: "queued",
    transcript: null,
    analysis: null,
  }),
} satisfies ResultCases;
