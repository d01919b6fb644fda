/*
 * Turns the raw events of a video element into one status, idle, loading or error, and reloads a
 * film that fails or hangs. Events go through `hear`, which updates the state and then passes them
 * to `onEvent`. Loading starts a watchdog of 30 seconds; when it runs out, or the element reports
 * an error, `fail` decides whether `refresh` may fetch a new address. The place, the rate and the
 * wish to play outlive the element, so a new one given to `attach` goes on where the old one
 * stopped.
 */
import { seek } from "./video-track";

export type VideoPlayerStatus = "idle" | "loading" | "error";

/** An event of the film itself, which is its `currentTarget`. */
export type VideoEvent = Event & { currentTarget: HTMLVideoElement };

export interface PlaybackParts {
  onStatus: (status: VideoPlayerStatus) => void;
  /** Replaces the film's address by a fresh one. */
  onSourceExpired: () => (() => unknown) | undefined;
  /** Everything that happens to the film, after it was taken in here. */
  onEvent: (event: VideoEvent, playback: { isRestored: boolean; isPlaying: boolean }) => void;
}

const STALLED_MS = 30_000;
const REFRESH_AGAIN_MS = 60_000;

const HAVE_METADATA = 1;
const HAVE_CURRENT_DATA = 2;
const HAVE_FUTURE_DATA = 3;

const EVENTS = [
  ...["play", "playing", "canplay", "waiting", "stalled", "loadstart", "seeking", "seeked"],
  ...["timeupdate", "pause", "ended", "loadedmetadata", "error"],
];

/** Tells whether a film plays, loads or fails, and gets it going again when its address has expired. */
export class VideoPlayback {
  private video: HTMLVideoElement | null = null;
  private src = "";
  private status: VideoPlayerStatus = "idle";
  /** Raised with each new source: answers for an older one are dropped. */
  private generation = 0;
  /**
   * Stays true while a film that was asked to play is still loading, which tells a film that waits
   * for data from one that simply rests.
   */
  private wantsPlay = false;
  private watchdog: ReturnType<typeof setTimeout> | undefined;
  /** Playback has got this far; absent while somebody seeks. */
  private progressSec: number | undefined;
  private lastSec = 0;
  /** The film is loaded anew, and then goes on from `lastSec`. */
  private mustRestore = false;
  private refreshed: { at: number; worked: boolean } | undefined;
  private rate = 1;

  constructor(private parts: PlaybackParts) {}

  /** Follows the element of one address. Returns the way to leave it. */
  attach(video: HTMLVideoElement, src: string): () => void {
    const events = new AbortController();
    for (const name of EVENTS) {
      const hear = (event: Event) => this.hear(event as VideoEvent);
      video.addEventListener(name, hear, { signal: events.signal });
    }
    const onVisibility = () => this.followVisibility();
    document.addEventListener("visibilitychange", onVisibility, { signal: events.signal });

    this.video = video;
    this.src = src;
    this.progressSec = video.currentTime;
    // After a refresh the new element is still paused, yet it has to count as wanted, or it would
    // show as idle while it loads.
    this.wantsPlay = this.mustRestore || !video.paused;
    if (src) this.checkBuffer();
    else this.setStatus("error");

    // Leaving raises the generation, so a refresh still under way neither loads nor fails the
    // element that was left. `mustRestore` and `lastSec` stay as they are for the next element.
    return () => {
      events.abort();
      this.video = null;
      this.generation += 1;
      this.stopWatchdog();
    };
  }

  setRate(rate: number): void {
    this.rate = rate;
    if (this.video) this.video.playbackRate = rate;
  }

  /** Asks for a fresh address and goes on from the same place. */
  async refresh(): Promise<void> {
    const { video } = this;
    this.progressSec = undefined;
    this.refreshed = { at: Date.now(), worked: false };
    this.generation += 1;
    this.mustRestore = true;
    this.wantsPlay = true;
    // A timer that already runs is not replaced by `setStatus`, so it is cleared first to give the
    // fresh address its full 30 seconds.
    this.stopWatchdog();
    this.setStatus("loading");

    // Read after the raise above: from here on any detach, newer refresh or watchdog makes this
    // attempt an old one.
    const { generation } = this;
    try {
      await this.parts.onSourceExpired()?.();
      // With a new address comes a new element, which loads by itself.
      if (generation === this.generation && video === this.video) video?.load();
    } catch {
      if (generation === this.generation) this.setStatus("error");
    }
  }

