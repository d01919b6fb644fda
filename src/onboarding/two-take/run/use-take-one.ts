/*
 * Drives take 1 by tying the recorder, the microphone and the run's state together. A finished
 * take moves the run to "analysis", and its result is then held here until showResult stores the
 * session id and opens "result". A result recovered after a reload takes another path: the effect
 * opens it by itself, but only where it interrupts nobody. The returned handlers pair each
 * microphone call with the action that moves the screen.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { reportCoachProgress } from "../../../api/account/profile";
import { settleInSession } from "../../../core/session/hold-session";
import { useStore } from "../../../core/store";
import { track } from "../../../core/telemetry/queue";
import { playGoodSound } from "../../../ui/sound/cues";
import { uiSoundsEnabled } from "../../../ui/sound/ui-audio";
import type { FirstTakeResult } from "../../first-take/first-take";
import { type FirstReward, firstProgressOf } from "../../shared/first-progress";
import { typedTake } from "../take/typed-take";
import { useT10Take } from "../take/use-t10-take";
import type { T10Context } from "./run";

/** Take 1, from the press on the situation's card until its result may be shown. */
export function useTakeOne(context: T10Context) {
  const { run, accessToken, replay } = context;
  const { dispatch, state } = run;
  // Fixed at the first render, so storing the session id later doesn't change it. A run that
  // already has its result has nothing to recover.
  const [recover] = useState(() => !state.get().sessionId);
  /** What the latest take came to. */
  const [result, setResult] = useState<FirstTakeResult | null>(null);
  const [reward, setReward] = useState<FirstReward | null>(null);

  const { take, mic } = useT10Take(context, {
    chain: { attempt: 1 },
    recover,
    onRecorded({ mode, recSec }) {
      run.track(mode === "text" ? "text_done" : "rec_done", { recSec });
      // Clears the result of an earlier take, which would otherwise pass for that of the new one.
      setResult(null);
      dispatch({ type: "sent" });
    },
    onReady(ready) {
      // Once a session id is stored the result has been opened, and a repeated arrival is ignored.
      if (state.get().sessionId) return;
      // On other screens the stored text may be one that is being written anew, so it is kept for
      // showFound to judge.
      if (state.get().screen === "analysis") typedTake.forget();
      setResult(ready);
      playGoodSound(uiSoundsEnabled());
      if (!replay) void report(ready);
    },
    onMicRefused() {
      // The refusal is noted first and on any screen; then the countdown or the recording gives
      // way to the situation's card.
      dispatch({ type: "mic_refused" });
      dispatch({ type: "cancel_take" });
    },
  });

  function showResult() {
    if (result) dispatch({ type: "analysis_ready", sessionId: result.sessionId });
  }

  // The page was loaded anew during the analysis. Whoever speaks or writes anew by now is left to it.
  const { screen } = useStore(state);
  // The text as it was at the start, against which showFound sees whether someone has typed since.
  const [textAtStart] = useState(() => typedTake.load(1));
  const showFound = useEffectEvent(() => {
    // On "record" or "intro" the result waits. The effect also follows the screen, so it opens
    // once they return to the situation.
    const mayOpen =
      screen === "situation" || (screen === "text" && typedTake.load(1) === textAtStart);
    if (!mayOpen) return;
    mic.cancel();
    typedTake.forget();
    showResult();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: also when they come back to the situation
  useEffect(() => {
    if (result) showFound();
  }, [result, screen]);

  async function report({ analysis }: FirstTakeResult) {
    track("ai_result_view", { trainer: "diagnosis", attempt: 1 });
    const end = await settleInSession(accessToken, () =>
      reportCoachProgress(accessToken, firstProgressOf(analysis)),
    );
    // Only the first unlocked achievement is shown. With an empty list or an unfinished report the
    // reward stays null.
    const award = end?.stage === "ready" && end.data?.achievementsUnlocked[0];
    if (award) setReward({ code: award.code, title: award.title });
  }

  return {
    take,
    mic,
    result,
    reward,

    async askForMic() {
      // After a refusal the sheet comes up instead of another question; otherwise the countdown
      // starts only if the microphone is granted.
      if (state.get().micRefused) mic.openSheet();
      else if (await mic.ask()) dispatch({ type: "intro" });
    },

    /** Past the gate: the start asks the browser again. */
    retryMic() {
      mic.closeSheet();
      if (state.get().screen !== "situation") return;
      take.openMeter();
      dispatch({ type: "intro" });
    },

    async record() {
      // Only a repeat from the record screen opens the meter here, and the "record" action then
      // changes nothing. Coming from "intro", the screen changes before the microphone has
      // started.
      if (state.get().screen === "record") take.openMeter();
      dispatch({ type: "record" });
      if (!(await mic.start())) return;
      dispatch({ type: "mic_ok" });
      run.track("rec_start");
    },

    close() {
      mic.cancel();
      dispatch({ type: "cancel_take" });
    },

    switchToText() {
      // The microphone is let go before the screen changes, so no recording runs on behind the
      // text.
      mic.cancel();
      dispatch({ type: "text" });
      run.track("text_start");
    },

    retake() {
      // The take under way is given up before the screen goes back, so its result isn't awaited
      // any more.
      take.abandon({ dropQueued: true });
      setResult(null);
      dispatch({ type: "retake" });
    },

    showResult,
  };
}
