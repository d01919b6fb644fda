/*
 * Draws one talk from its first load to its result. createLiveTalk makes the object that owns the
 * state; this component subscribes to its store and picks a view by state.view.kind, and the views
 * get the talk itself to act on. An effect opens the talk after mounting, and the frame's way back
 * goes through talk.back rather than straight to onClose, so the talk decides where it leads.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { useStore } from "../../core/store";
import { useScreenWakeLock } from "../../core/viewport/use-screen-wake-lock";
import { DetailFrame } from "../../ui/frames/DetailFrame";
import { FrameLayer } from "../../ui/frames/FrameLayer";
import { WaitFrame } from "../../ui/frames/WaitFrame";
import { ScrollEdge } from "../../ui/scroll/ScrollEdge";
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
  // The talk is made once but the parent may pass a new onClose on each render; the effect event
  // makes a late call reach the newest one.
  const close = useEffectEvent(onClose);
  // The initializer runs for the first render's state only, so a render doesn't replace a talk
  // that is recording. A token or recorder environment that changes later isn't picked up by it.
  const [talk] = useState(() =>
    createLiveTalk({ token: accessToken, env: recorderEnv, onClose: () => close() }),
  );
  const state = useStore(talk.state);
  const { kind } = state.view;

  // What open returns is handed to React as the effect's cleanup, which runs when the screen goes.
  useEffect(() => talk.open(), [talk]);
  // A screen that goes dark by itself would end the recording.
  useScreenWakeLock(kind === "recording");

  return (
    // A way back often leads to another of its own pages, which no finger can draw in.
    <FrameLayer title={LIVE_TALK_TITLE} onLeave={talk.back} swipes={false}>
      {(bar) => {
        // One object for all views, spread into each; those that can close the screen or need the
        // speech switch get that beside it.
        const props = { talk, state, bar };
        return (
          <>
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
              <WaitFrame
                bar={bar}
                title={<span role="status">Разрешите доступ к микрофону.</span>}
              />
            )}
            {kind === "recording" && <Recording {...props} />}
            {(kind === "sending" || kind === "analyzing") && (
              <Waiting {...props} onClose={onClose} />
            )}
            {kind === "slow" && <Slow {...props} onClose={onClose} />}
            {kind === "result" && <Result {...props} onClose={onClose} />}
            {kind === "list" && <Recordings {...props} />}
          </>
        );
      }}
    </FrameLayer>
  );
}
