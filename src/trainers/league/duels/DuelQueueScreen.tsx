/*
 * Keeps a search for an opponent alive while the screen is mounted, and swaps the whole view for a
 * DuelScreen once a duel is opened. createSearch joins the matchmaking object to its server calls
 * and microphone checks. useMatchmaking ties that object to React through a mutable `life` record,
 * polls it each second and reloads it on a new day. The screen reads the search's store and hands
 * the same values to the card and to the action button, so the two agree. Coming back from a duel
 * loads the search again.
 */
import { type ReactNode, useEffect, useEffectEvent, useState } from "react";
import { aiConsentBeforeStart } from "../../../api/coach/ai-consent";
import { getFeatureFlags } from "../../../api/home/home";
import { asRecord } from "../../../api/readers";
import {
  BOT_LEVELS,
  type BotLevel,
  DUEL_GAMES,
  type DuelGame,
  type DuelView,
} from "../../../api/schemas/duels";
import { onNewDay } from "../../../core/news";
import { isGuestSession, sessionGeneration } from "../../../core/session/scope";
import { useStore } from "../../../core/store";
import { randomUuid } from "../../../core/util/random-uuid";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { FrameLayer } from "../../../ui/frames/FrameLayer";
import { acquireMicStream, releaseMicSession } from "../../../voice/mic/mic-session";
import { DuelsSection } from "../week/DuelsSection";
import { DuelScreen } from "./DuelScreen";
import {
  acceptDuelRules,
  confirmMatchmaking,
  duelRulesAccepted,
  getCurrentMatchmaking,
  getDuelV2,
  joinMatchmaking,
  listDuelsV2,
  matchmakingAction,
  parseDuelRules,
  startMatchmakingDuel,
} from "./duel-api";
import { duelGameTitle } from "./duel-copy";
import { isVoiceGame } from "./duel-run";
import { MatchmakingCard, searchAction } from "./MatchmakingCard";
import { createMatchmaking, isActiveTicket, type Matchmaking } from "./matchmaking";
import "./DuelQueueScreen.css";

const POLL_MS = 1000;
const CLOCK_MS = 250;
const POINTS_NOTE = "Очки лиги доступны участникам лиги.";
const DAY_NOTE = "На сегодня всё. Завтра сыграем ещё.";

export interface DuelQueueScreenProps {
  token: string;
  /** Whether the server finds opponents now. */
  enabled: boolean;
  onClose: () => void;
  onToast: (text: string) => void;
}

