/*
 * Draws a member's league: a head with place and time left, a tab bar, and the panel of the chosen
 * tab. LeagueWeek keeps no tab state; it takes the tab from its parent, checks that it exists
 * among the current tabs and reports choices back. The week and the head are pure readings of the
 * view, while FriendsPanel and DuelGamePicker ask for their own data by token. Those two are also
 * used outside the tabs, so they bring their own loading, error and retry through DuelsPart.
 */
import { type KeyboardEvent, useId, useRef } from "react";
import { divisionName, LEAGUE_TOP_DIVISION } from "../../../api/trainers/league-rules";
import { useNews } from "../../../core/news";
import { serverNow } from "../../../core/server-time";
import { useAnswer } from "../../../core/session/use-answer";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { DuelGameList, DuelRows } from "../duels/DuelRows";
import { type DuelProtocol, getDuelGames } from "../duels/duel-api";
import { DUEL_COPY } from "../duels/duel-copy";
import type { LeagueRow, LeagueView } from "../league-api";
import { waitingMoreText } from "../league-copy";
import { DuelsPart } from "./DuelsPart";
import { listDuelsBy } from "./DuelsSection";
import { GroupTable, LastWeek, type LeaguePage } from "./LeaguePieces";
import { PointsPanel, SeasonPanel } from "./SeasonPanels";
import { divisionArt, LEAGUE_V11_COPY, weekTimeLeft } from "./week-copy";
import "../../../ui/patterns/Tabs.css";
import "./LeagueWeek.css";

export type LeagueTab = keyof typeof LEAGUE_V11_COPY.tabs;

interface LeagueWeekProps {
  view: LeagueView;
  token: string;
  duels: boolean;
  readV2: boolean;
  tab: LeagueTab;
  onTab: (tab: LeagueTab) => void;
  onPage: (page: LeaguePage | "duels") => void;
  onMember: (row: LeagueRow) => void;
  onOpenDuel: (id: string, protocol: DuelProtocol) => void;
}

/** A member's league: how they stand, and one panel for each tab. */
export function LeagueWeek({ view, token, duels, readV2, tab, ...on }: LeagueWeekProps) {
  // Being able to read v2 duels is enough for the tab. With readV2 alone the panel lists duels but
  // has no challenge button, since friendActions follows duels.
  const hasDuels = duels || readV2;
  const tabs: LeagueTab[] = hasDuels
    ? ["week", "season", "friends", "points"]
    : ["week", "season", "points"];
  // The parent may still hold "friends" when that tab isn't offered. The week is shown then, and
  // the parent's own state stays as it was.
  const shown = tabs.includes(tab) ? tab : "week";
  // The panel and its tabs share this id: each button is called panelId plus its tab name, which
  // is what aria-labelledby of the panel points to. Change one side and the other must follow.
  const panelId = useId();
  return (
    <>
      <Head view={view} />
      <TabBar tabs={tabs} shown={shown} duels={duels} panelId={panelId} onTab={on.onTab} />
      <div
        id={panelId}
        className="sv-league-panel"
        role="tabpanel"
        aria-labelledby={`${panelId}${shown}`}
      >
        {shown === "week" && <WeekPanel view={view} onMember={on.onMember} />}
        {shown === "season" && <SeasonPanel view={view} />}
        {shown === "friends" && (
          <FriendsPanel
            token={token}
            protocol={readV2 ? "v2" : "v1"}
            friendActions={duels}
            onOpenDuel={on.onOpenDuel}
            onChallenge={() => on.onPage("duels")}
          />
        )}
        {shown === "points" && <PointsPanel view={view} duels={duels} onPage={on.onPage} />}
      </div>
    </>
  );
}

/**
 * An active week alone doesn't make a table: both the group and the person's own row must be
 * there. The same test decides on the table and on the button that leads to training, so the two
 * can't disagree.
 */
