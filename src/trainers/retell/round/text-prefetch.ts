/*
 * Keeps at most one request for a text ahead of its use. A caller warms the slot, and a later take
 * with the same key gets that same promise, even if it is still pending; otherwise it loads
 * afresh.
 */
import type { RetellLevel, RetellText } from "../../../api/schemas/retell";
import { fetchRetellText } from "../retell-api";

export interface WantedText {
  token: string;
  level: RetellLevel;
  /** Ids of the texts that were shown already. */
  served: readonly string[];
  textId?: string;
}

/**
 * The list of served texts is not part of the key: a warm call that differs in it alone starts no
 * second request.
 */
const keyOf = ({ token, level, textId = "" }: WantedText) => [token, level, textId].join(":");
const load = ({ token, level, served, textId }: WantedText) =>
  fetchRetellText(token, level, served, textId);

/** Has the next text in hand by the time that somebody presses "start". */
export function createTextPrefetch() {
  let slot: { key: string; text: Promise<RetellText> } | null = null;

  return {
    warm(wanted: WantedText): void {
      const key = keyOf(wanted);
      if (slot?.key === key) return;
      const own = { key, text: load(wanted) };
      slot = own;
      // A failed request empties the slot so that the next warm can try again. The identity check
      // keeps a late failure from throwing out a newer request.
      own.text.catch(() => {
        if (slot === own) slot = null;
      });
    },
    take(wanted: WantedText): Promise<RetellText> {
      const ready = slot?.key === keyOf(wanted) ? slot.text : null;
      // Emptied on a hit and on a miss alike, so one prefetched text is not handed to two rounds.
      slot = null;
      return ready ?? load(wanted);
    },
    clear(): void {
      slot = null;
    },
  };
}
