import { lazy, type ReactNode, Suspense, useEffect, useEffectEvent, useState } from "react";
import { settleInSession } from "../../core/session/hold-session";
import {
  getVoiceCompare,
  isVoiceCompareDone,
  markVoiceCompareDone,
  type VoiceCompareAnswer,
  type VoiceCompareHome,
} from "./voice-compare";

const VoiceCompare = lazy(() => import("./VoiceCompare"));

const COMPARE_DAY = 7;

interface VoiceCompareOptions {
  enabled: boolean;
  /** Home is open. What it has shown stays while it isn't, so that nothing moves when it comes back. */
  active: boolean;
  token: string;
  /** Which day of the first week it is. */
  day: number | null;
  /** Opens the impromptu trainer. */
  record: () => void;
}

interface VoiceCompareMoment {
  home: VoiceCompareHome | null;
  /** The scene, while it plays. */
  element: ReactNode;
}

/** What the last day of the first week has to compare, and the scene that shows it. */
export function useVoiceCompareMoment({
  enabled,
  active,
  token,
  day,
  record,
}: VoiceCompareOptions): VoiceCompareMoment {
  const isOffered = enabled && Boolean(token) && day === COMPARE_DAY;
  const isActive = isOffered && active;
  const [answer, setAnswer] = useState<VoiceCompareAnswer | null>(null);
  const [isDone, setDone] = useState(false);
  const [isOpen, setOpen] = useState(false);

  const load = useEffectEvent(() => settleInSession(token, () => getVoiceCompare(token)));
  // biome-ignore lint/correctness/useExhaustiveDependencies: another account has another answer
  useEffect(() => {
    if (!isActive) return undefined;
    let isAwaited = true;
    setDone(isVoiceCompareDone());
    void load().then((end) => {
      if (isAwaited && end?.stage === "ready") setAnswer(end.data);
    });
    return () => {
      isAwaited = false;
    };
  }, [isActive, token]);

  if (!isOffered) return { home: null, element: null };

  function home(): VoiceCompareHome | null {
    if (isDone) return { kind: "done" };
    if (answer?.status === "ready") return { kind: "ready", open: () => setOpen(true) };
    return answer?.status === "need_second" ? { kind: "need_second", record } : null;
  }
  function finish() {
    setOpen(false);
    setDone(true);
    markVoiceCompareDone();
  }

  const isShown = isActive && isOpen && answer?.status === "ready" && answer.first && answer.last;
  return {
    home: home(),
    element: isShown && answer.first && answer.last && (
      <Suspense fallback={null}>
        <VoiceCompare first={answer.first} last={answer.last} onDone={finish} />
      </Suspense>
    ),
  };
}
