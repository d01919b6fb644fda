/*
 * Shows the chosen take in full, its partner folded below, and the buttons for going on. The two
 * takes are put into the order of recording, whichever of them was opened, so that the comparison
 * of scores and the offer of a second take can rely on it. It loads nothing itself: the takes come
 * in as props, and both buttons hand over to callbacks.
 */
import { Button } from "../../ui/kit/Button";
import { shownScore, TARGET_CRITERIA } from "../../voice/feedback/criteria";
import type { CoachTrainingHistoryProps } from "./CoachTrainingHistory";
import { HistoryPart, HistoryParts } from "./HistoryParts";
import { TrainingHistoryResult } from "./TrainingHistoryResult";
import { groupTrainingCycles, resumableSecondAttempt } from "./training-cycles";
import type { HistoryView } from "./use-training-history";

/**
 * The fields of the "session" view without its discriminant, plus what the history itself was
 * given, so a change to that view reaches these props by itself.
 */
type TrainingDetailProps = Omit<Extract<HistoryView, { kind: "session" }>, "kind"> &
  Pick<CoachTrainingHistoryProps, "accessToken" | "trainer" | "onResume" | "onRepeat">;

/** One take with its partner, and the ways to go on from here. */
export function TrainingDetail({
  session,
  linked,
  hasLostLinked,
  accessToken,
  trainer,
  onResume,
  onRepeat,
}: TrainingDetailProps) {
  // The chosen take always yields at least one cycle. The newest one is taken, which counts on the
  // linked takes belonging to the same training.
  const [cycle] = groupTrainingCycles([session, ...session.linkedSessions]);
  const isSecond = session.training?.role === "second";
  // Either place can be empty when no partner was loaded, hence the optional chaining further
  // down.
  const [first, second] = isSecond ? [linked, session] : [session, linked];
  // While the partner couldn't be loaded, nobody knows here how the second take ended, so no new
  // one is offered. Otherwise the first take is asked even when the second is open, and it needs
  // its own linkedSessions for the answer.
  const resumable = hasLostLinked ? null : resumableSecondAttempt(first);

  return (
    <>
      <p className="sv-eyebrow">{cycle?.status}</p>
      <TrainingHistoryResult session={session} accessToken={accessToken} trainer={trainer} />
      {hasLostLinked && (
        <p className="sv-notice">
          Не удалось загрузить связанную запись. Обновите статус, чтобы повторить.
        </p>
      )}
      {linked && (
        <HistoryParts>
          <HistoryPart title={isSecond ? "Исходная первая запись" : "Связанная вторая запись"}>
            <TrainingHistoryResult session={linked} />
          </HistoryPart>
          {first?.analysis && second?.analysis && (
            <HistoryPart title="Изменение между записями">
              <ul>
                {TARGET_CRITERIA.map(({ key, label }) => {
                  // Both scores go through shownScore, so they are compared as people see them
                  // elsewhere. A score that is missing counts as 0 before that.
                  const [before, after] = [first, second].map(({ analysis }) =>
                    shownScore(analysis?.scores[key] ?? 0),
                  );
                  return <li key={key}>{`${label}: ${before} → ${after}`}</li>;
                })}
              </ul>
            </HistoryPart>
          )}
        </HistoryParts>
      )}
      {resumable && onResume && (
        <section className="sv-card sv-card-main sv-history__next">
          <h2 className="sv-heading">Продолжить эту тренировку</h2>
          <p>Первый разбор сохранён. Откройте улучшенный текст и запишите второй ответ.</p>
          <Button full onClick={() => onResume(resumable.session, resumable.childClientSessionId)}>
            {resumable.childClientSessionId
              ? "Перезаписать вторую попытку"
              : "Перейти ко второй записи"}
          </Button>
        </section>
      )}
      {session.status === "succeeded" && session.analysis && (
        <div className="sv-history__next">
          <Button
            variant={resumable ? "secondary" : "primary"}
            full
            onClick={() => onRepeat(session)}
          >
            Повторить эту тренировку
          </Button>
          <p className="sv-small">
            Новый цикл из двух записей в той же ситуации. Предыдущие результаты сохранятся.
          </p>
        </div>
      )}
    </>
  );
}
