/*
 * Shows a sample analysis in a sheet, drawn with ScoreRevealCard and followed by its transcript.
 * The link keeps the open state itself, while the sheet takes it from outside, so another screen
 * can open the sheet without the link.
 */
import { useState } from "react";
import { inQuotes } from "../core/quotes";
import { classNames } from "../ui/class-names";
import { Button } from "../ui/kit/Button";
import { Chip } from "../ui/kit/Chip";
import { Sheet } from "../ui/sheet/Sheet";
import { AI_SAMPLE_ANALYSIS, AI_SAMPLE_COPY } from "../voice/feedback/sample-analysis";
import { ScoreRevealCard } from "./ScoreRevealCard";
import "./AiSample.css";

/** For those who have had no analysis yet: what they may expect of one. */
export function AiSampleLink({ className = "" }: { className?: string }) {
  // The sheet stays rendered while closed and is told by a flag when to open.
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <button
        type="button"
        className={classNames("sv-link", className)}
        onClick={() => setOpen(true)}
      >
        {AI_SAMPLE_COPY.link}
      </button>
      <AiSampleSheet open={isOpen} onClose={() => setOpen(false)} />
    </>
  );
}

export function AiSampleSheet({ open, onClose }: { open: boolean; onClose: () => void }) {
  // The transcript is taken out because the card has no prop for it. The other fields are spread
  // onto the card, so their names must match ScoreRevealCardProps.
  const { transcript, ...analysis } = AI_SAMPLE_ANALYSIS;
  return (
    <Sheet open={open} title={AI_SAMPLE_COPY.title} onClose={onClose}>
      <div className="sv-ai-sample">
        <p className="sv-small">
          <Chip>{AI_SAMPLE_COPY.badge}</Chip> {AI_SAMPLE_COPY.note}
        </p>
        <ScoreRevealCard {...analysis} />
        <section aria-label={AI_SAMPLE_COPY.transcript}>
          <h3 className="sv-heading">{AI_SAMPLE_COPY.transcript}</h3>
          <p className="sv-quote">{inQuotes(transcript)}</p>
        </section>
        <Button full onClick={onClose}>
          {AI_SAMPLE_COPY.close}
        </Button>
      </div>
    </Sheet>
  );
}
