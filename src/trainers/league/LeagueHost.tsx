/*
 * Connects the league and its duels to the rest of the app: it publishes which parts are switched
 * on, follows a duel link, and renders whichever overlay the league state names. Flags and token
 * go in through effects, together with what two probing requests to the server found out, and the
 * screens read the result back from the shared state. Opening and closing also go through that
 * state, so the host keeps no record of its own of what is open. A link stays with the parent
 * until it can be acted on, and is then handed back as null.
 */
import { Suspense, useEffect, useEffectEvent, useState, useSyncExternalStore } from "react";
import { type FeatureFlags, SAFE_FEATURE_DEFAULTS } from "../../api/start/flags";
import { isStoreNativeShell } from "../../core/host/shell-info";
import type { ScreenKey } from "../../core/screen-key";
import { onGenerationChange, sessionGeneration } from "../../core/session/scope";
import { useGuestMode } from "../../core/session/use-guest-mode";
import { FallbackBoundary } from "../../ui/lazy/FallbackBoundary";
import { lateScreen } from "../../ui/lazy/late-screen";
import { duelLinkAction, parseDuelLink } from "./duel-link";
import { getCurrentMatchmaking, listDuelsV2 } from "./duels/duel-api";
import type { DuelTarget } from "./duels/duel-run";
import { DEFAULT_LEAGUE_FLAGS } from "./league-flags";
import {
  closeLeagueOverlay,
  duelChunk,
  type LeagueOverlay,
  leagueChunk,
  leagueV11Chunk,
  openDuelChallenge,
  openDuelQueue,
  openDuelScreen,
  openLeagueScreen,
  publishLeagueFlags,
  setLeagueScreenV11,
  useHostFlags,
  useLeagueOverlay,
} from "./league-state";

const LeagueScreen = leagueChunk.component("LeagueScreen");
const LeagueScreenV11 = leagueV11Chunk.component("LeagueScreenV11");
const DuelScreen = duelChunk.component("DuelScreen");
const DuelQueueScreen = lateScreen(() => import("./duels/DuelQueueScreen"), "DuelQueueScreen");

const COPY = {
  unavailable: "Дуэль недоступна",
  lostCode: "Не получилось открыть. Проверьте интернет.",
};

export interface LeagueHostProps {
  flags: FeatureFlags["flags"];
  token: string;
  screen: ScreenKey;
  /** Onboarding is over, and nothing lies over home. */
  ready: boolean;
  onToast: (text: string) => void;
  /** A friend's challenge, as the link brought it. */
  link: string | null;
  onLink: (link: string | null) => void;
  onHome: () => void;
}

/** Says what of the league is on, and draws what is open of it. */
export function LeagueHost({ flags, token, onToast, onHome, ...arrival }: LeagueHostProps) {
  usePublishedFlags(flags, token);
  useDuelLink({ token, onToast, ...arrival });
  const overlay = useLeagueOverlay();
  // Comes after the hooks, so flags are published and links followed even while nothing is open.
  if (!overlay || !token) return null;

  // Closing matters as much as the message: otherwise the overlay would stay open in the state
  // with nothing drawn. The boundary is keyed by the overlay's kind, so another kind starts with a
  // fresh one.
  function giveUp() {
    onToast(COPY.lostCode);
    closeLeagueOverlay();
  }
  return (
    <FallbackBoundary key={overlay.kind} fallback={null} onError={giveUp}>
      <Suspense>
        <OpenOverlay
          overlay={overlay}
          token={token}
          hasWeekTable={flags.league_v11}
          onToast={onToast}
          onHome={onHome}
        />
      </Suspense>
    </FallbackBoundary>
  );
}

function usePublishedFlags(flags: FeatureFlags["flags"], token: string) {
  const { league_v1: league, duels_v1: hasDuels, your_year_v1: year } = flags;
  // Compared by identity: the defaults object itself means that no answer has come yet, whatever
  // values it holds.
  const known = flags !== SAFE_FEATURE_DEFAULTS;
  // In the store's native shell duels are off even if the server allows them.
  const duels = hasDuels && !isStoreNativeShell();
  const found = useSecondProtocol(token, hasDuels);
  const readV2 = found.v2;
  const queue = found.queue && flags.duel_matchmaking_v1;

  useEffect(() => setLeagueScreenV11(flags.league_v11 && league), [flags.league_v11, league]);
  useEffect(
    () => publishLeagueFlags({ league, duels, queue, readV2, year, known }),
    [league, duels, queue, readV2, year, known],
  );
  // An effect of its own, so the defaults return only on unmount. As a cleanup of the effect above
  // they would be published briefly at every change.
  useEffect(() => () => publishLeagueFlags(DEFAULT_LEAGUE_FLAGS), []);
}

const NOTHING = { generation: -1, v2: false, queue: false };

