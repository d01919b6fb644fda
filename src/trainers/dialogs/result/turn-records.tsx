/*
 * Draws the turns, the skill scores and the motive of an analysis. None of it holds state:
 * everything shown comes from props, and all that goes back is a node id through onReplay. A turn
 * with nothing said shows a dash, a turn without a hook shows just its number, and the link back
 * into a turn appears only where replayFrom holds its node.
 */
import type { DialogAnalysis } from "../../../api/schemas/dialogs";
import { classNames } from "../../../ui/class-names";
import { BoundText } from "../../../ui/kit/BoundText";
import { DIALOGS_COPY } from "../dialogs-copy";

const COPY = DIALOGS_COPY.result;

/* What both results show of an analysis. */

interface ReplayProps {
  /** A run is about to begin. */
  busy: boolean;
  /**
   * Gets the node to go back to, not the turn's number.
   */
  onReplay: (nodeId: string) => void;
}

/** Every turn, and the way back into it. */
export const TurnRecords = ({
  analysis: { turns, replayFrom },
  busy,
  onReplay,
}: { analysis: DialogAnalysis } & ReplayProps) => (
  <ol className="sv-talk-turns">
    {turns.map(({ turn, nodeId, hook, said, answer }) => (
      <li key={turn}>
        <p className="sv-talk-turns__head">
          <span className="sv-chip">{COPY.turn(turn)}</span>
          {hook?.title}
        </p>
        <p>
          {COPY.you}: «{said ?? "—"}»
        </p>
        <p className="sv-small">
          <BoundText text={answer.verdict} />
        </p>
        {replayFrom.includes(nodeId) && (
          <button
            type="button"
            className="sv-link"
            disabled={busy}
            onClick={() => onReplay(nodeId)}
          >
            {COPY.replayFrom}
          </button>
        )}
      </li>
    ))}
  </ol>
);

/**
 * The level comes in two forms: level itself goes into the class name, so "x" would give is-x,
 * while levelTitle is what people read. A new level therefore needs a style as well as a title.
 */
export const SkillScores = ({ scores }: Pick<DialogAnalysis, "scores">) => (
  <ul className="sv-talk-skills">
    {scores.map(({ id, title, level, levelTitle, note }) => (
      <li key={id}>
        <p className="sv-talk-skills__head">
          <b>{title}</b>
          <span className={classNames("sv-talk-level", `is-${level}`)}>{levelTitle}</span>
        </p>
        <p className="sv-small">{note}</p>
      </li>
    ))}
  </ul>
);

/** What the character was really after. */
export const Motive = ({ motive }: Pick<DialogAnalysis, "motive">) => (
  <>
    <p>{motive.hiddenMotive}</p>
    <p className="sv-talk-reveal">
      {motive.character.name}: «{motive.revealLine}»
    </p>
  </>
);
