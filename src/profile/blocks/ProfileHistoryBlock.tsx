/*
 * Shows past practices grouped by day, with a filter by trainer, as a profile chapter or as the
 * content of a sheet. `ProfileHistoryBlock` loads the rows and settles which state is shown:
 * waiting, failed, empty or filled. `HistoryDays` then filters, groups and shortens what it is
 * given, and reports a pressed row back up, where it is opened by the caller's openers or in the
 * saved result overlay that this block owns.
 */
import { type ReactNode, useState } from "react";
import type { TrainerKey } from "../../core/trainer-key";
import {
  groupRowsByDay,
  type HistoryRow,
  openHistoryRow,
  TRAINER_TITLES,
  trainersInRows,
} from "../../practice/history/history-rows";
import type { ResultOpeners } from "../../practice/history/hub-sessions";
import { PracticeHistoryList } from "../../practice/history/PracticeHistoryList";
import { useSavedResultOverlay } from "../../practice/history/SavedPracticeResult";
import { HubErrorRow } from "../../practice/loading/HubErrorRow";
import { Button } from "../../ui/kit/Button";
import { Chapter } from "../../ui/kit/Chapter";
import { SkeletonCard } from "../../ui/skeleton/SkeletonCard";
import { useSkeletonHold } from "../../ui/skeleton/skeleton-hold";
import { FilterChips } from "./FilterChips";
import { LoadingBlock } from "./LoadingBlock";
import { usePracticeHistory } from "./use-practice-history";

export const HISTORY_TITLE = "Мои практики";
const FIRST_DAYS = 3;

interface ProfileHistoryBlockProps extends ResultOpeners {
  accessToken: string;
  /** A sheet has the title already. */
  inSheet?: boolean;
  /** In its place while there is no history. */
  empty?: ReactNode;
}

export function ProfileHistoryBlock({
  accessToken,
  inSheet,
  empty,
  ...openers
}: ProfileHistoryBlockProps) {
  const { rows, status, isPartial, reload } = usePracticeHistory(accessToken);
  const [showsSkeleton, onSkeletonStart] = useSkeletonHold(status === "loading");
  const saved = useSavedResultOverlay(accessToken);
  // Wraps each state in the same chapter, or in nothing inside a sheet. The note is the number of
  // rows and is passed only for the filled state.
  const titled = (body: ReactNode, note?: string) =>
    inSheet ? (
      body
    ) : (
      <Chapter title={HISTORY_TITLE} note={note}>
        {body}
      </Chapter>
    );

  if (showsSkeleton) {
    return titled(
      <LoadingBlock label="Загружаем историю практик" onStart={onSkeletonStart}>
        <SkeletonCard lines={3} />
      </LoadingBlock>,
    );
  }
  // Tested before the empty case, so a failed load with no rows offers another try and isn't taken
  // for a lack of history.
  if (status === "error")
    return titled(<HubErrorRow text="Не удалось загрузить историю практик" onRetry={reload} />);
  // A partial load with no rows goes on to the notice below, because practices may exist in the
  // part that didn't come. What is returned here has no chapter around it, so `empty` brings its
  // own heading if it needs one.
  if (rows.length === 0 && !isPartial) return empty;

  // The count in the note covers all loaded rows, whatever filter is set inside `HistoryDays`.
  return titled(
    <div className="sv-profile-stack">
      {isPartial && (
        <p className="sv-notice" role="status">
          <span>Часть истории недоступна.</span>
          <button type="button" onClick={reload}>
            Повторить загрузку
          </button>
        </p>
      )}
      <HistoryDays
        rows={rows}
        onOpen={(row) => openHistoryRow(row, { ...openers, onOpenSavedResult: saved.open })}
      />
      {saved.overlay}
    </div>,
    String(rows.length),
  );
}

function HistoryDays({ rows, onOpen }: { rows: HistoryRow[]; onOpen: (row: HistoryRow) => void }) {
  // The filter lives here and not in the block above, so choosing a trainer leaves the loaded rows
  // and their count alone.
  const [trainer, setTrainer] = useState<TrainerKey | null>(null);
  // Once set it stays set: switching the trainer afterwards still shows all days.
  const [isExpanded, setExpanded] = useState(false);
  // Rows are filtered before they are grouped, so a day without the chosen trainer doesn't appear
  // as an empty section or use up one of the first days.
  const days = groupRowsByDay(trainer ? rows.filter((row) => row.trainer === trainer) : rows);
  // Five days give three sections and the button; three or fewer leave nothing hidden, so the
  // button is not drawn.
  const shown = isExpanded ? days : days.slice(0, FIRST_DAYS);
  return (
    <>
      <FilterChips
        legend="Тренажёр"
        allLabel="Все"
        options={trainersInRows(rows)}
        labelOf={(key) => TRAINER_TITLES[key]}
        chosen={trainer}
        onChoose={setTrainer}
      />
      {shown.map((day) => (
        <section key={day.key} className="sv-profile-stack">
          <h3 className="sv-eyebrow">{day.label}</h3>
          <PracticeHistoryList rows={day.rows} motion dated={false} onOpen={onOpen} />
        </section>
      ))}
      {shown.length < days.length && (
        <Button variant="secondary" full onClick={() => setExpanded(true)}>
          Показать всю историю
        </Button>
      )}
    </>
  );
}
