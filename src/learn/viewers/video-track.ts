import {
  fetchVideoPosition,
  isVideoPositionEnded,
  resumeStartFor,
  saveVideoPosition,
  type VideoResumeTarget,
} from "./video-position";

interface VideoTrackParts {
  target: VideoResumeTarget;
  /** The newest one: a film may outlast its token. */
  token: () => string;
  video: () => HTMLVideoElement | null;
  /** The film went on from this second. */
  onResumed: (second: number) => void;
}

type SaveTrigger = "tick" | "pause" | "ended" | "hide" | "restart";

const SAVE_EVERY_MS = 15_000;
const MAX_SEC = 86_400;
/** Who has seen this much already isn't taken elsewhere. */
const MOVED_ON_SEC = 2;

const HAVE_METADATA = 1;

/** Finds the place where one film was left, and keeps the place where it is now. */
export class VideoTrack {
  /** Undefined until the server has answered. */
  private start: { second: number | undefined } | undefined;
  private isApplied = false;
  private isPlayed = false;
  private lastSaved = "";
  private lastSaveAt = 0;
  /** For when the film is gone from the page before its place was saved. */
  private sample: { position: number; duration: number } | undefined;
  private reading = new AbortController();

  constructor(private parts: VideoTrackParts) {
    const { token, target } = parts;
    void fetchVideoPosition(token(), target, this.reading.signal).then((second) => {
      if (this.reading.signal.aborted) return;
      this.start = { second };
      this.apply();
    });
  }

  /** Goes to the saved place, once, as soon as both the place and the film are known. */
  apply(): void {
    const video = this.parts.video();
    if (this.isApplied || !this.start || !video || video.readyState < HAVE_METADATA) return;
    this.isApplied = true;
    if (video.currentTime > MOVED_ON_SEC) return;
    const second = resumeStartFor(this.start.second, video.duration);
    if (second !== undefined && seek(video, second)) this.parts.onResumed(second);
  }

  restart(): void {
    const video = this.parts.video();
    if (!video || !seek(video, 0)) return;
    this.isPlayed = true;
    this.save("restart");
  }

  played(): void {
    if (!this.isPlayed) this.lastSaveAt = Date.now();
    this.isPlayed = true;
  }

  tick(video: HTMLVideoElement): void {
    this.look(video);
    if (!video.paused && Date.now() - this.lastSaveAt >= SAVE_EVERY_MS) this.save("tick");
  }

  save(trigger: SaveTrigger): void {
    const video = this.parts.video();
    if (video) this.look(video);
    this.keep(trigger);
  }

  /** Somebody closed the film, or opened another one. */
  leave(): void {
    this.reading.abort();
    this.keep("hide");
  }

  /** A film that isn't loaded stands nowhere, and says 0. */
  private look({ readyState, currentTime, duration }: HTMLVideoElement): void {
    if (readyState >= HAVE_METADATA) this.sample = { position: currentTime, duration };
  }

  private keep(trigger: SaveTrigger): void {
    if (!this.isPlayed || !this.sample) return;
    const { position, duration } = this.sample;
    if (!Number.isFinite(position) || position < 0) return;
    const body = {
      positionSec: Math.min(position, MAX_SEC),
      durationSec: Number.isFinite(duration) && duration > 0 ? Math.min(duration, MAX_SEC) : null,
      ...(trigger === "ended" && { ended: true as const }),
    };
    const saved = isVideoPositionEnded(body) ? "end" : String(Math.floor(body.positionSec));
    if (saved === this.lastSaved) return;
    this.lastSaved = saved;
    this.lastSaveAt = Date.now();
    const { token, target } = this.parts;
    saveVideoPosition(token(), target, body, trigger === "hide");
  }
}

/** Some web views refuse to seek while they load. */
export function seek(video: HTMLVideoElement, second: number): boolean {
  try {
    video.currentTime = second;
    return true;
  } catch {
    return false;
  }
}
