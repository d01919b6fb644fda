/*
 * Shows the league and the duels in one sheet, and swaps its content for a form or the rules when
 * a further page is opened. `page` says which page is shown, and `useLeague` holds the view from
 * the server. Forms come back in one of three ways: with a new view that replaces the old one,
 * with word that the table must be loaded again, or with nothing changed. The main page picks its
 * cards by the status of the week, and their taps set `page`. Duels load on their own, so a
 * failure of the league doesn't hide them.
 */
import { type ReactNode, useState } from "react";
import { divisionName, LEAGUE_TOP_DIVISION } from "../../../api/trainers/league-rules";
import { hapticNotify } from "../../../core/bridge/haptics";
import { upperFirst } from "../../../core/first-letter";
import { isStoreNativeShell } from "../../../core/host/shell-info";
import { Chevron } from "../../../ui/icons/Chevron";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import { Sheet } from "../../../ui/sheet/Sheet";
import type { DuelProtocol } from "../duels/duel-api";
import type { LeagueRow, LeagueView, LeagueWeek } from "../league-api";
import { formatPoints, seasonWeekText } from "../league-copy";
import { LEAGUE_COPY, LEAGUE_JOIN_COPY } from "./copy";
import { DuelsSection } from "./DuelsSection";
import { JoinForm } from "./LeagueForms";
import { LeaguePages, leaguePageTitle, type OpenLeaguePage } from "./LeaguePages";
import { Breakdown, DaysLeft, GroupTable, LastWeek, LeagueLinks } from "./LeaguePieces";
import { LeagueSkeleton } from "./LeagueSkeleton";
import { useLeague } from "./use-league";
import { LEAGUE_V11_COPY } from "./week-copy";

/**
 * The main page and the join form belong to this screen. The rest are shared, and `LeaguePages`
 * draws them.
 */
type Page = { kind: "main" } | { kind: "join" } | OpenLeaguePage;

const MAIN: Page = { kind: "main" };

export interface LeagueScreenProps {
  token: string;
  league: boolean;
  duels: boolean;
  readV2?: boolean;
  onClose: () => void;
  onOpenDuel: (id: string, protocol: DuelProtocol) => void;
  onChallenge: (game: string) => void;
  onToast: (text: string) => void;
}

/** The league and the duels in a sheet, with their forms as further pages of it. */
export function LeagueScreen(props: LeagueScreenProps) {
  const { token, league, duels, readV2 = false, onClose, onToast } = props;
  const [page, setPage] = useState<Page>(MAIN);
  // The callback is for a league that turns out to be unavailable: the person is told by a toast,
  // since the sheet that could have said so closes.
  const { view, setView, hasFailed, reload } = useLeague(token, league, () => {
    onToast(LEAGUE_COPY.unavailable);
    onClose();
  });
  const home = () => setPage(MAIN);
  // For joining and leaving, where the server answers with the whole view: it is put in place at
  // once, and no further request is needed.
  const takeView = (next: LeagueView) => {
    setView(next);
    home();
  };
  // For a saved nickname or a hidden member, where no new view comes back and the rows on screen
  // may be out of date.
  const reloadAtHome = () => {
    reload();
    home();
  };

  // Going back from a further page leads to the main one, and from the main page it closes the
  // sheet. Closing works from every page. Only one page is mounted at a time, so what was typed
  // into a form is gone once it is left. For the duels, `readV2` chooses the protocol while
  // `duels` decides whether friends can be challenged; with `readV2` alone the section is a
  // history.
  return (
    <Sheet
      open
      height="tall"
      title={titleOf(page)}
      onClose={onClose}
      onBack={page.kind === "main" ? onClose : home}
    >
      {page.kind !== "main" && (
        <button type="button" className="sv-link sv-league-back" onClick={home}>
          <Chevron to="left" />
          {LEAGUE_V11_COPY.back}
        </button>
      )}
      {page.kind === "main" && (
        <>
          {league && (
            <section className="sv-league-part">
              <h2 className="sv-heading">{LEAGUE_COPY.leagueTitle}</h2>
              {view && <LeagueBody view={view} onPage={setPage} />}
              {hasFailed && <ErrorNotice text={LEAGUE_COPY.loadFailed} onRetry={reload} />}
              {!view && !hasFailed && <LeagueSkeleton />}
            </section>
          )}
          {(duels || readV2) && (
            <DuelsSection
              token={token}
              protocol={readV2 ? "v2" : "v1"}
              friendActions={duels}
              onOpenDuel={props.onOpenDuel}
              onChallenge={props.onChallenge}
            />
          )}
        </>
      )}
      {page.kind === "join" && (
        <JoinForm
          token={token}
          onJoined={(joined) => {
            // The haptic for success is given here, as the form itself only signals failure.
            hapticNotify("success");
            takeView(joined);
          }}
        />
      )}
      {page.kind !== "main" && page.kind !== "join" && (
        <LeaguePages
          token={token}
          page={page}
          member={view?.member}
          onPage={setPage}
          onHome={home}
          onChanged={reloadAtHome}
          onLeft={takeView}
          onNotice={onToast}
        />
      )}
    </Sheet>
  );
}

