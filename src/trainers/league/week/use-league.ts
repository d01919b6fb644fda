import { useEffect, useEffectEvent, useState } from "react";
import { useNews } from "../../../core/news";
import { useAnswer } from "../../../core/session/use-answer";
import { getLeague, isFeatureOff, type LeagueView } from "../league-api";

/** How somebody stands in the league. What is there stays while it loads anew, and when that fails. */
export function useLeague(token: string, isOn: boolean, onUnavailable: () => void) {
  const [view, setView] = useState<LeagueView | null>(null);
  const [answer, reload] = useAnswer(
    token,
    `league ${isOn}`,
    async () => (isOn ? getLeague(token) : null),
    useNews(),
  );

  const take = useEffectEvent(() => {
    if (answer.stage === "ready") setView(answer.data);
    if (answer.stage === "failed" && isFeatureOff(answer.error)) onUnavailable();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each answer is taken once
  useEffect(() => take(), [answer]);

  return { view, setView, hasFailed: !view && answer.stage === "failed", reload };
}
