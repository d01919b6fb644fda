/*
 * Finds the material that a link names and hands it to the right callback. Each answer of the
 * library starts a look: first in the loaded items, then among the tongue twisters on the server.
 * If both fail, it waits, asks the library to reload and tries again at the next answer, until the
 * delays run out.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { getKnowledgeItems, type KnowledgeItem } from "../../api/learn/knowledge";
import { waitUntil } from "../../core/api/wall-clock";
import type { Library } from "./use-library";

/** A text may have been published a moment ago, so that the server's list lags behind its link. */
const RETRY_AFTER_MS = [400, 800, 1500, 2500];

interface InitialItemParts {
  accessToken: string;
  initialItemId?: string;
  /** Tells two wishes for the same material apart. */
  initialItemNonce: number;
  library: Library;
  onFound: (material: KnowledgeItem) => void;
  onTongueTwister: (id: string) => void;
}

/** Opens the material that a link named, once for each link. */
export function useInitialItem(parts: InitialItemParts) {
  const { accessToken, initialItemId, initialItemNonce, library } = parts;
  const { items, isLoading, loadError } = library;
  // Stays empty without an id; otherwise a new nonce makes a new wish even for the same material.
  const wish = initialItemId && `${initialItemNonce} ${initialItemId}`;
  const [search, setSearch] = useState({ wish, tries: 0, isOver: false, isMissing: false });
  // Resets during render, so a new link never sees the outcome of the last one. The comparison
  // keeps it from looping.
  if (wish !== search.wish) setSearch({ wish, tries: 0, isOver: false, isMissing: false });

  const look = useEffectEvent(async (signal: AbortSignal) => {
    const { tries, isOver, isMissing } = search;
    if (!initialItemId || isOver || isMissing) return;
    // An empty list that failed to load proves nothing, so no try is spent on it.
    if (isLoading || (items.length === 0 && loadError)) return;

    const end = { wish, tries: 0, isOver: true, isMissing: false };
    const material = items.find(({ id }) => id === initialItemId);
    if (material) {
      // Marks the search as over, so later answers don't open it again.
      setSearch(end);
      return parts.onFound(material);
    }
    const cards = await getKnowledgeItems(accessToken, { type: "tongue_twister" });
    // The link or the list may have changed during the request, and that look has been replaced.
    if (signal.aborted) return;
    if (cards.some(({ id }) => id === initialItemId)) {
      setSearch(end);
      return parts.onTongueTwister(initialItemId);
    }
    // Tries 0 to 3 have a delay; the fifth look gets undefined and gives up.
    const delayMs = RETRY_AFTER_MS[tries];
    if (delayMs === undefined) return setSearch({ ...search, isMissing: true });
    await waitUntil(Date.now() + delayMs, undefined, signal);
    setSearch({ ...search, tries: tries + 1 });
    library.reload();
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: each answer may bring it
  useEffect(() => {
    const looking = new AbortController();
    look(looking.signal).catch(() => {});
    return () => looking.abort();
  }, [wish, library.answers, search.isMissing]);

  return {
    isMissing: search.isMissing,
    // Clearing isMissing runs the effect again, with all four delays available.
    lookAgain: () => setSearch({ ...search, tries: 0, isMissing: false }),
  };
}
