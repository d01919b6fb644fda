import { createStore } from "../../../core/store";

/** So much of one's own take has to be heard before it can be rated. */
const LISTENED_SEC = 2;

type Sound = "example" | "take";

/** Plays a card's example or the take of it, one at a time. */
export function createCardPlayer() {
  const playing = createStore<Sound | null>(null);
  const hasListened = createStore(false);
  let audio: HTMLAudioElement | null = null;

  function stop() {
    if (playing.get() === "take" && positionSec() >= LISTENED_SEC) hasListened.set(true);
    audio?.pause();
    audio = null;
    playing.set(null);
  }

  function play(sound: Sound, url: string, rate = 1) {
    stop();
    const element = new Audio(url);
    // Loading resets the rate to the default one. Older iPhones know the pitch under a prefix only.
    Object.assign(element, {
      defaultPlaybackRate: rate,
      playbackRate: rate,
      preservesPitch: true,
      webkitPreservesPitch: true,
    });
    // A take that can't be played must not keep anybody from rating it.
    function end() {
      if (audio !== element) return;
      if (sound === "take") hasListened.set(true);
      stop();
    }
    audio = element;
    playing.set(sound);
    element.onended = end;
    element.onerror = end;
    element.play().catch(end);
  }

  const positionSec = () => audio?.currentTime ?? 0;

  return { playing, hasListened, play, stop, positionSec };
}
