/*
 * Draws a setting as a button in three shapes, each showing its label and the name of the chosen
 * option. The buttons keep no state and don't change the value: a press calls onOpen, and a new
 * choice shows once the parent passes a changed segment.
 */
import { Chevron } from "../../../../ui/icons/Chevron";
import type { EntrySegment } from "../props";
import { OptionArt } from "./OptionSheet";

interface SegmentButtonProps {
  segment: EntrySegment;
  disabled?: boolean;
  onOpen: () => void;
}

/**
 * Gives undefined when no option has the current value. That's why the callers read the label with
 * ?. and draw the picture only for a found option.
 */
const chosenIn = ({ options, value }: EntrySegment) =>
  options.find((option) => option.value === value);

/** A setting above the machine. */
export function SegmentPill({ segment, disabled, onOpen }: SegmentButtonProps) {
  const chosen = chosenIn(segment);
  return (
    <button type="button" className="sv-entry-pill" disabled={disabled} onClick={onOpen}>
      {chosen && <OptionArt option={chosen} form="row" />}
      <span>
        <small>{segment.label}</small>
        <b>{chosen?.label}</b>
      </span>
      <Chevron to="down" />
    </button>
  );
}

/** The same on the machine itself, where there is no room above it. */
export const SegmentPlate = ({ segment, disabled, onOpen }: SegmentButtonProps) => (
  <button type="button" className="sv-reels-plate" disabled={disabled} onClick={onOpen}>
    {segment.label}: {chosenIn(segment)?.label}
    <Chevron to="down" />
  </button>
);

/** A setting that stands beside the reels as if it had been drawn. */
export function LeadWindow({ segment, disabled, onOpen }: SegmentButtonProps) {
  const chosen = chosenIn(segment);
  return (
    <button
      type="button"
      className="sv-reel sv-reel--lead"
      aria-label={`${segment.label}: ${chosen?.label}, выбрать`}
      disabled={disabled}
      onClick={onOpen}
    >
      <span className="sv-reel-cell is-target">
        {chosen && <OptionArt option={chosen} form="list" />}
        <span>{chosen?.label}</span>
        <Chevron to="down" />
      </span>
    </button>
  );
}
