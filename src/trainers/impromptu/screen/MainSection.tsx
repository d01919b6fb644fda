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
import { ExperienceSwitch } from "./ExperienceSwitch";
import { SpinGate } from "./SpinGate";
import type { ImpromptuScreenModel } from "./use-screen";
import "../../../ui/patterns/Notice.css";

/** Everything but the bar at the top and the round's next button. */
export function MainSection({ screen }: { screen: ImpromptuScreenModel }) {
  const { session, looks, isEntry, isEntryDrawn, isRound, isSending } = screen;
  if (isEntryDrawn) return <ImpromptuEntry screen={screen} />;
  if (looks.hasFrame && (isRound || isSending)) {
    return (
      <>
        <RecordingCut session={session} />
        <FramedRound screen={screen} />
      </>
    );
  }
  return (
    <section className={looks.hasFrame ? "sv-impromptu__main" : "sv-impromptu__main is-plain"}>
      {!session.isResultOpened && !isRound && <ExperienceSwitch screen={screen} />}
      {(isEntry || !looks.hasFrame) && !session.isResultOpened && <ClassicHead screen={screen} />}
      {isEntry && <BeforeRound screen={screen} />}
      {isRound && (
        <>
          <TopicMachine screen={screen} />
          <RecordingCut session={session} />
          <ClassicRound session={session} />
        </>
      )}
      {session.state.phase === "done" && <AfterRound screen={screen} />}
      {!screen.isEntryHidden && (isEntry || isRound) && <ClassicAction screen={screen} />}
    </section>
  );
}

const FramedRound = ({ screen }: { screen: ImpromptuScreenModel }) =>
  screen.stageView ? (
    <RecordingStage screen={screen} view={screen.stageView} />
  ) : (
    <RoundStack screen={screen} />
  );

function BeforeRound({ screen }: { screen: ImpromptuScreenModel }) {
  const { session, looks, showsAnalysisGate, leaveAnalysisGate, isEntryHidden } = screen;
  return (
    <>
      <SpinGate screen={screen} />
      {session.isResultOpened && <OpenedResult screen={screen} />}
      {showsAnalysisGate && (
        <ImpromptuGatePanel copy={impromptuGateCopy()} onContinue={leaveAnalysisGate} />
      )}
      {!looks.hasEntry && (
        <div className="sv-impromptu__main" hidden={isEntryHidden}>
          <ClassicEntry screen={screen} />
        </div>
      )}
    </>
  );
}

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
