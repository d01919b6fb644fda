/*
 * Shows one line of the character either as a small audio player with its text on demand, or as
 * plain text. The outer component chooses by the audio data; the inner one owns a player store,
 * reads its state through useStore and releases it on unmount. When the player reports a failure,
 * the line turns into text with a note.
 */
import { useEffect, useEffectEvent, useMemo, useState } from "react";
import { useStore } from "../../../core/store";
import { classNames } from "../../../ui/class-names";
import { VoiceBars } from "../../../voice/play/AudioPlayer";
import { DIALOGS_COPY } from "../dialogs-copy";
import { createLinePlayer, lineTime, type VoiceLineAudio, voiceLineBars } from "./voice-line";
import "../../../ui/patterns/Audio.css";

const COPY = DIALOGS_COPY.player;

interface VoiceLinePlayerProps {
  /** The same line has the same outline everywhere. */
  id: string;
  text: string;
  audio: VoiceLineAudio | null;
  /** Begins to play as soon as it shows. */
  autoPlay: boolean;
}

/** What the character says: to be heard, and to be read. */
export function VoiceLinePlayer({ id, text, audio, autoPlay }: VoiceLinePlayerProps) {
  // Needs both the flag and an address. With null audio, or a voiced line without a url, the text
  // shows without a note; the unvoiced note needs voiced to be exactly false.
  if (audio?.voiced && audio.url) {
    // The player is made once per mount, so the key remounts the line when its url changes;
    // otherwise the old sound would stay.
    return <PlayableLine key={audio.url} {...{ id, text, audio, autoPlay }} />;
  }
  return <WrittenLine text={text} note={audio?.voiced === false && COPY.unvoiced} />;
}

const WrittenLine = ({ text, note }: { text: string; note: string | false }) => (
  <>
    <p className="sv-bubble">{text}</p>
    {note && <p className="sv-talk-run__note">{note}</p>}
  </>
);

function PlayableLine({
  id,
  text,
  audio,
  autoPlay,
}: VoiceLinePlayerProps & { audio: VoiceLineAudio }) {
  const [player] = useState(() => createLinePlayer(audio));
  const { isPlaying, hasFailed, progress, elapsedSec, totalSec } = useStore(player);
  const [isTextShown, showText] = useState(false);
  const bars = useMemo(() => voiceLineBars(id), [id]);
  // Characters outside letters, digits, underscore and hyphen become hyphens, so "a:1" gives
  // "dialog-voice-a-1-text", an id without spaces that aria-controls can point to.
  const textId = `dialog-voice-${id.replace(/[^\w-]/g, "-")}-text`;

  // Reads autoPlay without making it a dependency: a later change of the prop neither starts the
  // sound nor releases the player.
  const begin = useEffectEvent(() => {
    if (autoPlay) player.play();
  });
  useEffect(() => {
    begin();
    return player.release;
  }, [player]);

  // Has to stay below the hooks, which must run in the same order on each render.
  if (hasFailed) return <WrittenLine text={text} note={COPY.failed} />;
  const total = totalSec > 0 ? lineTime(totalSec) : "";
  return (
    <div className="sv-bubble sv-said">
      <div className="sv-audio">
        <button
          type="button"
          className={classNames("sv-audio-play", !isPlaying && "is-quiet")}
          aria-label={total ? `${COPY.play}, ${total}` : COPY.play}
          aria-pressed={isPlaying}
          onClick={player.toggle}
        >
          <svg viewBox="0 0 24 24" aria-hidden="true">
            <path d={isPlaying ? "M6.5 5h3v14h-3ZM14.5 5h3v14h-3Z" : "M7 4.5v15l12.5-7.5Z"} />
          </svg>
        </button>
        <VoiceBars heights={bars} heard={progress} />
        <time>{isPlaying ? lineTime(elapsedSec) : total}</time>
      </div>
      {isTextShown && <p id={textId}>{text}</p>}
      <button
        type="button"
        className="sv-link"
        aria-expanded={isTextShown}
        aria-controls={isTextShown ? textId : undefined}
        onClick={() => showText(!isTextShown)}
      >
        {isTextShown ? COPY.hideText : COPY.showText}
      </button>
    </div>
  );
}
