import { timeLimit } from "../../../core/api/wall-clock";
import { DAY_MS } from "../../../core/app-day";
import { pause, pauseOrOnline } from "../../../core/util/pause";
import { sha256Hex } from "../../../core/util/sha256-hex";
import type { ChunkInfo, LiveSpeechChunkSlot } from "../live-talk-api";
import { isLineLost, isRetryableLiveError } from "../live-talk-model";
import type { LiveChunk } from "./live-recorder";

export interface LiveUploadOptions {
  chunkUrl(chunk: ChunkInfo): Promise<LiveSpeechChunkSlot>;
  put(uploadUrl: string, bytes: Blob, mimeType: string): Promise<void>;
  transcribe(index: number): Promise<void>;
  checksum(bytes: Blob): Promise<string>;
  onProgress?(counts: { uploaded: number; failed: number; queued: number }): void;
  /** The minute under way waits for the line, or no longer does. */
  onLine?(isLost: boolean): void;
}

/** After the first failure, the second, and all that follow. */
const RETRY_MS = [1000, 3000, 6000];
const LINE_RETRY_MS = 6000;
const UPLOAD_TRIES = 4;
const TRANSCRIBE_TRIES = 2;
/** The server forgets a talk that didn't end within a day. */
const LINE_WAIT_MS = DAY_MS;

/** Sends the chunks one after another, in their order. It goes on when the screen has closed. */
export class LiveUploadQueue {
  private waiting: LiveChunk[] = [];
  private uploaded: number[] = [];
  private failed: number[] = [];
  private worker: Promise<void> | null = null;

  constructor(private readonly options: LiveUploadOptions) {}

  enqueue(chunk: LiveChunk): void {
    this.waiting.push(chunk);
    this.report();
    this.worker ??= this.work();
  }

  /** Which chunks have arrived and which never will, once none is under way. */
  async drain(): Promise<{ uploaded: number[]; failed: number[] }> {
    while (this.worker) await this.worker;
    return { uploaded: [...this.uploaded], failed: [...this.failed] };
  }

  snapshot() {
    const { uploaded, failed, waiting } = this;
    return { uploaded: uploaded.length, failed: failed.length, queued: waiting.length };
  }

  private report(): void {
    this.options.onProgress?.(this.snapshot());
  }

  private async work(): Promise<void> {
    for (let chunk = this.waiting.shift(); chunk; chunk = this.waiting.shift()) {
      await this.send(chunk);
    }
    this.worker = null;
  }

  private async send({ index, bytes, mimeType, durationSec }: LiveChunk): Promise<void> {
    const { put, transcribe, checksum } = this.options;
    try {
      const checksumSha256 = await checksum(bytes);
      const info = { index, mimeType, byteSize: bytes.size, checksumSha256, durationSec };
      await this.upload(info, (uploadUrl) => put(uploadUrl, bytes, mimeType));
    } catch {
      this.failed.push(index);
      return this.report();
    }
    this.uploaded.push(index);
    this.report();
    // What isn't written down now will be when the talk is over.
    await insist(() => transcribe(index), TRANSCRIBE_TRIES).catch(() => {});
  }

  /** Storages let an address run out while a minute waits: it then goes to a new one. */
  private async upload(info: ChunkInfo, put: (uploadUrl: string) => Promise<void>): Promise<void> {
    const openSlot = () => this.insist(() => this.options.chunkUrl(info));
    let { uploadUrl } = await openSlot();
    let failure: unknown;
    await this.insist(async () => {
      if (isLineLost(failure)) ({ uploadUrl } = await openSlot());
      try {
        await put(uploadUrl);
      } catch (error) {
        const isRefusedLate = failure !== undefined && !isRetryableLiveError(error);
        failure = error;
        if (!isRefusedLate) throw error;
        ({ uploadUrl } = await openSlot());
        await put(uploadUrl);
      }
    });
  }

  /** A lost line uses up no try: what was said waits for it. */
  private insist<T>(act: () => Promise<T>): Promise<T> {
    const isHopeless = timeLimit(LINE_WAIT_MS);
    return insist(async () => {
      while (true) {
        try {
          const answer = await act();
          this.options.onLine?.(false);
          return answer;
        } catch (error) {
          const waits = isLineLost(error) && !isHopeless();
          this.options.onLine?.(waits);
          if (!waits) throw error;
          await pauseOrOnline(LINE_RETRY_MS);
        }
      }
    }, UPLOAD_TRIES);
  }
}

async function insist<T>(act: () => Promise<T>, tries: number): Promise<T> {
  for (let failures = 1; ; failures += 1) {
    try {
      return await act();
    } catch (error) {
      if (failures >= tries || !isRetryableLiveError(error)) throw error;
      await pause(RETRY_MS[failures - 1] ?? 6000);
    }
  }
}

/** Zeros where the page can't work it out. */
export const chunkChecksum = async (chunk: Blob) =>
  globalThis.crypto?.subtle ? sha256Hex(await chunk.arrayBuffer()) : "0".repeat(64);
