/*
 * Lists trainings rather than single takes: the sessions are grouped into cycles, and each cycle
 * becomes one row with its time, status and number of takes. The grouping also decides the order
 * of the rows and which take stands for the cycle.
 */
import { countWithPluralRu } from "../../core/plural-ru";
import { EmptyState } from "../../ui/kit/EmptyState";
import { Row } from "../../ui/kit/Row";
import { groupTrainingCycles } from "./training-cycles";
import type { TrainingHistorySession } from "./training-session";
import { formatTrainingTime } from "./training-words";

interface TrainingCycleListProps {
  sessions: readonly TrainingHistorySession[];
  /**
   * Gets the id of the take that opens, not that of the cycle. They differ when the first take is
   * absent: the cycle then bears the first take's id, but its second take is opened.
   */
  onSelect: (sessionId: string) => void;
}

export function TrainingCycleList({ sessions, onSelect }: TrainingCycleListProps) {
  if (sessions.length === 0) {
    return <EmptyState title="Сохранённых отправленных тренировок пока нет." />;
  }
  return (
    <div className="sv-rows">
      {groupTrainingCycles(sessions).map(({ id, entry, status, submittedCount }) => (
        <Row
          key={id}
          title={entry.scenarioTitle}
          subtitle={
            <span className="sv-history__cycle">
              <span>{formatTrainingTime(entry.createdAt)}</span>
              <span className="sv-eyebrow">{status}</span>
              <span>
                В истории: {countWithPluralRu(submittedCount, "запись", "записи", "записей")}
              </span>
              {entry.summary && <span className="sv-history__summary">{entry.summary}</span>}
            </span>
          }
          onClick={() => onSelect(entry.id)}
        />
      ))}
    </div>
  );
}
