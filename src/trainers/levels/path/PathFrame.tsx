/*
 * Draws the sheet's head with the trainer, the level and its title, and puts the sections of
 * either version below as children. Rung and PathLines are the pieces that those sections share
 * for their ladders and lists. Nothing here holds state: which rung is picked and when the sheet
 * closes is up to the parent.
 */
import type { ReactNode } from "react";
import { MASTER_LEVEL } from "../../../api/trainers/level-keys";
import { classNames } from "../../../ui/class-names";
import { BoundText } from "../../../ui/kit/BoundText";
import { Sheet } from "../../../ui/sheet/Sheet";
import { TRAINER_HUE } from "../../../ui/trainer-hue";
import { trainerArtUrl } from "../../../ui/trainer-names";
import type { TrainerLevelRow } from "../api";
import { LevelEmblem } from "../LevelEmblem";
import { LEVELS_COPY, ladderLevelName, levelTitleLine } from "../texts";
import "../../../ui/patterns/Level.css";
import "../../../ui/patterns/Stage.css";
import "./PathFrame.css";

interface PathFrameProps {
  row: TrainerLevelRow;
  /** How the trainer is played at this level. */
  game?: string;
  onClose: () => void;
  children: ReactNode;
}

/** The sheet with the trainer's stage at its head, for both versions of the path. */
export function PathFrame({ row, game, onClose, children }: PathFrameProps) {
  const hue = TRAINER_HUE[row.trainer];
  // The sheet is open for as long as this is mounted, so the parent closes it by no longer
  // rendering it once onClose is called. The master's title needs both a level from the master up
  // and a title in the row.
  return (
    <Sheet open title={LEVELS_COPY.pathTitle} onClose={onClose}>
      <div className="sv-level-path" data-trainer={row.trainer} data-hue={hue}>
        <header
          className="sv-level-path__hero sv-stage sv-stage-side"
          data-trainer={row.trainer}
          data-hue={hue}
        >
          <LevelEmblem level={row.level} size={64} />
          <div>
            <p>{row.title}</p>
            <h3>{levelTitleLine(row)}</h3>
            {row.level >= MASTER_LEVEL && row.masterTitle && <small>{row.masterTitle}</small>}
            {game && (
              <small>
                <BoundText text={game} />
              </small>
            )}
          </div>
          <img src={trainerArtUrl(row.trainer)} alt="" width={110} height={110} loading="lazy" />
        </header>
        {children}
      </div>
    </Sheet>
  );
}

interface RungProps {
  level: number;
  /** The level that the person is at. */
  current: number;
  /**
   * Has an effect only along with onSelect, as a plain rung has no pressed state.
   */
  isSelected?: boolean;
  /** Makes it a button. */
  onSelect?: () => void;
}

/**
 * Draws a rung by its place relative to current. With current at 3, rungs 1 to 3 are marked as
 * reached, 3 also carries aria-current, and those from 4 up get the emblem of a level ahead.
 */
export function Rung({ level, current, isSelected, onSelect }: RungProps) {
  const face = (
    <>
      <LevelEmblem level={level} size={36} ahead={level > current} />
      {ladderLevelName(level)}
    </>
  );
  return (
    <li
      className={classNames(level <= current && "is-reached", level === current && "is-now")}
      aria-current={level === current ? "step" : undefined}
    >
      {onSelect ? (
        <button type="button" aria-pressed={isSelected} onClick={onSelect}>
          {face}
        </button>
      ) : (
        face
      )}
    </li>
  );
}

/**
 * The text itself is the key, so the lines of one list must differ from each other.
 */
export const PathLines = ({ lines }: { lines: readonly string[] }) => (
  <ul className="sv-level-path__lines">
    {lines.map((line) => (
      <li key={line}>
        <BoundText text={line} />
      </li>
    ))}
  </ul>
);
