import { ImpromptuResultSlot } from "../../../results/slots";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import { AnalysisArea } from "./AnalysisArea";
import { Milestone, RoundNotesBlock } from "./RoundNotesBlock";
import { spokenLine } from "./spoken-line";
import { hasPanelActions, isAwaited } from "./waiting";

/** After a recorded round, in the result that all trainers share. */
export function DoneResult({ screen }: { screen: ImpromptuScreenModel }) {
  const { props, session, share } = screen;
  const { state, analysis, recorder, trainerUi } = session;
  const { result } = analysis.state;
  return (
    <ImpromptuResultSlot
      accessToken={props.accessToken}
      result={result}
      analysis={<AnalysisArea screen={screen} canPlay={recorder.blob !== null} />}
      waiting={isAwaited(session)}
      panelActs={hasPanelActions(session)}
      meta={spokenLine(state.speakElapsed, analysis.state.status)}
      comparison={session.comparison}
      onAgain={result && session.recordAgain}
      onRepeat={session.repeatTopic}
      onNewTopic={session.newTopic}
      onShare={trainerUi.share ? () => share.open("result") : null}
      onChallenge={props.challengeFriend && state.topic ? share.challenge : null}
      notes={<RoundNotesBlock screen={screen} />}
      milestone={<Milestone screen={screen} />}
      recording={recorder.blob}
    />
  );
}
