import { type ReactNode, useEffect, useEffectEvent, useState } from "react";
import { createPortal } from "react-dom";
import { pushBackHandler, telegramBackButtonAvailable } from "../../core/bridge/back-handlers";
import { useStore } from "../../core/store";
import { useScreenWakeLock } from "../../core/viewport/use-screen-wake-lock";
import { DetailFrame } from "../../ui/frames/DetailFrame";
import { FrameBar } from "../../ui/frames/FrameBar";
import { TakeFrame } from "../../ui/frames/TakeFrame";
import { WaitFrame } from "../../ui/frames/WaitFrame";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { ErrorNotice } from "../../ui/kit/ErrorNotice";
import { Fold } from "../../ui/kit/Fold";
import { Row } from "../../ui/kit/Row";
import { ScrollEdge } from "../../ui/scroll/ScrollEdge";
import { useModal } from "../../ui/sheet/use-modal";
import { ScreenSkeleton } from "../../ui/skeleton/ScreenSkeleton";
import { createLiveTalk, type LiveTalk, type LiveTalkState } from "./live-talk";
import type { LiveSpeechMode } from "./live-talk-api";
import type { LiveTalkScreenProps } from "./live-talk-chunk";
import {
  formatRecordingTime,
  LIVE_TALK_CONSENT_POINTS,
  LIVE_TALK_TITLE,
  liveTalkClock,
  liveTalkModeLabel,
  liveTalkPlanOptions,
  liveTalkStatusLabel,
  liveTalkUnavailableText,
} from "./live-talk-model";
import { defaultLiveRecorderEnv, type LiveRecorderEnv } from "./recorder/recorder-env";
import { LiveTalkResultView } from "./views/LiveTalkResultView";
import { RecordingDial } from "./views/RecordingDial";
import "../../ui/patterns/Filters.css";
import "../../ui/patterns/Notice.css";
import "./LiveTalkScreen.css";

interface ViewProps {
  talk: LiveTalk;
  state: LiveTalkState;
  bar: ReactNode;
}

/** A talk of up to an hour: it is recorded while the screen is open, and analysed as a whole. */
export function LiveTalkScreen({
  accessToken,
  talkEnabled,
  onClose,
  recorderEnv = defaultLiveRecorderEnv,
}: LiveTalkScreenProps & { recorderEnv?: LiveRecorderEnv }) {
  const close = useEffectEvent(onClose);
  const [talk] = useState(() =>
    createLiveTalk({ token: accessToken, env: recorderEnv, onClose: () => close() }),
  );
  const state = useStore(talk.state);
  const { kind } = state.view;
  const [hasHostBack] = useState(telegramBackButtonAvailable);
  const panel = useModal(talk.back, hasHostBack ? undefined : ".sv-frame-bar button");

  useEffect(() => talk.open(), [talk]);
  useEffect(() => pushBackHandler(talk.back), [talk]);
  // A screen that goes dark by itself would end the recording.
  useScreenWakeLock(kind === "recording");

  const bar = (
    <FrameBar title={LIVE_TALK_TITLE} leave={hasHostBack ? null : "back"} onLeave={talk.back} />
  );
  const props = { talk, state, bar };
  return createPortal(
    <section
      ref={panel}
      className="sv-frame-layer sv-live-talk"
      role="dialog"
      aria-modal="true"
      aria-label={LIVE_TALK_TITLE}
      tabIndex={-1}
    >
      <ScrollEdge layer />
      {kind === "loading" && (
        <DetailFrame bar={bar}>
          <ScreenSkeleton label="Загружаем…" shape="list" title={false} />
        </DetailFrame>
      )}
      {kind === "load_error" && <LoadError {...props} />}
      {kind === "consent" && <Consent {...props} onClose={onClose} />}
      {kind === "setup" && <Setup {...props} talkEnabled={talkEnabled} />}
      {kind === "mic" && (
        <WaitFrame bar={bar} title={<span role="status">Разрешите доступ к микрофону.</span>} />
      )}
      {kind === "recording" && <Recording {...props} />}
      {(kind === "sending" || kind === "analyzing") && <Waiting {...props} onClose={onClose} />}
      {kind === "slow" && <Slow {...props} onClose={onClose} />}
      {kind === "result" && <Result {...props} onClose={onClose} />}
      {kind === "list" && <Recordings {...props} />}
    </section>,
    document.body,
  );
}

const LIST = "Мои разговоры";

const LoadError = ({ talk, bar }: ViewProps) => (
  <WaitFrame
    bar={bar}
    failed
    title={<BoundText text="Не получилось открыть «Живую речь». Проверьте сеть." />}
    action={
      <Button full size="lg" onClick={() => void talk.load()}>
        Повторить
      </Button>
    }
  />
);

function Consent({ talk, state, bar, onClose }: ViewProps & { onClose: () => void }) {
  const { speech, error, isBusy } = state;
  return (
    <DetailFrame
      bar={bar}
      action={
        <>
          <Button full size="lg" loading={isBusy} onClick={() => void talk.accept()}>
            Принимаю
          </Button>
          <Button full variant="ghost" onClick={onClose}>
            Не сейчас
          </Button>
        </>
      }
    >
      <h2 className="sv-title">Перед первой записью</h2>
      <ul className="sv-live-list">
        {LIVE_TALK_CONSENT_POINTS.map((point) => (
          <li key={point}>
            <BoundText text={point} />
          </li>
        ))}
      </ul>
      {speech?.consent.body && (
        <Fold title="Полный текст согласия">
          <p className="sv-live-consent">{speech.consent.body}</p>
        </Fold>
      )}
      {error && <ErrorNotice text={error} />}
    </DetailFrame>
  );
}

