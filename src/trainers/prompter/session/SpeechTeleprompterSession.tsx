/*
 * Draws the speech trainer: one screen for each phase of `useSpeechFlow`, with the head, the quota
 * panel and the outer frame chosen around it. The flow owns the text and the phase; this component
 * keeps the chosen view, the intro and the reader, which have to outlive single screens. Handlers
 * pass the current `step` back to the flow, so an action works on the round that is on the screen.
 * While the prompter is open, the parent is told and the host may turn the screen.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { getHost } from "../../../core/host/host";
import { useScreenWakeLock } from "../../../core/viewport/use-screen-wake-lock";
import { SectionHelpTrigger } from "../../../ui/help/SectionHelpTrigger";
import { useStartNowConfig } from "../../../ui/state/trainers/start-now";
import { useMotionMoment } from "../../../ui/switches/switches";
import {
  useTrainerEntryV2,
  useTrainerEntryV11,
  useTrainerLevelGatesV2,
  useTrainerRoundV11,
} from "../../../ui/switches/trainer-looks";
import { practiceActionById } from "../../../ui/trainer-names";
import { ExperienceChangeButton } from "../../framework/entry/TrainerExperienceChoice";
import { TrainerFirstHint } from "../../framework/entry/TrainerFirstHint";
import { useTrainerLevel } from "../../framework/entry/trainer-level";
import { PracticeScreenHead } from "../../framework/head/PracticeScreenHead";
import { QuotaGatePanel } from "../../framework/QuotaGatePanel";
import { TrainerRoundScreen } from "../../framework/TrainerRoundScreen";
import { shownTrainerLevel } from "../../levels/locks";
import { SpeechBrief } from "../brief/SpeechBrief";
import { SpeechEntry } from "../entry/SpeechEntry";
import { SpeechIntro } from "../intro/SpeechIntro";
import { SpeechReview, SpeechReviewProgress } from "../review/SpeechReview";
import { PrompterStage } from "../stage/PrompterStage";
import { useReader } from "../stage/use-reader";
import { readTextView, storeTextView } from "../stored/settings";
import type { RoleScene } from "../texts/roles";
import { effectiveTextView } from "../texts/text-views";
import { SpeechDone } from "./SpeechDone";
import type { SessionProps } from "./session-props";
import { useSpeechFlow } from "./use-speech-flow";
import "./speech.css";

/** Shows the screen of each phase, and the frame around it. */
export function SpeechTeleprompterSession(props: SessionProps) {
  const { accessToken, experience, showHelp, showInlineBack, onBack, onChangeExperience } = props;
  const flow = useSpeechFlow(props);
  const { step, source, counter } = flow;
  // Held here and not in the stage, so its settings survive a detour from the prompter to the edit
  // screen and back.
  const reader = useReader(props.prompterV2, props.followEnabled);
  const hasFrame = useTrainerRoundV11();
  const hasEntry = useTrainerEntryV2();
  const hasViews = useTrainerEntryV11();
  const hasIntro = useMotionMoment("speech_intro");
  const level = useTrainerLevel("speech", accessToken);
  const gateLevel = shownTrainerLevel("speech", level, useTrainerLevelGatesV2());
  // Passed as a function, so the stored choice is read at mounting and not at each render.
  const [chosenView, setChosenView] = useState(readTextView);
  const [intro, setIntro] = useState<RoleScene | null>(null);

  // Derived at each render from the choice and the level, so `chosenView` keeps what was picked
  // even where another view is shown. With the views switched off, the text is shown in full.
  const view = hasViews ? effectiveTextView(chosenView, level) : "full";
  const isPrompt = step.phase === "prompt";
  const showsEntry = hasEntry && step.phase === "brief" && step.entryShown;
  const isCatalog = experience === "practice" && props.onSwitchExperience !== undefined;
  // The prompter and the entry screen bring their own surroundings, so the head, the hint and the
  // loose quota panel are left out there.
  const hasHead = !isPrompt && !showsEntry;

  // The review can take up to a minute without a touch, so the screen is kept awake for it too.
  useScreenWakeLock(isPrompt || step.phase === "reviewing");
  // An effect event sees the latest props without being a dependency. Were `onStageActiveChange`
  // listed in the effect, a parent passing a new function at each render would switch the
  // orientation back and forth.
  const tellStage = useEffectEvent((isActive: boolean) => {
    props.onStageActiveChange(isActive);
    getHost().setOrientation(isActive ? "auto" : "portrait");
  });
  useEffect(() => {
    if (!isPrompt) return undefined;
    tellStage(true);
    // Runs when the phase leaves the prompter and also when the component is removed in the middle
    // of a reading, so portrait comes back either way.
    return () => tellStage(false);
  }, [isPrompt]);

  // Stays null without a gate. The same value serves as the panel and as the condition for the
  // change button, which the brief shows only next to a gate. Reading isn't held back by it.
  const gate = counter.gateKind && (
    <QuotaGatePanel
      quotaKey="speech"
      kind={counter.gateKind}
      counter={counter.counter}
      onWait={onBack}
    />
  );
  const changeButton = onChangeExperience && (
    <ExperienceChangeButton mode={experience} onChange={onChangeExperience} />
  );

  const screens = (
    <>
      {hasHead && !hasFrame && (
        <PracticeScreenHead
          modeId="speech"
          accessToken={accessToken}
          showHelp={showHelp}
          quotaChip={counter.quota}
          showInlineBack={showInlineBack}
          onBack={onBack}
        />
      )}
      {hasHead && hasFrame && step.phase === "brief" && (
        <SpeechRoundLead accessToken={accessToken} />
      )}
      {hasHead && hasFrame && counter.outLine && (
        <p className="sv-small" role="status">
          {counter.outLine}
        </p>
      )}
      {hasHead && <TrainerFirstHint accessToken={accessToken} trainer="speech" />}
      {hasHead && gate}
      {hasHead && (step.phase === "done" || (step.phase === "brief" && gate)) && changeButton}

      {showsEntry && (
        <SpeechEntry
          session={props}
          source={source}
          onChange={flow.changeSource}
          level={level}
          gateLevel={gateLevel}
          view={view}
          onView={(next) => {
            // State changes the screen now; storage brings the choice back at the next mounting.
            setChosenView(next);
            storeTextView(next);
          }}
          outLine={counter.outLine}
          gate={gate}
          changeButton={changeButton}
          onLeave={flow.leaveEntry}
          onPastTexts={flow.showPastTexts}
          onStart={(pick) => {
            // Reading begins at once beneath the intro, which is drawn last and goes away through
            // `onDone`.
            if (hasIntro && !isCatalog) setIntro(pick);
            // `changeSource` returns the new source because `source` in this render still holds
            // the earlier role. Starting from `source` here would open the prompter with the text
            // picked before.
            flow.startReading(
              flow.changeSource({ roleId: pick.role.id, roleTopicId: pick.scene.id }),
            );
          }}
        />
      )}
      {step.phase === "brief" && !showsEntry && (
        <SpeechBrief
          session={props}
          source={source}
          onChange={flow.changeSource}
          onSituation={flow.changeSituation}
          gateLevel={gateLevel}
          atPastTexts={step.atPastTexts === true}
          onRead={() => flow.startReading(source)}
          onReview={flow.startReview}
          onPastText={flow.openPastText}
        />
      )}
      {step.phase === "reviewing" && (
        <SpeechReviewProgress onSkip={() => flow.startReading(step.origin, step.text)} />
      )}
      {step.phase === "review" && (
        <SpeechReview
          text={step.text}
          review={step.review ?? {}}
          editing={step.editing}
          onEdit={(text) => flow.keepEdit(step, text)}
          onRetry={flow.startReview}
          onReadAsItIs={() => flow.startReading(step.origin, step.text)}
          onRead={(text) => flow.beginPrompt(step, text)}
        />
      )}
      {step.phase === "prompt" && (
        <PrompterStage
          text={step.text}
          view={view}
          reader={reader}
          hasTheses={step.origin.mode === "structure"}
          onFinish={(outcome) => flow.finishReading(step, outcome, view)}
          onEdit={() => flow.editFromPrompt(step)}
          onBack={showInlineBack ? onBack : undefined}
        />
      )}
      {step.phase === "done" && (
        <SpeechDone
          accessToken={accessToken}
          round={step}
          onSave={() => flow.keepPastText(step.origin, step.text.text)}
          onUnsaved={() => flow.keepDraft()}
          onMore={() => {
            // The reader outlives the round, so mirroring and voice following are switched off by
            // hand before another text is chosen.
            reader.setFlipped(false);
            reader.setFollowing(false);
            flow.moreText();
          }}
          onExit={onBack}
        />
      )}
      {intro && (
        <SpeechIntro {...intro} soundEnabled={flow.soundEnabled} onDone={() => setIntro(null)} />
      )}
    </>
  );

  // The same screens go into a plain block or into the round frame. In the frame, a new phase
  // changes the scroll key; the entry uses null in place of its phase, which sets it apart from
  // the brief that shares the phase.
  if (!hasFrame) return <div className="sv-round sv-round--speech-structure">{screens}</div>;
  return (
    <TrainerRoundScreen
      trainer="speech"
      hue="speech-structure"
      title="Выступление"
      onClose={onBack}
      bar={hasHead}
      barEnd={showHelp && <SectionHelpTrigger accessToken={accessToken} sectionKey="speech" />}
      resetScrollKey={showsEntry ? null : step.phase}
      tabs={!(isCatalog && showsEntry)}
    >
      {screens}
    </TrainerRoundScreen>
  );
}

/**
 * A line of its own, so the config is asked for only where the framed brief shows it. An empty
 * paragraph hidden from screen readers stands in while it loads, and without a description nothing
 * is drawn.
 */
function SpeechRoundLead({ accessToken }: { accessToken: string }) {
  const { config, loading } = useStartNowConfig(accessToken);
  if (loading) return <p className="sv-speech-lead is-pending" aria-hidden="true" />;
  const { description } = practiceActionById("speech", config);
  return description ? <p className="sv-speech-lead">{description}</p> : null;
}
