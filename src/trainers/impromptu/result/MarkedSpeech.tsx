/*
 * Shows a transcript as running text in which marked words are buttons, with filters above and an
 * explanation line below. The reading arrives ready-made in one prop; the state kept here, the
 * hidden groups and the picked start, decides just how it is drawn. A filter press changes which
 * segments become buttons, and a press on a word changes which mark is explained.
 */
import { useState } from "react";
import { hapticSelection } from "../../../core/bridge/haptics";
import {
  type MarkGroup,
  markExplanation,
  markGroupLabels,
} from "../../../voice/marks/explanations";
import { IMPROMPTU_LEGEND_GROUPS } from "../copy";
import type { SpeechReading } from "./speech-reading";
import "../../../ui/patterns/Filters.css";
import "../../../ui/patterns/Transcript.css";
import "./MarkedSpeech.css";

/** One's own words. A mark says why it is there. */
export function MarkedSpeech({ speech }: { speech: SpeechReading }) {
  const { marks, segments, groupCounts } = speech;
  const [hidden, setHidden] = useState<readonly MarkGroup[]>([]);
  // A mark is remembered by its start, not by the object, so the pick still holds after a new
  // `speech` arrives with a mark at the same place. Null, or a start that no mark has, leaves the
  // explanation line empty.
  const [pickedStart, setPickedStart] = useState<number | null>(null);
  // Searched among all marks, hidden groups included: switching a group off turns its words back
  // into plain text, while an explanation already on show stays.
  const picked = marks.find(({ start }) => start === pickedStart);
  // A group without finds gets no filter. The order is that of the legend list, not of the speech.
  const groups = IMPROMPTU_LEGEND_GROUPS.filter((group) => groupCounts[group] > 0);

  function toggle(group: MarkGroup) {
    hapticSelection();
    // Builds a new array either way, since React compares state by identity and would skip the
    // render after a change in place.
    setHidden(hidden.includes(group) ? hidden.filter((one) => one !== group) : [...hidden, group]);
  }

  return (
    <div className="sv-marked-words">
      {groups.length > 0 && (
        <fieldset className="sv-legend" aria-label="Что подсвечивать">
          {groups.map((group) => (
            <button
              key={group}
              type="button"
              className={`sv-filter is-${group}`}
              aria-pressed={!hidden.includes(group)}
              onClick={() => toggle(group)}
            >
              <i aria-hidden="true" />
              {`${markGroupLabels[group]}: ${groupCounts[group]}`}
            </button>
          ))}
        </fieldset>
      )}
      <p className="sv-transcript">
        {segments.map(({ start, text, mark }) =>
          mark && !hidden.includes(mark.group) ? (
            <button
              key={start}
              type="button"
              data-kind={mark.kind}
              aria-pressed={start === pickedStart}
              aria-label={`${markExplanation(mark).title}: ${text}`}
              onClick={() => setPickedStart(start)}
            >
              {text}
            </button>
          ) : (
            text
          ),
        )}
      </p>
      <p className="sv-marked-words__why" aria-live="polite">
        {picked && <Explanation text={picked.text} mark={picked} />}
      </p>
      {marks.length > 0 && (
        <p className="sv-small">
          Нажмите на подсвеченное слово, чтобы узнать, почему оно отмечено. Подсветка может
          ошибаться, сверяйтесь со своей речью.
        </p>
      )}
    </div>
  );
}

/**
 * Title, body and colour group come from one `markExplanation` call, which also names the word's
 * button, so what is heard on the button matches what is read here.
 */
function Explanation({ text, mark }: { text: string; mark: SpeechReading["marks"][number] }) {
  const { title, body, group } = markExplanation(mark);
  return (
    <>
      {`«${text}» — `}
      <b className={`is-${group}`}>{title}.</b> {body}
    </>
  );
}
