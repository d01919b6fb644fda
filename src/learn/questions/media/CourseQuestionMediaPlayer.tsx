/*
 * Shows a picture, sound or film and brings it back after a failure. The source made by
 * createMediaSource holds the address and its state; events from the elements are passed to it,
 * and its changes draw the element again. A failure may fetch a fresh address by itself, and
 * otherwise a notice with a retry button takes the element's place.
 */
import { type SyntheticEvent, useEffect, useId, useState } from "react";
import type { CourseQuestionMedia } from "../../../api/schemas/questions";
import { useStore } from "../../../core/store";
import { AudioPlayer } from "../../../voice/play/AudioPlayer";
import { MediaFailure } from "./MediaFailure";
import { createMediaSource, type RefreshMedia } from "./media-source";
import "./QuestionMedia.css";

interface CourseQuestionMediaPlayerProps {
  media: CourseQuestionMedia;
  audioLabel: string;
  videoLabel: string;
  onRefresh?: RefreshMedia;
}

/** The picture, sound or film that a question is about. */
export function CourseQuestionMediaPlayer({
  media,
  audioLabel,
  videoLabel,
  onRefresh,
}: CourseQuestionMediaPlayerProps) {
  const { kind } = media;
  // Made once for the life of the component. A later media.url reaches it through follow, which
  // keeps the position.
  const [player] = useState(() => createMediaSource(media.url));
  const { url, attempt, status } = useStore(player.source);
  const note = useId();

  useEffect(() => player.follow(media.url), [player, media.url]);
  // leave is returned as the cleanup, not called here: it runs on closing, so an address still
  // awaited is dropped.
  useEffect(() => player.leave, [player]);

  function loaded({ target }: SyntheticEvent) {
    // Pictures come here by load, sound and film by loadedmetadata. The second to go on from is
    // handed out once; later calls give 0 and don't move the playback.
    const second = player.loaded();
    if (second > 0 && target instanceof HTMLMediaElement) target.currentTime = second;
  }
  function played({ target }: SyntheticEvent) {
    if (target instanceof HTMLMediaElement) player.playedTo(target.currentTime);
  }

  if (status === "failed") {
    return <MediaFailure kind={kind} onRetry={() => void player.refresh(onRefresh)} />;
  }
  // attempt is part of the key so that a retry of the same address still makes a new element,
  // which loads anew.
  const key = `${attempt} ${url}`;
  // These events don't bubble, so the wrapper catches them on the way down. That also covers an
  // element inside AudioPlayer.
  return (
    <div
      className={`sv-question-media is-${kind}`}
      onLoadCapture={loaded}
      onLoadedMetadataCapture={loaded}
      onTimeUpdateCapture={played}
      onErrorCapture={() => player.failed(onRefresh)}
    >
      {kind === "image" && <img key={key} src={url} alt="" />}
      {kind === "audio" && (
        <AudioPlayer key={key} source={url} label={audioLabel} describedBy={note} />
      )}
      {kind === "video" && (
        // biome-ignore lint/a11y/useMediaCaption: the note says that there are none
        <video
          key={key}
          src={url}
          controls
          playsInline
          preload="metadata"
          aria-label={videoLabel}
          aria-describedby={note}
        />
      )}
      {kind !== "image" && (
        <p id={note} className="sv-sr-only">
          {kind === "audio" ? "Расшифровка аудио недоступна." : "Субтитры к видео недоступны."}
        </p>
      )}
    </div>
  );
}