/** Finds an opponent, and shows the duels so far. */
export function DuelQueueScreen({ token, enabled, onClose, onToast }: DuelQueueScreenProps) {
  // `started` is set only when the search itself has begun the duel. An id from the list or from a
  // rematch comes alone, and DuelScreen then has to fetch the duel.
  const [open, setOpen] = useState<{ id: string; started?: DuelView } | null>(null);
  const search = useMatchmaking(token, enabled, (started) => setOpen({ id: started.id, started }));
  const state = useStore(search.state);
  const [game, setGame] = useState<DuelGame>("synonyms");
  const [level, setLevel] = useState<BotLevel>("medium");
  const [tickedVersion, setTickedVersion] = useState<string>();
  // Hooks stay above the early return for an open duel, so the search and its timers go on while
  // DuelScreen is shown.
  const now = useServerClock(state.serverNow);

  if (open) {
    function backToSearch() {
      setOpen(null);
      void search.load();
    }
    return (
      <DuelScreen
        key={open.id}
        token={token}
        target={{ duelId: open.id, protocol: "v2" }}
        startedDuel={open.started}
        onClose={backToSearch}
        onFindOpponent={enabled ? backToSearch : undefined}
        onOpenDuel={(id) => setOpen({ id })}
        onToast={onToast}
      />
    );
  }

  const { ticket, rules, usedToday, perDay } = state;
  // With perDay 3, the third used duel ends the day: 3 >= 3. A larger count than the quota is
  // covered too.
  const isDayOver = usedToday >= perDay;
  // The game can be chosen only while no ticket is active. A started ticket counts as busy as
  // well, so the picker does not flash up just before the duel opens.
  const isIdle = !isActiveTicket(ticket) && ticket?.state !== "started";
  const mayStart = enabled && state.loaded;
  // The tick belongs to one version of the rules. If the person ticked version "1" and a reload
  // brings "2", the comparison fails and the box is empty again.
  const isTicked = rules !== null && rules.version === tickedVersion;
  // `mayStart` ignores the daily quota and `maySearch` respects it, so the card can tell a spent
  // day from a search that is switched off or not loaded yet.
  const card = { state, search, now, mayStart, maySearch: mayStart && !isDayOver, isTicked };
  return (
    <FrameLayer title="Дуэли" leave="close" onLeave={onClose}>
      {(bar: ReactNode) => (
        <DetailFrame
          className="sv-duel-queue"
          hue="erudition"
          bar={bar}
          action={searchAction({ ...card, onSearch: () => void search.join(game, level) })}
        >
          {isIdle && (
            <label className="sv-field">
              <span className="sv-field-label">Игра</span>
              <select
                className="sv-input"
                value={game}
                onChange={({ target }) => setGame(target.value as DuelGame)}
              >
                {DUEL_GAMES.map((id) => (
                  <option key={id} value={id}>
                    {duelGameTitle(id, id)}
                  </option>
                ))}
              </select>
            </label>
          )}
          <MatchmakingCard
            {...card}
            level={level}
            levels={BOT_LEVELS}
            onLevel={setLevel}
            onTick={(isTicked) => setTickedVersion(isTicked ? rules?.version : undefined)}
          />
          <p className="sv-small">{isDayOver ? `${DAY_NOTE} ${POINTS_NOTE}` : POINTS_NOTE}</p>
          <DuelsSection
            token={token}
            protocol="v2"
            friendActions={false}
            showQuota={false}
            onOpenDuel={(id) => setOpen({ id })}
          />
        </DetailFrame>
      )}
    </FrameLayer>
  );
}

/** The search lives as long as the screen, and looks around once a second. */
function useMatchmaking(
  token: string,
  enabled: boolean,
  onStarted: (duel: DuelView) => void,
): Matchmaking {
  // Calls the callback of the latest render, so a new function from the parent does not restart
  // the effect below with its timer and listeners.
  const tellStarted = useEffectEvent(onStarted);
  // The initializer runs once per mounted screen, so a later change of `token` does not build a
  // new search. The search keeps the token it was made with.
  const [{ search, life }] = useState(() => createSearch(token));

  const begin = useEffectEvent(() => {
    // Set again at each mount, because the cleanup of an earlier mount has cleared it and
    // `current` would go on answering false.
    life.isMounted = true;
    life.onStarted = (duel) => tellStarted(duel);
    search.setEnabled(enabled);
    void search.load();
  });
  useEffect(() => {
    begin();
    // Called once by hand as well, since the event tells only of changes and the page may be
    // hidden already when the screen mounts.
    const look = () => search.setVisible(document.visibilityState !== "hidden");
    look();
    document.addEventListener("visibilitychange", look);
    const timer = setInterval(() => void search.poll(), POLL_MS);
    // A page left open over midnight would otherwise keep yesterday's count of used duels. The
    // returned function ends the subscription.
    const forgetDay = onNewDay(() => void search.load());
    return () => {
      clearInterval(timer);
      forgetDay();
      document.removeEventListener("visibilitychange", look);
      // Cleared before the microtask below is queued. An immediate remount sets it back to true
      // before that microtask runs, and the search survives; after a real unmount it is still
      // false and the search is disposed.
      life.isMounted = false;
      // React may mount the same screen again at once.
      queueMicrotask(() => life.isMounted || search.dispose());
    };
  }, [search, life]);
  // Passes on later changes of `enabled` without loading everything again; `begin` passes the
  // value at mount.
  useEffect(() => search.setEnabled(enabled), [search, enabled]);
  return search;
}

