/*
 * Gives each waiting step a status by position: the label at an index gets the status at the same
 * index of the chosen row. A ready status overrides the stage, and a stage without a row gets
 * `WAITING`.
 */
import { lookupTable } from "../../../core/util/lookup-table";
import type { ImpromptuAnalysisState } from "../analysis/state";
import { IMPROMPTU_WAIT_STEPS } from "../copy";

type StepStatus = "done" | "active" | "pending";

/** How far the analysis is; the last two steps are done at once. */
export function impromptuWaitSteps({
  status,
  stage,
}: Pick<ImpromptuAnalysisState, "status" | "stage">): { label: string; status: StepStatus }[] {
  const statuses = status === "ready" ? ALL_DONE : (BY_STAGE[stage] ?? WAITING);
  return IMPROMPTU_WAIT_STEPS.map((label, index) => ({
    label,
    status: statuses[index] ?? "pending",
  }));
}

/**
 * Needs an entry for each label, or a step past its end would stay pending after the analysis is
 * ready.
 */
const ALL_DONE: readonly StepStatus[] = ["done", "done", "done", "done"];
const WAITING: readonly StepStatus[] = ["done"];
/**
 * Rows may stop early, since missing positions become pending: `transcribing` gives done, active,
 * then pending for the rest.
 */
const BY_STAGE = lookupTable<readonly StepStatus[]>({
  uploading: ["active"],
  transcribing: ["done", "active"],
  analyzing: ["done", "done", "active", "active"],
});
