/*
 * Runs the takes that follow the first one, tying together the recorder, the typed text, the flow
 * between screens and the tracking. A take starts with `start`, is recorded or typed, is noted as
 * sent, and ends as analysed or refused. The flow decides whether a step is allowed, and this hook
 * then brings the recorder and the text field in line with it.
 */
import { useEffect, useState } from "react";
import type { T10VariantId } from "../../../api/onboarding/first-run-vocabulary";
import { useStore } from "../../../core/store";
import { playGoodSound } from "../../../ui/sound/cues";
import { uiSoundsEnabled } from "../../../ui/sound/ui-audio";
import type { FirstRunRefusal } from "../../first-take/first-take";
import type { T10Context } from "../run/run";
import type { T10LaterAttempt } from "../run/state";
import { typedTake, useTypedText } from "../take/typed-take";
import { useT10Take } from "../take/use-t10-take";
import type { AfterFlow } from "./flow";
import { rememberT10Take } from "./use-analysed-take";

const ELSEWHERE = "Сказать о себе ещё раз можно в «Самопрезентации».";
const REFUSED: Record<FirstRunRefusal, string> = {
  COACH_FIRST_RUN_EXPIRED: `Последнюю попытку не разобрали: с первой прошло больше суток. ${ELSEWHERE}`,
  COACH_FIRST_RUN_ATTEMPT_USED: `Последнюю попытку не разобрали: такая уже была. ${ELSEWHERE}`,
  COACH_FIRST_RUN_NOT_ALLOWED: `Последнюю попытку разобрать не получилось. ${ELSEWHERE}`,
};

/** Takes 2 and 3. Each is chained to take 1. */
export function useLaterTake(context: T10Context, flow: AfterFlow) {
  const { run } = context;
  const { sessionId, after, input: firstInput } = useStore(run.state);
  const { attempt, variant } = after;
  // Starts with the way take 1 was given. A switch to typing lasts for the later takes too.
  const [input, setInput] = useState(firstInput);
  const { text, type, open } = useTypedText(context, flow.attempt());

  const [refused, setRefused] = useState<FirstRunRefusal | null>(null);

  // Without both a first session and an attempt number there is nothing to chain to. Attempt 3
  // points to the session in the run state as well, not to that of attempt 2.
  const { take, mic } = useT10Take(context, {
    chain: sessionId && attempt ? { attempt, previousSessionId: sessionId, variant } : null,
    recover: false,
    onRecorded({ clientSessionId, mode, recSec }) {
      run.track(`${mode === "text" ? "text" : "rec"}${flow.attempt()}_done`, { recSec });
      flow.sent({ clientSessionId, mode, at: Date.now() });
    },
    // The result is stored before the flow hears of it, so a screen that looks it up by session id
    // finds it without a request.
    onReady(result) {
      rememberT10Take(result);
      typedTake.forget();
      if (run.state.get().after.stage === "compare") playGoodSound(uiSoundsEnabled());
      flow.analysed(result.sessionId);
    },
    // The flow may hand back a take that still counts, which is then followed instead; only
    // without one does the refusal become a notice.
    onRefused(code): void {
      const counted = flow.refused(code);
      if (counted) take.follow(counted);
      else setRefused(code);
    },
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: once, for a take of an earlier page
  useEffect(() => {
    const pending = flow.resume();
    if (pending) take.follow(pending);
  }, []);

  // Reads the state at the moment of the call, because `start` may have changed the variant since
  // the last render.
  const trackStart = (kind: "rec" | "text") =>
    run.track(`${kind}${flow.attempt()}_start`, { variant: run.state.get().after.variant });

  return {
    take,
    mic,
    input,
    /** Why the last take wasn't analysed; the run has gone on without it. */
    refusedNotice: refused && REFUSED[refused],
    text,
    type,

    // The flow is asked first, and if it declines, the current take stays untouched. Typing is
    // tracked at once, whereas speech is tracked in `record`.
    start(next: T10LaterAttempt, chosen: T10VariantId | null) {
      if (!flow.startTake(next, chosen)) return;
      take.abandon();
      open(next);
      mic.forgetRefusal();
      if (input === "text") trackStart("text");
    },

    // Tracks a start only after permission was given and the microphone is really running.
    async record() {
      mic.closeSheet();
      if ((await mic.ask()) && (await mic.start())) trackStart("rec");
    },

    switchToText() {
      mic.cancel();
      setInput("text");
      trackStart("text");
    },

    leave() {
      mic.cancel();
      flow.leaveTake();
    },

    // Drops the queued take too, then returns to the same attempt without starting a new one.
    retake() {
      take.abandon({ dropQueued: true });
      flow.show("take");
    },
  };
}
