/*
 * Draws the whole warm-up from the stage of one run. `useWarmupRun` owns the stage and the clock,
 * `content` picks the view for the stage, and `layout` puts it in the round frame or on a classic
 * page. The views call back into the run, which changes the stage and so brings the next view. The
 * exercise choice and the game intro are held here, above the views, so they last from the entry
 * to the save.
 */
import { useLayoutEffect } from "react";
import { VOICE_STEP_SECONDS } from "../../../api/schemas/voice-warmup";
import { SectionHelpTrigger } from "../../../ui/help/SectionHelpTrigger";
import { Button } from "../../../ui/kit/Button";
import { guardSecondPress } from "../../../ui/sheet/second-press";
import { useTrainerRoundV11 } from "../../../ui/switches/trainer-looks";
import { TrainerPage } from "../../framework/head/TrainerPage";
import { useGameIntro } from "../../framework/intro/use-game-intro";
import { TrainerRoundScreen } from "../../framework/TrainerRoundScreen";
import { useResonanceChoice } from "../entry/use-resonance-choice";
import { WarmupIntro } from "../entry/WarmupIntro";
import { DayResult } from "../result/DayResult";
import { ErrorView, SavingView } from "../result/SaveViews";
import { ClassicStep } from "../steps/ClassicStep";
import { StepMarks, VoiceStepDots } from "../steps/StepProgress";
import { VoiceRoundStep } from "../steps/VoiceRoundStep";
import { VOICE_WARMUP_COPY } from "../voice-warmup-copy";
import type { VoiceWarmupFlowProps } from "./props";
import { useWarmupRun } from "./use-warmup-run";
import { isRunning, type VoiceWarmupStep } from "./warmup-run";
import { isDayLimitReached, voiceRecords } from "./warmup-state";

export const WARMUP_ROUND = {
  trainer: "voice_warmup",
  hue: "voice-warmup",
  title: VOICE_WARMUP_COPY.title,
} as const;

/**
 * The entry shares 0 with the first step, and 3 means that all three steps are behind. The
 * `Record` makes a new stage fail to compile until it gets an index.
 */
const STEP_INDEX: Record<VoiceWarmupStep, number> = {
  intro: 0,
  breathing: 0,
  resonance: 1,
  range: 2,
  saving: 3,
  result: 3,
  error: 3,
};

/** One format of the warm-up, from its entry to the day's result. */
export function VoiceWarmupFlow(props: VoiceWarmupFlowProps) {
  const { accessToken, experience, showHelp, onSwitchExperience } = props;
  const hasRoundFrame = useTrainerRoundV11();
  // The callback's presence is the signal, and it also forces the reel on, which the lever's entry
  // draws from.
  const hasLever = onSwitchExperience !== undefined;
  const choice = useResonanceChoice(accessToken, hasLever);
  const gameIntro = useGameIntro("voice");
  const { run, stage, summary, elapsedSec } = useWarmupRun({
    token: accessToken,
    request: choice.request(),
  });

  // The microphone is stopped before the screen is left. In a stage without a watch, `releaseMic`
  // does nothing.
  function back() {
    run.releaseMic();
    props.onBack();
  }

  // Starting, skipping and starting again take each other's place: a double tap must not do two of them.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each step
  useLayoutEffect(guardSecondPress, [stage.step]);

  // Views get this copy, so their back buttons also go through `back`.
  const screen = { ...props, onBack: back };
  const isIntro = stage.step === "intro";
  const stepIndex = STEP_INDEX[stage.step];
  // Skipping counts the seconds really spent: leaving the breathing after 30 s, with a cycle of 14
  // s, records 2 cycles. It is false outside the three steps, so no button is drawn there.
  const skip = isRunning(stage) && (
    <Button variant="ghost" full onClick={() => run.advanceStep(stage.step, elapsedSec)}>
      {VOICE_WARMUP_COPY.skip}
    </Button>
  );

  function content() {
    if (isRunning(stage)) {
      const step = { stage, elapsedSec, exercise: choice.exercise };
      return hasRoundFrame ? (
        <VoiceRoundStep {...step} records={voiceRecords(summary)} />
      ) : (
        <ClassicStep {...step} action={skip} />
      );
    }
    // The running stages have returned above, so these cases cover the rest.
    switch (stage.step) {
      case "intro":
        return (
          <WarmupIntro
            screen={screen}
            summary={summary}
            choice={choice}
            gameIntro={gameIntro}
            onStart={run.start}
          />
        );
      case "saving":
        return <SavingView />;
      case "error":
        return <ErrorView {...stage} onRestart={run.restart} onSave={run.save} onBack={back} />;
      case "result": {
        // The run sets the summary before it shows a result, so the limit checked here already
        // counts the warm-up just saved.
        const onRepeat = isDayLimitReached(summary) ? undefined : run.restart;
        // Takes the stage's own saved day, not the summary, which a load on a new day may replace.
        return <DayResult screen={screen} summary={stage.saved} onRepeat={onRepeat} />;
      }
    }
  }

  function layout() {
    if (hasRoundFrame) {
      const barEnd = (
        <>
          <VoiceStepDots index={stepIndex} share={elapsedSec / VOICE_STEP_SECONDS} />
          {showHelp && (
            <SectionHelpTrigger
              accessToken={accessToken}
              sectionKey="voice_warmup"
              autoOpenOnFirstVisit={false}
            />
          )}
        </>
      );
      // The bar is left out at the entry. The tabs are hidden in one case alone: the practice
      // entry with the lever.
      return (
        <TrainerRoundScreen
          {...WARMUP_ROUND}
          bar={!isIntro}
          barEnd={barEnd}
          tabs={!(isIntro && hasLever && experience === "practice")}
          resetScrollKey={stage.step}
          action={skip}
          actionPlacement="flow"
          onClose={back}
        >
          {content()}
        </TrainerRoundScreen>
      );
    }
    // The entry brings its own page, so it gets no step marks or head around it.
    if (isIntro) return content();
    return (
      <TrainerPage trainer="voice_warmup" screen={screen}>
        <StepMarks index={stepIndex} />
        {content()}
      </TrainerPage>
    );
  }

  // The intro's node is a sibling of the layout, so a change from entry to first step doesn't
  // unmount it.
  return (
    <>
      {layout()}
      {gameIntro.node}
    </>
  );
}
