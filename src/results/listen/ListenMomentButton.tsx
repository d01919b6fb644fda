/*
 * Plays one stretch of a recording, and stops at its end, at a second press or when the button
 * goes away. The first press opens an audio element and later ones reuse it. The element's own
 * events switch the button back, so `isPlaying` follows the player and not the press.
 */
import { useEffect, useRef, useState } from "react";
import { hapticSelection } from "../../core/bridge/haptics";
import { formatDuration } from "../../voice/mic/audio";
import { useSeekableRecording } from "../../voice/play/seekable-recording";
import type { ListenMoment } from "../frame/props";
import "./ListenMomentButton.css";

/** Plays the moment in which somebody said what is quoted beside it. */
export function ListenMomentButton({
  recording,
  moment: { startSec, endSec },
  short = false,
}: ListenMoment & { short?: boolean }) {
  const sound = useSeekableRecording(recording);
  const [isPlaying, setPlaying] = useState(false);
  const audio = useRef<HTMLAudioElement | null>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another sound needs another player.
  useEffect(
    () => () => {
      // Runs on unmount and when the sound changes. Without revoking, the URL would keep the sound
      // in memory; the emptied ref makes the next press open a new player.
      if (!audio.current) return;
      audio.current.pause();
      URL.revokeObjectURL(audio.current.src);
      audio.current = null;
    },
    [sound],
  );

  function openAudio(): HTMLAudioElement {
    const opened = new Audio(URL.createObjectURL(sound));
    opened.preload = "auto";
    opened.addEventListener("timeupdate", () => {
      // The browser sends "timeupdate" only a few times a second, so playback can run slightly
      // past `endSec`.
      if (opened.currentTime >= endSec) opened.pause();
    });
    opened.addEventListener("pause", () => setPlaying(false));
    opened.addEventListener("ended", () => setPlaying(false));
    return opened;
  }

  function press() {
    hapticSelection();
    if (isPlaying) {
      // The "pause" listener resets `isPlaying`.
      audio.current?.pause();
      return;
    }
    // Opened on the first press, so a button nobody presses creates no object URL.
    audio.current ??= openAudio();
    seek(audio.current, startSec);
    setPlaying(true);
    // `play` rejects when the browser refuses it, or when a pause comes before it has begun.
    audio.current.play().catch(() => setPlaying(false));
  }

  const start = formatDuration(startSec);
  return (
    <button
      type="button"
      className="sv-listen-moment"
      aria-label={`Послушать этот момент, ${start}`}
      aria-pressed={isPlaying}
      onClick={press}
    >
      <svg viewBox="0 0 12 12" width="12" height="12" fill="currentColor" aria-hidden="true">
        <path d={isPlaying ? STOP : PLAY} />
      </svg>
      {isPlaying && `${start}–${formatDuration(endSec)}`}
      {!isPlaying && (short ? start : `${start} — послушать этот момент`)}
    </button>
  );
}

const PLAY = "M3 1.8v8.4c0 .5.5.8.9.5l6.5-4.2c.4-.3.4-.8 0-1L3.9 1.3c-.4-.3-.9 0-.9.5Z";
const STOP = "M3 2h6a1 1 0 0 1 1 1v6a1 1 0 0 1-1 1H3a1 1 0 0 1-1-1V3a1 1 0 0 1 1-1Z";

function seek(audio: HTMLAudioElement, second: number) {
  const jump = () => {
    try {
      audio.currentTime = second;
    } catch {
      // It can't seek: the recording plays from where it is.
    }
  };
  // Before the metadata is there the length is unknown, so the jump waits for it, once.
  if (audio.readyState >= HTMLMediaElement.HAVE_METADATA) jump();
  else audio.addEventListener("loadedmetadata", jump, { once: true });
}
