/*
 * Shows a single hint that moves one way, from waiting to shown to over, and never back. An effect
 * settles the first step as soon as nothing suppresses the hint; the button or a later suppression
 * ends it.
 */
import { useEffect, useRef, useState } from "react";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import {
  FIRST_HINT_COPY,
  type FirstHintKey,
  markTrainerHintSeen,
  TRAINER_FIRST_HINTS,
} from "../first-hints";
import "./TrainerFirstHint.css";

interface TrainerFirstHintProps {
  accessToken: string | null;
  trainer: FirstHintKey;
  /** Something more important is on screen: the hint waits, or goes for good. */
  suppressed?: boolean;
}

/** One sentence for somebody's first visit to a trainer. */
export function TrainerFirstHint({
  accessToken,
  trainer,
  suppressed = false,
}: TrainerFirstHintProps) {
  const [stage, setStage] = useState<"waiting" | "shown" | "over">("waiting");

  // Keeps the first answer of `markTrainerHintSeen`. The effect runs again when `suppressed`
  // changes, and asking a second time after the visit was marked could give a different answer.
  const isNew = useRef<boolean>(undefined);

  useEffect(() => {
    if (suppressed) {
      // A hint already on screen ends for good, while a waiting one stays waiting and isn't marked
      // as seen yet.
      setStage((current) => (current === "shown" ? "over" : current));
      return;
    }
    isNew.current ??= markTrainerHintSeen(accessToken, trainer);
    const next = isNew.current ? "shown" : "over";
    // Only a waiting hint moves on, so a rerun of the effect can't bring back one that was
    // dismissed.
    setStage((current) => (current === "waiting" ? next : current));
  }, [accessToken, trainer, suppressed]);

  if (stage !== "shown") return null;
  return (
    <aside className="sv-card sv-card-tinted sv-first-hint" aria-label={FIRST_HINT_COPY.title}>
      <p>
        <b>{FIRST_HINT_COPY.title}.</b> <BoundText text={TRAINER_FIRST_HINTS[trainer]} />
      </p>
      <Button variant="quiet" size="sm" onClick={() => setStage("over")}>
        {FIRST_HINT_COPY.dismiss}
      </Button>
    </aside>
  );
}
