/*
 * Offers what to do after a result: come back to the same scenario tomorrow, open another one now,
 * or return to the list. The other scenarios come from the catalog and are then narrowed by the
 * level gate. Nothing is stored or scheduled here; each choice goes to the caller through its
 * callback.
 */
import type { DialogCatalog, DialogScenario, DialogTrainerKey } from "../../../api/schemas/dialogs";
import { DetailChapter, DetailFrame } from "../../../ui/frames/DetailFrame";
import { Button } from "../../../ui/kit/Button";
import { DIALOGS_COPY } from "../dialogs-copy";
import type { EarlyEnd } from "../dialogs-session";
import { ScenarioRow } from "../list/ScenarioRow";
import { otherScenarios, type ScenarioLevelGate, tomorrowLabel } from "../model/scenarios";
import { DialogViewHeader, type DialogViewProps } from "../pieces";
import "./result.css";

const COPY = DIALOGS_COPY.hybrid.next;

interface DialogNextStepProps extends DialogViewProps {
  catalog: DialogCatalog | null;
  trainer: DialogTrainerKey;
  /** The one that was just played. */
  scenario: DialogScenario;
  /**
   * Null is handed on to the text as it is, so the copy has to cope with a talk without a score.
   */
  score: number | null;
  early: EarlyEnd | null;
  relationsAdult: boolean;
  /**
   * Null means that no gate applies.
   */
  levelGate: ScenarioLevelGate | null;
  onTomorrow: () => void;
  onOpenScenario: (trainer: DialogTrainerKey, scenario: DialogScenario) => void;
  onList: () => void;
}

/** The same talk tomorrow, or another one now. */
export function DialogNextStep(props: DialogNextStepProps) {
  const { catalog, trainer, scenario, score, early, relationsAdult, levelGate } = props;
  // Until there is a catalog the list is empty, and its chapter isn't drawn.
  const others = catalog ? otherScenarios(catalog, trainer, scenario.id, relationsAdult) : [];
  // The gate returns null for an open scenario and something else for a closed one. A missing gate
  // also ends up as null, so every scenario passes. Closed ones are left out, not shown as locked.
  const open = others.filter((other) => (levelGate?.(other.scenario) ?? null) === null);
  return (
    <DetailFrame hue="persuasion">
      <DialogViewHeader
        title={COPY.title}
        showInlineBack={props.showInlineBack}
        onBack={props.onBack}
      />
      <section className="sv-card sv-card-main sv-talk-card">
        <h2 className="sv-heading">{COPY.tomorrowTitle}</h2>
        {early && <p>{COPY.earlyEnd(early.reason, early.turn)}</p>}
        <p>{COPY.tomorrowText(scenario.title, tomorrowLabel(new Date()), score)}</p>
        <Button full onClick={props.onTomorrow}>
          {COPY.tomorrowDone}
        </Button>
      </section>
      {open.length > 0 && (
        <DetailChapter title={COPY.others}>
          <ul className="sv-rows">
            {open.map((other) => (
              <li key={other.scenario.id}>
                <ScenarioRow
                  scenario={other.scenario}
                  onOpen={() => props.onOpenScenario(other.trainer, other.scenario)}
                />
              </li>
            ))}
          </ul>
        </DetailChapter>
      )}
      <Button full variant="ghost" onClick={props.onList}>
        {COPY.toList}
      </Button>
    </DetailFrame>
  );
}
