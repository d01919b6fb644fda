import { useEffect, useState } from "react";
import { RecordDial, type RecordDialProps } from "../../voice/speaking/RecordDial";

const LEVEL_MS = 50;

interface LiveDialProps extends Omit<RecordDialProps, "level" | "meter"> {
  still: boolean;
  /** The take's meter, and whether it runs. */
  level: () => number;
  live: () => boolean;
}

/** The dial, glowing with the take's own meter. Only the dial is drawn anew for that. */
export function LiveDial({ still, level, live, ...dial }: LiveDialProps) {
  const isListening = dial.state === "recording" && !still;
  const [shown, setShown] = useState<number | null>(null);

  useEffect(() => {
    if (!isListening) return undefined;
    const timer = setInterval(() => setShown(live() ? level() : null), LEVEL_MS);
    return () => clearInterval(timer);
  }, [isListening, level, live]);

  return <RecordDial {...dial} level={isListening ? shown : null} />;
}
