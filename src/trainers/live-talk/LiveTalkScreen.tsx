import { useEffect, useEffectEvent, useState } from "react";
import { createPortal } from "react-dom";
import { pushBackHandler, telegramBackButtonAvailable } from "../../core/bridge/back-handlers";
import { useStore } from "../../core/store";
import { useScreenWakeLock } from "../../core/viewport/use-screen-wake-lock";
import { DetailFrame } from "../../ui/frames/DetailFrame";
import { FrameBar } from "../../ui/frames/FrameBar";
import { WaitFrame } from "../../ui/frames/WaitFrame";
import { ScrollEdge } from "../../ui/scroll/ScrollEdge";
import { useModal } from "../../ui/sheet/use-modal";
import { ScreenSkeleton } from "../../ui/skeleton/ScreenSkeleton";
import { createLiveTalk } from "./live-talk";
import type { LiveTalkScreenProps } from "./live-talk-chunk";
import { LIVE_TALK_TITLE } from "./live-talk-model";
import { defaultLiveRecorderEnv, type LiveRecorderEnv } from "./recorder/recorder-env";
import { Consent, LoadError, Setup } from "./views/BeforeTalk";
import { Recordings, Result } from "./views/PastTalks";
import { Recording, Slow, Waiting } from "./views/TalkUnderWay";
import "../../ui/patterns/Filters.css";
import "../../ui/patterns/Notice.css";
import "./LiveTalkScreen.css";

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
