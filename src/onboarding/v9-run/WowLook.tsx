/*
 * Chooses the screen of the wow look for the run's stage and wires it to the run, the phrase and
 * the award. Screens don't change the stage themselves: their callbacks dispatch actions or call
 * the phrase's handlers, and the new state picks the next screen. Sheets that lie over a stage,
 * for the microphone and for saving, count as steps of their own in the reports.
 */
import { useState } from "react";
import { uiSoundsEnabled } from "../../ui/sound/ui-audio";
import { LightPlaceholder } from "../shared/Placeholders";
import { nextWowStep, wowStepOf } from "../shared/wow-steps";
import {
  preloadWowStep,
  WowAnalysis,
  WowMicSheet,
  WowPath,
  WowQuiz,
  WowRecord,
  WowResult,
  WowReward,
  WowWelcome,
} from "../wow/wow-screens";
import {
  type LookProps,
  quizProps,
  useGreeting,
  useMessages,
  usePastGuestSave,
  usePath,
} from "./flow/screen-props";
import { useOnChange } from "./flow/use-on-change";

export function WowLook(props: LookProps) {
  const { run, phrase, award } = props;
  const { state, dispatch, report, platform, still } = run;
  const { mic, analysed } = phrase;
  // onSpeak is taken out so that WowWelcome gets recordAtOnce as its only way to begin speaking.
  const { onSpeak, ...greeting } = useGreeting(props);
  const path = usePath(props);
  const messages = useMessages(run);
  const pastGuestSave = usePastGuestSave(run);
  const [saveOpen, setSaveOpen] = useState(false);

  // With no former step the launch is reported before the step itself. The "rec" step is not
  // reported here. The current screen and the one after it are both preloaded, to shorten the wait
  // at the next change.
  useOnChange(wowStepOf(state, { permitOpen: mic.isWowSheetOpen, saveOpen }), (step, former) => {
    if (!former) report.wowStep("launch");
    if (step !== "rec") report.wowStep(step);
    preloadWowStep(step);
    preloadWowStep(nextWowStep(platform, step));
  });

  // Leaves the greeting and asks for the recording in one press, with nothing awaited in between.
  function recordAtOnce() {
    onSpeak();
    phrase.speak.onRecord();
  }

  // Does nothing until there is an analysis. The reward flag tells the reducer whether an award is
  // there to be shown.
  function showAnalysis() {
    if (!analysed) return;
    const { sessionId, at } = analysed;
    dispatch({ type: "analysis_ready", sessionId, at, reward: award.reward !== null });
  }

  // Only a guest's run marks the save step as open. The mark stays until pastGuestSave has
  // finished, which is given the path's own way on to call.
  async function beginWeek() {
    setSaveOpen(run.guest);
    await pastGuestSave(path.onContinue);
    setSaveOpen(false);
  }

  const host = { platform, still };
  switch (state.stage) {
    case "hello":
      return (
        <WowWelcome {...greeting} still={still} reports={!run.replay} onRecord={recordAtOnce} />
      );
    case "speak":
      return (
        <>
          <WowRecord
            {...host}
            {...phrase.speak}
            startedAt={phrase.recordingSince}
            clarity={phrase.clarity}
          />
          {mic.isWowSheetOpen && (
            <WowMicSheet
              {...host}
              host={mic.host}
              consentInMicSheet={run.wow?.consentInMicSheet}
              onAllow={mic.allow}
            />
          )}
        </>
      );
    // An undefined reward means the award is still being settled; null means it is settled and
    // there is none.
    case "analyzing":
      return (
        <WowAnalysis
          {...phrase.wait}
          ready={analysed !== null}
          reward={award.isSettled ? award.reward : undefined}
          onDone={showAnalysis}
        />
      );
    case "reward":
      // FirstRunV9Flow dispatches reward_done when the run comes to this stage without a reward,
      // so the placeholder fills the moment until then.
      if (!award.reward) return <LightPlaceholder />;
      return (
        <WowReward
          {...host}
          reward={award.reward}
          sound={uiSoundsEnabled()}
          onDone={() => dispatch({ type: "reward_done" })}
        />
      );
    case "result":
      return (
        <WowResult
          {...host}
          {...phrase.result}
          reward={award.reward}
          onContinue={() => dispatch({ type: "result_continue" })}
        />
      );
    case "role":
      return <WowQuiz {...quizProps(props)} platform={platform} replay={run.replay} />;
    // Both stages share one element, so WowPath stays mounted, with its state, when the run moves
    // between them.
    case "path":
    case "messages":
      return <WowPath {...path} platform={platform} messages={messages} onContinue={beginWeek} />;
    // Stages such as push_ask and reminders have no screen here; FirstRunV9Flow dispatches past
    // them for this look.
    default:
      return null;
  }
}
