import { PROGRAM_TRAINER_KEYS, type ProgramTrainerKey } from "../../../api/practice/week-program";
import { oneOf } from "../../../api/readers";
import { readStoredText, writeStoredText } from "../../../core/storage";

/** The trainer that somebody picked in the first run's quiz; their first days begin with it. */
export type QuizTrainerChoice = ProgramTrainerKey | "tongue";

const KEY = "sanvel.first-run-wow.quiz-trainer.v1";

export const readQuizTrainerChoice = (): QuizTrainerChoice | null =>
  oneOf(readStoredText(KEY), ["tongue", ...PROGRAM_TRAINER_KEYS] as const) ?? null;

export const writeQuizTrainerChoice = (choice: QuizTrainerChoice | null): void =>
  void writeStoredText(KEY, choice);
