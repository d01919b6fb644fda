export interface FeedbackPromptTiming {
  accessToken: string;
  /** Somebody with an account, who has practised today and has nothing else before their eyes. */
  mayAsk: boolean;
}

/** Whether to ask for a review now; at most once while home stays mounted. */
export function useFeedbackPrompt(_timing: FeedbackPromptTiming) {
  return { isOpen: false, close: () => {} };
}
