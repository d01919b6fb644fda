/*
 * Decides when the iOS run asks about reminders and what each answer does to the run. Availability
 * is looked up one stage early, on the result or the path, so the answer can be ready when the ask
 * is reached. In both hooks undefined means still waiting, while false or null means there is
 * nothing to offer and the stage is passed by itself. Answers are reported first and then move the
 * run on through dispatch.
 */
import { useRef, useState } from "react";
import { usePastGuestSave } from "../flow/screen-props";
import { useOnChange } from "../flow/use-on-change";
import type { Run } from "../flow/use-run";
import {
  enableReminder,
  loadReminderOffer,
  PUSH_OFFER,
  pushAskPort,
  type ReminderOffer,
} from "./phone-asks";

/** Asks once, when the answer is first wanted. Undefined until it is there; a failure is `none`. */
function useAskedOnce<Answer>(isWanted: boolean, ask: () => Promise<Answer>, none: Answer) {
  const [answer, setAnswer] = useState<Answer>();
  // A ref rather than state, so the mark holds at once without a render; going back to the stage
  // does not ask again.
  const isAsked = useRef(false);
  useOnChange(isWanted, () => {
    if (!isWanted || isAsked.current) return;
    isAsked.current = true;
    // A rejection is turned into the none value, so a failed lookup passes as nothing to offer and
    // can't hold the run up.
    ask().then(setAnswer, () => setAnswer(none));
  });
  return answer;
}

/** After the result: may the phone remind? */
export function usePushAsk(run: Run) {
  const { state, dispatch, report } = run;
  const port = pushAskPort(run.accessToken);
  const isOffered = run.platform === "ios" && run.pushAsk && !run.replay;
  const isNear = state.stage === "result" || state.stage === "push_ask";
  const isAvailable = useAskedOnce(isOffered && isNear, port.available, false);
  const [isHandled, setHandled] = useState(false);
  const pastGuestSave = usePastGuestSave(run);

  // Compares with false on purpose: undefined is still loading, and treating it as a no would skip
  // the ask too early.
  useOnChange(state.stage === "push_ask" && (!isOffered || isAvailable === false), (isVoid) => {
    if (isVoid) dispatch({ type: "push_ask_done" });
  });

  // Shared by enabling, denial and skipping, so each of them counts as handled and the result
  // screen won't ask a second time.
  function handOver(answer: string | number) {
    report.answer("push_ask", answer);
    setHandled(true);
    return pastGuestSave(
      () => dispatch({ type: "push_ask_done" }),
      () => dispatch({ type: "back" }),
    );
  }

  return {
    isHandled,
    // A lookup that is unfinished counts as not available here, so the person goes on at once
    // instead of waiting for it.
    leaveResult() {
      if (isAvailable && !isHandled) dispatch({ type: "push_ask" });
      else void pastGuestSave(() => dispatch({ type: "result_continue" }));
    },
    screen: isAvailable && {
      offer: PUSH_OFFER,
      confirmLabel: "Напомнить",
      // A refusal by the system is an answer, not an error: it is reported as denied and the run
      // still moves on. Otherwise the hour itself is reported.
      onEnable: async (hour: number) =>
        handOver((await port.enable(hour)) === "enabled" ? hour : "denied"),
      onSkip: () => handOver("skip"),
    },
  };
}

/** After the path: at which hour? */
export function useReminderAsk({ state, dispatch, report, platform, replay, accessToken }: Run) {
  const isEligible = platform === "ios" && !replay;
  const isNear = state.stage === "path" || state.stage === "reminders";
  const load = () => loadReminderOffer(accessToken);
  const offer = useAskedOnce<ReminderOffer | null>(isEligible && isNear, load, null);
  const finish = () => dispatch({ type: "reminders_done", at: Date.now() });

  // Passes the stage without a report, since the person was never asked.
  useOnChange(state.stage === "reminders" && (!isEligible || offer === null), (isVoid) => {
    if (isVoid) finish();
  });

  // The order matters: when saving fails, the rejection reaches the reminders screen, which shows
  // its error, and neither the report nor the move to the next stage happens.
  async function onEnable(hour: number) {
    await enableReminder(accessToken, hour);
    report.answer("reminder_hour", hour);
    finish();
  }
  // Lets undefined and null through as they are; V11Look draws a placeholder for both and counts
  // neither as an offer.
  return offer && { offer, onEnable, onSkip: finish };
}