/** Asks the server once for each person whether it speaks the second protocol, and finds opponents. */
function useSecondProtocol(token: string, hasDuels: boolean) {
  // Subscribing makes a change of session render again, and so ask again.
  const generation = useSyncExternalStore(onGenerationChange, sessionGeneration);
  const [found, setFound] = useState(NOTHING);
  const isGuest = useGuestMode();
  const isAsked = Boolean(token) && hasDuels && !isGuest;
  // Reads the newest token without making it a dependency, so a renewed token within the same
  // session doesn't repeat the requests.
  const latestToken = useEffectEvent(() => token);

  useEffect(() => {
    if (!isAsked) return;
    let isAwaited = true;
    const asked = latestToken();
    // Waits for both requests and never rejects, so a failure counts as an answer: that part isn't
    // there.
    void Promise.allSettled([listDuelsV2(asked), getCurrentMatchmaking(asked)]).then(
      ([list, search]) => {
        // The flag covers an unmount or a new run of the effect; the comparison covers a session
        // that has changed before React rendered again.
        if (!isAwaited || generation !== sessionGeneration()) return;
        const isThere = ({ status }: { status: string }) => status === "fulfilled";
        // The search counts only together with the list. If the list succeeds and the search
        // fails, `v2` is true and `queue` false; if the list fails, both are false.
        setFound({ generation, v2: isThere(list), queue: isThere(list) && isThere(search) });
      },
    );
    return () => {
      isAwaited = false;
    };
  }, [isAsked, generation]);

  // The state isn't cleared when the session changes. Comparing generations hides the former
  // person's result in the very same render.
  return isAsked && found.generation === generation ? found : NOTHING;
}

type Arrival = Pick<LeagueHostProps, "token" | "screen" | "ready" | "link" | "onLink" | "onToast">;

function useDuelLink({ token, screen, ready, link, onLink, onToast }: Arrival) {
  const { known, duels } = useHostFlags();
  // Null both without a link and for a malformed one; `follow` tells the two apart by looking at
  // `link`.
  const pending = parseDuelLink(link);
  const action = duelLinkAction({ pending, token, known, duels, screen, ready });

  const follow = useEffectEvent(() => {
    // The action is "wait" for a malformed link too, so `pending` has to be checked with it. A
    // valid link is kept, while a malformed one goes on to be dropped without a message.
    if (!link || (pending && action === "wait")) return;
    // Handed back before anything opens, so a link is followed once and not again at the next
    // change.
    onLink(null);
    if (!pending) return;
    if (action === "open") openDuelScreen(pending);
    else onToast(COPY.unavailable);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a link waits until something of this changes
  useEffect(() => follow(), [link, action]);
}

interface OpenOverlayProps extends Pick<LeagueHostProps, "token" | "onToast" | "onHome"> {
  overlay: LeagueOverlay;
  hasWeekTable: boolean;
}

function OpenOverlay({ overlay, hasWeekTable, onHome, ...common }: OpenOverlayProps) {
  const { league, duels, queue = false, readV2 = false } = useHostFlags();
  switch (overlay.kind) {
    case "queue":
      return <DuelQueueScreen {...common} enabled={queue} onClose={closeLeagueOverlay} />;
    case "league": {
      const screen = {
        ...common,
        duels,
        readV2,
        onClose: closeLeagueOverlay,
        // The `true` marks the duel as opened from the league, which decides where closing it
        // leads.
        onOpenDuel: (id: string, protocol: "v1" | "v2") => openDuelScreen(id, true, protocol),
        onChallenge: (game: string) => openDuelChallenge(game, true),
      };
      // The week table needs both its own flag and the league's. In any other case the first
      // screen is drawn and told whether the league is on.
      if (!hasWeekTable || !league) return <LeagueScreen {...screen} league={league} />;
      // Closes the overlay first, since it would otherwise still lie over home.
      function goHome() {
        closeLeagueOverlay();
        onHome();
      }
      return <LeagueScreenV11 {...screen} onHome={goHome} />;
    }
    case "duel":
    case "challenge": {
      // Closing leads back to the league screen if the duel was opened there, and otherwise closes
      // the overlay. The value is passed on to a duel opened from this one, so the way back
      // survives.
      const { fromLeague } = overlay;
      const isDuel = overlay.kind === "duel";
      // A challenge names only a game, so it runs on "v1", as does a duel without a protocol. The
      // next duel opened from here inherits the choice.
      const protocol = isDuel ? (overlay.protocol ?? "v1") : "v1";
      const target: DuelTarget = isDuel
        ? { duelId: overlay.duelId, protocol }
        : { game: overlay.game };
      // Keyed by duel or game, so moving from one to another mounts a new screen instead of
      // carrying over the old one's state.
      return (
        <DuelScreen
          {...common}
          key={isDuel ? overlay.duelId : overlay.game}
          target={target}
          onClose={fromLeague ? openLeagueScreen : closeLeagueOverlay}
          onFindOpponent={queue ? openDuelQueue : undefined}
          onOpenDuel={(id) => openDuelScreen(id, fromLeague, protocol)}
        />
      );
    }
  }
}
