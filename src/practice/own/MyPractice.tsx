/*
 * Shows the screen on which somebody picks a task of their own and works through it. The store
 * from createOwnPractice holds the catalog, the open run, an unconfirmed action and the last
 * error; this component draws them and hands the store's methods to the catalog, the step and the
 * buttons. An enabled catalog is shown while there is no run, and the current step once there is
 * one.
 */
import { useEffect, useRef, useState } from "react";
import { useStore } from "../../core/store";
import { Chevron } from "../../ui/icons/Chevron";
import { Button } from "../../ui/kit/Button";
import { bringIntoView } from "../../ui/scroll/bring-into-view";
import { ScreenSkeleton } from "../../ui/skeleton/ScreenSkeleton";
import { createOwnPractice } from "./own-practice-flow";
import { Catalog } from "./parts/Catalog";
import { PracticeStep } from "./parts/PracticeStep";
import "../../ui/patterns/Notice.css";
import "./MyPractice.css";

interface MyPracticeProps {
  accessToken: string;
  /** The run that a link asked for. Another one needs another `key`. */
  initialRunId?: string | null;
  onClose: () => void;
  onOpenCourse: (slugOrId: string) => void;
}

/** Preparing for a real talk, step by step. */
export function MyPractice({ accessToken, initialRunId, onClose, onOpenCourse }: MyPracticeProps) {
  // Made in the state initializer, so that one store lasts as long as the component is mounted.
  // Made anew on each render, it would lose the run and the unconfirmed action.
  const [practice] = useState(() => createOwnPractice(accessToken, initialRunId));
  // `error` and `pending` together choose the notice. With an error, the button sends the pending
  // action again or, if there is none, repeats the load. A pending action without an error gets a
  // notice of its own, once the store is no longer busy.
  const { catalog, run, pending, isBusy, error } = useStore(practice.state);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a renewed sign-in may be all that a failed load lacked
  useEffect(() => void practice.load(), [practice, accessToken]);

  const page = useRef<HTMLElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: every step is read from its top
  useEffect(() => {
    // Follows the run and the step but not the revision: a new revision of the same step mounts
    // the step afresh through its `key`, yet leaves the page where it was scrolled.
    page.current?.scrollIntoView();
  }, [run?.id, run?.stepId]);

  // An unconfirmed action blocks the step and stopping, so that no second action is sent over it.
  // Choosing another task waits only for `isBusy`, which leaves a way out while an action is
  // pending.
  const isBlocked = isBusy || pending !== null;
  return (
    <section ref={page} className="sv-own" aria-label="Моя практика">
      <header>
        <Button variant="ghost" size="sm" iconSlot={<Chevron to="left" />} onClick={onClose}>
          Назад к практике
        </Button>
        <h1 className="sv-title">Моя практика</h1>
        <p className="sv-small">Подготовьтесь к разговору, который вам предстоит.</p>
      </header>

      {error && (
        <div className="sv-notice sv-own__notice is-error" role="alert" ref={bringIntoView}>
          {error}
          <Button disabled={isBusy} onClick={pending ? practice.resend : practice.load}>
            {pending ? "Повторить отправку" : "Повторить загрузку"}
          </Button>
          {run && (
            <Button variant="secondary" onClick={practice.refresh}>
              Обновить сохранённое состояние
            </Button>
          )}
        </div>
      )}
      {pending && !error && !isBusy && (
        <div className="sv-notice sv-own__notice" role="status">
          Есть неподтверждённое действие. Повторная отправка безопасна.
          <Button onClick={practice.resend}>Проверить отправку</Button>
        </div>
      )}
      {!catalog && !error && (
        <ScreenSkeleton label="Загружаем сохранённую практику…" title={false} />
      )}
      {catalog && isBusy && (
        <p className="sv-own__busy sv-small" role="status">
          Обновляем практику…
        </p>
      )}

      {catalog && !catalog.enabled && (
        <p className="sv-notice">
          Моя практика пока недоступна. Существующие тренажёры доступны в разделе «Практика».
        </p>
      )}
      {catalog?.enabled && !run && (
        <Catalog
          token={accessToken}
          catalog={catalog}
          busy={isBusy}
          onStart={practice.start}
          onOpen={practice.open}
          onFactsSaved={practice.load}
        />
      )}
      {run && (
        <>
          <PracticeStep
            key={`${run.id} ${run.stepId} ${run.revision}`}
            token={accessToken}
            run={run}
            busy={isBlocked}
            submit={practice.submit}
            onOpenCourse={onOpenCourse}
          />
          <div className="sv-own__actions">
            <Button variant="secondary" disabled={isBusy} onClick={practice.chooseAnother}>
              Выбрать другую задачу
            </Button>
            {run.status !== "completed" && run.status !== "stopped" && (
              <Button variant="ghost" disabled={isBlocked} onClick={() => practice.submit("stop")}>
                Отложить практику
              </Button>
            )}
          </div>
        </>
      )}
    </section>
  );
}
