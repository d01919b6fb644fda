/*
 * Holds what floats above the home screen: the undo toast, the weekly story and the pin menu. It
 * keeps no state itself; the home model says what is open, and closing anything goes back through
 * the model's setters.
 */
import { Button } from "../../ui/kit/Button";
import { Sheet } from "../../ui/sheet/Sheet";
import { useToast } from "../../ui/toast/toast-queue";
import type { HomeModel } from "../home-model";
import { PIN_MENU_COPY, PINNED_MAX } from "../pins";
import { DISMISS_TIP_COPY } from "../today/hidden-tip";
import { WeeklyStoryDialog } from "../weekly/WeeklyStoryDialog";

const UNDO_MS = 5000;

/** What both layouts lay over themselves. */
export function HomeOverlays({ model }: { model: HomeModel }) {
  const { report, undoTip, pinMenu, setPinMenu, setStoryOpen } = model;

  // The hook runs on every render, as React requires, so undoTip is passed to it instead of
  // guarding the call.
  useToast(
    {
      message: DISMISS_TIP_COPY.toast,
      action: { label: "Отменить", onClick: model.undoDismissTip },
      durationMs: UNDO_MS,
    },
    model.closeUndoTip,
    undoTip,
  );

  // The story needs a report as well as its open flag, so a flag set early shows nothing until the
  // report is there.
  return (
    <>
      {model.storyOpen && report && (
        <WeeklyStoryDialog
          report={report}
          onClose={() => setStoryOpen(false)}
          onStart={(trainer) => {
            // Starting a trainer also clears the flag, or the story would still be marked as open
            // afterwards.
            setStoryOpen(false);
            model.openTrainer(trainer);
          }}
        />
      )}
      <Sheet
        open={pinMenu !== null}
        title={pinMenu ? model.nameOf(pinMenu) : ""}
        onClose={() => setPinMenu(null)}
      >
        {pinMenu && <PinMenu model={model} trainer={pinMenu} />}
      </Sheet>
    </>
  );
}

/**
 * In the model a null pinMenu means that no menu is open; the menu is mounted only for a chosen
 * trainer, so null is ruled out here.
 */
type PinMenuProps = { model: HomeModel; trainer: NonNullable<HomeModel["pinMenu"]> };

function PinMenu({ model, trainer }: PinMenuProps) {
  const isPinned = model.pinned.includes(trainer);
  // The note about full pins shows only for a trainer that isn't pinned yet. The button stays
  // pressable even then, so what a press does at the limit is decided in togglePin.
  return (
    <div className="sv-pin-menu">
      {!isPinned && model.pinned.length >= PINNED_MAX && (
        <p className="sv-small">{PIN_MENU_COPY.pinnedFull}</p>
      )}
      <Button full size="lg" onClick={() => model.togglePin(trainer)}>
        {isPinned ? PIN_MENU_COPY.unpin : PIN_MENU_COPY.pin}
      </Button>
      <Button full variant="secondary" onClick={() => model.setPinMenu(null)}>
        {PIN_MENU_COPY.cancel}
      </Button>
    </div>
  );
}
