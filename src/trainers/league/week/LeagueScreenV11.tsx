/*
 * Shows the league on one screen and decides what fills it: the week for an active member, the
 * entry for anybody else, a skeleton or an error until there is a view. The loaded view comes from
 * useLeague, and joining or leaving replaces it through setView without another load. Page and tab
 * are local state, while the place to come back to after a duel sits in a module variable, because
 * it must outlive this component. That variable is written just before leaving, read on the next
 * mount and cleared right after it.
 */
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from "react";
import { divisionName } from "../../../api/trainers/league-rules";
import { hapticNotify, hapticSelection } from "../../../core/bridge/haptics";
import { onAccountChange } from "../../../core/store";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { FrameLayer } from "../../../ui/frames/FrameLayer";
import { Button } from "../../../ui/kit/Button";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import type { DuelProtocol } from "../duels/duel-api";
import type { LeagueView } from "../league-api";
import { LEAGUE_COPY } from "./copy";
import { LeagueEntry } from "./LeagueEntry";
import { LeaguePages, leaguePageTitle, type OpenLeaguePage } from "./LeaguePages";
import type { LeaguePage } from "./LeaguePieces";
import { LeagueSkeleton } from "./LeagueSkeleton";
import { DuelGamePicker, earnsNow, FriendsPanel, type LeagueTab, LeagueWeek } from "./LeagueWeek";
import { useLeague } from "./use-league";
import { LEAGUE_V11_COPY } from "./week-copy";
import "./LeagueScreenV11.css";

type Page = { kind: "main" } | { kind: "duels" } | OpenLeaguePage;

/**
 * One shared object, so going home while already at home sets the same state again and React has
 * nothing to redo; useTopOf then sees no change and leaves the scroll alone.
 */
const MAIN: Page = { kind: "main" };
const NOTICE_MS = 2600;

/** Where somebody was when they went into a duel: they come back to it, once. */
let returnPlace: { tab: LeagueTab; duels: boolean } | null = null;
/**
 * Runs from two places: after a mount has read the place, and on a change of account, since the
 * next person must not land on the previous one's tab.
 */
const forgetPlace = () => {
  returnPlace = null;
};
onAccountChange(forgetPlace);

export interface LeagueScreenV11Props {
  token: string;
  duels: boolean;
  readV2?: boolean;
  onClose: () => void;
  onOpenDuel: (id: string, protocol: DuelProtocol) => void;
  onChallenge: (game: string) => void;
  onToast: (text: string) => void;
  onHome: () => void;
}