const hasTable = ({ status, group, you }: LeagueView["week"]) =>
  status === "active" && Boolean(group && you);

/** Whether the day's training would bring points now. */
export const earnsNow = ({ week }: LeagueView) => hasTable(week);

function Head({ view: { week, member } }: { view: LeagueView }) {
  const { group } = week;
  // The group of this week comes first, then the member's own division, then the lowest, 1. The
  // name follows the same order and is worked out from the number if neither has one.
  const division = group?.division ?? member?.division ?? 1;
  const name = group?.divisionName ?? member?.divisionName ?? divisionName(division);
  const { title, line } = headLines(week, member);
  const { eyebrow } = LEAGUE_V11_COPY.head;
  return (
    <header className="sv-league-head">
      <img src={divisionArt(division)} alt="" width={64} height={64} />
      <div>
        <p className="sv-eyebrow">{eyebrow(name, week.seasonWeek, week.seasonWeeks)}</p>
        <h2>
          <BoundText text={title} />
        </h2>
        {line && (
          <p>
            <BoundText text={line} />
          </p>
        )}
      </div>
    </header>
  );
}

function headLines(week: LeagueView["week"], member: LeagueView["member"]) {
  const { head } = LEAGUE_V11_COPY;
  const { status, group, you, waiting } = week;
  // Repeats the test of hasTable in full, because TypeScript narrows group and you only when they
  // are checked here.
  if (status === "active" && group && you) {
    const { division, promotes, size } = group;
    // Nobody promoted gives false, and the line then has no such part. With promotes 5 in division
    // 2, the text names division 3.
    const next = promotes > 0 && head.promotes(promotes, divisionName(division + 1));
    const prospect = division >= LEAGUE_TOP_DIVISION ? head.top : next;
    // Time left is counted from the server's clock, so a wrong clock on the device doesn't shift
    // it. Empty parts are filtered out before joining, which leaves no lone dot between them.
    const line = [weekTimeLeft(week.closesAt, serverNow()), prospect].filter(Boolean).join(" · ");
    return { title: head.place(you.rank, size), line };
  }
  if (status === "waiting" && waiting) {
    return { title: waiting.copy, line: waitingMoreText(waiting.needed) };
  }
  // Reached when there is neither a table nor a waiting text. Without a member the line is null,
  // and Head draws no paragraph for it.
  const line = member && head.startsNextWeek(member.countsFrom);
  return { title: head.joined, line };
}

interface TabBarProps {
  tabs: LeagueTab[];
  shown: LeagueTab;
  duels: boolean;
  panelId: string;
  onTab: (tab: LeagueTab) => void;
}

function TabBar({ tabs, shown, duels, panelId, onTab }: TabBarProps) {
  const bar = useRef<HTMLDivElement>(null);

  function turn(event: KeyboardEvent) {
    // Any other key gives undefined and is left to the browser, so Tab and Enter work as usual.
    const step = { ArrowRight: 1, ArrowLeft: -1 }[event.key];
    if (!step) return;
    event.preventDefault();
    // Goes round at both ends. Adding the length keeps the number from being negative: with four
    // tabs, left from 0 gives (0 - 1 + 4) % 4 = 3, and right from 3 gives 8 % 4 = 0.
    const place = (tabs.indexOf(shown) + step + tabs.length) % tabs.length;
    onTab(tabs[place] as LeagueTab);
    // Focus has to follow the choice by hand. The buttons are drawn in the order of tabs, so the
    // same index finds the right one; tabIndex -1 doesn't stop focus() from working.
    bar.current?.querySelectorAll("button")[place]?.focus();
  }

  // Only the shown tab has tabIndex 0, so the Tab key enters the bar once and arrows move inside
  // it.
  return (
    <div
      ref={bar}
      className="sv-tabs"
      role="tablist"
      aria-label={LEAGUE_V11_COPY.title}
      onKeyDown={turn}
    >
      {tabs.map((tab) => (
        <button
          key={tab}
          id={`${panelId}${tab}`}
          type="button"
          role="tab"
          aria-selected={tab === shown}
          aria-controls={panelId}
          tabIndex={tab === shown ? 0 : -1}
          onClick={() => onTab(tab)}
        >
          {tab === "friends" && !duels ? LEAGUE_V11_COPY.duelsTab : LEAGUE_V11_COPY.tabs[tab]}
        </button>
      ))}
    </div>
  );
}