const MODES: LiveSpeechMode[] = ["my_speech", "talk"];

function Setup({ talk, state, bar, talkEnabled }: ViewProps & { talkEnabled: boolean }) {
  const { speech, mode, plannedMinutes, error, isBusy } = state;
  if (!speech) return null;
  const options = liveTalkPlanOptions(speech.minutes.maxPlan);
  return (
    <DetailFrame
      bar={bar}
      action={
        <>
          <Button
            full
            size="lg"
            icon="mic"
            disabled={options.length === 0}
            loading={isBusy}
            onClick={() => void talk.start()}
          >
            Начать запись
          </Button>
          <Button full variant="secondary" onClick={() => void talk.openList()}>
            {LIST}
          </Button>
        </>
      }
    >
      <div className="sv-live-setup">
        <div>
          <h2 className="sv-title">
            <BoundText text="Запишите своё выступление" />
          </h2>
          <p className="sv-live-lead">
            <BoundText text="Доклад, презентация, выступление на встрече. Разбор придёт через пару минут после записи." />
          </p>
        </div>
        <img
          className="sv-goes-next"
          src="/trainers/mascot-v1/speech-structure.webp"
          alt=""
          draggable={false}
        />
      </div>
      {talkEnabled && speech.modes.includes("talk") && (
        <div>
          <div className="sv-filters sv-filters--wrapped">
            {MODES.map((one) => (
              <Toggle key={one} isOn={one === mode} onPress={() => talk.chooseMode(one)}>
                {liveTalkModeLabel(one)}
              </Toggle>
            ))}
          </div>
          {mode === "talk" && (
            <p className="sv-small">
              <BoundText text="Предупредите собеседника о записи. Разбираем только вашу речь." />
            </p>
          )}
        </div>
      )}
      {options.length > 0 ? (
        <fieldset className="sv-live-plan">
          <legend>Сколько минут записывать</legend>
          <div className="sv-filters sv-filters--wrapped">
            {options.map((minutes) => (
              <Toggle
                key={minutes}
                isOn={minutes === plannedMinutes}
                onPress={() => talk.choosePlan(minutes)}
              >
                {`${minutes} мин`}
              </Toggle>
            ))}
          </div>
        </fieldset>
      ) : (
        <p className="sv-notice">
          <span>
            <BoundText text={liveTalkUnavailableText(speech)} />
          </span>
        </p>
      )}
      {error && <ErrorNotice text={error} />}
      <p className="sv-small">
        <BoundText text="Запись идёт, пока экран открыт. Заблокируете телефон — запись остановится." />
      </p>
    </DetailFrame>
  );
}

interface ToggleProps {
  isOn: boolean;
  onPress: () => void;
  children: ReactNode;
}

const Toggle = ({ isOn, onPress, children }: ToggleProps) => (
  <button type="button" className="sv-filter" aria-pressed={isOn} onClick={onPress}>
    {children}
  </button>
);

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

const Recording = ({ talk, state, bar }: ViewProps) => (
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

function Waiting({ state, bar, onClose }: ViewProps & { onClose: () => void }) {
  const { view, chunks } = state;
  const isSending = view.kind === "sending";
  const note = "note" in view ? view.note : null;
  return (
    <WaitFrame
      bar={bar}
      aria-live="polite"
      art={<img src="/trainers/mascot-v1/speech-structure.webp" alt="" />}
      title={isSending ? "Отправляем запись" : "Разбираем речь"}
      text={isSending && chunks.total > 0 && `${chunks.uploaded} из ${chunks.total}`}
      foot={
        <p className="sv-small sv-live-note">
          <BoundText text="Обычно это пара минут. Можно закрыть экран — разбор появится в «Мои разговоры»." />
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

const Slow = ({ talk, bar, onClose }: ViewProps & { onClose: () => void }) => (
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

function Result({ talk, state, bar, onClose }: ViewProps & { onClose: () => void }) {
  const { view } = state;
  if (view.kind !== "result") return null;
  const actions =
    view.back === "list" ? (
      <Button full size="lg" variant="secondary" onClick={() => void talk.openList()}>
        К списку
      </Button>
    ) : (
      <>
        <Button full size="lg" onClick={onClose}>
          Готово
        </Button>
        <Button full variant="secondary" onClick={() => void talk.openList()}>
          {LIST}
        </Button>
      </>
    );
  return (
    <DetailFrame bar={bar} action={actions}>
      <LiveTalkResultView view={view.recording} onForget={talk.forget} />
    </DetailFrame>
  );
}

function Recordings({ talk, state, bar }: ViewProps) {
  const { items, hasListFailed } = state;
  return (
    <DetailFrame
      bar={bar}
      action={
        hasListFailed && (
          <Button full size="lg" onClick={() => void talk.openList()}>
            Повторить
          </Button>
        )
      }
    >
      <h2 className="sv-title">{LIST}</h2>
      {hasListFailed && <ErrorNotice text="Не получилось загрузить список." />}
      {!items && !hasListFailed && <ScreenSkeleton label="Загружаем…" shape="list" title={false} />}
      {items?.length === 0 && <p>Здесь появятся ваши записи и их разборы.</p>}
      {items && items.length > 0 && (
        <div className="sv-rows">
          {items.map((recording) => (
            <Row
              key={recording.id}
              title={`${liveTalkModeLabel(recording.mode)} · ${liveTalkClock(recording.durationSec)}`}
              subtitle={`${formatRecordingTime(recording.createdAt)} · ${liveTalkStatusLabel(recording)}`}
              onClick={() => talk.openRecording(recording)}
            />
          ))}
        </div>
      )}
    </DetailFrame>
  );
}
