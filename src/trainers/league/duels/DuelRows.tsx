/*
 * Draws two lists of tappable rows that share their picture and row styles: past duels, and games
 * to challenge a friend to. Neither holds state; a press hands an id to the caller, which decides
 * what opens.
 */
import { hapticSelection } from "../../../core/bridge/haptics";
import { classNames } from "../../../ui/class-names";
import { BoundText } from "../../../ui/kit/BoundText";
import { type AnyDuelRow, type DuelGames, isDuelGame } from "./duel-api";
import {
  DUEL_COPY,
  DUEL_GAME_RULES,
  duelGameTitle,
  duelOpponentLine,
  duelStatus,
} from "./duel-copy";
import "../../../ui/kit/Row.css";
import "./DuelRows.css";

/** Somebody's duels, the newest first. A press opens one. */
export function DuelRows({
  duels,
  onOpen,
}: {
  /**
   * Drawn in the order given. Nothing is sorted here, so the caller has to put the newest first.
   */
  duels: readonly AnyDuelRow[];
  onOpen: (id: string) => void;
}) {
  // Without duels the heading goes too, so no title stands over an empty list.
  if (duels.length === 0) return null;
  return (
    <div className="sv-duel-rows">
      <h3 className="sv-small">{DUEL_COPY.recentTitle}</h3>
      <div className="sv-rows">
        {duels.map((duel) => (
          <button
            key={duel.id}
            type="button"
            className="sv-row sv-row-tappable"
            onClick={() => onOpen(duel.id)}
          >
            <GamePicture game={duel.game} />
            <span className="sv-row-text">
              <b>{duelGameTitle(duel.game, duel.gameTitle)}</b>
              <small>
                <BoundText text={duelOpponentLine(duel)} />
              </small>
            </span>
            <span className={classNames("sv-row-trailing", duel.youWon === true && "is-won")}>
              {duelStatus(duel)}
            </span>
          </button>
        ))}
      </div>
    </div>
  );
}

/** The games that a friend can be challenged to. */
export function DuelGameList({
  answer: { games, usedToday, perDay },
  onChoose,
}: {
  answer: DuelGames;
  onChoose: (game: string) => void;
}) {
  // The quota covers all games together, so once it is used up, say 3 of 3, every row is disabled
  // while the rules stay readable.
  const isDayOver = usedToday >= perDay;
  // Games that isDuelGame does not accept get no row, so `onChoose` never receives such an id even
  // if the server lists it.
  return (
    <div className="sv-rows">
      {games
        .filter(({ id }) => isDuelGame(id))
        .map(({ id, title }) => (
          <button
            key={id}
            type="button"
            className="sv-row sv-row-tappable"
            disabled={isDayOver}
            onClick={() => {
              hapticSelection();
              onChoose(id);
            }}
          >
            <GamePicture game={id} />
            <span className="sv-row-text">
              <b>{duelGameTitle(id, title)}</b>
              <small>
                <BoundText text={DUEL_GAME_RULES[id]?.line ?? ""} />
              </small>
            </span>
          </button>
        ))}
    </div>
  );
}

/**
 * The file name is built from the game's id, so a new game needs a picture of that name. The alt
 * text is empty because the title stands beside it.
 */
const GamePicture = ({ game }: { game: string }) => (
  <span className="sv-row-icon">
    <img src={`/league/duel-${game}.webp`} alt="" loading="lazy" />
  </span>
);
