import { useEffect, useState } from "react";
import { getFeedbackPrompt } from "../../api/late";
import { settleInSession } from "../../core/session/hold-session";
import { feedbackPromptSnoozed, feedbackSubmitted, markFeedbackSubmitted } from "./feedback-memory";

export interface FeedbackPromptTiming {
  accessToken: string;
  /** Somebody with an account, who has practised today and has nothing else before their eyes. */
  mayAsk: boolean;
}

/** Whether to ask for a review now; at most once while home stays mounted. */
export function useFeedbackPrompt({ accessToken, mayAsk }: FeedbackPromptTiming) {
  const [stage, setStage] = useState<"quiet" | "asking" | "asked">("quiet");

  useEffect(() => {
    if (!mayAsk || stage !== "quiet" || feedbackPromptSnoozed() || feedbackSubmitted()) return;
    let isAwaited = true;
    void settleInSession(accessToken, () => getFeedbackPrompt(accessToken)).then((answer) => {
      if (answer?.stage !== "ready") return;
      const { reason, shouldAsk } = answer.data;
      if (reason === "already_submitted") markFeedbackSubmitted();
      // Something may lie over home by now, or another tab may have had its answer.
      else if (shouldAsk && isAwaited && !feedbackPromptSnoozed() && !feedbackSubmitted()) {
        setStage("asking");
      }
    });
    return () => {
      isAwaited = false;
    };
  }, [accessToken, mayAsk, stage]);

  const close = () => setStage("asked");
  return { isOpen: stage === "asking", close };
}
