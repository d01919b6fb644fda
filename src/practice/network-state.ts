import { useEffect, useReducer } from "react";
import { isApiError, isNetworkFailure } from "../core/api/errors";
import { createStore, useStore } from "../core/store";

/** Whether the last load of home or of the practice tab got no answer at all. */
const networkFailed = createStore(false);
export const useNetworkFailed = () => useStore(networkFailed);
export const markNetworkOk = () => networkFailed.set(false);

/** An answer that says no is an answer. */
export const reportNetworkOutcome = (error: unknown) => networkFailed.set(isNetworkFailure(error));

export const isFeatureDisabledError = (error: unknown): boolean =>
  isApiError(error, { status: 404, code: "FEATURE_DISABLED" });

/** Grows whenever the device goes online or offline. */
export function useConnectivityTick(): number {
  const [tick, count] = useReducer((changes: number) => changes + 1, 0);
  useEffect(() => {
    window.addEventListener("online", count);
    window.addEventListener("offline", count);
    return () => {
      window.removeEventListener("online", count);
      window.removeEventListener("offline", count);
    };
  }, []);
  return tick;
}
