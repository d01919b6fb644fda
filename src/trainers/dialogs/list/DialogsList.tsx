/*
 * Renders the catalog of talks, grouped in chapters by trainer, and what stands in for it while it
 * loads, fails or is switched off. DialogsList picks one of these by state and catalog; Trainers
 * then decides for each chapter between scenario rows and the single row that leads to the adult
 * gate. Locks come from the levelGate function, and progress from the run fields of each scenario.
 * Nothing is stored here: taps leave through the callbacks.
 */
import type { DialogCatalog, DialogScenario, DialogTrainerKey } from "../../../api/schemas/dialogs";
import { hapticSelection } from "../../../core/bridge/haptics";
import { DetailChapter, DetailFrame } from "../../../ui/frames/DetailFrame";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import { ScreenSkeleton } from "../../../ui/skeleton/ScreenSkeleton";
import { PERSUASION_LEVEL_HINT } from "../../levels/locks";
import { DIALOGS_COPY } from "../dialogs-copy";
import type { CatalogState } from "../dialogs-session";
import type { ScenarioLevelGate } from "../model/scenarios";
import { DialogNotice, DialogViewHeader, type DialogViewProps } from "../pieces";
import { ScenarioRow } from "./ScenarioRow";

const COPY = DIALOGS_COPY.home;

interface DialogsListProps extends DialogViewProps {
  state: CatalogState;
  catalog: DialogCatalog | null;
  relationsAdult: boolean;
  /** Answers may be spoken, and the character is heard. */
  isHybrid: boolean;
  /**
   * Null means that nothing is locked; then neither locked rows nor the hint below them appear.
   */
  levelGate: ScenarioLevelGate | null;
  onRetry: () => void;
  onOpenScenario: (trainer: DialogTrainerKey, scenario: DialogScenario) => void;
  onOpenAdultGate: () => void;
}

/** All talks, by trainer. */
export function DialogsList({ state, catalog, isHybrid, onRetry, ...props }: DialogsListProps) {
  const { showInlineBack, onBack } = props;
  // The state is checked before the catalog, so "disabled" and "failed" show the notice even if a
  // catalog is at hand. The retry label is passed only after a failure. With no catalog and no
  // such state, the skeleton stays.
  return (
    <DetailFrame hue="persuasion" className="sv-talks">
      <DialogViewHeader
        isHero
        title={COPY.title}
        lead={isHybrid ? DIALOGS_COPY.hybrid.lead : COPY.lead}
        showInlineBack={showInlineBack}
        onBack={onBack}
      >
        <img
          className="sv-talk-head__art sv-goes-next"
          src="/trainers/mascot-v1/persuasion.webp"
          alt=""
          width={140}
          height={140}
          draggable={false}
        />
      </DialogViewHeader>
      {state === "disabled" || state === "failed" ? (
        <DialogNotice
          text={state === "disabled" ? COPY.unavailable : COPY.loadFailed}
          actionLabel={state === "failed" ? COPY.retry : undefined}
          onAction={onRetry}
          secondaryLabel={COPY.back}
          onSecondary={onBack}
        />
      ) : catalog ? (
        <Trainers {...props} catalog={catalog} hasCovers={!isHybrid} />
      ) : (
        <ScreenSkeleton label={COPY.loading} shape="list" title={false} />
      )}
    </DetailFrame>
  );
}

/**
 * The catalog is declared again without null, because the list renders this part only once there
 * is one.
 */
interface TrainersProps extends Omit<DialogsListProps, "state" | "isHybrid" | "onRetry"> {
  catalog: DialogCatalog;
  hasCovers: boolean;
}

function Trainers({
  catalog,
  hasCovers,
  relationsAdult,
  levelGate,
  onOpenScenario,
  onOpenAdultGate,
}: TrainersProps) {
  const { trainers } = catalog;
  // Only the "relations" trainer can be gated. Its chapter keeps the title and note, but the adult
  // row takes the place of its scenarios.
  const isGated = (trainer: DialogTrainerKey) => trainer === "relations" && !relationsAdult;
  // Gated scenarios are left out before the begun one is looked for; otherwise the highlight could
  // fall on a row that isn't rendered, and no visible row would have it. With two active runs, the
  // first in catalog order is highlighted, and both still carry the continue badge.
  const offered = trainers.flatMap(({ id, scenarios }) => (isGated(id) ? [] : scenarios));
  // One way on is loud; whatever else was begun says so quietly.
  const begunId = offered.find(({ activeRunId }) => activeRunId !== null)?.id;

  // The empty notice needs every trainer to have no scenarios, which is also true of an empty
  // trainer list. Gated scenarios do count here, so a catalog with only those shows the adult row
  // without the notice.
  return (
    <>
      {trainers.every(({ scenarios }) => scenarios.length === 0) && (
        <DialogNotice text={COPY.empty} />
      )}
      {trainers.map(({ id, title, scenarios }) => (
        <DetailChapter key={id} title={title} note={<BoundText text={DIALOGS_COPY.trainer[id]} />}>
          {isGated(id) ? (
            <AdultRow onOpen={onOpenAdultGate} />
          ) : (
            scenarios.length > 0 && (
              <ul className="sv-rows">
                {scenarios.map((scenario) => (
                  <li key={scenario.id}>
                    <ScenarioRow
                      scenario={scenario}
                      levelLock={levelGate?.(scenario)}
                      hasCover={hasCovers}
                      isBegun={scenario.id === begunId}
                      extra={<ProgressBadge scenario={scenario} />}
                      onOpen={() => onOpenScenario(id, scenario)}
                    />
                  </li>
                ))}
              </ul>
            )
          )}
          {!isGated(id) &&
            scenarios.some((scenario) => (levelGate?.(scenario) ?? null) !== null) && (
              <p className="sv-rows-note">{PERSUASION_LEVEL_HINT}</p>
            )}
        </DetailChapter>
      ))}
    </>
  );
}

function ProgressBadge({ scenario }: { scenario: DialogScenario }) {
  const { activeRunId, finishedRuns } = scenario;
  // An active run goes before the count of finished ones: a scenario finished twice and begun
  // again says continue, not done.
  if (activeRunId !== null) {
    return <span className="sv-talk__go">{DIALOGS_COPY.trainer.continue}</span>;
  }
  if (finishedRuns === 0) return null;
  return <span className="sv-talk__done">{DIALOGS_COPY.trainer.done(finishedRuns)}</span>;
}

const AdultRow = ({ onOpen }: { onOpen: () => void }) => (
  <div className="sv-rows">
    <button
      type="button"
      className="sv-talk"
      onClick={() => {
        // The haptic tick comes before the callback, so the tap is felt ahead of whatever opening
        // the gate does.
        hapticSelection();
        onOpen();
      }}
    >
      <span className="sv-talk-face" aria-hidden="true">
        <Icon name="heart" size={20} />
      </span>
      <b>
        <BoundText text={DIALOGS_COPY.adult.title} />
      </b>
      <Icon name="chevron" size={15} />
    </button>
  </div>
);
