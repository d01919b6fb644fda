import { useMemo, useReducer, useState } from "react";
import {
  getGamification,
  getProfileStats,
  peekGamification,
  peekProfileStats,
} from "../../api/account/profile";
import { getTrainerRounds, type TrainerRoundRecord } from "../../api/trainers/rounds";
import { useNews } from "../../core/news";
import type { Settled } from "../../core/session/hold-session";
import { useAction } from "../../core/session/use-action";
import { useGuestMode } from "../../core/session/use-guest-mode";
import { useLoad } from "../../core/session/use-load";
import { visibleAchievements } from "../../practice/visible-achievements";
import { listSupportTickets, peekSupportTickets } from "../../support/tickets/tickets-api";
import type { ProfileLayoutProps } from "../profile-props";
import { useFavorites } from "./use-favorites";
import { useMailings } from "./use-mailings";

const RECENT_ROUNDS = 20;

type Wishes = Pick<ProfileLayoutProps, "accessToken" | "refreshNonce" | "tabActive" | "showXp">;

export type ProfileData = ReturnType<typeof useProfileData>;

/**
 * The figures of the page's head come first, and all the rest once they have. What is cached shows at
 * once, and a part that fails keeps what it had.
 */
export function useProfileData(
  { accessToken: token, refreshNonce, tabActive, showXp }: Wishes,
  layout: "classic" | "v3",
) {
  const [stats, setStats] = useState(() => peekProfileStats(token) ?? null);
  const [tickets, setTickets] = useState(() => peekSupportTickets(token) ?? null);
  const [trainerRounds, setTrainerRounds] = useState<TrainerRoundRecord[]>([]);

  // Guests are refused all of it, and a refusal that follows a press asks them to sign in.
  const isGuest = useGuestMode();
  const [reloads, reload] = useReducer((count: number) => count + 1, 0);
  const firstWave = isGuest ? null : `${token} ${refreshNonce} ${reloads}`;
  const [settledWave, setSettledWave] = useState<string | null>(null);
  const secondWave = settledWave === firstWave ? firstWave : null;
  const news = useNewsSinceOpened();
  const comeBack = useComeBack(token, !isGuest && tabActive, news);
  // The classic page takes only the words anew when one comes back to it.
  const refresh = layout === "v3" || isGuest ? comeBack : news;

  const loadStats = () => getProfileStats(token);
  useLoad(token, firstWave, loadStats, (end) => {
    if (end.stage === "ready") setStats(end.data);
    setSettledWave(firstWave);
  });
  useLoad(token, refresh, loadStats, (end) => end.stage === "ready" && setStats(end.data));

  const loadRounds = () => getTrainerRounds(token, RECENT_ROUNDS, { strict: true });
  const takeRounds = (end: Settled<TrainerRoundRecord[]>) =>
    end.stage === "ready" && setTrainerRounds(end.data);
  useLoad(token, secondWave, loadRounds, takeRounds);
  useLoad(token, refresh, loadRounds, takeRounds);

  const loadTickets = () => listSupportTickets(token);
  useLoad(token, secondWave, loadTickets, (end) =>
    setTickets(end.stage === "ready" ? end.data : (tickets ?? [])),
  );
  useLoad(token, refresh, loadTickets, (end) => end.stage === "ready" && setTickets(end.data));

  const awards = useAwards(token, firstWave, refresh, showXp);
  return {
    stats,
    trainerRounds,
    tickets: tickets ?? [],
    loading: !isGuest && secondWave === null && !(stats && awards.gamification),
    secondaryLoading: !isGuest && tickets === null,
    comeBack,
    reload,
    favorites: useFavorites(token, secondWave, comeBack),
    ...awards,
    ...useMailings(token, secondWave, { comeBack, keepsUnsaved: layout === "classic" }),
  };
}

/** A reason to load all anew; null until there are news. */
function useNewsSinceOpened(): string | null {
  const news = useNews();
  const [first] = useState(news);
  return news === first ? null : String(news);
}

/**
 * A reason to load for as long as the tab is shown again, and another with each news; null on the first
 * visit and while it is hidden.
 */
function useComeBack(token: string, tabActive: boolean, news: string | null): string | null {
  const [wasAway, setWasAway] = useState(false);
  if (!tabActive && !wasAway) setWasAway(true);
  return tabActive && (wasAway || news) ? `${token} ${news}` : null;
}

function useAwards(token: string, wave: string | null, refresh: string | null, showXp: boolean) {
  const [gamification, setGamification] = useState(() => peekGamification(token) ?? null);
  const [hasFailed, setFailed] = useState(false);

  const load = () => getGamification(token);
  useLoad(token, wave, load, (end) =>
    end.stage === "ready" ? setGamification(end.data) : setFailed(true),
  );
  useLoad(token, refresh, load, (end) => end.stage === "ready" && setGamification(end.data));
  const [retrying, retryGamification] = useAction(token, async (sameSession) =>
    setGamification(sameSession(await load())),
  );

  return {
    gamification,
    awards: useMemo(
      () => visibleAchievements(gamification?.achievements ?? [], { showXp }),
      [gamification, showXp],
    ),
    gamificationError: hasFailed && !gamification,
    gamificationRetrying: retrying.stage === "running",
    retryGamification,
  };
}
