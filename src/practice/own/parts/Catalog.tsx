/*
 * Shows the saved runs and the scenarios on offer, with a form for facts about the person when the
 * catalog has fields for it. It makes no requests of its own: a press hands a run id to `onOpen`
 * or a scenario id to `onStart`, and the parent passes in the resulting catalog. Both lists read
 * the same `runs`, so an unfinished run can be continued from either.
 */
import type { MyPracticeCatalog, MyPracticeRun } from "../../../api/practice/own-practice";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import { MyPracticeProfileFacts } from "./ProfileFacts";
import { dateText } from "./step-rules";

/**
 * Typed by the status union, so a new status fails the type check until it has a text. "paused"
 * and "stopped" read alike here, and the step screen treats them alike too.
 */
const STATUS_TEXTS: Record<MyPracticeRun["status"], string> = {
  active: "Можно продолжить",
  waiting: "Следующее занятие запланировано",
  paused: "Отложено",
  stopped: "Отложено",
  completed: "Завершено",
};

interface CatalogProps {
  token: string;
  catalog: MyPracticeCatalog;
  /**
   * Disables the start and open buttons. The facts form isn't given it and goes by its own saving
   * stage.
   */
  busy: boolean;
  onStart: (scenarioId: string) => void;
  onOpen: (runId: string) => void;
  /**
   * The facts form awaits this, so its fields stay disabled until the promise settles.
   */
  onFactsSaved: () => Promise<unknown>;
}

/** What was begun, and what could be. */
export function Catalog({ token, catalog, busy, onStart, onOpen, onFactsSaved }: CatalogProps) {
  const { runs, scenarios, profileFields, facts } = catalog;
  return (
    <>
      {profileFields.length > 0 && (
        <MyPracticeProfileFacts
          token={token}
          fields={profileFields}
          saved={facts}
          onSaved={onFactsSaved}
        />
      )}
      {runs.length > 0 && <SavedPractices catalog={catalog} busy={busy} onOpen={onOpen} />}
      <div className="sv-own__chapter">
        <h2 className="sv-heading">Что хочется попробовать?</h2>
        <p className="sv-small">
          Выберите задачу для ближайшего разговора. Предыдущие попытки сохранятся.
        </p>
      </div>
      {scenarios.length === 0 && (
        <p className="sv-notice">
          Подходящих опубликованных маршрутов пока нет. Можно вернуться к обычным тренажёрам и
          выбрать задачу позже.
        </p>
      )}
      {scenarios.map(({ id, name, description, reason }) => {
        // A completed run doesn't count as begun: with only a completed run the button starts a
        // new one, while a paused run is reopened. Of several unfinished runs the first in the
        // list is taken.
        const begun = runs.find((run) => run.scenarioId === id && run.status !== "completed");
        return (
          <Card key={id} className="sv-own__actions">
            <h3>{name}</h3>
            <p>{description}</p>
            <p className="sv-small">{reason}</p>
            <Button
              variant="secondary"
              disabled={busy}
              onClick={() => (begun ? onOpen(begun.id) : onStart(id))}
            >
              {begun ? "Продолжить занятие" : "Начать занятие"}
            </Button>
          </Card>
        );
      })}
    </>
  );
}

/**
 * A run can outlast its scenario's place in the catalog; its heading then falls back to the title
 * of the run's current step.
 */
const SavedPractices = ({
  catalog,
  busy,
  onOpen,
}: Pick<CatalogProps, "catalog" | "busy" | "onOpen">) => (
  <>
    <h2 className="sv-heading">Мои занятия</h2>
    {catalog.runs.map(({ id, scenarioId, status, attempts, updatedAt, step }) => (
      <Card key={id} className="sv-own__actions">
        <h3>
          {catalog.scenarios.find((scenario) => scenario.id === scenarioId)?.name ?? step.title}
        </h3>
        <p>
          {STATUS_TEXTS[status]} · сохранённых вариантов: {attempts.length}
        </p>
        <p className="sv-small">
          {dateText(updatedAt)} · {step.title}
        </p>
        <Button variant="secondary" disabled={busy} onClick={() => onOpen(id)}>
          {status === "completed" ? "Посмотреть занятие" : "Открыть сохранённое занятие"}
        </Button>
      </Card>
    ))}
  </>
);
