/*
 * Shows a recorded take with its bars, length and play button, and the button for the example.
 * Playback belongs to the CardTake and CardExample passed in; this code only toggles them and
 * draws their state. While the take plays, a frame loop reads the player's position and writes it
 * straight into a CSS variable, so React doesn't render for each frame.
 */
import { type ReactNode, useEffect, useRef, useState } from "react";
import { isComputer } from "../../../core/host/kind";
import { clamp } from "../../../core/util/clamp";
import { classNames } from "../../../ui/class-names";
import { formatDuration } from "../../../voice/mic/audio";
import { VoiceBars } from "../../../voice/play/AudioPlayer";
import { readOutline } from "../../../voice/play/use-sound-source";
import { TAKE_COPY } from "./take-copy";
import type { CardExample } from "./use-card-example";
import type { CardTake } from "./use-card-take";
import { LEVEL_COUNT, waveformBars } from "./waveform";

const PlayMark = ({ isOn }: { isOn: boolean }) => (
  <svg className="sv-diction-take__mark" viewBox="0 0 24 24" aria-hidden="true">
    <path d={isOn ? "M6 6h12v12H6Z" : "M8 5v14l11.500-7Z"} />
  </svg>
);

/**
 * A take of less than a second is shown as one second, not as zero.
 */
export const takeLength = ({ recorder }: CardTake) => formatDuration(Math.max(1, recorder.elapsed));

export const PlayTakeButton = ({ take }: { take: CardTake }) => (
  <button
    type="button"
    className="sv-audio-play"
    aria-label={take.playing === "take" ? TAKE_COPY.stop : TAKE_COPY.listen}
    onClick={take.togglePlayback}
  >
    <PlayMark isOn={take.playing === "take"} />
  </button>
);

/** One's own take. It can't be wound on: it has to be heard before it is rated. */
export function TakePlayer({ take, caption }: { take: CardTake; caption?: ReactNode }) {
  const { player, playing } = take;
  const { blob, elapsed } = take.recorder;
  const row = useRef<HTMLDivElement>(null);
  const outline = useOutline(blob);
  // The decoded length is preferred; until it is there, the recorder's count stands in, at least 1
  // so that the share below isn't divided by zero.
  const lengthSec = outline?.decodedSec ?? Math.max(1, elapsed);

  useEffect(() => {
    const played = row.current?.querySelector<HTMLElement>(".is-played");
    if (playing !== "take" || !played) return undefined;
    // Three seconds of a twelve-second take give a share of 0.25 and "25.0%".
    const fill = (share: number) => played.style.setProperty("--v", `${(share * 100).toFixed(1)}%`);
    let frame = requestAnimationFrame(function follow() {
      fill(clamp(player.positionSec() / lengthSec, 0, 1));
      frame = requestAnimationFrame(follow);
    });
    return () => {
      // Both steps are needed: without the cancel the loop would go on after playback, and without
      // the reset the bars would stay filled.
      cancelAnimationFrame(frame);
      fill(0);
    };
  }, [player, playing, lengthSec]);

  return (
    <div ref={row} className="sv-audio sv-diction-take__player">
      <PlayTakeButton take={take} />
      <div>
        {caption}
        <VoiceBars heights={waveformBars(outline?.bars ?? [])} heard={0} />
      </div>
      <time>{takeLength(take)}</time>
    </div>
  );
}

/** Null until the take is decoded, and where it can't be. */
function useOutline(blob: Blob | null) {
  // The blob is kept beside its outline to tell which take the outline belongs to.
  const [read, setRead] = useState<{ blob: Blob } & Awaited<ReturnType<typeof readOutline>>>();
  useEffect(() => {
    if (!blob) return;
    readOutline(blob, LEVEL_COUNT).then(
      (outline) => setRead({ ...outline, blob }),
      () => {}, // The bars stay flat.
    );
  }, [blob]);
  // An outline decoded late for an earlier take doesn't match the current blob, so it is ignored.
  return read?.blob === blob ? read : null;
}

export function ExampleButton({ example, bare }: { example: CardExample; bare?: boolean }) {
  // There is neither audio nor a voice to play, so no button is offered.
  if (!example.source) return null;
  return (
    <button
      type="button"
      className={classNames("sv-diction-chip", bare && "sv-diction-chip--round")}
      aria-label={
        example.source === "voice"
          ? `Пример · голос ${isComputer() ? "компьютера" : "телефона"}`
          : "Пример"
      }
      aria-pressed={example.isOn}
      disabled={example.isDisabled}
      onClick={example.toggle}
    >
      <PlayMark isOn={example.isOn} />
      {!bare && "Пример"}
    </button>
  );
}
