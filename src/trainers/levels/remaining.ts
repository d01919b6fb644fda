/*
 * Builds one Russian line telling what separates a trainer from its next level. An unmet
 * requirement takes precedence over the level's trial, so the trial is named when no requirement
 * falls short. A row without a next level gives null.
 */
import { SELF_REPORTED_MARK } from "../../api/trainers/level-keys";
import { formatTenthsRu } from "../../core/numbers-ru";
import type { LevelRequirement, TrainerLevelRow } from "./api";

/* What is left to do for the next level, in one line. */

type Stand = Pick<TrainerLevelRow, "next" | "reqs" | "trial">;

const isShort = ({ have, need }: { have: number; need: number }) => need > have;

/**
 * Goes by the order of `reqs`: the first that is neither done nor soon and has less than it needs.
 */
export const nextMissingRequirement = ({ reqs }: Pick<Stand, "reqs">): LevelRequirement | null =>
  reqs.find((requirement) => !requirement.done && !requirement.soon && isShort(requirement)) ??
  null;

export const remainingIsSelfReported = (row: Stand): boolean =>
  row.next !== null && nextMissingRequirement(row)?.selfReported === true;

const leftOf = ({ have, need }: { have: number; need: number }) => formatTenthsRu(need - have);

/**
 * With have 2 and need 5 the requirement part reads "Ещё 3", followed by its label.
 */
function levelRemaining(row: Stand): { requirement: string | null; trial: string | null } {
  if (!row.next) return { requirement: null, trial: null };
  const missing = nextMissingRequirement(row);
  const mark = missing?.selfReported ? ` (${SELF_REPORTED_MARK})` : "";
  const { trial } = row;
  const isTrialLeft = trial && trial.state !== "done" && trial.state !== "soon" && isShort(trial);
  return {
    requirement: missing && `Ещё ${leftOf(missing)} · ${missing.label}${mark}`,
    trial: isTrialLeft ? `${trial.label} · осталось ${leftOf(trial)}` : null,
  };
}

export function levelRemainingLine(row: Stand): string | null {
  const { requirement, trial } = levelRemaining(row);
  return requirement ?? trial;
}
