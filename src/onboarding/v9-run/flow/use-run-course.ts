/*
 * Watches the run's stage and does what goes with each change: reports, scrolling and saving the
 * answers. The first stage seen counts as the beginning, and done as the end. Answers may be sent
 * early on the path and are sent again at the end; sentAnswers remembers the last ones, so that
 * another visit to the path does not repeat them.
 */
import { useRef } from "react";
import { writeStoredJson } from "../../../core/storage";
import { FIRST_RUN_ARM_KEY } from "../../../core/telemetry/return-day";
import { guardSecondPress } from "../../../ui/sheet/second-press";
import { buildV9QuizAnswers, V9_QUIZ_VERSION } from "../../shared/answers";
import { completeFirstRun, saveRunAnswers } from "../../shared/complete-run";
import { scrollRunToTop } from "../../shared/run-platform";
import type { V9FirstRunStage } from "../../shared/v9-state";
import { useOnChange } from "./use-on-change";
import type { Run } from "./use-run";

const UNREPORTED: readonly V9FirstRunStage[] = ["analyzing", "push_ask", "reward"];

/** What happens by itself as the run begins, moves from stage to stage, and ends. */
export function useRunCourse(run: Run): void {
  const { state, report, entry, replay, platform, accessToken, quizFlag } = run;
  const answers = replay ? {} : buildV9QuizAnswers(state.role, run.quizSteps ? state : {});
  const sentAnswers = useRef<string>(null);
  const isGreeted = useRef(false);

  useOnChange(state.stage, (stage, former) => {
    if (former) {
      scrollRunToTop();
      guardSecondPress();
    } else begin();
    reportStage(stage, former);
    // In the messenger many close the app on the path; their answers count all the same.
    const completesEarly = stage === "path" && run.look === "wow" && platform === "telegram";
    // Going back from the path to edit the quiz and returning with the same answers sends nothing;
    // a changed answer makes the JSON differ and is sent.
    if (completesEarly && sentAnswers.current !== JSON.stringify(answers)) complete();
    if (stage === "done") end();
  });

  // Outside the role stage the value is undefined, so coming back to the same quiz step later
  // counts as a change and is reported again.
  useOnChange(state.stage === "role" ? state.quizStep : undefined, (step) => {
    if (step) report.step(step === 2 ? "quiz_improve" : "quiz_week");
  });

  function begin() {
    report.step("shown", { entry });
    if (!replay && !run.reoffer && state.stage !== "done")
      void saveRunAnswers(accessToken, V9_QUIZ_VERSION, {});
  }

  function reportStage(stage: V9FirstRunStage, former?: V9FirstRunStage) {
    const isSkip = former === "hello" || former === "speak" || former === "analyzing";
    // skipped_at is added only when helloSkip has a value, be it true or false.
    if (stage === "role" && isSkip) {
      report.step("phrase_skipped", run.helloSkip === undefined ? {} : { skipped_at: former });
    }
    if (!UNREPORTED.includes(stage)) report.step(stage);
    // Returning to the greeting reports the step again, but the viewed event goes out once per
    // mount.
    if (stage === "hello" && !isGreeted.current) {
      isGreeted.current = true;
      report.event("onboarding_welcome_viewed", { entry });
    }
  }

  function complete() {
    // Whoever is past onboarding keeps their answers, unless there are new ones.
    const hasNothingNew = run.reoffer && Object.keys(answers).length === 0;
    if (replay || hasNothingNew) return;
    sentAnswers.current = JSON.stringify(answers);
    void completeFirstRun(accessToken, V9_QUIZ_VERSION, answers);
  }

  function end() {
    complete();
    report.event("onboarding_first_practice_start", { next: "home", entry });
    const { finishedAt } = state;
    // quizFlag is undefined unless the look is v11 and the quiz experiment is set up, so other
    // runs write nothing here.
    if (!replay && quizFlag !== undefined && finishedAt !== null) {
      writeStoredJson(FIRST_RUN_ARM_KEY, { on: quizFlag, finishedAt, platform });
    }
    run.onFinish({ answers });
  }
}
