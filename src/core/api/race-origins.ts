export interface RaceAttempt {
  origin: string;
  /** Whether another origin is left to ask after this one. */
  hasNext: boolean;
  /** Aborted as soon as another origin has won. */
  signal: AbortSignal;
  /** Something of the answer has arrived: there is no need yet to ask elsewhere. */
  onProgress: () => void;
}

export interface RaceRules {
  /** How long an origin may take before the next one is asked as well. */
  hedgeMs(origin: string): number;
  /** Whether the next origin is worth a try after this failure. */
  movesOn(error: unknown): boolean;
  /** Whether a gateway that can't reach the service counts as a failure. */
  gatewayMovesOn: boolean;
  signal?: AbortSignal | null;
}

export interface RaceWin {
  response: Response;
  origin: string;
  /** How many origins were asked. */
  tried: number;
}

export const isGatewayFailure = ({ status }: Response) => status === 502 || status === 504;

/** Asks one origin after the other, without waiting for slow ones; the first good answer counts. */
export function raceOrigins(
  origins: string[],
  send: (attempt: RaceAttempt) => Promise<Response>,
  { hedgeMs, movesOn, gatewayMovesOn, signal }: RaceRules,
): Promise<RaceWin> {
  return new Promise((resolve, reject) => {
    const running = new Set<AbortController>();
    let tried = 0;
    let hedgeTimer: ReturnType<typeof setTimeout> | undefined;
    let gatewayAnswer: RaceWin | undefined;
    let isOver = false;

    function askNext() {
      const origin = origins[tried];
      if (origin === undefined) return;
      tried += 1;
      const place = tried;
      const call = new AbortController();
      running.add(call);

      const armHedge = () => {
        if (isOver || place !== tried) return;
        clearTimeout(hedgeTimer);
        const delayMs = hedgeMs(origin);
        if (Number.isFinite(delayMs)) hedgeTimer = setTimeout(askNext, delayMs);
      };
      armHedge();
      send({
        origin,
        hasNext: place < origins.length,
        signal: call.signal,
        onProgress: armHedge,
      })
        .finally(() => running.delete(call))
        .then(
          (response) => takeAnswer({ response, origin, tried }),
          (error) => takeFailure(error),
        );
    }

    function takeAnswer(win: RaceWin) {
      const isLast = running.size === 0 && tried === origins.length;
      if (!gatewayMovesOn || !isGatewayFailure(win.response) || isLast) {
        end(() => resolve(win));
      } else if (!isOver) {
        gatewayAnswer ??= win;
        askNext();
      }
    }

    function takeFailure(error: unknown) {
      if (isOver) return;
      if (movesOn(error)) askNext();
      if (running.size === 0) end(() => (gatewayAnswer ? resolve(gatewayAnswer) : reject(error)));
    }

    function end(settle: () => void) {
      if (isOver) return;
      isOver = true;
      clearTimeout(hedgeTimer);
      signal?.removeEventListener("abort", giveUp);
      for (const call of running) call.abort();
      settle();
    }

    const giveUp = () => end(() => reject(signal?.reason));

    signal?.addEventListener("abort", giveUp);
    if (signal?.aborted) giveUp();
    else askNext();
  });
}