/** The league as a whole page: the week's table for members, and what it is for everybody else. */
export function LeagueScreenV11(props: LeagueScreenV11Props) {
  const { token, duels, readV2 = false, onClose, onToast, onHome } = props;
  // State keeps the value of the first render. The effect below empties the module variable, but
  // cameBack still holds the place for as long as this screen is mounted.
  const [cameBack] = useState(returnPlace);
  // The duels page comes back only while duels are on. With a remembered { tab: "friends", duels:
  // true } and duels off, the screen opens on the main page, and the tab falls back to the week by
  // the same condition.
  const [page, setPage] = useState<Page>(cameBack?.duels && duels ? { kind: "duels" } : MAIN);
  const [tab, setTab] = useState<LeagueTab>(() =>
    cameBack && (cameBack.tab !== "friends" || duels) ? cameBack.tab : "week",
  );
  useEffect(forgetPlace, []);

  const [notice, showNotice] = useNotice();
  function closeAsOff() {
    onToast(LEAGUE_COPY.unavailable);
    onClose();
  }
  const { view, setView, hasFailed, reload } = useLeague(token, true, closeAsOff);
  // A member with another status is not enough: such a view goes to LeagueEntry, though
  // view.member is filled.
  const isMember = view?.member?.status === "active";
  const top = useTopOf(page, isMember);

  const home = () => setPage(MAIN);
  const open = (kind: LeaguePage | "duels") => setPage({ kind });
  const reloadAtHome = () => {
    reload();
    home();
  };
  // The place is written before leave() runs, because leave may unmount this screen and there
  // would be no later moment to save it. Both ways out, opening a duel and challenging a friend,
  // go through here.
  function goTo(leave: () => void) {
    returnPlace = { tab, duels: page.kind === "duels" };
    leave();
  }
  const openDuel = (id: string, protocol: DuelProtocol) =>
    goTo(() => props.onOpenDuel(id, protocol));

  const isMain = page.kind === "main";
  const duelButton = isMain && duels && view && (
    <button
      type="button"
      className="sv-link sv-league-duel"
      onClick={() => {
        hapticSelection();
        open("duels");
      }}
    >
      {LEAGUE_V11_COPY.duel}
    </button>
  );
  // Past duels for somebody who has no member record. The test also passes while view is still
  // null, so the list stands above the skeleton and above the loading error too. Active members
  // find the same list in their friends tab.
  const history = readV2 && !view?.member && (
    <FriendsPanel token={token} protocol="v2" friendActions={false} onOpenDuel={openDuel} />
  );

  // Three cases in order: a view with an active member, a view without one, no view at all. The
  // view is tested beside isMember so that TypeScript knows it is there.
  function main(bar: ReactNode) {
    if (view && isMember) {
      return (
        <DetailFrame
          bar={bar}
          action={
            earnsNow(view) && (
              <Button size="lg" full onClick={onHome}>
                {LEAGUE_V11_COPY.week.earn}
              </Button>
            )
          }
        >
          <LeagueWeek
            view={view}
            token={token}
            duels={duels}
            readV2={readV2}
            tab={tab}
            onTab={(next) => {
              hapticSelection();
              setTab(next);
            }}
            onPage={open}
            onMember={(row) => setPage({ kind: "member", row })}
            onOpenDuel={openDuel}
          />
        </DetailFrame>
      );
    }
    if (view) {
      return (
        <LeagueEntry
          view={view}
          token={token}
          duels={duels}
          bar={bar}
          onRules={() => open("rules")}
          onNotNow={onClose}
          onJoined={join}
          onFeatureOff={closeAsOff}
        >
          {history}
        </LeagueEntry>
      );
    }
    // A failed load leaves the history in place and swaps only the skeleton for a notice with a
    // retry.
    return (
      <DetailFrame bar={bar}>
        {history}
        {hasFailed ? (
          <ErrorNotice text={LEAGUE_COPY.loadFailed} onRetry={reload} />
        ) : (
          <LeagueSkeleton />
        )}
      </DetailFrame>
    );
  }

  // Setting the new view turns isMember true, which puts the week where the entry was and makes
  // useTopOf scroll up. The notice names the division from the answer, or the first one if the
  // answer has no member.
  function join(joined: LeagueView) {
    setView(joined);
    hapticNotify("success");
    setTab("week");
    showNotice(LEAGUE_V11_COPY.entry.joined(joined.member?.divisionName ?? divisionName(1)));
  }

  // Going back depends on the page: from the main one it closes the league, from any other it
  // returns to the main one. The inner frame is keyed by page kind, so moving from one kind to
  // another mounts it afresh.
  return (
    <FrameLayer title={titleOf(page)} onLeave={isMain ? onClose : home} end={duelButton}>
      {(bar) => (
        <>
          <span ref={top} />
          {isMain ? (
            main(bar)
          ) : (
            <DetailFrame key={page.kind} bar={bar} data-edge-swipe-part>
              {page.kind !== "duels" ? (
                <LeaguePages
                  token={token}
                  page={page}
                  member={view?.member}
                  onPage={setPage}
                  onHome={home}
                  onChanged={reloadAtHome}
                  onLeft={(left) => {
                    // The answer to leaving already is the new view, so no reload is needed. The
                    // tab is reset as well, otherwise joining again could begin on an old one.
                    setView(left);
                    setTab("week");
                    home();
                  }}
                  onNotice={showNotice}
                />
              ) : (
                duels && (
                  <DuelGamePicker
                    token={token}
                    onChallenge={(game) => goTo(() => props.onChallenge(game))}
                  />
                )
              )}
            </DetailFrame>
          )}
          <p className="sv-league-notice" role="status">
            {notice && <span>{notice}</span>}
          </p>
        </>
      )}
    </FrameLayer>
  );
}

/** Each page begins at its top, and so does the league for who has just joined. */
function useTopOf(page: Page, isMember: boolean) {
  const top = useRef<HTMLElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another page, another beginning
  useEffect(() => {
    // The ref sits on an empty span, and closest() climbs from it to the layer that scrolls.
    // Changing the tab is not among the dependencies, so it keeps the scroll position.
    top.current?.closest(".sv-frame-layer")?.scrollTo({ top: 0, behavior: "instant" });
  }, [page, isMember]);
  return top;
}

/** A few words at the bottom that go by themselves. */
function useNotice() {
  // An object rather than a bare string: showing the same text twice gives a new object, so the
  // effect runs again and the time starts over.
  const [notice, setNotice] = useState<{ text: string }>();
  const forget = useEffectEvent(() => setNotice(undefined));
  useEffect(() => {
    if (!notice) return;
    const timer = setTimeout(() => forget(), NOTICE_MS);
    // Clears the old timer when a new notice comes. With a second notice 2000 ms after the first,
    // the first timer would otherwise remove it after 600 ms instead of 2600.
    return () => clearTimeout(timer);
  }, [notice]);
  return [notice?.text, (text: string) => setNotice({ text })] as const;
}

function titleOf(page: Page): string {
  if (page.kind === "main") return LEAGUE_V11_COPY.title;
  return page.kind === "duels"
    ? LEAGUE_V11_COPY.duel
    : leaguePageTitle(page, LEAGUE_V11_COPY.rulesTitle);
}
