/*
 * Shows the kept trainings of one trainer, either as a list or one of them in full. `selectedId`
 * decides which: null is the list, and it is passed to `useTrainingHistory`, whose view, failure
 * and loading flags drive all that is drawn. Choosing a training, the inline button and the
 * registered step back all work by changing that one state. The heading takes the focus whenever
 * the page changes.
 */
import { useEffect, useRef, useState } from "react";
import { Button } from "../../ui/kit/Button";
import { ScreenSkeleton } from "../../ui/skeleton/ScreenSkeleton";
import { TrainingCycleList } from "./TrainingCycleList";
import { TrainingDetail } from "./TrainingDetail";
import type { TrainingHistorySession } from "./training-session";
import { type HistoryTrainer, useTrainingHistory } from "./use-training-history";
import "../../ui/patterns/Notice.css";
import "./CoachTrainingHistory.css";

export interface CoachTrainingHistoryProps {
  accessToken: string;
  trainer: HistoryTrainer;
  /** Opens this one instead of the list. */
  initialSessionId?: string;
  onClose: () => void;
  /** Goes on with the second take; the id is that of one that failed. */
  onResume?: (session: TrainingHistorySession, childClientSessionId?: string) => void;
  /**
   * Unlike `onResume`, required: the screen passes both on to the open training without calling
   * them itself.
   */
  onRepeat: (session: TrainingHistorySession) => void;
  /** True: the step back was taken here. */
  onRegisterBackHandler: (handler: (() => boolean) | null) => void;
  showInlineBack?: boolean;
}

/** The trainings whose analyses were kept, and each of them in full. */
export const CoachTrainingHistory = (props: CoachTrainingHistoryProps) => (
  <History key={`${props.trainer} ${props.initialSessionId}`} {...props} />
);

/**
 * A session of this scenario takes the speech analysis hue and wording, whichever trainer the
 * screen was opened for.
 */
const SELF_INTRO = "diagnosis-self-intro";

function History({
  accessToken,
  trainer,
  initialSessionId,
  onClose,
  onResume,
  onRepeat,
  onRegisterBackHandler,
  showInlineBack = true,
}: CoachTrainingHistoryProps) {
  // `initialSessionId` is read at mount only. The key set by the wrapper makes up for that:
  // another trainer or initial id mounts a new `History`, which also forgets what was selected.
  const [selectedId, setSelectedId] = useState(initialSessionId ?? null);
  const [{ view, failure, isLoading, isPaused }, refresh] = useTrainingHistory(
    accessToken,
    trainer,
    selectedId,
  );
  const title = useTitleFocus(selectedId);
  const hasSelected = selectedId !== null;
  // Also quoted inside the notices below, so that they name the button as it currently reads.
  const refreshLabel = hasSelected ? "Обновить статус" : "Обновить историю";

  // Registered again when `hasSelected` changes, because the handler keeps the value it was made
  // with; an old one would report the wrong answer to the caller. The cleanup withdraws it, also
  // on unmount.
  useEffect(() => {
    onRegisterBackHandler(() => {
      // Leads to the list even when the training was opened directly through `initialSessionId`.
      if (hasSelected) setSelectedId(null);
      return hasSelected;
    });
    return () => onRegisterBackHandler(null);
  }, [onRegisterBackHandler, hasSelected]);

  // An open session speaks for itself; in the list, or before anything has loaded, the trainer
  // decides.
  const isSelfIntro =
    view?.kind === "session" ? view.session.scenarioId === SELF_INTRO : trainer === "diagnosis";
  return (
    <section
      className="sv-screen sv-column sv-history"
      data-hue={isSelfIntro ? "speech-analysis" : "persuasion"}
    >
      {showInlineBack && (
        <Button variant="ghost" onClick={hasSelected ? () => setSelectedId(null) : onClose}>
          {hasSelected ? "К списку тренировок" : "К тренировке"}
        </Button>
      )}
      <header>
        <h1 ref={title} className="sv-title" tabIndex={-1}>
          История тренировок
        </h1>
        <p className="sv-small">
          {isSelfIntro ? "AI-разбор речи" : "AI-тренировка убедительности"}. Первый разбор → вторая
          запись → итог. Здесь только записи с сохранением истории.
        </p>
      </header>
      <Button variant="secondary" disabled={isLoading} onClick={refresh}>
        {refreshLabel}
      </Button>
      {isPaused && (
        <p className="sv-notice" role="status">
          Разбор ещё готовится. Автообновление приостановлено; при возвращении проверим статус
          снова. Можно нажать «{refreshLabel}».
        </p>
      )}
      {failure === "retry" && view && (
        <p className="sv-notice" role="status">
          Не удалось проверить новый статус. Сохранённый разбор остаётся на экране; попробуем снова.
        </p>
      )}
      {body()}
    </section>
  );

  // The order of the checks matters. An unavailable training wins over any view still held, so its
  // content is not shown. Any other failure replaces the content only while there is no view; with
  // one, the view stays and the notice above tells of the failure.
  function body() {
    if (failure === "unavailable") {
      return (
        <p role="alert">
          Эта запись недоступна: возможно, её удалили или скрыли из истории. Выберите другую
          тренировку.
        </p>
      );
    }
    if (!view) {
      // No view and no failure means that the first answer is still awaited.
      return failure ? (
        <p role="alert">Не удалось загрузить историю. Нажмите «{refreshLabel}».</p>
      ) : (
        <ScreenSkeleton label="Загружаем тренировки…" shape="list" />
      );
    }
    if (view.kind === "list") {
      return <TrainingCycleList sessions={view.sessions} onSelect={setSelectedId} />;
    }
    return <TrainingDetail {...view} {...{ accessToken, trainer, onResume, onRepeat }} />;
  }
}

/** Another page begins at its top, for the eyes and for those who listen. */
function useTitleFocus(page: string | null) {
  const title = useRef<HTMLHeadingElement>(null);
  // Starts with the current page, so the first render leaves the focus alone and only a later
  // change moves it. With null as the start, a training opened directly would take the focus at
  // once.
  const lastPage = useRef(page);
  useEffect(() => {
    if (lastPage.current !== page) title.current?.focus();
    lastPage.current = page;
  }, [page]);
  return title;
}