function WeekPanel({
  view: { week, lastWeek },
  onMember,
}: {
  view: LeagueView;
  onMember: (row: LeagueRow) => void;
}) {
  const { waiting, notYet } = LEAGUE_V11_COPY.week;
  // Last week's result stands above either case. The extra check of week.group is for the types,
  // as hasTable doesn't narrow it. Without a table the text depends on whether the group is still
  // waiting.
  return (
    <>
      {lastWeek && <LastWeek week={lastWeek} />}
      {hasTable(week) && week.group ? (
        <GroupTable group={week.group} hasZone onMember={onMember} />
      ) : (
        <p>
          <BoundText text={week.status === "waiting" ? waiting : notYet} />
        </p>
      )}
    </>
  );
}

interface FriendsPanelProps {
  token: string;
  /**
   * Both defaults describe the fuller, older case: v1 with actions. A caller that only shows
   * history has to pass friendActions={false}, and then needs no onChallenge.
   */
  protocol?: DuelProtocol;
  friendActions?: boolean;
  onOpenDuel: (id: string, protocol: DuelProtocol) => void;
  onChallenge?: () => void;
}

/** Somebody's duels, and the way to a new one. */
export function FriendsPanel({
  token,
  protocol = "v1",
  friendActions = true,
  onOpenDuel,
  onChallenge,
}: FriendsPanelProps) {
  // The protocol that fetches the list is also the one handed to onOpenDuel below, so a duel is
  // opened by the protocol its list came from.
  const [answer, askAgain] = useAnswer(
    token,
    protocol,
    () => listDuelsBy(token, protocol),
    useNews(),
  );
  // Null until the answer is ready. That keeps "no duels" apart from "not known yet": null?.length
  // is undefined, so the empty text appears only for a list that really came back empty.
  const duels = answer.stage === "ready" ? answer.data.duels : null;
  return (
    <DuelsPart
      title={friendActions ? LEAGUE_V11_COPY.friends.title : LEAGUE_V11_COPY.duelsTab}
      hasLead={friendActions}
      action={
        friendActions && (
          <Button variant="secondary" full onClick={onChallenge}>
            {LEAGUE_V11_COPY.friends.challenge}
          </Button>
        )
      }
      answer={answer}
      onRetry={askAgain}
    >
      {duels?.length === 0 && <p className="sv-small">{LEAGUE_V11_COPY.friends.none}</p>}
      {duels && <DuelRows duels={duels} onOpen={(id) => onOpenDuel(id, protocol)} />}
    </DuelsPart>
  );
}

/** What to challenge a friend to. */
export function DuelGamePicker({
  token,
  onChallenge,
}: {
  token: string;
  onChallenge: (game: string) => void;
}) {
  const [answer, askAgain] = useAnswer(token, "games", () => getDuelGames(token), useNews());
  const games = answer.stage === "ready" ? answer.data : null;
  // Used and allowed duels of the day come with the games, so there is no note before they load,
  // and no paragraph if the note is empty.
  const dayNote = games && DUEL_COPY.todayUsed(games.usedToday, games.perDay);
  return (
    <DuelsPart title={LEAGUE_V11_COPY.duels.heading} hasLead answer={answer} onRetry={askAgain}>
      {games && <DuelGameList answer={games} onChoose={onChallenge} />}
      {dayNote && <p className="sv-small">{dayNote}</p>}
    </DuelsPart>
  );
}
