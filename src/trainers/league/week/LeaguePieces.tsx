/*
 * Draws the parts that the league's screens are put together from: last week's result, the group's
 * table, the sources of one's points, the missing days of practice, and the links to further
 * pages. They take their data from the league view as props and hold no state or requests of their
 * own. Taps go up through `onMember` and `onPage`, and the screen decides what opens. The table
 * has a plain form and one with a zone for those who move up.
 */
import { Fragment, type ReactNode } from "react";
import { divisionName, LEAGUE_TOP_DIVISION } from "../../../api/trainers/league-rules";
import { hapticSelection } from "../../../core/bridge/haptics";
import { classNames } from "../../../ui/class-names";
import { BoundText } from "../../../ui/kit/BoundText";
import { Chip } from "../../../ui/kit/Chip";
import { ProgressBar } from "../../../ui/kit/ProgressBar";
import { Row } from "../../../ui/kit/Row";
import type { LeagueRow, LeagueView, LeagueWeek } from "../league-api";
import { LEAGUE_COPY } from "./copy";
import { LEAGUE_V11_COPY, nicknameInitial } from "./week-copy";
import "../../../ui/patterns/League.css";
import "./League.css";

/* What both looks of the league show. */

type Group = NonNullable<LeagueWeek["group"]>;

/** What can be opened over the league's main page. */
export type LeaguePage = "rules" | "nickname" | "leave";

export function LastWeek({ week }: { week: NonNullable<LeagueView["lastWeek"]> }) {
  // `division` is the one played in that week, so a promotion names the next one up, while staying
  // uses the name that came with the week.
  const { rank, size, points, promoted, division } = week;
  return (
    <section className="sv-card sv-card-tinted sv-league-last">
      <h3>{LEAGUE_COPY.lastWeekTitle}</h3>
      <p>{LEAGUE_COPY.lastWeekLine(rank, size, points)}</p>
      <p>
        <BoundText
          text={
            promoted
              ? LEAGUE_COPY.promoted(divisionName(division + 1))
              : LEAGUE_COPY.stayed(week.divisionName)
          }
        />
      </p>
    </section>
  );
}

interface GroupTableProps {
  group: Group;
  /** With the line above which people move up, and a badge for everybody. */
  hasZone?: boolean;
  onMember: (row: LeagueRow) => void;
}

export function GroupTable({ group, hasZone = false, onMember }: GroupTableProps) {
  const { rows, promotes, division, size } = group;
  // With `promotes` at 5, ranks 1 to 5 are up and rank 6 isn't. In the top division nobody is, as
  // there is nowhere to go, and the plain table marks nobody either.
  const isUp = ({ rank }: LeagueRow) =>
    hasZone && division < LEAGUE_TOP_DIVISION && rank <= promotes;
  return (
    <>
      <ol className={classNames("sv-league", !hasZone && "is-plain")}>
        {rows.map((row, index) => {
          // Undefined for the first row, so no line stands above the table. The line comes where a
          // row that is up meets one that isn't. It goes by rank and not by index: with 5 promoted
          // and only ranks 4 and 7 visible, it still falls between those two.
          const above = rows[index - 1];
          return (
            // Hidden people leave gaps, and equal points share a place.
            <Fragment key={row.ref ?? `${row.rank} ${index}`}>
              {above && isUp(above) && !isUp(row) && (
                <li className="sv-league-line">
                  <svg viewBox="0 0 16 16" aria-hidden="true">
                    <path d="M8 13V3.5M4 7.5l4-4 4 4" />
                  </svg>
                  {LEAGUE_V11_COPY.week.zone}
                </li>
              )}
              <GroupRow row={row} isUp={isUp(row)} hasBadge={hasZone} onMember={onMember} />
            </Fragment>
          );
        })}
      </ol>
      {hasZone && <p className="sv-small">{LEAGUE_V11_COPY.week.stays}</p>}
      {rows.length < size && (
        <p className="sv-small">
          <BoundText text={LEAGUE_COPY.hiddenNote} />
        </p>
      )}
    </>
  );
}

