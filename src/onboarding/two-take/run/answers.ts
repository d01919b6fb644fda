/*
 * Turns the run's state into the answers that are sent and into the title that greets by name.
 * Both go through `normalizeT10Name`, so the name on screen and the name sent are cut and cleaned
 * alike. The functions are pure and leave the state untouched.
 */
import type {
  T10SituationKey,
  T10WeekDayValue,
} from "../../../api/onboarding/first-run-vocabulary";
import { NAME_MAX_LENGTH } from "../../../api/text-limits";
import type { ImproveKey, RoleKey } from "../../shared/answers";
import type { T10State } from "./state";

export const T10_QUIZ_VERSION = "first-run-t10";

/** What the server is told; a question without an answer has no key. */
export type T10Answers = {
  name?: string;
  role?: RoleKey;
  /**
   * Keeps the order of picking, so the main problem comes first.
   */
  improve?: ImproveKey[];
  situation?: T10SituationKey;
  week_days?: T10WeekDayValue;
};

/**
 * A run of control characters and whitespace becomes one space: " Анна\n\tМария  " gives "Анна
 * Мария".
 */
export const onOneLine = (text: string) => text.replace(/[\p{Cc}\s]+/gu, " ").trim();

/**
 * Lines are joined before the cut, so stray spaces don't use up the length. The second trim is for
 * a cut that ends on a space. Null, undefined and blank input all give null.
 */
export const normalizeT10Name = (typed: string | null | undefined): string | null =>
  onOneLine(typed ?? "")
    .slice(0, NAME_MAX_LENGTH)
    .trim() || null;

export function t10Answers({
  role,
  problems,
  situation,
  weekDays,
  ...state
}: T10State): T10Answers {
  const name = normalizeT10Name(state.name);
  // Spreading null or false adds nothing, which is how an unanswered question gets no key. The
  // problems are copied, so the answers don't share an array with the state.
  return {
    ...(name && { name }),
    ...(role && { role }),
    ...(problems.length > 0 && { improve: [...problems] }),
    ...(situation && { situation }),
    ...(weekDays && { week_days: weekDays }),
  };
}

export function t10RoleTitle(typed: string | null): string {
  const name = normalizeT10Name(typed);
  return name ? `Кто вы, ${name}?` : "Кто вы?";
}
