/*
 * Derives the enabled trainers, their titles, the extra tiles and today's finished trainers from
 * home's input. The results feed one another: the layout gives the actions and the actions the
 * titles, while sessions and quotas give what is done, which in turn marks the extra tiles.
 */
import { useMemo } from "react";
import { parseStartNowConfig, startNowWidgetConfig } from "../../api/trainers/start-now";
import { trainersDoneToday } from "../../practice/history/trainers-done";
import { buildExtraTrainerTiles } from "../../practice/tiles/tile-states";
import { readImpromptuSessions } from "../../trainers/impromptu/impromptu-sessions";
import { homeTrainerTitle } from "../../ui/trainer-names";
import type { HomeModelInput } from "../home-model";

const NONE: ReadonlySet<never> = new Set();

/** Who is on today, and who has had their turn. Each list stays the same until it really changes. */
export function useTrainers(input: HomeModelInput, offline: boolean) {
  const { accessToken: token, homeLayout, quotas, quotasReady, flags, handlers } = input;
  const { recentSessions: sessions, recentRounds: rounds } = input;

  // Guests have no layout, and it can fail to load: they all see the trainers as they come.
  const hasNoLayout = input.homeLayoutReady && homeLayout.length === 0;
  const actions = useMemo(() => {
    const config = startNowWidgetConfig(homeLayout);
    // A missing config has two meanings. While the layout is loading, or when it has entries but
    // no such config, the list stays empty; a layout that is ready and empty goes on to the parser
    // without one.
    if (!config && !hasNoLayout) return [];
    return parseStartNowConfig(config).actions.filter(({ enabled }) => enabled);
  }, [homeLayout, hasNoLayout]);

  const trainers = useMemo(
    () => actions.map(({ id, title }) => ({ id, title: homeTrainerTitle(id, title) })),
    [actions],
  );

  const doneToday = useMemo(() => {
    // Undefined means not known yet, unlike an empty set. Missing rounds don't hold the answer
    // back; they count as none.
    if (!sessions) return undefined;
    const impromptuIds = readImpromptuSessions(token);
    return trainersDoneToday({ sessions, rounds: rounds ?? [], quotas, impromptuIds });
  }, [token, sessions, rounds, quotas]);

  // These are plain booleans so that a new handlers object alone doesn't rebuild the tiles below.
  const hasRetell = flags.retell && handlers.onOpenRetell !== undefined;
  const hasWarmup = handlers.onOpenVoiceWarmup !== undefined;
  const hasErudition = flags.erudition && handlers.onOpenErudition !== undefined;
  const extraTiles = useMemo(
    () =>
      buildExtraTrainerTiles({
        enabled: { retell: hasRetell, voice_warmup: hasWarmup, erudition: hasErudition },
        quotas,
        loadState: quotasReady ? "ready" : "loading",
        offline,
        doneToday: doneToday ?? NONE,
      }),
    [hasRetell, hasWarmup, hasErudition, quotas, quotasReady, offline, doneToday],
  );

  return { actions, trainers, extraTiles, trainersDoneToday: doneToday };
}
