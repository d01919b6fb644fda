/*
 * Shows an analysis that was opened rather than just made, inside one of two frames. Both frames
 * hold the same analysis area and lead back through the session's closeOpenedResult. The look of
 * the screen decides between the result slot and a plain section with its own heading and button.
 */
import { ImpromptuResultSlot } from "../../../results/slots";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import { AnalysisArea } from "./AnalysisArea";
import { hasPanelActions, isAwaited } from "./waiting";

/** An analysis that was not made in this visit: from the history, or of a take that is still on its way. */
export function OpenedResult({ screen }: { screen: ImpromptuScreenModel }) {
  const { props, session, looks } = screen;
  const { analysis, openedTitle, comparison, closeOpenedResult } = session;
  const area = <AnalysisArea screen={screen} />;

  // Only the slot is told whether the analysis is still awaited, whether its panel offers actions,
  // and what it is compared with. The plain section gets none of these and leaves out the title
  // paragraph when openedTitle is empty.
  if (looks.hasResultSlot) {
    return (
      <ImpromptuResultSlot
        accessToken={props.accessToken}
        result={analysis.state.result}
        analysis={area}
        waiting={isAwaited(session)}
        panelActs={hasPanelActions(session)}
        meta={openedTitle}
        comparison={comparison}
        onBack={closeOpenedResult}
      />
    );
  }
  return (
    <section className="sv-classic-done">
      <h2 className="sv-title">Разбор экспромта</h2>
      {openedTitle && (
        <p className="sv-lead">
          <BoundText text={openedTitle} />
        </p>
      )}
      {area}
      <Button full variant="secondary" onClick={closeOpenedResult}>
        Вернуться к темам
      </Button>
    </section>
  );
}
