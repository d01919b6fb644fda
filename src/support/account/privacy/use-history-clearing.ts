import { useState } from "react";
import { clearAnalysisHistory } from "../../../api/account/privacy";
import { clearHistoryResultText } from "../../../api/account/privacy-copy";
import { useAction } from "../../../core/session/use-action";
import { clearTextCoachResults } from "../../../trainers/coach/results-store";

type ClearState =
  { status: "idle" | "confirm" | "busy" | "error" } | { status: "done"; line: string };

export type HistoryClearing = ReturnType<typeof useHistoryClearing>;

/** Asks first, then has the texts of the analyses forgotten, by the server and on this device. */
export function useHistoryClearing(token: string) {
  const [state, setState] = useState<ClearState>({ status: "idle" });
  const isAsking = state.status !== "idle" && state.status !== "done";

  const [, clear] = useAction(token, async (sameSession) => {
    setState({ status: "busy" });
    try {
      const cleared = sameSession(await clearAnalysisHistory(token));
      clearTextCoachResults(token);
      setState({ status: "done", line: clearHistoryResultText(cleared) });
    } catch (error) {
      setState({ status: sameSession.isOver(error) ? "idle" : "error" });
    }
  });

  function toggle() {
    if (state.status !== "busy") setState({ status: isAsking ? "idle" : "confirm" });
  }

  return { state, isAsking, toggle, clear };
}
