/*
 * Loads the games and the list of duels together and shows them under one heading, with the
 * loading and failed states left to `DuelsPart`. The protocol decides which list is asked for, and
 * goes back with the id when a duel is opened. `friendActions` changes the title and lead as well
 * as the offer of games.
 */
import { useNews } from "../../../core/news";
import { useAnswer } from "../../../core/session/use-answer";
import { DuelGameList, DuelRows } from "../duels/DuelRows";
import { type DuelProtocol, getDuelGames, listDuels, listDuelsV2 } from "../duels/duel-api";
import { DUEL_COPY } from "../duels/duel-copy";
import { DuelsPart } from "./DuelsPart";

export const listDuelsBy = (token: string, protocol: DuelProtocol) =>
  protocol === "v2" ? listDuelsV2(token) : listDuels(token);

interface DuelsSectionProps {
  token: string;
  protocol?: DuelProtocol;
  /** Offers games to challenge a friend to. */
  friendActions?: boolean;
  /** Says when the day's duels are used up. */
  showQuota?: boolean;
  onOpenDuel: (id: string, protocol: DuelProtocol) => void;
  onChallenge?: (game: string) => void;
}

export function DuelsSection({
  token,
  protocol = "v1",
  friendActions = true,
  showQuota = true,
  onOpenDuel,
  onChallenge,
}: DuelsSectionProps) {
  // The protocol is part of the key, so the two lists aren't taken for one another. If either
  // request fails, both count as failed.
  const [answer, askAgain] = useAnswer(
    token,
    `duels ${protocol}`,
    () => Promise.all([getDuelGames(token), listDuelsBy(token, protocol)]),
    useNews(),
  );
  // Until the answer is ready both names are undefined, which keeps everything below hidden.
  const [games, list] = answer.stage === "ready" ? answer.data : [];
  const dayNote = games && showQuota && DUEL_COPY.todayUsed(games.usedToday, games.perDay);
  return (
    <DuelsPart
      title={friendActions ? DUEL_COPY.sectionTitle : DUEL_COPY.historyTitle}
      hasLead={friendActions}
      answer={answer}
      onRetry={askAgain}
    >
      {games && friendActions && onChallenge && (
        <DuelGameList answer={games} onChoose={onChallenge} />
      )}
      {dayNote && <p className="sv-small">{dayNote}</p>}
      {list && <DuelRows duels={list.duels} onOpen={(id) => onOpenDuel(id, protocol)} />}
    </DuelsPart>
  );
}
