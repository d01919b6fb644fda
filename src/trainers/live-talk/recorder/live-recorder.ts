/*
 * Cuts one long recording into chunks that can each be played alone. The owner first acquires the
 * microphone and then starts; from there a timer rotates from one MediaRecorder to the next until
 * something stops the whole. A stop only fixes the reason and the time. The end is reported once
 * the sound of each segment still under way has come in, and the microphone is released just
 * before that.
 */
import { LIVE_TALK_MARKS_MAX } from "../../../api/trainers/trainer-constants";
import { acquireMicBusy } from "../../../core/bridge/mic-busy";
import { clamp } from "../../../core/util/clamp";
import type { LiveStopReason } from "../live-talk-model";
import type { LiveRecorderEnv } from "./recorder-env";

/** A minute of the recording, which can be played by itself. */
export interface LiveChunk {
  /**
   * Counts segments that were begun. One without sound is not handed over, so the indexes may have
   * a gap.
   */
  index: number;
  bytes: Blob;
  mimeType: string;
  durationSec: number;
}

export interface LiveRecorderOptions {
  env: LiveRecorderEnv;
  chunkSeconds: number;
  maxSeconds: number;
  onChunk(chunk: LiveChunk): void;
  /** Before the last chunk is there: the page may go at once. */
  onEnding?(elapsedSec: number): void;
  /** Once, after the last chunk. */
  onStopped(end: { reason: LiveStopReason; durationSec: number; chunks: number }): void;
}

/**
 * Records one long talk in chunks. Each has a recorder of its own, and the next begins before the last
 * one stops: they overlap by a moment, and no word falls between them.
 */
export class LiveRecorder {
  private stream: MediaStream | null = null;
  private current: MediaRecorder | null = null;
  private startedAt: number | null = null;
  /**
   * Freezes the elapsed time at the stop, so that waiting for the last sound doesn't lengthen the
   * talk.
   */
  private stoppedAt: number | null = null;
  /**
   * Set by the first stop and never cleared. It also marks the recording as ended for mark() and
   * rotate().
   */
  private reason: LiveStopReason | null = null;
  private isFinished = false;
  private nextIndex = 0;
  private emitted = 0;
  /** Segments whose sound is still to come. */
  private pending = 0;
  private marks: number[] = [];
  private rotation = 0;
  private limit = 0;
  private forgetPage = () => {};
  private releaseBusy = () => {};

  constructor(private readonly options: LiveRecorderOptions) {}

  async acquire(): Promise<void> {
    // A microphone that is already held is kept instead of being asked for twice.
    this.stream ??= await this.options.env.openMicrophone();
  }

  start(): void {
    if (!this.stream) throw new Error("MIC_NOT_ACQUIRED");
    if (this.startedAt !== null) return;
    const { env, maxSeconds } = this.options;
    this.startedAt = env.now();
    this.forgetPage = env.onLeave(() => this.stop("hidden"));
    this.releaseBusy = acquireMicBusy();
    this.limit = env.setTimer(() => this.stop("limit"), maxSeconds * 1000);
    // Last, because it may fail and stop at once. That stop has to find the timer, the page
    // listener and the busy sign in place to undo them.
    this.rotate(this.stream);
  }

  get recording(): boolean {
    return this.startedAt !== null && this.reason === null;
  }

  elapsedSec(): number {
    if (this.startedAt === null) return 0;
    const { env, maxSeconds } = this.options;
    const ms = (this.stoppedAt ?? env.now()) - this.startedAt;
    // Whole seconds, rounded down: 59.9 seconds are still 59. A limit timer that fires late can't
    // push the figure over the maximum.
    return clamp(Math.floor(ms / 1000), 0, maxSeconds);
  }

  /** The second that was marked; undefined when nothing was. */
  mark(): number | undefined {
    if (!this.recording || this.marks.length >= LIVE_TALK_MARKS_MAX) return undefined;
    const second = this.elapsedSec();
    this.marks.push(second);
    return second;
  }

  markSeconds = (): number[] => [...this.marks];

  /** Only the first stop counts. */
  stop(reason: LiveStopReason): void {
    if (this.reason) return;
    this.reason = reason;
    // Never started, so there is no segment to wait for and no end to report.
    if (this.startedAt === null) {
      this.release();
      return;
    }
    const { env } = this.options;
    this.stoppedAt = env.now();
    env.clearTimer(this.rotation);
    env.clearTimer(this.limit);
    this.forgetPage();
    this.options.onEnding?.(this.elapsedSec());
    if (this.current) this.endSegment(this.current);
    // Needed when no segment is pending, as when the first one could not begin: no onstop would
    // come to report the end.
    this.finishOnceDone();
  }

  release(): void {
    this.releaseBusy();
    for (const track of this.stream?.getTracks() ?? []) track.stop();
    this.stream = null;
  }

  private beginSegment(stream: MediaStream): void {
    const { env, chunkSeconds } = this.options;
    const recorder = env.createRecorder(stream);
    // Index, start and parts belong to this segment alone. Its sound arrives when the fields of
    // the class already speak of the next one.
    const index = this.nextIndex;
    const startedAt = env.now();
    const parts: Blob[] = [];
    recorder.ondataavailable = ({ data }) => {
      if (data.size > 0) parts.push(data);
    };
    recorder.onerror = () => this.stop("error");
    recorder.onstop = () => {
      // It stopped by itself: the microphone has gone.
      if (this.current === recorder) this.stop("error");
      this.emit(index, parts, recorder.mimeType, (this.stoppedAt ?? env.now()) - startedAt);
      this.pending -= 1;
      this.finishOnceDone();
    };
    // In one piece, when it stops.
    recorder.start();
    // Counted only after start() has succeeded. If it throws, pending stays as it was and the end
    // doesn't wait for sound that can't come.
    this.nextIndex += 1;
    this.pending += 1;
    this.current = recorder;
    this.rotation = env.setTimer(() => this.rotate(stream), chunkSeconds * 1000);
  }

  private rotate(stream: MediaStream): void {
    if (this.reason) return;
    const previous = this.current;
    try {
      this.beginSegment(stream);
      // By now current is the new recorder, so the old one's onstop isn't taken for a lost
      // microphone.
      if (previous) this.endSegment(previous);
    } catch {
      this.stop("error");
    }
  }

  private endSegment(recorder: MediaRecorder): void {
    // It has stopped already, and its own onstop takes it off the pending count. Counting it here
    // too would end the recording early.
    if (recorder.state === "inactive") return;
    try {
      recorder.stop();
    } catch {
      // A recorder that can't be stopped is no longer waited for, or the end would never be
      // reported.
      this.pending -= 1;
    }
  }

  private emit(index: number, parts: Blob[], recorderType: string, ms: number): void {
    const mimeType = recorderType || parts[0]?.type || "audio/mp4";
    const bytes = new Blob(parts, { type: mimeType });
    if (bytes.size === 0) return;
    this.emitted += 1;
    // The overlap may make a segment a little longer than its minute: 60.6 seconds round to 61 and
    // are cut to 60. A last bit of 0.3 seconds counts as 1.
    const durationSec = clamp(Math.round(ms / 1000), 1, this.options.chunkSeconds);
    this.options.onChunk({ index, bytes, mimeType, durationSec });
  }

  private finishOnceDone(): void {
    if (!this.reason || this.pending > 0 || this.isFinished) return;
    this.isFinished = true;
    // The microphone is free before the owner hears of the end, since sending may take long after
    // that.
    this.release();
    const durationSec = this.elapsedSec();
    this.options.onStopped({ reason: this.reason, durationSec, chunks: this.emitted });
  }
}
