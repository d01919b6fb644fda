import { StateArt } from "../../../ui/brand/StateArt";
import { PinnedAction } from "../../../ui/frames/PinnedAction";
import { Button } from "../../../ui/kit/Button";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import { CHALLENGE_COPY } from "../share/copy";
import { AnalysisArea } from "./AnalysisArea";
import { Milestone, RoundNotesBlock } from "./RoundNotesBlock";
import { spokenLine } from "./spoken-line";
import "./ClassicDone.css";

/** After a round, in the classic layout; and after one that was not recorded, in any. */
export function ClassicDone({ screen }: { screen: ImpromptuScreenModel }) {
  const { props, session, share } = screen;
  const { state, take, analysis, recorder, trainerUi } = session;
  const hasResult = take !== null && analysis.state.status === "ready";
  const isFirstAttempt = hasResult && !take.firstSessionId;
  const spoken = spokenLine(state.speakElapsed, analysis.state.status);
  const next = take ? hasResult && "Разбор готов." : "Отметки ниже — по желанию.";
  const lead = [spoken && `${spoken}.`, next].filter(Boolean).join(" ");

  return (
    <section className="sv-classic-done">
      {!take && <StateArt name="round-done" size={120} />}
      <h2 className="sv-title">Раунд завершён</h2>
      {lead && <p className="sv-lead">{lead}</p>}
      {take && <AnalysisArea screen={screen} canPlay={recorder.blob !== null} />}
      <RoundNotesBlock screen={screen}>
        <Milestone screen={screen} />
      </RoundNotesBlock>
      <div className="sv-classic-done__actions">
        <Button full variant="secondary" onClick={session.newTopic}>
          Выбрать новую тему
        </Button>
        {trainerUi.share && (
          <Button full variant="ghost" onClick={() => share.open("result")}>
            Поделиться результатом
          </Button>
        )}
        {props.challengeFriend && state.topic && (
          <Button full variant="ghost" onClick={share.challenge}>
            {CHALLENGE_COPY.action}
          </Button>
        )}
      </div>
      <PinnedAction>
        <Button full size="lg" onClick={hasResult ? session.recordAgain : session.repeatTopic}>
          {isFirstAttempt ? "Записать ещё раз — бесплатно" : "Повторить эту тему"}
        </Button>
      </PinnedAction>
    </section>
  );
}
