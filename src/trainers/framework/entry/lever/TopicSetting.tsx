import { useState } from "react";
import type { EntrySegment } from "../props";
import { OptionSheet } from "./OptionSheet";
import { SegmentPill } from "./Segments";
import "./TrainerEntryV3.css";

/** A setting of the machine, on the page of a task that was chosen without it. */
export function TopicSetting({ segment }: { segment: EntrySegment }) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <SegmentPill segment={segment} onOpen={() => setOpen(true)} />
      <OptionSheet
        segment={isOpen ? segment : undefined}
        className="sv-entry-sheet"
        onLockNote={() => {}}
        onClose={() => setOpen(false)}
      />
    </>
  );
}
