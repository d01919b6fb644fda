import { useRef, useState } from "react";
import type { DictionAttemptReply, DictionRating } from "../../../api/schemas/diction";
import { postDictionAttempt } from "../../../api/trainers/rounds";
import { isReportUnsent } from "../../../api/trainers/unsent-reports";
import { hapticNotify, hapticSelection } from "../../../core/bridge/haptics";
import { settleInSession } from "../../../core/session/hold-session";
import { enqueueBehaviorEvent } from "../../../core/telemetry/queue";
import { randomUuid } from "../../../core/util/random-uuid";
import { whenSentLater } from "../../../core/util/sent-later";
import type { DictionCard } from "../diction-card";
import type { TempoId } from "../diction-modes";
import { SAVE_FAILED_TEXT, savedForLaterText } from "./take-copy";

export interface RatedCard {
  accessToken: string;
  card: DictionCard;
  tempo?: TempoId;
  onStored?: (reply: DictionAttemptReply, rating: DictionRating) => void;
}

export interface RatingResult {
  rating: DictionRating;
  /** False for a rating that was only noted. */
  stored: boolean;
  /** This attempt opened the fast tempo. */
  unlocked: boolean;
}

type RatingState =
  | { stage: "open" }
  | { stage: "saving"; rating: DictionRating }
  | { stage: "failed"; rating: DictionRating; text: string }
  | { stage: "rated"; result: RatingResult };

interface RatingOptions {
  /** For the analytics, where a card can be both read and recorded. */
  source?: "read" | "record";
  /** Only after a recording. */
  durationSec?: number;
  isStored?: boolean;
}

export type SelfRating = ReturnType<typeof useSelfRating>;

/** One's own rating of a take or a reading. It is given once; a retry is the same attempt. */
export function useSelfRating(
  { accessToken, card, tempo = "normal", onStored }: RatedCard,
  { source, durationSec, isStored = true }: RatingOptions,
) {
  const [state, setState] = useState<RatingState>({ stage: "open" });
  // A second press can come before the next render; this knows of the first.
  const attempt = useRef<{ id?: string; isLocked?: boolean }>({});

  async function rate(rating: DictionRating) {
    const own = attempt.current;
    if (own.isLocked) return;
    own.isLocked = true;
    if (rating === "clean") hapticNotify("success");
    else hapticSelection();
    if (!isStored) {
      setState({ stage: "rated", result: { rating, stored: false, unlocked: false } });
      return;
    }

    setState({ stage: "saving", rating });
    const { id: cardId, mode } = card;
    const answer = await settleInSession(accessToken, () => {
      own.id ??= randomUuid();
      const rated = { cardId, mode, tempo, selfRating: rating, durationSec };
      return postDictionAttempt(accessToken, { clientAttemptId: own.id, ...rated });
    });
    if (!answer) return;
    // A new take may have begun meanwhile, and this answer isn't about it.
    const show = (next: RatingState) => attempt.current === own && setState(next);
    if (answer.stage === "failed") {
      hapticNotify("error");
      own.isLocked = false;
      const isKept = own.id !== undefined && isReportUnsent(accessToken, own.id);
      const text = isKept ? savedForLaterText(whenSentLater()) : SAVE_FAILED_TEXT;
      show({ stage: "failed", rating, text });
      return;
    }
    const unlocked = answer.data.justUnlocked;
    enqueueBehaviorEvent("diction_attempt", { mode, tempo, rating, ...(source && { source }) });
    if (unlocked) enqueueBehaviorEvent("diction_level_unlock", { mode, level: "fast" });
    show({ stage: "rated", result: { rating, stored: true, unlocked } });
    onStored?.(answer.data, rating);
  }

  return {
    saving: state.stage === "saving" ? state.rating : null,
    failed: state.stage === "failed" ? state.rating : null,
    /** Whether the failed rating is lost, or goes later. */
    failure: state.stage === "failed" ? state.text : "",
    result: state.stage === "rated" ? state.result : null,
    rate,
    /** For a new take or reading. */
    reset() {
      attempt.current = {};
      setState({ stage: "open" });
    },
  };
}