interface GroupRowProps {
  row: LeagueRow;
  isUp: boolean;
  hasBadge: boolean;
  onMember: (row: LeagueRow) => void;
}

function GroupRow({ row, isUp, hasBadge, onMember }: GroupRowProps) {
  // A row can be acted on only if it has a `ref` and isn't one's own. Otherwise an empty span
  // takes the button's place, so each row has the same number of cells at its end.
  const { rank, nickname, points, isYou, ref } = row;
  return (
    <li className={classNames("sv-league-row", isUp && "is-up", isYou && "is-you")}>
      <b>{rank}</b>
      {hasBadge && <i aria-hidden="true">{nicknameInitial(nickname)}</i>}
      <span>
        {nickname} {isYou && <Chip tone="primary">{LEAGUE_COPY.you}</Chip>}
      </span>
      <strong>{points}</strong>
      {ref && !isYou ? (
        <button
          type="button"
          aria-label={LEAGUE_COPY.rowActions(nickname)}
          aria-haspopup="menu"
          onClick={() => {
            hapticSelection();
            onMember(row);
          }}
        >
          ⋯
        </button>
      ) : (
        <span />
      )}
    </li>
  );
}

/** Where the week's points come from. */
export function Breakdown({ you }: { you: NonNullable<LeagueWeek["you"]> }) {
  // The labels in the copy set both the order and the choice: a source without a label isn't
  // shown, and one with no points is dropped. With 10, 0 and 5 points in three labelled sources,
  // two lines remain.
  const sources = Object.entries(LEAGUE_COPY.breakdown).flatMap(([source, label]) => {
    const points = you.breakdown[source as keyof typeof you.breakdown];
    return points > 0 ? [{ label, points }] : [];
  });
  // With nothing earned yet a sentence stands here, so that no empty list is drawn.
  if (sources.length === 0) {
    return (
      <p>
        <BoundText text={LEAGUE_COPY.breakdownEmpty} />
      </p>
    );
  }
  return (
    <ul className="sv-league-sources" aria-label={LEAGUE_COPY.breakdownLabel}>
      {sources.map(({ label, points }) => (
        <li key={label}>
          {label} <b>{points}</b>
        </li>
      ))}
    </ul>
  );
}

/** How many days of practice are missing until one may join. */
export function DaysLeft({
  eligibility: { practiceDays, requiredDays },
}: Pick<LeagueView, "eligibility">) {
  // The maximum is at least 1, so the bar has a range to fill even when 0 days are required.
  return (
    <>
      <p>
        <BoundText text={LEAGUE_COPY.locked(Number(practiceDays), Number(requiredDays))} />
      </p>
      <ProgressBar value={practiceDays} max={Math.max(1, requiredDays)} />
    </>
  );
}

interface LeagueLinksProps {
  member: LeagueView["member"];
  rulesTitle: ReactNode;
  onPage: (page: LeaguePage) => void;
}

/** One's name in the league, its rules, and the way out. */
export function LeagueLinks({ member, rulesTitle, onPage }: LeagueLinksProps) {
  // Only an active member has a name to change and a league to leave. Everybody else, those
  // excluded among them, gets the rules alone.
  const isActive = member?.status === "active";
  return (
    <div>
      <div className="sv-rows">
        {isActive && (
          <Row
            title={LEAGUE_COPY.nicknameRow}
            subtitle={member.nickname}
            trailing={LEAGUE_COPY.change}
            onClick={() => onPage("nickname")}
          />
        )}
        <Row title={rulesTitle} onClick={() => onPage("rules")} />
      </div>
      {isActive && (
        <button type="button" className="sv-link sv-league-leave" onClick={() => onPage("leave")}>
          {LEAGUE_COPY.leave}
        </button>
      )}
    </div>
  );
}
