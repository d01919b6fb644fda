/*
 * Draws the buttons that switch the session between its modes. offeredModes builds the list from
 * the trainer's flags; ModeSegment narrows it, marks the current choice and hands a press on
 * another mode to session.changeMode.
 */
import { MODE_LABELS } from "../modes";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import type { ModeChoice } from "../session/session";
import "../../../ui/patterns/Segments.css";
import "./Settings.css";

/** The modes that the trainer offers at present. */
export function offeredModes({ trainerUi }: ImpromptuScreenModel["session"]): ModeChoice[] {
  // Cuff depends on no flag, so the list is never empty. The order is that of the array below:
  // with prep off and research on it is cuff, research.
  const offered = { cuff: true, prep: trainerUi.prep, research: trainerUi.research };
  return (["cuff", "prep", "research"] as const).filter((mode) => offered[mode]);
}

/** With or without a thought before the speech. */
export function ModeSegment({
  screen,
  withResearch = true,
}: {
  screen: ImpromptuScreenModel;
  withResearch?: boolean;
}) {
  const { session, isHeldUp } = screen;
  const modes = offeredModes(session).filter((mode) => withResearch || mode !== "research");
  // A single mode leaves nothing to choose: with prep off and withResearch false only cuff
  // remains, and the whole segment is gone.
  if (session.challenge || modes.length < 2) return null;

  return (
    <fieldset className="sv-mode-segment" disabled={isHeldUp}>
      <legend className="sv-eyebrow">Режим</legend>
      <div className="sv-segments">
        {modes.map((mode) => (
          <button
            key={mode}
            type="button"
            aria-pressed={mode === session.modeChoice}
            onClick={() => mode !== session.modeChoice && session.changeMode(mode)}
          >
            {MODE_LABELS[mode]}
          </button>
        ))}
      </div>
    </fieldset>
  );
}
