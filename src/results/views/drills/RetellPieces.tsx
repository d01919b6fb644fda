/*
 * Supplies the stateless parts from which a retelling's result is put together: the thoughts, the
 * level progress, the spent-day notice, the marked speech and the note on a closed level. The
 * transcript goes through markedRetelling, which resolves the marks, cuts the text into segments
 * and counts the fillers. RetellSpeech draws those segments, and the same function is exported so
 * that a screen can use the count for its feedback.
 */
import { RETELL_EXCELLENT_TO_OPEN } from "../../../api/trainers/trainer-constants";
import { DEFAULT_SPEECH_MARKS_SETTINGS } from "../../../api/trainers/trainer-ui-settings";
import { Icon } from "../../../ui/icons/Icon";
import { resolveSpeechMarks, segmentMarkedTranscript } from "../../../voice/marks/resolve";
import { retellGateCopy } from "../../retell-verdict";
import type { RetellResultProps } from "./props";
import "../../../ui/patterns/Notice.css";
import "../../../ui/patterns/Transcript.css";
import "./RetellPieces.css";

/* What every look of a retelling's result is made of. */

type Result = RetellResultProps["result"];

/**
 * From this level on, the progress line is left out, as there is no further level to count
 * towards.
 */
const LAST_LEVEL = 3;

interface FactsProps {
  facts: readonly string[];
  /**
   * Matched to facts by index. A missing entry reads as undefined and is shown as «Пропущено», so
   * both lists must keep the same order.
   */
  conveyed: readonly boolean[];
}

/**
 * The fact's text is the React key, so the facts of one text must differ. The icon is hidden from
 * screen readers because the words beside it say the same.
 */
export const RetellFacts = ({ facts, conveyed }: FactsProps) => (
  <ul className="sv-retell-facts" aria-label="Три главные мысли">
    {facts.map((fact, index) => (
      <li key={fact} className={conveyed[index] ? "is-conveyed" : undefined}>
        <i aria-hidden="true">
          <Icon name={conveyed[index] ? "check" : "close"} size={15} />
        </i>
        <span>
          <b>{fact}</b>
          <small>{conveyed[index] ? "Передано" : "Пропущено"}</small>
        </span>
      </li>
    ))}
  </ul>
);

/**
 * The unlock comes first and replaces the counter. The level here is the one below the opened one:
 * level 1 with levelJustUnlocked announces level 2.
 */
export function RetellLevelProgress({ level, levelJustUnlocked, excellentAtLevel }: Result) {
  if (levelJustUnlocked) {
    return (
      <p className="sv-notice is-success" role="status">
        Уровень {level + 1} открыт после трёх «отлично».
      </p>
    );
  }
  if (level >= LAST_LEVEL) return null;
  // Capped so the line cannot overshoot: with a threshold of 3, a count of 5 still reads «3 из 3».
  const excellent = Math.min(excellentAtLevel, RETELL_EXCELLENT_TO_OPEN);
  return (
    <p className="sv-small">
      {`«Отлично» на уровне ${level}: ${excellent} из ${RETELL_EXCELLENT_TO_OPEN}`}
    </p>
  );
}

/** In the place of another round, when the day is spent. */
export function RetellGate() {
  const { title, note } = retellGateCopy();
  return (
    <div className="sv-notice" role="status">
      <p>
        <b>{title}</b> {note}
      </p>
    </div>
  );
}

/** No segments when the words weren't kept. */
export function markedRetelling({ transcript, marks }: Result) {
  // Only null means that the words were not kept; an empty transcript goes on to be segmented. The
  // 0 here is a filler for the missing count, so callers tell the two cases apart by segments.
  if (transcript === null) return { segments: null, fillers: 0 };
  // The categories come from the defaults, not from anything the person has chosen.
  const { categories } = DEFAULT_SPEECH_MARKS_SETTINGS;
  const resolved = resolveSpeechMarks(transcript, marks, categories);
  // Needs the resolved marks, not the raw ones, since the filler count below is taken from the
  // segments it cuts.
  const segments = segmentMarkedTranscript(transcript, resolved);
  return { segments, fillers: segments.filter(({ mark }) => mark?.group === "filler").length };
}

/** The person's words with their marks, and the details that nobody needed. */
export function RetellSpeech({ result }: { result: Result }) {
  // Read apart from the transcript, so the extras are still listed when the words were not kept.
  const { extras } = result;
  // Null segments lead to the note about history. An empty array is truthy and takes the
  // transcript branch, with the line that no fillers were found.
  const { segments, fillers } = markedRetelling(result);
  return (
    <>
      {segments ? (
        <>
          <p className="sv-transcript sv-retell-speech">
            {segments.map(({ start, text, mark }) =>
              mark ? (
                <mark key={start} data-kind={mark.group}>
                  {text}
                </mark>
              ) : (
                text
              ),
            )}
          </p>
          <p className="sv-small">
            {fillers > 0
              ? `Подчёркнуто волной — слова-паразиты и запинки: ${fillers}.`
              : "Слов-паразитов не нашли."}
          </p>
        </>
      ) : (
        <p className="sv-small">
          Слова этого пересказа не сохранены: история выключена в настройках.
        </p>
      )}
      {extras.length > 0 && (
        <>
          <h4 className="sv-eyebrow">Лишнее</h4>
          <ul className="sv-retell-extras">
            {extras.map((extra) => (
              <li key={extra}>{extra}</li>
            ))}
          </ul>
        </>
      )}
    </>
  );
}

/** Under a next level that is still closed. */
export const RetellHarderNote = ({ nextLevel }: Pick<RetellResultProps, "nextLevel">) =>
  nextLevel &&
  !nextLevel.available && (
    <p className="sv-small">
      {`«Сложнее» откроется после ${RETELL_EXCELLENT_TO_OPEN} «отлично» на этом уровне.`}
    </p>
  );
