/*
 * Loads a card's picture and returns its state together with functions to retry and to give up.
 * The effect turns the answer into a File and an address for it, then stores both with the request
 * they belong to. A change of request or an unmount aborts the call and releases the address.
 */
import { useEffect, useState } from "react";
import { fetchWithTimeout } from "../../core/api/timed-fetch";
import type { CardFormat } from "./share-links";

type CardPicture =
  | { stage: "loading" }
  /** `src` is an address inside the page. */
  | { stage: "ready"; src: string; file: File }
  | { stage: "failed" };

const LOADING: CardPicture = { stage: "loading" };
const LIMIT_MS = 15_000;

/** The picture of a card, drawn by the server. The second value loads it anew, the third gives it up. */
export function useCardPicture(imageUrl: string, kind: string, format: CardFormat) {
  const [attempt, setAttempt] = useState(0);
  const request = `${attempt} ${imageUrl}`;
  const [known, setKnown] = useState<{ request: string; picture: CardPicture }>();

  useEffect(() => {
    const call = new AbortController();
    let src = "";

    async function load(): Promise<CardPicture> {
      try {
        const init: RequestInit = { credentials: "omit", signal: call.signal };
        const answer = await fetchWithTimeout(imageUrl, init, LIMIT_MS);
        const blob = await answer.blob();
        if (!answer.ok || !blob.type.startsWith("image/png")) return { stage: "failed" };
        const file = new File([blob], `sanvel-${kind}-${format}.png`, { type: "image/png" });
        // After an abort the cleanup has already run, so an address made now would never be
        // released.
        if (!call.signal.aborted) src = URL.createObjectURL(file);
        return { stage: "ready", src, file };
      } catch {
        return { stage: "failed" };
      }
    }

    void load().then((picture) => {
      if (!call.signal.aborted) setKnown({ request, picture });
    });
    return () => {
      call.abort();
      URL.revokeObjectURL(src);
    };
  }, [request, imageUrl, kind, format]);

  // A picture from an earlier address or attempt no longer matches, so loading shows at once, in
  // the same render, before the effect runs.
  const picture = known?.request === request ? known.picture : LOADING;
  return [
    picture,
    () => setAttempt(attempt + 1),
    () => setKnown({ request, picture: { stage: "failed" } }),
  ] as const;
}
