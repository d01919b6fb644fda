/*
 * Prepares the retry screen from what the session kept of the first take. The topic, marks, chosen
 * settings and start button are passed down as props, and the settings themselves are the same
 * components fed with the same screen model, so a change there comes back through the session into
 * the summary line. Starting goes through `session.beginRound`.
 */
import { SectionHelpTrigger } from "../../../ui/help/SectionHelpTrigger";
import { beginLabel, MODE_LABELS } from "../modes";
import { ImpromptuRetryScreen } from "../retry/ImpromptuRetryScreen";
import { retryParamsLine } from "../retry/kept";
import { StepHints } from "../round/SecondTakeKeeps";
import { AnalysisCard } from "../settings/AnalysisCard";
import { ClassicSelects } from "../settings/ClassicSelects";
import { SettingsDisclosure } from "../settings/SettingsDisclosure";
import { SettingsFields } from "../settings/SettingsFields";
import { categoryLabelWithEmoji } from "../topics";
import { ExperienceSwitch } from "./ExperienceSwitch";
import type { ImpromptuScreenModel } from "./use-screen";

/** Before a second attempt that didn't go straight to the microphone. */
export function SecondAttempt({ screen }: { screen: ImpromptuScreenModel }) {
  const { props, showHelp, showInlineBack, session, isPractice, sphere, share } = screen;
  const { state, keeps, trainerUi, spin, modeChoice, isAnalysisOn } = session;
  // The screen compares against the first take, so with none kept it stays empty.
  if (!keeps.firstTake) return null;
  // Another topic is offered in the game when spinning is enabled, and null withdraws the offer. A
  // spent counter or a draw in progress disables it instead. Starting waits on `spin.isBusy`
  // alone, so a topic that is still being counted doesn't hold it up.
  return (
    <ImpromptuRetryScreen
      topic={state.topic?.title ?? ""}
      firstTake={keeps.firstTake}
      marks={trainerUi.speechMarks.categories}
      params={retryParamsLine({
        mode: MODE_LABELS[modeChoice],
        sphere: trainerUi.categories && sphere ? categoryLabelWithEmoji(sphere) : "",
        isRecorded: trainerUi.record,
        isAnalysed: isAnalysisOn,
      })}
      settings={
        <div className="sv-impromptu-more">
          <ExperienceSwitch screen={screen} />
          <StepHints session={session} />
          <ClassicSelects screen={screen} />
          <AnalysisCard screen={screen} />
          <SettingsDisclosure>
            <SettingsFields screen={screen} />
          </SettingsDisclosure>
        </div>
      }
      start={{
        label: beginLabel(modeChoice, "Начать ответ"),
        onClick: session.beginRound,
        disabled: spin.isBusy,
        loading: session.isBeginning,
      }}
      otherTopic={
        trainerUi.spin && !isPractice
          ? { onClick: spin.spinTopic, disabled: spin.spent !== null || screen.isDrawing }
          : null
      }
      onShare={trainerUi.share ? () => share.open("topic") : null}
      onBack={showInlineBack ? session.leaveTrainer : null}
      help={showHelp && <SectionHelpTrigger accessToken={props.accessToken} sectionKey="trainer" />}
    />
  );
}
