import { PROGRAM_TRAINER_KEYS, type ProgramTrainerKey } from "../../../api/practice/week-program";
import { oneOf } from "../../../api/readers";
import { accountScopedKey } from "../../../core/session/scope";
import { readStoredText, writeStoredText } from "../../../core/storage";

/** The trainer that somebody picked in the first run's quiz; their first days begin with it. */
export type QuizTrainerChoice = ProgramTrainerKey | "tongue";

const keyOf = () => accountScopedKey("sanvel.first-run-wow.quiz-trainer.v1");

export const readQuizTrainerChoice = (): QuizTrainerChoice | null =>
  oneOf(readStoredText(keyOf()), ["tongue", ...PROGRAM_TRAINER_KEYS] as const) ?? null;

export const writeQuizTrainerChoice = (choice: QuizTrainerChoice | null): void =>
  void writeStoredText(keyOf(), choice);
