/*
 * Draws a talk from the first recorded second until its analysis is there: the recording itself,
 * the wait while it is sent and analysed, and the notice that the analysis takes longer. The time,
 * marks and counts of chunks all come from `state`; nothing here measures or counts. Closing a
 * waiting screen is left to `onClose`, and the texts tell the user where the result will turn up.
 */
import { isSignInLapsed } from "../../../core/session/sign-in-lapse";
import { TakeFrame } from "../../../ui/frames/TakeFrame";
import { WaitFrame } from "../../../ui/frames/WaitFrame";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { RecordingDial } from "./RecordingDial";
import { LIST, type ViewProps } from "./view-props";

/**
 * Drawn in `currentColor`, so it takes the colour of the button around it. It is hidden from
 * screen readers because the button has its own words.
 */
const Bookmark = () => (
  <svg
    viewBox="0 0 24 24"
    width="22"
    height="22"
    fill="none"
    stroke="currentColor"
    strokeWidth="1.75"
    strokeLinejoin="round"
    aria-hidden="true"
  >
    <path d="M7 4.5h10v15l-5-3.8-5 3.8Z" />
  </svg>
);

const StopMark = () => (
  <svg viewBox="0 0 12 12" width="16" height="16" aria-hidden="true">
    <rect x="2" y="2" width="8" height="8" rx="1.8" fill="currentColor" />
  </svg>
);

/**
 * `mark` and `stop` are passed as bare references, so they have to work when called without `talk`
 * in front. The dial counts in seconds, hence the planned minutes times 60: 10 minutes become 600.
 * The paragraph for the marks is there from the start and is filled with the first mark.
 */
export const Recording = ({ talk, state, bar }: ViewProps) => (
  <TakeFrame
    bar={bar}
    className="sv-live-recording"
    action={
      <>
        <p>
          <BoundText text="Не закрывайте экран — иначе запись остановится." />
        </p>
        <Button
          full
          size="lg"
          variant="secondary"
          haptic={false}
          iconSlot={<Bookmark />}
          onClick={talk.mark}
        >
          Отметить
        </Button>
        <Button full size="lg" variant="danger" iconSlot={<StopMark />} onClick={talk.stop}>
          Стоп
        </Button>
      </>
    }
  >
    <p className="sv-live-status" role="status">
      Идёт запись
    </p>
    <RecordingDial
      elapsedSec={state.elapsedSec}
      plannedSec={state.plannedMinutes * 60}
      marks={state.marks}
    />
    <p className="sv-live-marks">
      {state.marks.length > 0 && <span>{`Отметок: ${state.marks.length}`}</span>}
    </p>
  </TakeFrame>
);

/**
 * Serves both sending and analysing. A lost line outranks the kind of view: its title and note
 * replace the usual ones, while the count of sent chunks stays visible if sending is under way.
 * `aria-live` has these changes read out without moving the focus.
 */
export function Waiting({ state, bar, onClose }: ViewProps & { onClose: () => void }) {
  const { view, chunks, isLineLost } = state;
  const isSending = view.kind === "sending";
  // Not each kind of view has a note, and the `in` check is what lets TypeScript read it from
  // those that do.
  const note = "note" in view ? view.note : null;
  return (
    <WaitFrame
      bar={bar}
      aria-live="polite"
      art={<img src="/trainers/mascot-v1/speech-structure.webp" alt="" />}
      title={isLineLost ? "Запись ждёт связи" : isSending ? "Отправляем запись" : "Разбираем речь"}
      text={isSending && chunks.total > 0 && `${chunks.uploaded} из ${chunks.total}`}
      foot={
        <p className="sv-small sv-live-note">
          <BoundText
            text={
              isLineLost
                ? `Отправим её, как только ${isSignInLapsed() ? "восстановится вход" : "появится сеть"}. Экран можно закрыть, а само приложение — нет.`
                : "Обычно это пара минут. Можно закрыть экран — разбор появится в «Мои разговоры»."
            }
          />
        </p>
      }
      action={
        <Button full size="lg" variant="secondary" onClick={onClose}>
          Закрыть
        </Button>
      }
    >
      {note && (
        <p className="sv-notice">
          <span>
            <BoundText text={note} />
          </span>
        </p>
      )}
    </WaitFrame>
  );
}

/**
 * Reads nothing from `state`: it stops showing progress and sends the user to the list, where the
 * analysis will appear.
 */
export const Slow = ({ talk, bar, onClose }: ViewProps & { onClose: () => void }) => (
  <WaitFrame
    bar={bar}
    art={<img src="/trainers/mascot-v1/speech-structure.webp" alt="" />}
    title="Разбор ещё идёт"
    text="Он появится в «Мои разговоры»."
    action={
      <>
        <Button full size="lg" onClick={() => void talk.openList()}>
          {LIST}
        </Button>
        <Button full variant="ghost" onClick={onClose}>
          Готово
        </Button>
      </>
    }
  />
);