function createSearch(token: string) {
  // Remembered at creation, so that answers arriving after a change of account can be told from
  // those of the present one.
  const generation = sessionGeneration();
  const life = { isMounted: true, onStarted: (_: DuelView) => {} };
  // Asks only about the account, and stays true after the screen is gone. `current` below also
  // requires the screen to be mounted. The matchmaking gets both, for work that may outlive the
  // screen and for work that may not.
  const accountCurrent = () => generation === sessionGeneration() && !isGuestSession();
  const current = () => life.isMounted && accountCurrent();
  // Tells whether this search has asked for the microphone, so it never releases a session that
  // another part of the app opened.
  let holdsMicrophone = false;

  function releaseMicrophone() {
    // After a change of account the stream belongs to somebody else, and this one has gone already.
    if (holdsMicrophone && generation === sessionGeneration()) releaseMicSession();
    holdsMicrophone = false;
  }

  const search = createMatchmaking({
    current,
    accountCurrent,
    releaseMicrophone,
    // Looks the callback up at the moment of the call, because `begin` replaces the empty
    // placeholder only after the search has been built.
    onStarted: (duel) => life.onStarted(duel),
    async preflight(game) {
      if (!isVoiceGame(game)) return true;
      // A function and not a value: the person may leave, hide the page or change account during
      // either wait, so it is asked again after each one.
      const isHere = () => current() && document.visibilityState !== "hidden";
      if (!(await aiConsentBeforeStart(token, "durable")) || !isHere()) return false;
      // Set before the wait, so that a release asked for while the stream is still opening is not
      // skipped.
      holdsMicrophone = true;
      await acquireMicStream();
      // False here means that the stream is open but nobody is there to play. `holdsMicrophone`
      // stays true, so releaseMicrophone can still close it.
      return isHere();
    },
    newId: randomUuid,
    api: {
      current: () => getCurrentMatchmaking(token),
      list: () => listDuelsV2(token),
      async rules() {
        const { config } = await getFeatureFlags(token);
        return parseDuelRules(asRecord(config.duel_matchmaking_v1).rules);
      },
      accepted: (version) => duelRulesAccepted(token, version),
      accept: (rules) => acceptDuelRules(token, rules),
      join: (game, botLevel, clientRequestId) =>
        joinMatchmaking(token, { game, botLevel, clientRequestId }),
      resolve: (id) => matchmakingAction(token, id, "resolve"),
      cancel: (id) => matchmakingAction(token, id, "cancel"),
      confirm: (id, duelId) => confirmMatchmaking(token, id, duelId),
      start: (id) => startMatchmakingDuel(token, id),
      view: (id) => getDuelV2(token, id),
    },
  });
  return { search, life };
}

/** The server's clock between its answers. */
function useServerClock(serverNow: number): number {
  // `since` names the server time to which the elapsed milliseconds belong, so the two can be
  // matched below.
  const [passed, setPassed] = useState({ since: serverNow, ms: 0 });
  useEffect(() => {
    // Measures the difference between two local readings, so a device clock that is wrong by an
    // hour still gives the right elapsed time.
    const startedAt = Date.now();
    const timer = setInterval(
      () => setPassed({ since: serverNow, ms: Date.now() - startedAt }),
      CLOCK_MS,
    );
    return () => clearInterval(timer);
  }, [serverNow]);
  // Elapsed time counts only for the answer it was measured from. With serverNow 10000 and 750 ms
  // passed this gives 10750. When 11000 arrives, the old 750 is ignored until the next tick, so
  // the result is 11000 and not 11750.
  return serverNow + (passed.since === serverNow ? passed.ms : 0);
}
