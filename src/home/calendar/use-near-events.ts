import { useEffect, useState } from "react";
import type { CalendarEvent } from "../../api/home/content";
import { listCalendarEvents } from "../../api/late";
import { serverNow } from "../../core/server-time";
import { settleInSession } from "../../core/session/hold-session";
import { nearEventsRange } from "./events";

interface NearEvents {
  stage: "loading" | "ready" | "error";
  events: CalendarEvent[];
}

const LOADING: NearEvents = { stage: "loading", events: [] };
/** The rest of home comes first, and who only passes through asks nothing. */
const LOAD_DELAY_MS = 400;

/** The coming weeks' events, asked for anew whenever home is looked at again. A failed load changes nothing. */
export function useNearEvents(accessToken: string, tabActive: boolean, refreshNonce: number) {
  const [near, setNear] = useState(LOADING);
  const [retries, setRetries] = useState(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: these two only ask again
  useEffect(() => {
    if (!tabActive) return;
    let isAwaited = true;
    const timer = setTimeout(async () => {
      const answer = await settleInSession(accessToken, () =>
        listCalendarEvents(accessToken, nearEventsRange(new Date(serverNow()))),
      );
      if (!answer || !isAwaited) return;
      if (answer.stage === "ready") setNear({ stage: "ready", events: answer.data });
      else setNear((known) => (known.stage === "ready" ? known : { stage: "error", events: [] }));
    }, LOAD_DELAY_MS);
    return () => {
      isAwaited = false;
      clearTimeout(timer);
    };
  }, [accessToken, tabActive, refreshNonce, retries]);

  function retry() {
    setNear(LOADING);
    setRetries((count) => count + 1);
  }
  return { near, retry };
}
