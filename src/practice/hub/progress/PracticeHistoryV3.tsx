/*
 * Lists practice history by day, with a filter by trainer, a short preview in the chapter and the
 * whole list in a sheet. Both lists are drawn from the same filtered rows, so the sheet opens on
 * whatever the preview was showing. The filter lives here, while the parent holds whether the
 * sheet is open. Rows are grouped into days only after they have been filtered and cut.
 */
import { memo, useMemo, useState } from "react";
import type { TrainerKey } from "../../../core/trainer-key";
import { classNames } from "../../../ui/class-names";
import { Button } from "../../../ui/kit/Button";
import { Chapter } from "../../../ui/kit/Chapter";
import { Sheet } from "../../../ui/sheet/Sheet";
import {
  groupRowsByDay,
  type HistoryRow,
  rowsThisWeek,
  TRAINER_TITLES,
  trainersInRows,
} from "../../history/history-rows";
import { PracticeHistoryList } from "../../history/PracticeHistoryList";
import { HUB_HISTORY_PREVIEW } from "./lower-block";
import "../../../ui/patterns/Filters.css";
import "./PracticeHistoryV3.css";

type Filter = TrainerKey | "all";

/** None while there is nothing to choose between. */
function historyFilterOptions(rows: readonly HistoryRow[]): Filter[] {
  // With rows of one trainer "all" would show the same list, so a choice is offered from two
  // trainers on.
  const trainers = trainersInRows(rows);
  return trainers.length < 2 ? [] : ["all", ...trainers];
}

interface DayGroupsProps {
  rows: readonly HistoryRow[];
  v11Rows: boolean;
  onOpen: (row: HistoryRow) => void;
}

interface PracticeHistoryV3Props extends DayGroupsProps {
  isWholeOpen: boolean;
  onWholeOpenChange: (isOpen: boolean) => void;
}

/** The latest rows by day, of all trainers or of one, and a sheet with the rest. */
export function PracticeHistoryV3({
  rows,
  isWholeOpen,
  onWholeOpenChange,
  ...list
}: PracticeHistoryV3Props) {
  // A choice outlasts its trainer's rows, and holds again when they are back.
  const [chosen, setChosen] = useState<Filter | null>(null);
  const options = historyFilterOptions(rows);
  // The stored choice is kept apart from the one in force. If the chosen trainer has no rows now,
  // "all" applies, and the state is not cleared.
  const filter = chosen && options.includes(chosen) ? chosen : "all";
  // Keeps the array's identity between renders, which the memoized day groups in the sheet rely on
  // to skip work.
  const shown = useMemo(
    () => rows.filter(({ trainer }) => filter === "all" || trainer === filter),
    [rows, filter],
  );

  // The weekly count is taken from the unfiltered rows, so it doesn't change with the filter. The
  // swap flag follows the stored choice, so the first list appears without a fade.
  return (
    <>
      <PracticeHistoryV3View
        {...list}
        rows={shown}
        options={options}
        filter={filter}
        weekCount={rowsThisWeek(rows)}
        swap={chosen !== null}
        onFilter={setChosen}
        onShowAll={() => onWholeOpenChange(true)}
      />
      <Sheet
        open={isWholeOpen}
        title={filter === "all" ? "Вся история" : `История: ${TRAINER_TITLES[filter]}`}
        onClose={() => onWholeOpenChange(false)}
      >
        <HistoryDayGroups {...list} rows={shown} motion={false} />
      </Sheet>
    </>
  );
}

interface PracticeHistoryV3ViewProps extends DayGroupsProps {
  options: readonly Filter[];
  filter: Filter;
  weekCount: number;
  /** A filter was pressed: from then on each list fades in. */
  swap: boolean;
  onFilter: (filter: Filter) => void;
  onShowAll: () => void;
}

/**
 * The list's wrapper is keyed by the filter: a new choice mounts it anew, which is what starts the
 * fade again. The button for the whole history appears only when rows exceed the preview, and its
 * number counts the filtered rows.
 */
const PracticeHistoryV3View = ({
  rows,
  options,
  filter,
  weekCount,
  swap,
  onFilter,
  onShowAll,
  ...list
}: PracticeHistoryV3ViewProps) => (
  <Chapter title="История" note={weekCount > 0 ? `${weekCount} за неделю` : undefined}>
    <div className="sv-hub-stack">
      {options.length > 0 && (
        <fieldset
          className={classNames("sv-filters sv-history-filters", !list.v11Rows && "is-wrapping")}
        >
          <legend className="sv-sr-only">Тренажёр</legend>
          {options.map((option) => (
            <button
              key={option}
              type="button"
              className="sv-filter"
              aria-pressed={option === filter}
              onClick={() => onFilter(option)}
            >
              {option === "all" ? "Все" : TRAINER_TITLES[option]}
            </button>
          ))}
        </fieldset>
      )}
      <div key={filter} className={swap ? "sv-history-swap" : undefined}>
        <HistoryDayGroups {...list} rows={rows.slice(0, HUB_HISTORY_PREVIEW)} motion />
      </div>
      {rows.length > HUB_HISTORY_PREVIEW && (
        <Button full variant="secondary" onClick={onShowAll}>
          {`Показать всю историю · ${rows.length}`}
        </Button>
      )}
    </div>
  </Chapter>
);

/**
 * Days are built from the rows given, so a preview cut in the middle of a day shows only part of
 * that day. The date stands in the heading, and the rows are therefore told not to repeat it.
 */
const HistoryDayGroups = memo(function HistoryDayGroups({
  rows,
  ...list
}: DayGroupsProps & { motion: boolean }) {
  return (
    <div className="sv-hub-stack">
      {groupRowsByDay(rows).map((day) => (
        <div key={day.key}>
          <h3 className="sv-history-day">{day.label}</h3>
          <PracticeHistoryList {...list} rows={day.rows} dated={false} />
        </div>
      ))}
    </div>
  );
});
