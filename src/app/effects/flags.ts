import { useEffect } from "react";
import { getFeatureFlags } from "../../api/home/home";
import { SAFE_FEATURE_DEFAULTS } from "../../api/start/flags";
import { retryInBackground } from "../../core/retry-in-background";
import type { DataState } from "../root/data-state";
import { useField } from "../root/fields";
import { type Root, useRoot } from "../root/root";

/** Asks for the flags with every new token. Nobody signed in has the careful ones. */
export function useFreshFlags(): void {
  const root = useRoot();
  const token = useField(root.boot, "session")?.accessToken;

  useEffect(() => {
    if (token) return keepFlagsFresh(root, token);
    root.data.set({ flags: SAFE_FEATURE_DEFAULTS, config: {} });
  }, [root, token]);
}

function keepFlagsFresh(root: Root, token: string): () => void {
  let isOver = false;
  const stop = retryInBackground(async () => {
    const features = await getFeatureFlags(token);
    if (!isOver) root.data.set(features);
  });
  return () => {
    isOver = true;
    stop();
  };
}

/** Not the ones that the app was built with, nor those of its last start. */
export const areFlagsFresh = ({ flags, copyFlags }: DataState) =>
  flags !== SAFE_FEATURE_DEFAULTS && flags !== copyFlags;
