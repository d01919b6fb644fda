import { useState } from "react";
import { hapticImpact } from "../../../core/bridge/haptics";
import { isStoreNativeShell } from "../../../core/host/shell-info";
import { useNews } from "../../../core/news";
import { serverNow } from "../../../core/server-time";
import { useGuestMode } from "../../../core/session/use-guest-mode";
import { useLoad } from "../../../core/session/use-load";
import { forMembers } from "../../../shell/guest/guest-sign-in";
import { useLeagueFlags } from "../../../trainers/league/league-flags";
import {
  leagueChunk,
  openDuelQueue,
  openLeagueScreen,
  preloadChunk,
  useLeagueOverlay,
} from "../../../trainers/league/league-state";
import { Chevron } from "../../../ui/icons/Chevron";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Row, RowArt } from "../../../ui/kit/Row";
import {
  LEAGUE_CARD_COPY,
  type LeagueCardView,
  leagueCardView,
  leagueOptionalLine,
} from "./league-card";
import "./LeagueCards.css";

export function DuelQueueCard({ accessToken }: { accessToken: string }) {
  const { readV2, queue } = useLeagueFlags();
  const isGuest = useGuestMode();
  if (!accessToken || isGuest || !readV2) return null;
  return (
    <div className="sv-rows">
      <Row
        lead={<RowArt path="/practice/rows/duel" />}
        title={queue ? "Найти соперника" : "Мои дуэли"}
        subtitle={
          queue
            ? "Игра с участником или ботом · вступать в лигу необязательно"
            : "История и начатые раунды"
        }
        onClick={openDuelQueue}
      />
    </div>
  );
}

export function LeagueCardSlot({ accessToken }: { accessToken: string }) {
  const { league, duels } = useLeagueFlags();
  return league && <LeagueCard accessToken={accessToken} duels={duels} />;
}

/** Asks when it appears, and whenever the league's screens were closed. A failure changes nothing. */
function useLeagueCardView(token: string): LeagueCardView | null {
  const [view, setView] = useState<LeagueCardView | null>(null);
  const isCovered = useLeagueOverlay() !== null;
  const isGuest = useGuestMode();
  const news = useNews();
  useLoad(
    token,
    token && !isCovered && !isGuest ? `${token} ${news}` : null,
    async () => {
      const { getLeague } = await import("../../../trainers/league/league-api");
      return leagueCardView(await getLeague(token), serverNow());
    },
    (end) => end.stage === "ready" && setView(end.data),
  );
  return view;
}

/** Invites to the week's league, or says how a member stands in it. */
function LeagueCard({ accessToken, duels }: { accessToken: string; duels: boolean }) {
  const view = useLeagueCardView(accessToken);
  const storeBuild = isStoreNativeShell();
  const size = view ? 56 : 52;
  const detail = view ? view.detail : leagueOptionalLine(duels, storeBuild);

  const open = forMembers(() => {
    hapticImpact("light");
    openLeagueScreen();
  });

  return (
    <section
      className="sv-rows sv-league-card"
      aria-label={view ? "Лига недели" : undefined}
      onPointerDown={() => preloadChunk(leagueChunk)}
    >
      <button type="button" className="sv-row sv-row-tappable" onClick={open}>
        <img
          src="/trainers/v5/challenge-card.webp"
          alt=""
          width={size}
          height={size}
          loading="lazy"
        />
        <span className="sv-row-text">
          {view && <span className="sv-eyebrow">{view.eyebrow}</span>}
          <b>
            <BoundText text={view?.title ?? LEAGUE_CARD_COPY.title} />
          </b>
          {detail && (
            <small>
              <BoundText text={detail} />
            </small>
          )}
        </span>
        <span className="sv-row-trailing">
          <Chevron />
        </span>
      </button>
      {view && (
        <div className="sv-league-card__actions">
          {duels && !storeBuild && (
            <Button haptic={false} onClick={open}>
              {LEAGUE_CARD_COPY.duel}
            </Button>
          )}
          <Button variant="secondary" haptic={false} onClick={open}>
            {LEAGUE_CARD_COPY.season}
          </Button>
        </div>
      )}
    </section>
  );
}
