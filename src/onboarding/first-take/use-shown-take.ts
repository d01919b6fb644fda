import { useEffect, useEffectEvent, useState } from "react";
import type { AudioFeatures } from "../../api/schemas/speech-metrics";
import type { FirstTakeResult } from "./first-take";

type ShownTake = Pick<FirstTakeResult, "analysis" | "transcript">;

/** What the result screens of all looks are given. */
export interface ResultScreenProps {
  /** Null after a reload. */
  take: ShownTake | null;
  sessionId: string | null;
  fetchSession: (sessionId: string) => Promise<ShownTake | null>;
  localFeatures?: AudioFeatures;
  /** From the start of the run to the analysis. */
  elapsedMs: number | null;
  canPlay: boolean;
  onPlay: () => void;
  onContinue: () => void;
}

/** The take in hand, or else the server's. Where there is neither, the run goes on by itself. */
export function useShownTake(screen: ResultScreenProps): ShownTake | null {
  const [shown, setShown] = useState(screen.take);
  const fetchTake = useEffectEvent(async () =>
    screen.sessionId ? screen.fetchSession(screen.sessionId).catch(() => null) : null,
  );
  const goOn = useEffectEvent(screen.onContinue);

  useEffect(() => {
    if (shown) return undefined;
    let isHere = true;
    void fetchTake().then((fetched) => {
      if (!isHere) return;
      if (fetched) setShown(fetched);
      else goOn();
    });
    return () => {
      isHere = false;
    };
  }, [shown]);

  return shown;
}
