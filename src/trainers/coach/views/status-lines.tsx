/*
 * Draws the short messages of a coach run: plain notices, the line for what went wrong, and the
 * offer to go on in text. Each piece looks at the coach's state itself and draws nothing when its
 * condition fails, so a view can place them without checks of its own.
 */
import { Button } from "../../../ui/kit/Button";
import { bringIntoView } from "../../../ui/scroll/bring-into-view";
import { savedTakeNotice } from "../../../voice/offline/offline-takes";
import type { CoachProps } from "./view-props";
import "../../../ui/patterns/Notice.css";

export const Notice = ({ children }: { children: string }) => (
  <p className="sv-notice" role="status">
    {children}
  </p>
);

export const ClarifyNotice = ({ coach }: CoachProps) =>
  coach.run.hadNoTimeToAsk && <Notice>Времени на уточнение не осталось — разбираем ответ.</Notice>;

interface TroubleProps extends CoachProps {
  /** "soft": the training goes on all the same. */
  tone?: "alert" | "soft";
  /** False where the dial tells of the microphone. */
  withMic?: boolean;
}

/** The one line of what went wrong. */
export function Trouble({ coach, tone = "alert", withMic = true }: TroubleProps) {
  const { run, analysis, props } = coach;
  const micError = withMic ? run.micError : null;
  // A microphone error comes first, even before the notice for a parked take. `run.error` is read
  // only when nothing is parked.
  const text =
    micError ??
    (analysis.isParked ? savedTakeNotice(analysis.monitor.attempt?.clientSessionId) : run.error);
  if (!text) return null;
  // A microphone error gets no report button. For other trouble the run must offer it and the host
  // must have passed a handler.
  const offersReport = !micError && run.offersReport && props.onReportBug;
  // The text is the key: a changed message mounts a new element, so the ref callback runs again
  // for it. A soft line is not scrolled to.
  return (
    <div
      key={text}
      className="sv-coach__trouble"
      ref={tone === "alert" ? bringIntoView : undefined}
    >
      {tone === "soft" ? (
        <Notice>{text}</Notice>
      ) : (
        <p className="sv-notice is-error" role="alert">
          {text}
        </p>
      )}
      {offersReport && (
        <Button variant="secondary" size="sm" onClick={props.onReportBug}>
          Сообщить об ошибке
        </Button>
      )}
    </div>
  );
}

/** Under an answer. While an analysis is put off, its line stands at the top of the page instead. */
export const AnswerTrouble = ({ coach }: CoachProps) =>
  (!coach.isDeferred || coach.run.micError) && <Trouble coach={coach} />;

export const TextOffer = ({ coach }: CoachProps) =>
  coach.run.offersText && (
    <div className="sv-coach__trouble">
      <p className="sv-small">
        Не удалось разобрать запись. Аудио ещё на экране — можно отправить снова или перейти к
        тексту.
      </p>
      <Button variant="secondary" size="sm" onClick={coach.steps.takeTextOffer}>
        Перейти к тексту
      </Button>
    </div>
  );