function titleOf(page: Page): string {
  // The native store shell has a title of its own, just as it has its own list of rules.
  if (page.kind === "main") {
    return isStoreNativeShell() ? LEAGUE_V11_COPY.title : LEAGUE_COPY.sheetTitle;
  }
  return page.kind === "join"
    ? LEAGUE_JOIN_COPY.title
    : leaguePageTitle(page, LEAGUE_COPY.rulesRow);
}

/** How somebody stands in the league, or how to get in. */
export function LeagueBody({ view, onPage }: { view: LeagueView; onPage: (page: Page) => void }) {
  const { week, member, lastWeek } = view;
  // Emblems not yet earned are left out, and with none earned the whole card goes.
  const earned = view.emblems.filter((emblem) => emblem.earned);
  return (
    <>
      {lastWeek && <LastWeek week={lastWeek} />}
      <Standing view={view} onPage={onPage} />
      {week.status === "active" && week.group && week.you && (
        <WeekCard
          week={week}
          group={week.group}
          you={week.you}
          onMember={(row) => onPage({ kind: "member", row })}
        />
      )}
      {earned.length > 0 && (
        <Card>
          <h3>{LEAGUE_COPY.emblemsTitle}</h3>
          <ul className="sv-league-emblems">
            {earned.map(({ seasonKey }) => (
              <li key={seasonKey}>
                <Icon name="star" size={22} />
                {LEAGUE_COPY.emblem(seasonKey)}
              </li>
            ))}
          </ul>
        </Card>
      )}
      <LeagueLinks
        member={member}
        rulesTitle={LEAGUE_COPY.rulesRow}
        onPage={(kind) => onPage({ kind })}
      />
    </>
  );
}

/** For everybody whose week has no table yet. */
function Standing({ view, onPage }: { view: LeagueView; onPage: (page: Page) => void }) {
  // Goes by the week's status, and shows at most one card. Somebody outside the league sees either
  // that they are excluded, how many days are missing, or the way to the join form.
  const { week, member, eligibility } = view;
  if (week.status === "not_member") {
    // Must come before the card below, which would otherwise offer the join button to somebody
    // excluded.
    if (member?.status === "excluded") return <Note text={LEAGUE_COPY.excluded} />;
    return (
      <Card>
        <p>
          <BoundText text={LEAGUE_COPY.intro} />
        </p>
        {eligibility.blocks?.includes("practice_days") ? (
          <DaysLeft eligibility={eligibility} />
        ) : (
          <Button size="lg" full onClick={() => onPage({ kind: "join" })}>
            {LEAGUE_COPY.join}
          </Button>
        )}
      </Card>
    );
  }
  // The text needs the day from which points count, and that day lies with the member; without a
  // member nothing is shown.
  if (week.status === "starts_next_week" && member) {
    return <Note text={LEAGUE_COPY.startsNextWeek(member.countsFrom)} />;
  }
  // The server words the waiting itself. The line about how many more are needed appears only
  // while that number is above 0.
  if (week.status === "waiting" && week.waiting) {
    return (
      <Card>
        <strong>{week.waiting.copy}</strong>
        {week.waiting.needed > 0 && <p>{LEAGUE_COPY.waitingMore(week.waiting.needed)}</p>}
      </Card>
    );
  }
  // An active week ends here, because its table is drawn by `WeekCard` next to this.
  return null;
}

const Note = ({ text }: { text: ReactNode }) => (
  <Card>
    <p>
      <BoundText text={text} />
    </p>
  </Card>
);

interface WeekCardProps {
  week: LeagueWeek;
  group: NonNullable<LeagueWeek["group"]>;
  you: NonNullable<LeagueWeek["you"]>;
  onMember: (row: LeagueRow) => void;
}

function WeekCard({ week, group, you, onMember }: WeekCardProps) {
  // The place and points in the card come from `you` and not from the table's rows.
  const { division, promotes } = group;
  // In the top division there is no next one to name, so a fixed text takes the place of the
  // promise. Below it, division 2 would name division 3 and how many move up.
  const prospect =
    division >= LEAGUE_TOP_DIVISION
      ? LEAGUE_COPY.topDivision
      : LEAGUE_COPY.promotes(promotes, divisionName(division + 1));
  return (
    <>
      <Card tone="raised">
        <p className="sv-eyebrow">
          {[group.divisionName, upperFirst(seasonWeekText(week.seasonWeek, week.seasonWeeks))]
            .filter(Boolean)
            .join(" · ")}
        </p>
        <p className="sv-league-place">
          <b>{LEAGUE_COPY.place(you.rank)}</b>
          <span>{formatPoints(you.points)}</span>
        </p>
        <p>{LEAGUE_COPY.today(you.today.points, you.today.repeatableCap)}</p>
        <Breakdown you={you} />
        <p>
          <BoundText text={`${LEAGUE_COPY.groupLine(group.size)} ${prospect}`.trim()} />
        </p>
      </Card>
      <h3 className="sv-label">{LEAGUE_COPY.groupTitle}</h3>
      <GroupTable group={group} onMember={onMember} />
    </>
  );
}
