/*
 * Plays a film with the browser's own controls, and adds speed buttons, covers for loading and
 * failure, and a notice of where it resumed. VideoPlayback is attached to the video element,
 * reports its status and passes media events to follow, which keeps the track of the viewer's
 * place up to date and calls the caller's callbacks. A new src mounts a new video element, while
 * the same VideoPlayback object stays in its ref and is attached again.
 */
import { memo, useEffectEvent, useId, useLayoutEffect, useRef, useState } from "react";
import { Button } from "../../ui/kit/Button";
import { useVideoResume, type VideoResume } from "./use-video-resume";
import { type VideoEvent, VideoPlayback, type VideoPlayerStatus } from "./video-playback";
import { formatVideoClock } from "./video-position";
import "../../ui/patterns/Filters.css";
import "../../ui/patterns/Video.css";
import "./VideoPlayer.css";

export interface VideoPlayerProps {
  src: string;
  poster?: string;
  /**
   * Playing was asked for, but the picture may still be waiting for data.
   */
  onPlay?: (event: VideoEvent) => void;
  /** The picture really moves. */
  onPlaying?: (event: VideoEvent) => void;
  onEnded?: (event: VideoEvent) => void;
  onTimeUpdate?: (event: VideoEvent) => void;
  /** Replaces `src` by a fresh address; the film goes on from the same place. */
  onSourceExpired?: () => unknown;
  /** Without it, no place is kept. */
  resume?: VideoResume;
}

/**
 * Must contain 1, the speed at the start, or no button would be marked as pressed.
 */
const SPEEDS = [0.75, 1, 1.25, 1.5, 2];

/** A film that goes on where it was left. */
export const VideoPlayer = memo(function VideoPlayer({
  src,
  poster,
  onPlay,
  onPlaying,
  onEnded,
  onTimeUpdate,
  onSourceExpired,
  resume,
}: VideoPlayerProps) {
  const captionsId = useId();
  const video = useRef<HTMLVideoElement>(null);
  const [status, setStatus] = useState<VideoPlayerStatus>("idle");
  const [speed, setSpeed] = useState(1);
  const { track, resumedAt, restart } = useVideoResume(resume, video);

  // Returns the current callback itself, or undefined, without calling it.
  const refreshSource = useEffectEvent(() => onSourceExpired);
  // The playback object is made once and keeps its first handlers. Through this effect event they
  // still reach the callbacks of the latest render.
  const follow = useEffectEvent(
    (event: VideoEvent, { isRestored, isPlaying }: { isRestored: boolean; isPlaying: boolean }) => {
      switch (event.type) {
        case "play":
          track.current?.played();
          return onPlay?.(event);
        case "playing":
          // The browser's event alone isn't enough: the playback's own state must also say that
          // the film is playing.
          return isPlaying && onPlaying?.(event);
        case "timeupdate":
          // The track comes before the caller's callback, here as for play and ended.
          track.current?.tick(event.currentTarget);
          return onTimeUpdate?.(event);
        case "pause":
          // At the end of a film browsers send a pause before ended. It is skipped here, so the
          // place is saved once, as ended.
          return !event.currentTarget.ended && track.current?.save("pause");
        case "ended":
          track.current?.save("ended");
          return onEnded?.(event);
        case "loadedmetadata":
          // When the playback has already restored a place, the track doesn't apply its own over
          // it.
          return !isRestored && track.current?.apply();
      }
    },
  );
  const playback = useRef<VideoPlayback>(null);

  // The key on the video element changes with src, so by the time this runs the ref holds the new
  // element.
  useLayoutEffect(() => {
    // Created on the first run alone; later runs reuse it, so what it holds outlives a change of
    // address.
    playback.current ??= new VideoPlayback({
      onStatus: setStatus,
      onSourceExpired: () => refreshSource(),
      onEvent: (event, state) => follow(event, state),
    });
    // What attach returns is the effect's cleanup: it runs before the next address is attached and
    // on unmount.
    return video.current ? playback.current.attach(video.current, src) : undefined;
  }, [src]);

  // The state marks the pressed button, while the playback object gets the rate itself. Both must
  // change together, or the buttons would show another speed than the one asked for.
  function choose(next: number) {
    setSpeed(next);
    playback.current?.setRate(next);
  }

  return (
    <div className="sv-film">
      <div className="sv-video">
        {/* biome-ignore lint/a11y/useMediaCaption: there are none, and the line below says so */}
        <video
          key={src}
          ref={video}
          src={src || undefined}
          poster={poster}
          preload="metadata"
          playsInline
          controls
          aria-label="Видео урока"
          aria-describedby={captionsId}
        />
        {status === "loading" && (
          <p className="sv-film__cover" role="status">
            <span className="sv-spinner" aria-hidden="true" />
            Подгружаем…
          </p>
        )}
        {status === "error" && (
          <div className="sv-film__cover is-failed" role="alert">
            <p>Не удалось загрузить видео. Попробуйте ещё раз.</p>
            <Button size="sm" variant="secondary" onClick={() => playback.current?.refresh()}>
              Повторить загрузку
            </Button>
          </div>
        )}
      </div>
      <p id={captionsId} className="sv-sr-only">
        Субтитры к видео недоступны.
      </p>
      {resumedAt !== undefined && (
        <p className="sv-film__resumed" role="status">
          Продолжаем с&nbsp;{formatVideoClock(resumedAt)}
          <button type="button" onClick={restart}>
            С начала
          </button>
        </p>
      )}
      <fieldset className="sv-filters sv-film__speeds">
        <legend className="sv-sr-only">Скорость воспроизведения</legend>
        {SPEEDS.map((one) => (
          <button
            key={one}
            type="button"
            className="sv-filter"
            aria-pressed={one === speed}
            onClick={() => choose(one)}
          >
            {one}×
          </button>
        ))}
      </fieldset>
    </div>
  );
});
