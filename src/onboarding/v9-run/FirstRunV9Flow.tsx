import { lateScreen } from "../../ui/lazy/late-screen";
import { DarkPlaceholder, LightPlaceholder } from "../shared/Placeholders";
import { useFirstReward } from "./flow/use-first-reward";
import { useOnChange } from "./flow/use-on-change";
import { usePhrase } from "./flow/use-phrase";
import { type RunSetup, useRun } from "./flow/use-run";
import { useRunCourse } from "./flow/use-run-course";
import { WowLook } from "./WowLook";

const LOOKS = {
  wow: WowLook,
  v11: lateScreen(() => import("./v11/V11Look"), "V11Look", { Placeholder: DarkPlaceholder }),
  v9: lateScreen(() => import("./plain/PlainLook"), "PlainLook", { Placeholder: LightPlaceholder }),
};

/** The first run of one phrase: greeting, phrase, result, questions, path. */
export function FirstRunV9Flow(setup: RunSetup) {
  const run = useRun(setup);
  const award = useFirstReward(run);
  const phrase = usePhrase(run, award);
  const { look, state, dispatch } = run;
  useRunCourse(run);

  // A run may have been saved in another look, at a stage that this one has no screen for.
  useOnChange(state.stage, (stage) => {
    if (stage === "reward" && !award.reward) dispatch({ type: "reward_done" });
    if (look === "v11") return;
    if (stage === "push_ask") dispatch({ type: "push_ask_done" });
    if (stage === "reminders") dispatch({ type: "reminders_done", at: Date.now() });
  });

  const Look = LOOKS[look];
  return (
    <div
      style={{ display: "contents" }}
      data-first-run={look}
      data-stage={state.stage}
      data-platform={run.platform}
    >
      <Look run={run} phrase={phrase} award={award} />
      {phrase.mic.sheets}
    </div>
  );
}
