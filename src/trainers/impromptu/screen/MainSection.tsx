/*
 * Chooses what fills the screen from the phase and the looks. The checks in `MainSection` run from
 * the most specific to the most general: shared entry, framed round, classic round, then a plain
 * section for what comes before and after a round. The pieces below take the same screen model and
 * pass it on, and the notice about a cut recording is placed in the round layouts and in the
 * finished one.
 */
import { TakeFrame } from "../../../ui/frames/TakeFrame";
import { impromptuGateCopy } from "../../framework/quota";
import { ClassicAction } from "../classic/ClassicAction";
import { ClassicEntry } from "../classic/ClassicEntry";
import { ClassicHead } from "../classic/ClassicHead";
import { TopicMachine } from "../classic/TopicMachine";
import { ClassicDone } from "../done/ClassicDone";
import { DoneResult } from "../done/DoneResult";
import { OpenedResult } from "../done/OpenedResult";
import { ImpromptuEntry } from "../entry/ImpromptuEntry";
import { ImpromptuGatePanel } from "../result/ImpromptuGatePanel";
import { ClassicRound } from "../round/ClassicRound";
import { RecordingStage } from "../round/RecordingStage";
import { RoundStack } from "../round/RoundStack";
import { hasKeeps, SecondTakeKeeps } from "../round/SecondTakeKeeps";
import { ExperienceSwitch } from "./ExperienceSwitch";
import { SpinGate } from "./SpinGate";
import type { ImpromptuScreenModel } from "./use-screen";
import "../../../ui/patterns/Notice.css";

/** Everything but the bar at the top and the round's next button. */
export function MainSection({ screen }: { screen: ImpromptuScreenModel }) {
  const { session, looks, isEntry, isEntryDrawn, isRound, isSending } = screen;
  if (isEntryDrawn) return <ImpromptuEntry screen={screen} />;
  // Sending happens in the phase "done", so this check must come before the section below, or
  // `AfterRound` would replace the stage while the take is still uploading.
  if (looks.hasFrame && (isRound || isSending)) {
    return (
      <>
        <RecordingCut session={session} />
        <FramedRound screen={screen} />
      </>
    );
  }
  // Reached by a round without the shared frame, since framed rounds have returned above.
  if (isRound) return <ClassicTake screen={screen} />;
  return (
    <section
      className={looks.hasFrame ? "sv-impromptu__main" : "sv-impromptu__main sv-column is-plain"}
    >
      {!session.isResultOpened && <ExperienceSwitch screen={screen} />}
      {(isEntry || !looks.hasFrame) && !session.isResultOpened && <ClassicHead screen={screen} />}
      {isEntry && <BeforeRound screen={screen} />}
      {session.state.phase === "done" && <AfterRound screen={screen} />}
      {!screen.isEntryHidden && isEntry && <ClassicAction screen={screen} />}
    </section>
  );
}

/**
 * `stageView` is null when the look has no stage, and then the stack draws the round inside the
 * same frame.
 */
const FramedRound = ({ screen }: { screen: ImpromptuScreenModel }) =>
  screen.stageView ? (
    <RecordingStage screen={screen} view={screen.stageView} />
  ) : (
    <RoundStack screen={screen} />
  );

/**
 * The classic layout carries its own head, clock and action, as no frame supplies them. `hasKeeps`
 * is the same test that `SecondTakeKeeps` makes, so the extra class and the extra card appear
 * together.
 */
const ClassicTake = ({ screen }: { screen: ImpromptuScreenModel }) => (
  <TakeFrame
    className={hasKeeps(screen.session) ? "sv-classic-take has-extra" : "sv-classic-take"}
    head={
      <>
        <div className="sv-goes-first">
          <ClassicHead screen={screen} />
        </div>
        <TopicMachine screen={screen} />
      </>
    }
    clock={<ClassicRound session={screen.session} />}
    action={<ClassicAction screen={screen} />}
  >
    <RecordingCut session={screen.session} />
    <SecondTakeKeeps session={screen.session} />
  </TakeFrame>
);

/**
 * Used in an entry phase when the shared entry isn't drawn, either because the look lacks it or
 * because an opened result or the analysis gate hides it. The classic entry is hidden with an
 * attribute instead of being removed, so its component state survives until it shows again.
 * `showsAnalysisGate` is false while a result is opened, so those two don't meet.
 */
function BeforeRound({ screen }: { screen: ImpromptuScreenModel }) {
  const { session, looks, showsAnalysisGate, leaveAnalysisGate, isEntryHidden } = screen;
  return (
    <>
      <SpinGate screen={screen} />
      {session.isResultOpened && <OpenedResult screen={screen} />}
      {showsAnalysisGate && (
        <ImpromptuGatePanel
          copy={impromptuGateCopy("blocked", session.usage?.counters.impromptu)}
          onContinue={leaveAnalysisGate}
        />
      )}
      {!looks.hasEntry && (
        <div className="sv-impromptu__main" hidden={isEntryHidden}>
          <ClassicEntry screen={screen} />
        </div>
      )}
    </>
  );
}

/**
 * A round can end without a take. It then gets the topic and the classic ending, even where the
 * look has the shared result.
 */
function AfterRound({ screen }: { screen: ImpromptuScreenModel }) {
  const { session, looks } = screen;
  return (
    <>
      <RecordingCut session={session} />
      {looks.hasResultSlot && session.take ? (
        <DoneResult screen={screen} />
      ) : (
        <>
          <TopicMachine screen={screen} />
          <ClassicDone screen={screen} />
        </>
      )}
    </>
  );
}

const HIDDEN_NOTICE =
  "Запись прервалась при сворачивании приложения. Доступный фрагмент сохранён; новая запись автоматически не начинается.";

/** Whoever goes on speaking has to know that nobody records it any more. */
function RecordingCut({ session }: Pick<ImpromptuScreenModel, "session">) {
  // The cut takes precedence over the recorder's error. Without a cut, the error counts during
  // "speak"; in another phase `notice` is false and nothing is drawn.
  const { isRecordingCut, state, recorder } = session;
  const notice = isRecordingCut ? HIDDEN_NOTICE : state.phase === "speak" && recorder.error;
  return (
    notice && (
      <p className="sv-notice" role="status">
        {notice}
      </p>
    )
  );
}
