/*
 * Keeps the value of the current step between its input and the submit. A change goes to the
 * stored draft and to the state together, and a send passes through `valueProblem` before anything
 * is submitted.
 */
import { useState } from "react";
import type { MyPracticeRun, MyPracticeVerdict } from "../../../api/practice/own-practice";
import type { Submit } from "../own-practice-flow";
import { readDraft, type StepValue, writeDraft } from "../own-storage";
import { valueProblem } from "./step-rules";

export interface StepProps {
  run: MyPracticeRun;
  submit: Submit;
}

/** The answer that is being written. The device keeps it until the server has it. */
export function useStepValue({ run, submit }: StepProps) {
  // Read on mount only: a component that moves to another step must be remounted to get that
  // step's draft.
  const [value, setValue] = useState<StepValue>(
    () => readDraft(run.id, run.stepId) ?? (run.step.answerType === "multiple" ? [] : ""),
  );
  const [problem, setProblem] = useState<string | null>(null);

  function change(next: StepValue) {
    writeDraft(run.id, run.stepId, next);
    setValue(next);
    // The old message goes with the first edit; the value is checked again only on send.
    setProblem(null);
  }

  function send(kind: "answer" | "attempt", selfReport?: MyPracticeVerdict) {
    const found = valueProblem(run.step, kind, value);
    // Set in either case, so a send that passes also clears an earlier message.
    setProblem(found);
    if (!found) void submit(kind, value, selfReport);
  }

  return { value, problem, change, send };
}
