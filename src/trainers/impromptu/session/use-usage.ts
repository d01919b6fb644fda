import { useCallback, useEffect, useEffectEvent, useRef, useState } from "react";
import { getQuotas, type UsageCounters } from "../../../api/trainers/usage";
import { holdSession } from "../../../core/session/hold-session";

/** The account's counters: first those that are known already, then the server's, and again on `refresh`. */
export function useUsage(accessToken: string, onFirst: (usage: UsageCounters) => void) {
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

  const tellFirst = useEffectEvent(onFirst);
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

  const refresh = useCallback(() => void load(true), [load]);
  return { usage, refresh };
}
