import { useCallback, useEffect, useEffectEvent, useRef, useState } from "react";
import { getQuotas, type UsageCounters } from "../../../api/trainers/usage";
import { useNewDay } from "../../../core/news";
import { holdSession } from "../../../core/session/hold-session";

/**
 * The account's counters: first those that are known already, then the server's, and again on `refresh`.
 * `onDay` hears the first ones, and those of every new day.
 */
export function useUsage(accessToken: string, onDay: (usage: UsageCounters) => void) {
  const [usage, setUsage] = useState<UsageCounters | null>(null);
  const token = useRef(accessToken);
  token.current = accessToken;

  const load = useCallback(async (force: boolean) => {
    const sameSession = holdSession(token.current);
    try {
      const loaded = sameSession(await getQuotas(token.current, { force }));
      setUsage(loaded);
      return loaded;
    } catch {
      return null; // A round may begin without them; the server has the last word anyway.
    }
  }, []);

  const tellFirst = useEffectEvent(onDay);
  useEffect(() => {
    let isAwaited = true;
    void load(false).then((first) => {
      if (first && isAwaited) tellFirst(first);
      if (isAwaited) void load(true);
    });
    return () => {
      isAwaited = false;
    };
  }, [load]);

  useNewDay(async () => {
    const ofToday = await load(true);
    if (!ofToday) throw new Error("The counters didn't come");
    onDay(ofToday);
  });

  const refresh = useCallback(() => void load(true), [load]);
  return { usage, refresh };
}
