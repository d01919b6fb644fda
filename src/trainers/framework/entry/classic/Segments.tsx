/*
 * Draws one setting as a group of toggle buttons, either side by side or as rows with pictures.
 * Both forms are controlled: the pressed option is the one whose value equals the segment's, and a
 * press changes nothing until the caller passes a new value.
 */
import { resolveArtFallback } from "../../../../ui/art-fallback";
import { Icon } from "../../../../ui/icons/Icon";
import type { EntryOption, EntrySegment } from "../props";
import "../../../../ui/patterns/Segments.css";
import "../../../../ui/kit/Row.css";

interface SegmentProps {
  segment: EntrySegment;
  /**
   * Called for each press, also on a locked option or on the one already chosen. Locked options
   * carry `aria-disabled` and not `disabled` so that the press arrives and the caller can say why;
   * the caller therefore has to check `locked` before it applies anything.
   */
  onPress: (segment: EntrySegment, option: EntryOption) => void;
}

/** One setting with its options side by side. */
export const Segment = ({ segment, onPress }: SegmentProps) => (
  <fieldset className="sv-classic-segment">
    <legend>{segment.label}</legend>
    <div className="sv-segments">
      {segment.options.map((option) => (
        <button
          key={option.value}
          type="button"
          aria-pressed={option.value === segment.value}
          aria-disabled={option.locked || undefined}
          onClick={() => onPress(segment, option)}
        >
          {option.locked && <Icon name="lock" size={12} />}
          <span>
            {option.label}
            {option.caption && <small>{option.caption}</small>}
          </span>
        </button>
      ))}
    </div>
  </fieldset>
);

/** The same with a picture for each option. */
export const Choices = ({ segment, onPress }: SegmentProps) => (
  <fieldset className="sv-classic-segment">
    <legend>{segment.label}</legend>
    <div className="sv-rows">
      {segment.options.map((option) => (
        <button
          key={option.value}
          type="button"
          className="sv-row sv-row-tappable sv-classic-choice"
          aria-pressed={option.value === segment.value}
          aria-disabled={option.locked || undefined}
          onClick={() => onPress(segment, option)}
        >
          {option.art && <img src={resolveArtFallback(option.art)} alt="" width={64} height={40} />}
          <span className="sv-row-text">
            <b>{option.label}</b>
            {option.caption && <small>{option.caption}</small>}
          </span>
          {option.locked && <Icon name="lock" size={14} />}
        </button>
      ))}
    </div>
  </fieldset>
);
