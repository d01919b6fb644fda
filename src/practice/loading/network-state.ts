import { useEffect, useReducer } from "react";
import { isApiError, isNetworkFailure } from "../../core/api/errors";
import { createStore, useStore } from "../../core/store";

/** Whether the last load of home or of the practice tab got no answer at all. */
const networkFailed = createStore(false);
export const useNetworkFailed = () => useStore(networkFailed);
export const markNetworkOk = () => networkFailed.set(false);

/** An answer that says no is an answer. */
export const reportNetworkOutcome = (error: unknown) => networkFailed.set(isNetworkFailure(error));

export const isFeatureDisabledError = (error: unknown): boolean =>
  isApiError(error, { status: 404, code: "FEATURE_DISABLED" });

/** In a lift or a tunnel the line is gone for a moment: nothing on the screen turns over for that. */
const GAP_MS = 10_000;

/** Grows when the device has been offline for a while. That it is online again is among the news. */
export function useConnectivityTick(): number {
  const [tick, count] = useReducer((changes: number) => changes + 1, 0);
  useEffect(() => {
    let gap: ReturnType<typeof setTimeout> | undefined;
    const goOffline = () => {
      clearTimeout(gap);
      gap = setTimeout(count, GAP_MS);
    };
    const goOnline = () => clearTimeout(gap);
    window.addEventListener("online", goOnline);
    window.addEventListener("offline", goOffline);
    return () => {
      clearTimeout(gap);
      window.removeEventListener("online", goOnline);
      window.removeEventListener("offline", goOffline);
    };
  }, []);
  return tick;
}
