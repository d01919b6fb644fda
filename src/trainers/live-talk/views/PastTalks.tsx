/*
 * Shows what was recorded before: the list of talks and the result of one of them. A press on a
 * row hands the recording to `talk.openRecording`, and `Result` draws the view once its kind is
 * "result". From there `talk.openList()` leads to the list, which is also how a failed list is
 * asked for again.
 */
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { Button } from "../../../ui/kit/Button";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import { Row } from "../../../ui/kit/Row";
import { ScreenSkeleton } from "../../../ui/skeleton/ScreenSkeleton";
import {
  formatRecordingTime,
  liveTalkClock,
  liveTalkModeLabel,
  liveTalkStatusLabel,
} from "../live-talk-model";
import { LiveTalkResultView } from "./LiveTalkResultView";
import { LIST, type ViewProps } from "./view-props";

/**
 * `view` is a union, and this check lets the code below read `back` and `recording`. Someone who
 * came from the list gets one button back to it; otherwise the main button closes and the list
 * comes second.
 */
export function Result({ talk, state, bar, onClose }: ViewProps & { onClose: () => void }) {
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

/**
 * A missing `items` means not loaded, an empty array means no talks yet. The skeleton needs both
 * no items and no failure, so a failed first load shows the notice alone. Items that are still
 * held when a reload fails stay visible under the notice.
 */
export function Recordings({ talk, state, bar }: ViewProps) {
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
