/*
 * Draws saved practice as a list of buttons, in a plain or a pictured layout. The list builds the
 * button, its spoken label and its press handling; the layout components fill in only what is
 * seen. Both kinds of text are put together by `joined`, which lets a row lack a duration, a score
 * or a date without stray separators.
 */
import { memo } from "react";
import { extraTrainerMascot } from "../../trainers/framework/extra-trainers";
import { classNames } from "../../ui/class-names";
import { pressHandlers } from "../../ui/gestures/press";
import { Icon } from "../../ui/icons/Icon";
import { BoundText } from "../../ui/kit/BoundText";
import { TRAINER_HUE } from "../../ui/trainer-hue";
import { trainerArtUrl } from "../../ui/trainer-names";
import { FillBar } from "../FillBar";
import type { HistoryRow } from "./history-rows";
import "../../ui/kit/Row.css";
import "./PracticeHistoryList.css";

interface PracticeHistoryListProps {
  /**
   * The list is memoised, so it is drawn again only when this array or another prop is a new
   * value.
   */
  rows: readonly HistoryRow[];
  /** On in a page, off in a sheet. */
  motion: boolean;
  /**
   * Pass a stable function: a new one on each render of the parent defeats the memo.
   */
  onOpen: (row: HistoryRow) => void;
  /** Off under a heading that names the day. */
  dated?: boolean;
  /** With the trainer's picture and a bar. */
  v11Rows?: boolean;
}

/**
 * Drops `false`, `null` and empty strings: "Речь", false and "2 мин" give "Речь · 2 мин".
 */
const joined = (parts: (string | false | null)[], by = " · ") => parts.filter(Boolean).join(by);

/**
 * Gives `false` for a round, which `joined` then leaves out.
 */
const analysisTag = ({ saved }: HistoryRow) => saved.kind === "session" && "AI-разбор";

/**
 * The label replaces the button's contents for a screen reader, so it has to repeat all that
 * matters in the row. It keeps the date even when the list hides it under a day heading.
 */
function spokenRow(row: HistoryRow): string {
  const { title, typeLabel, dateLabel, duration, score, result, actionLabel } = row;
  const unscored = result ? `Результат ${result}` : "Без оценки";
  // Compared with `null` so that a score of 0 is read as "Балл 0" and not as unscored.
  const outcome = score === null ? unscored : `Балл ${score}`;
  // A short month has its own full stop: "28 дек."
  const date = dateLabel.replace(/\.$/, "");
  return joined([title, typeLabel, analysisTag(row), date, duration, outcome, actionLabel], ". ");
}

/** Past analyses and rounds, each a button that opens it. */
export const PracticeHistoryList = memo(function PracticeHistoryList({
  rows,
  motion,
  onOpen,
  dated = true,
  v11Rows = false,
}: PracticeHistoryListProps) {
  // Chosen once for the whole list; both layouts take the same props.
  const Content = v11Rows ? PicturedRow : PlainRow;
  return (
    <ul className={classNames("sv-rows sv-practice-history", v11Rows && "has-pictures")}>
      {rows.map((row) => {
        // Goes either to the press gestures or to a plain `onClick`, never to both, so that one
        // tap opens the row once.
        const onPress = () => onOpen(row);
        return (
          <li key={row.id}>
            <button
              type="button"
              className={classNames("sv-row", motion && "sv-row-tappable")}
              data-hue={TRAINER_HUE[row.trainer]}
              aria-label={spokenRow(row)}
              {...(motion ? pressHandlers({ onPress }) : { onClick: onPress })}
            >
              <Content row={row} date={dated && row.dateLabel} motion={motion} />
            </button>
          </li>
        );
      })}
    </ul>
  );
});

interface RowContentProps {
  row: HistoryRow;
  /**
   * `false` when the list is not dated; the layouts hand it to `joined` as it is.
   */
  date: string | false;
  motion: boolean;
}

/**
 * The right-hand side takes the first of score, result and "Без оценки". `??` lets a score of 0
 * through, where `||` would skip it.
 */
const PlainRow = ({ row, date }: RowContentProps) => (
  <>
    <span className="sv-row-text">
      <b>
        <BoundText text={row.title} />
      </b>
      <small className="sv-practice-history__meta">
        <span className="sv-practice-history__chip">
          {joined([row.typeLabel, analysisTag(row)])}
        </span>
        {joined([date, row.duration])}
      </small>
    </span>
    <span className={row.score === null ? "sv-row-trailing" : "sv-practice-history__score"}>
      {row.score ?? row.result ?? "Без оценки"}
    </span>
  </>
);

/**
 * The picture is the extra trainer's mascot if there is one, otherwise the trainer's usual art.
 * Its `alt` is empty because the button's label already speaks for the row. A score of 75 fills
 * the bar to 0.75; an unscored row has a check mark in the score's place, so its result moves into
 * the small line.
 */
const PicturedRow = ({ row, date, motion }: RowContentProps) => (
  <>
    <img
      className="sv-practice-history__art"
      src={extraTrainerMascot(row.trainer) ?? trainerArtUrl(row.trainer)}
      alt=""
      width={40}
      height={40}
      loading="lazy"
      decoding="async"
      draggable={false}
    />
    <span className="sv-row-text">
      <b>
        <BoundText text={row.title} />
      </b>
      <small>
        {joined([
          row.typeLabel,
          analysisTag(row),
          date,
          row.duration,
          row.score === null && row.result,
        ])}
      </small>
      {row.score !== null && <FillBar share={row.score / 100} still={!motion} />}
    </span>
    <span className="sv-practice-history__score">
      {row.score ?? <Icon name="check" size={20} />}
    </span>
  </>
);
