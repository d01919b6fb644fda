import { useCallback, useEffect, useRef, useState } from "react";
import {
  addKnowledgeFavorite,
  listKnowledgeFavorites,
  removeKnowledgeFavorite,
} from "../../api/late";
import { hapticSelection } from "../../core/bridge/haptics";
import { settleInSession } from "../../core/session/hold-session";
import { useAnswer } from "../../core/session/use-answer";

export type CardFavorites = ReturnType<typeof useCardFavorites>;

/** The cards with a heart. A heart changes at once, and back when the server doesn't take it. */
export function useCardFavorites(accessToken: string, isWanted = true) {
  const [answer, reload] = useAnswer(accessToken, `favorites ${isWanted}`, async () =>
    isWanted ? listKnowledgeFavorites(accessToken) : [],
  );
  const [listed, setListed] = useState<ReadonlySet<string>>(new Set());
  // Kept apart, so that a list that was asked for before a press can't undo it.
  const [changed, setChanged] = useState<Readonly<Record<string, boolean>>>({});
  const [isBusy, setBusy] = useState(false);
  const [failedId, setFailedId] = useState<string | null>(null);
  const isSending = useRef(false);

  const list = answer.stage === "ready" ? answer.data : null;
  useEffect(() => {
    if (list) setListed(new Set(list.map(({ contentUnitId }) => contentUnitId)));
  }, [list]);

  const hasFailed = answer.stage === "failed";
  const has = (cardId: string) => changed[cardId] ?? listed.has(cardId);

  async function toggle(cardId: string) {
    if (isSending.current || hasFailed) return;
    const wasFavorite = has(cardId);
    const mark = (isFavorite: boolean) => setChanged((all) => ({ ...all, [cardId]: isFavorite }));
    hapticSelection();
    isSending.current = true;
    setBusy(true);
    setFailedId(null);
    mark(!wasFavorite);

    const send = wasFavorite ? removeKnowledgeFavorite : addKnowledgeFavorite;
    const sent = await settleInSession(accessToken, () => send(accessToken, cardId));
    isSending.current = false;
    setBusy(false);
    if (sent?.stage !== "failed") return;
    mark(wasFavorite);
    setFailedId(cardId);
  }

  return {
    has,
    toggle,
    /** The list didn't come. */
    hasFailed,
    reload,
    isLocked: isBusy || hasFailed,
    /** The card whose last change the server didn't take. */
    failedId,
    forgetFailure: useCallback(() => setFailedId(null), []),
  };
}
