import { levelName } from "../../api/trainers/level-keys";
import type { TrainerKey } from "../../core/trainer-key";
import { clamp } from "../../core/util/clamp";

/* What is locked, and how it is said. */

export const LOCK_SOON = "Скоро";
export const LOCK_LATER = "Откроется позже";
export const LOCK_TASKS_FIRST = "Сначала задания";
export const LOCK_AFTER_STEPS = "После шагов";
export const LEVEL_WITHOUT_TRIAL = "Пока уровень растёт без испытания";
export const COMING_SOON = "Скоро появится";
export const LEVEL_GROWS_HINT = "Уровень растёт, когда вы занимаетесь в этом тренажёре";
export const PERSUASION_LEVEL_HINT =
  "Уровень растёт в «Убеждении» — чем больше занимаетесь, тем быстрее откроется";

export const levelLockLabel = (level: number) => `Откроется на ${level} уровне`;

export const fromLevelLabel = (level: number) => `С ${level} уровня`;

const levelLockLabelWithName = (level: number, name: string) =>
  `${levelLockLabel(level)} · ${name}`;

export const trainerLevelLockLabel = (level: number) =>
  levelLockLabelWithName(level, levelName(level));

export const itemOpensAtLevelText = (title: string, level: number, plural = false) =>
  `«${title}» ${plural ? "откроются" : "откроется"} на ${level} уровне`;

interface ChallengeRequirement {
  label: string;
  have: number;
  need: number;
}

export function challengeRequirementLine(
  requirement: ChallengeRequirement | null | undefined,
  level: number,
): string {
  if (!requirement) return `Задания ${level} уровня`;
  const { label, have, need } = requirement;
  return `${label}: ${clamp(have, 0, need)} из ${need}`;
}

export const challengeLockedLine = (
  requirement: ChallengeRequirement | null | undefined,
  level: number,
) => `${challengeRequirementLine(requirement, level)} — потом испытание`;

/**
 * The level that opens a trainer's content, or null where nothing is locked: while levels are off or
 * unknown, and in the diction deck, which leads from easy to hard by itself.
 */
export const shownTrainerLevel = (
  trainer: TrainerKey,
  level: number | null | undefined,
  enabled: boolean,
): number | null => (enabled && trainer !== "tongue" ? (level ?? null) : null);
