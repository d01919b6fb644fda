/*
 * Draws the two reading tabs of a member's league: the season with its emblems, and the points
 * with their price list. Both take what they show from the view and the copy and request no league
 * data themselves. Emblems is the shared list frame, and Emblem its row, which remembers a picture
 * that failed to load. The only way out is onPage, handed to the links under the points.
 */
import { type ReactNode, useState } from "react";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import { Card } from "../../../ui/kit/Card";
import type { LeagueView } from "../league-api";
import { formatPoints, formatSeasonKey } from "../league-copy";
import { LEAGUE_COPY } from "./copy";
import { Breakdown, LeagueLinks, type LeaguePage } from "./LeaguePieces";
import { LEAGUE_V11_COPY, leaguePointsTable, seasonEmblemArt } from "./week-copy";

const { season: SEASON, points: POINTS } = LEAGUE_V11_COPY;

export function SeasonPanel({ view: { week, member, emblems } }: { view: LeagueView }) {
  // Emblems not yet earned are dropped here. The current season's emblem is shown among the prizes
  // from week.seasonKey, so it doesn't depend on this list.
  const earned = emblems.filter((emblem) => emblem.earned);
  // An empty list of earned emblems keeps its heading and gets a line of text, since an empty
  // Emblems would draw a bare card.
  return (
    <>
      <Card className="sv-league-card">
        <p className="sv-eyebrow">{SEASON.eyebrow(formatSeasonKey(week.seasonKey))}</p>
        <strong>{SEASON.left(week.seasonWeek, week.seasonWeeks)}</strong>
        {member && (
          <p className="sv-small">
            <BoundText text={SEASON.division(member.divisionName)} />
          </p>
        )}
      </Card>
      <Emblems title={SEASON.prizesTitle}>
        <Emblem seasonKey={week.seasonKey} title={SEASON.emblem} note={SEASON.emblemRule} />
      </Emblems>
      {earned.length > 0 ? (
        <Emblems title={SEASON.earnedTitle}>
          {earned.map(({ seasonKey, weeksWithPoints }) => (
            <Emblem
              key={seasonKey}
              seasonKey={seasonKey}
              title={LEAGUE_COPY.emblem(seasonKey)}
              note={SEASON.earned(weeksWithPoints)}
            />
          ))}
        </Emblems>
      ) : (
        <section className="sv-league-part">
          <h2 className="sv-heading">{SEASON.earnedTitle}</h2>
          <p className="sv-small">{SEASON.none}</p>
        </section>
      )}
    </>
  );
}

const Emblems = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="sv-league-part">
    <h2 className="sv-heading">{title}</h2>
    <ul className="sv-card sv-league-emblems">{children}</ul>
  </section>
);

interface EmblemProps {
  seasonKey: string;
  title: string;
  note: string;
}

function Emblem({ seasonKey, title, note }: EmblemProps) {
  const art = seasonEmblemArt(seasonKey);
  // Remembers which picture failed, not merely that one did. If the row later gets another season,
  // its art differs from the remembered one and is tried again; a plain flag would leave the star
  // there for good.
  const [missingArt, setMissingArt] = useState<string>();
  // The star stands in both when the season has no art and when its art doesn't load. The
  // picture's alt is empty because the title beside it says the same.
  return (
    <li>
      {art && art !== missingArt ? (
        <img
          src={art}
          alt=""
          width={44}
          height={44}
          loading="lazy"
          onError={() => setMissingArt(art)}
        />
      ) : (
        <Icon name="star" size={22} />
      )}
      <span>
        <b>{title}</b>
        <small>
          <BoundText text={note} />
        </small>
      </span>
    </li>
  );
}

interface PointsPanelProps {
  view: LeagueView;
  duels: boolean;
  onPage: (page: LeaguePage) => void;
}

/**
 * Takes duels only for the price list, so that leaguePointsTable can fit its rows to whether they
 * are on.
 */
export function PointsPanel({ view, duels, onPage }: PointsPanelProps) {
  const { you } = view.week;
  // The rules may be missing from the view. The link is still drawn then, with an empty version
  // passed to its text.
  const version = view.documents?.rules?.documentVersion ?? "";
  // Only the card with the person's own points needs you. Somebody without a row this week still
  // sees what brings points, the daily limit and the links.
  return (
    <>
      {you && (
        <Card className="sv-league-card">
          <p className="sv-eyebrow">{POINTS.weekTitle}</p>
          <p className="sv-league-place">
            <b>{formatPoints(you.points)}</b>
          </p>
          <p>{LEAGUE_COPY.today(you.today.points, you.today.repeatableCap)}</p>
          <Breakdown you={you} />
        </Card>
      )}
      <section className="sv-league-part">
        <h2 className="sv-heading">{POINTS.tableTitle}</h2>
        <ul className="sv-rows sv-league-points">
          {leaguePointsTable(duels).map(({ id, title, note, value }) => (
            <li key={id}>
              <span>
                {title}
                <small>{note}</small>
              </span>
              <b>{value}</b>
            </li>
          ))}
        </ul>
        <p className="sv-small">
          <BoundText text={POINTS.cap} />
        </p>
      </section>
      <LeagueLinks
        member={view.member}
        rulesTitle={LEAGUE_V11_COPY.entry.rulesLink(version)}
        onPage={onPage}
      />
    </>
  );
}
