/*
 * Leads the clearing of the history from the question to its outcome. toggle opens or closes the
 * question, and clear runs clearHistory and keeps its result line or an error.
 */
import { useState } from "react";
import { useAction } from "../../../core/session/use-action";
import { clearHistory, listKeptSpeech } from "./clear-history";

type ClearState =
  { status: "idle" | "confirm" | "busy" | "error" } | { status: "done"; line: string };

export type HistoryClearing = ReturnType<typeof useHistoryClearing>;

/** Asks first, then has the texts of the analyses forgotten, by the server and on this device. */
export function useHistoryClearing(token: string) {
  const [state, setState] = useState<ClearState>({ status: "idle" });
  const [onDevice, setOnDevice] = useState("");
  // An error still counts as asking, so toggle then closes the question.
  const isAsking = state.status !== "idle" && state.status !== "done";

  const [, clear] = useAction(token, async (sameSession) => {
    setState({ status: "busy" });
    try {
      setState({ status: "done", line: sameSession(await clearHistory(token)) });
    } catch (error) {
      // If the session ended meanwhile, there is no failure to show.
      setState({ status: sameSession.isOver(error) ? "idle" : "error" });
    }
  });

  function toggle() {
    if (state.status === "busy") return;
    // Read anew with every toggle, because what the device keeps may have changed.
    setOnDevice(listKeptSpeech());
    setState({ status: isAsking ? "idle" : "confirm" });
  }

  return { state, onDevice, isAsking, toggle, clear };
}
