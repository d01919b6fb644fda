import { type CSSProperties, type RefObject, useRef, useState } from "react";
import { clamp } from "../../core/util/clamp";
import { classNames } from "../../ui/class-names";
import { formatDuration } from "../mic/audio";
import { useSoundSource } from "./use-sound-source";
import "../../ui/patterns/Audio.css";

interface AudioPlayerProps {
  /** A recording on the device, or the address of one. */
  source: Blob | string;
  /** What it is, for those who listen to the screen. */
  label: string;
  /** The id of a text that says more about it. */
  describedBy?: string;
  /** Where the length is known before the sound has come. */
  durationSec?: number;
  /** Beside a louder control. */
  quiet?: boolean;
  /** For whoever wants a certain place to be heard. */
  player?: RefObject<HTMLAudioElement | null>;
  onError?: () => void;
}

const PLAY = "M7 4.5v15l12.5-7.5Z";
const PAUSE = "M6.5 5h3v14h-3ZM14.5 5h3v14h-3Z";

/** Plays a voice: a button, bars that can be pressed or dragged, and the time. One plays at a time. */
export function AudioPlayer({
  source,
  label,
  describedBy,
  durationSec,
  quiet,
  player,
  onError,
}: AudioPlayerProps) {
  const ownPlayer = useRef<HTMLAudioElement>(null);
  const audio = player ?? ownPlayer;
  const { url, bars, decodedSec } = useSoundSource(source);
  const [isPlaying, setPlaying] = useState(false);
  const [atSec, setAtSec] = useState(0);
  const [toldSec, setToldSec] = useState(0);
  // A browser's own recording has no length in its header, and calls itself endless.
  const lengthSec = [toldSec, decodedSec, durationSec].find((sec) => sec && sec < Infinity) ?? 0;

  function toggle() {
    if (isPlaying) audio.current?.pause();
    // What can't be played is told by the element's error event.
    else audio.current?.play().catch(() => setPlaying(false));
  }
  function seek(second: number) {
    if (audio.current) audio.current.currentTime = second;
    setAtSec(second);
  }
  function began() {
    setPlaying(true);
    for (const other of document.querySelectorAll<HTMLAudioElement>(".sv-audio audio")) {
      if (other !== audio.current) other.pause();
    }
  }
  function rest() {
    setPlaying(false);
    setAtSec(0);
  }

  const heard = lengthSec > 0 ? clamp(atSec / lengthSec, 0, 1) : 0;
  return (
    // biome-ignore lint/a11y/useSemanticElements: a player is no part of a form
    <div className="sv-audio" role="group" aria-label={label} aria-describedby={describedBy}>
      {/* biome-ignore lint/a11y/useMediaCaption: its words, where known, stand beside the player */}
      <audio
        ref={audio}
        src={url}
        preload="metadata"
        onPlay={began}
        onPause={() => setPlaying(false)}
        onEnded={rest}
        onEmptied={rest}
        onTimeUpdate={({ currentTarget }) => setAtSec(currentTarget.currentTime)}
        onDurationChange={({ currentTarget }) => setToldSec(currentTarget.duration)}
        onError={() => {
          rest();
          onError?.();
        }}
      />
      <button
        type="button"
        className={classNames("sv-audio-play", quiet && "is-quiet")}
        aria-label={isPlaying ? "Пауза" : "Слушать"}
        onClick={toggle}
      >
        <svg viewBox="0 0 24 24" aria-hidden="true">
          <path d={isPlaying ? PAUSE : PLAY} />
        </svg>
      </button>
      <span className="sv-audio-track">
        <VoiceBars heights={bars} heard={heard} />
        <input
          type="range"
          aria-label="Место в записи"
          aria-valuetext={`${formatDuration(atSec)} из ${formatDuration(lengthSec)}`}
          max={Math.ceil(lengthSec)}
          value={Math.round(atSec)}
          disabled={lengthSec === 0}
          onChange={({ target }) => seek(target.valueAsNumber)}
        />
      </span>
      <time>{formatDuration(isPlaying || atSec > 0 ? atSec : lengthSec)}</time>
    </div>
  );
}

/** The bars of a voice, each from 0 to 1; `heard` is the share of them that is coloured. */
export function VoiceBars({ heights, heard }: { heights: readonly number[]; heard?: number }) {
  const bars = heights.map((height, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the bars never change their order
    <i key={index} style={{ "--h": height.toFixed(2) } as CSSProperties} />
  ));
  return (
    <span className="sv-bars" aria-hidden="true">
      <span>{bars}</span>
      {heard !== undefined && (
        <span className="is-played" style={{ "--v": `${heard * 100}%` } as CSSProperties}>
          {bars}
        </span>
      )}
    </span>
  );
}