  private hear(event: VideoEvent): void {
    const video = event.currentTarget;
    // A film that is loaded anew says that it stands at its beginning.
    const isReset = video.readyState < HAVE_METADATA || (this.mustRestore && !this.isPlaying());
    // Without this a reload at second 40 would report 0, overwrite `lastSec`, and the film would
    // begin anew. The event isn't passed on to `onEvent` either.
    if (event.type === "timeupdate" && isReset) return;
    let isRestored = false;
    switch (event.type) {
      case "play":
        this.wantsPlay = true;
        if (video.readyState < HAVE_FUTURE_DATA) this.checkBuffer();
        break;
      case "playing":
        this.goesOn();
        if (this.isPlaying()) this.wantsPlay = true;
        break;
      case "canplay":
        this.goesOn();
        break;
      case "waiting":
        this.checkBuffer();
        break;
      case "stalled":
        if (video.readyState < HAVE_FUTURE_DATA) this.checkBuffer();
        break;
      case "loadstart":
        this.progressSec = video.currentTime;
        this.checkBuffer();
        break;
      case "seeking":
        this.progressSec = undefined;
        break;
      case "seeked":
        this.progressSec = video.currentTime;
        break;
      case "timeupdate":
        // Only a step forward counts as going on: from 40 to 40.3 it does. During a seek
        // `progressSec` is undefined, and Infinity makes the comparison false, so a jump is not
        // taken for playback.
        if (video.currentTime > (this.progressSec ?? Infinity) && this.isPlaying()) this.goesOn();
        this.progressSec = video.currentTime;
        this.lastSec = video.currentTime;
        break;
      case "pause":
        this.wantsPlay = false;
        // A pause doesn't wipe out an error that is being shown.
        if (this.status !== "error") this.setStatus("idle");
        break;
      case "ended":
        this.wantsPlay = false;
        this.setStatus("idle");
        break;
      case "loadedmetadata":
        isRestored = this.restore(video);
        break;
      case "error":
        this.fail();
        break;
    }
    this.parts.onEvent(event, { isRestored, isPlaying: this.isPlaying() });
  }

  private restore(video: HTMLVideoElement): boolean {
    // Only a reload restores: with `lastSec` at 40 the film is sent to 40, while a first load
    // gives 0, stays where it is and reports `isRestored` as false.
    const place = this.mustRestore ? this.lastSec : 0;
    this.mustRestore = false;
    // Loading puts an element back to its default rate, so the chosen one is set again.
    video.playbackRate = this.rate;
    if (place > 0) seek(video, place);
    this.progressSec = video.currentTime;
    if (this.refreshed) this.refreshed.worked = true;
    if (video.paused) this.setStatus("idle");
    return place > 0;
  }

  private isPlaying(): boolean {
    const { video } = this;
    if (!video || video.paused || video.seeking || video.ended || video.error) return false;
    // Compares the attribute, since the `src` property returns a resolved absolute address.
    // `attach` must therefore be given the same string as the attribute holds.
    return video.readyState >= HAVE_CURRENT_DATA && video.getAttribute("src") === this.src;
  }

  private goesOn(): void {
    if (this.status !== "idle") this.setStatus("idle");
    if (this.refreshed) this.refreshed.worked = true;
  }

  private checkBuffer(): void {
    const { video } = this;
    // Buffering events don't lift an error; that takes real playback, a restored film or a
    // refresh.
    if (!video || this.status === "error") return;
    // A paused film that was asked to play is loading at `readyState` 0, but rests from 1 on, when
    // it only waits to be started.
    const rests = video.paused && (!this.wantsPlay || video.readyState >= HAVE_METADATA);
    this.setStatus(rests ? "idle" : "loading");
  }

  private setStatus(status: VideoPlayerStatus): void {
    if (status !== this.status) this.parts.onStatus(status);
    this.status = status;
    // A running timer is kept when loading is reported again, so repeated "waiting" events can't
    // push the deadline away. Nothing is timed while the page is hidden.
    if (status !== "loading") this.stopWatchdog();
    else if (!this.watchdog && document.visibilityState === "visible") {
      this.watchdog = setTimeout(() => {
        // Makes a refresh that still waits for its address an old one, so it can't load the film
        // after the error was shown.
        this.generation += 1;
        this.fail();
      }, STALLED_MS);
    }
  }

  private stopWatchdog(): void {
    clearTimeout(this.watchdog);
    this.watchdog = undefined;
  }

  private followVisibility(): void {
    // Time in the background doesn't count: on return a film that still loads gets a new full
    // term.
    if (document.visibilityState === "hidden") this.stopWatchdog();
    else if (this.status === "loading") this.checkBuffer();
  }

  private fail(): void {
    this.setStatus("error");
    // This call only asks whether there is a way to get a fresh address; `refresh` is what runs
    // it.
    if (!this.video || !this.parts.onSourceExpired()) return;
    const { refreshed } = this;
    // The first failure may always refresh. Later ones need the last refresh to have worked and to
    // be 60 seconds old: after 20 seconds the error stays, which keeps a broken film from
    // reloading in a loop.
    const mayRefresh =
      !refreshed || (refreshed.worked && Date.now() - refreshed.at >= REFRESH_AGAIN_MS);
    if (mayRefresh) void this.refresh();
  }
}
