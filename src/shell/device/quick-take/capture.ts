/*
 * Runs one recording at a time through the phone's audio plugin and publishes its state as frozen
 * snapshots. Work on a capture goes through `runCapture` and work on the button's take through
 * `runQuickTake`; both refuse overlaps and hand over to `following`. `cancel` and `dispose` raise
 * `generation`, and work that finds its own number outdated ends in an error. Audio is read once
 * per handle and kept in `lastRead`, from which `publish` fills the snapshot; `publish` also takes
 * and frees the microphone.
 */
import * as v from "valibot";
import { acquireMicBusy } from "../../../core/bridge/mic-busy";
import type { ShellArguments } from "../../../core/host/platform";
import { callNative, hasNativeCall } from "../../../core/host/shell-plugin";
import {
  assertSessionScope,
  currentSession,
  onSessionChange,
  type SessionRecord,
} from "../../../core/session/scope";
import { markRecordingCut } from "../../../ui/resume/recording-cut";
import {
  type AdoptedTake,
  type CaptureStatus,
  captureErrorOf,
  isSameTake,
  NativeAudioCaptureError,
  parseAdoptedTake,
  parseAudio,
  parseCaptureStatus,
  parseNothing,
  type TakeMetadata,
  uuidSchema,
} from "./audio-answers";
import type { StopReason } from "./stop-reason";

/** The longest take of each kind, in seconds. */
const LONGEST = { diagnosis: 60, persuasion: 180, impromptu: 180, practice: 180, mentor: 60 };
export type CaptureProfile = keyof typeof LONGEST;

export interface CapturedTake {
  blob: Blob;
  format: "m4a";
  mimeType: "audio/mp4";
  bytes: number;
  durationSec: number;
  reason: StopReason;
}

export type CapturedQuickTake = CapturedTake & Pick<AdoptedTake, "recordedAt" | "topic">;

export interface CaptureSnapshot {
  state: "idle" | CaptureStatus["state"];
  captureId: string | null;
  elapsed: number;
  reason: StopReason | null;
  /** The last take that was read, also of an earlier capture. */
  take: CapturedTake | null;
}

const IDLE: CaptureSnapshot = Object.freeze({
  state: "idle",
  captureId: null,
  elapsed: 0,
  reason: null,
  take: null,
});

type ButtonGuard = () => Promise<boolean>;
/**
 * Shared by all instances; setting another guard replaces the former one.
 */
let buttonGuard: ButtonGuard | null = null;

/** While it answers true, the phone's button records and no capture begins. */
export function setButtonRecordingGuard(check: ButtonGuard): () => void {
  buttonGuard = check;
  return () => {
    // Removing an old guard must not take away one that was set after it.
    if (buttonGuard === check) buttonGuard = null;
  };
}

/**
 * Records with the phone's own recorder, and reads what its button has recorded. It serves the account
 * that was signed in when it was made, and no other: `cancel`, `dispose` and a change of account
 * overtake whatever is under way, which then ends in an error and shows nothing.
 */
export class QuickTakeCapture {
  private readonly owner: SessionRecord;
  private readonly unsubscribe: () => void;
  private isRetired = false;
  /** Moves when running work is overtaken. */
  private generation = 0;
  /**
   * The limit of the capture under way. Later answers are checked against it: with a limit of 60,
   * an `elapsed` of 61 is refused.
   */
  private longestSec = 0;
  private snapshot = IDLE;
  /**
   * Keeps the take beside its details, so that a repeated status with the same handle needs no
   * second reading.
   */
  private lastRead: { details: TakeMetadata; take: CapturedTake } | null = null;
  /**
   * Ids of captures that have begun; a start that answers with one of them again is refused.
   */
  private readonly seenCaptures = new Set<string>();
  private readonly readHandles = new Set<string>();
  /**
   * The key holds the operation and, for a start, its wish, as in "start:practice:180". Only an
   * equal key shares the result.
   */
  private pending: { key: string; result: Promise<CaptureSnapshot> } | null = null;
  private isReadingQuickTake = false;
  private releaseMic: (() => void) | null = null;

  constructor() {
    if (!hasNativeCall()) throw new NativeAudioCaptureError("UNCONFIGURED");
    const session = currentSession();
    const isKnown = session?.provider === "native" && v.is(uuidSchema, session.accountId);
    if (!isKnown || !Number.isSafeInteger(session.epoch)) {
      throw new NativeAudioCaptureError("AUTHENTICATION_REQUIRED");
    }
    this.owner = session;
    // A session change only prompts a check; the object is retired if its owner no longer passes
    // it.
    this.unsubscribe = onSessionChange(() => this.disposeUnlessOwned());
  }

  getSnapshot(): CaptureSnapshot {
    this.assertCurrent();
    return this.snapshot;
  }

  async start(wish: { profile: CaptureProfile; maxSeconds: number }): Promise<CaptureSnapshot> {
    // Read before the queue is looked at, so a bad wish gets INVALID_ARGUMENTS even while other
    // work runs.
    const { profile, maxSeconds } = readWish(wish);
    return this.runCapture(`start:${profile}:${maxSeconds}`, async (generation) => {
      const { state } = this.snapshot;
      const isCapturing = state === "recording" || state === "requestingPermission";
      if (isCapturing || (await buttonGuard?.())) throw new NativeAudioCaptureError("BUSY");
      // Waiting for the guard gave a cancel or a change of account time to come in between.
      this.assertCurrent(generation);
      const before = { snapshot: this.snapshot, longestSec: this.longestSec };
      this.longestSec = maxSeconds;
      this.publish({ ...IDLE, state: "requestingPermission" });
      try {
        const answer = await this.call("start", { profile, maxSeconds });
        // Awaited here rather than just returned, or a failure in `begin` would pass by the catch
        // and the old snapshot wouldn't be restored.
        return await this.begin(parseCaptureStatus(answer, maxSeconds), generation);
      } catch (error) {
        // Overtaken work must not put its old snapshot over what the cancel, or a newer start, has
        // published.
        if (!this.isRetired && generation === this.generation) {
          this.longestSec = before.longestSec;
          this.publish(before.snapshot);
        }
        throw error;
      }
    });
  }

  status(): Promise<CaptureSnapshot> {
    return this.ask("status");
  }

  stop(): Promise<CaptureSnapshot> {
    return this.ask("stop");
  }

  async cancel(): Promise<void> {
    this.assertCurrent();
    const { captureId } = this.snapshot;
    // Raised first, so that running work counts as overtaken. Emptying `pending` then lets a new
    // start begin without waiting for the old one.
    this.generation += 1;
    const { generation } = this;
    this.pending = null;
    // Only the take of the cancelled capture is dropped; one from an earlier capture stays in the
    // snapshot. This has to come before `publish`, which copies the take from here.
    if (this.lastRead?.details.captureId === captureId) this.lastRead = null;
    this.publish(IDLE);
    // A start that still waits for its answer has no id yet; `begin` cancels it when the answer
    // comes.
    if (!captureId) return;
    await this.following(generation, async () =>
      parseNothing(await this.call("cancel", { captureId })),
    );
  }

  /** What the phone's button has recorded. The shell hands it over once; null when nothing waits. */
  readQuickTake(): Promise<CapturedQuickTake | null> {
    return this.runQuickTake(async (generation) => {
      const waiting = await this.adopt(generation);
      if (!waiting) return null;
      const { details, recordedAt, topic } = waiting;
      const take = await this.read(details, generation);
      return Object.freeze({ ...take, recordedAt, topic });
    });
  }

  /** False when nothing waited. */
  discardQuickTake(): Promise<boolean> {
    return this.runQuickTake(async (generation) => {
      const waiting = await this.adopt(generation);
      if (!waiting) return false;
      // The handle is known only from adopting the take, so a discard adopts too, but never asks
      // for the audio.
      parseNothing(await this.call("discard", { handle: waiting.details.handle }));
      return true;
    });
  }

  dispose(): void {
    if (this.isRetired) return;
    this.isRetired = true;
    this.generation += 1;
    this.unsubscribe();
    // Read before `publish(IDLE)` clears it, or the phone would go on recording.
    const { captureId } = this.snapshot;
    this.lastRead = null;
    this.publish(IDLE);
    this.pending = null;
    this.seenCaptures.clear();
    this.readHandles.clear();
    // `call` doesn't check for retirement, so this still goes out from a retired object.
    if (captureId) this.tell("cancel", { captureId });
  }

  /** One at a time. Who asks for the same meanwhile gets the same answer. */
  private async runCapture(
    key: string,
    work: (generation: number) => Promise<CaptureSnapshot>,
  ): Promise<CaptureSnapshot> {
    this.assertCurrent();
    if (this.pending?.key === key) return this.pending.result;
    if (this.pending || this.isReadingQuickTake) throw new NativeAudioCaptureError("BUSY");
    const { generation } = this;
    // Takes the generation of this moment; a cancel from here on makes the result an error.
    const pending = { key, result: this.following(generation, () => work(generation)) };
    this.pending = pending;
    try {
      return await pending.result;
    } finally {
      // After a cancel the field may already belong to newer work, which must not be cleared by
      // the older one ending.
      if (this.pending === pending) this.pending = null;
    }
  }

  private async runQuickTake<T>(work: (generation: number) => Promise<T>): Promise<T> {
    this.assertCurrent();
    if (this.pending || this.isReadingQuickTake) throw new NativeAudioCaptureError("BUSY");
    // Unlike `pending`, this isn't reset by a cancel; it holds until the work itself has settled.
    this.isReadingQuickTake = true;
    const { generation } = this;
    try {
      return await this.following(generation, () => work(generation));
    } finally {
      this.isReadingQuickTake = false;
    }
  }

  /** Work that was overtaken says so, however it ended. */
  private async following<T>(generation: number, work: () => Promise<T>): Promise<T> {
    try {
      return await work();
    } finally {
      // A throw in `finally` replaces both a result and an error, so a plugin failure after a
      // cancel comes out as CAPTURE_RETIRED.
      this.assertCurrent(generation);
    }
  }

  private async begin(status: CaptureStatus, generation: number) {
    const { captureId } = status;
    try {
      this.assertCurrent(generation);
    } catch (error) {
      // The phone is recording although nobody wants it any more, and only this answer has told
      // the id needed to stop it.
      this.tell("cancel", { captureId });
      throw error;
    }
    if (this.seenCaptures.has(captureId)) throw new NativeAudioCaptureError("INVALID_RESPONSE");
    this.seenCaptures.add(captureId);
    return this.apply(status, generation);
  }

  private ask(operation: "status" | "stop") {
    return this.runCapture(operation, async (generation) => {
      const { captureId } = this.snapshot;
      if (!captureId) throw new NativeAudioCaptureError("STALE_CAPTURE");
      try {
        const answer = await this.call(operation, { captureId });
        this.assertCurrent(generation);
        const status = parseCaptureStatus(answer, this.longestSec, captureId);
        return await this.apply(status, generation);
      } catch (error) {
        // Checked again on failure: overtaken work must not send a cancel or publish a cancelled
        // state over a newer one.
        this.assertCurrent(generation);
        const { code } = error as NativeAudioCaptureError;
        // An answer that can't be relied on ends the capture. Other failures, such as BUSY, leave
        // the snapshot as it was, so the question can be asked again.
        if (code === "INVALID_AUDIO" || code === "INVALID_RESPONSE") {
          this.tell("cancel", { captureId });
          this.publish({ ...IDLE, state: "cancelled", captureId, reason: "invalidAudio" });
        }
        throw error;
      }
    });
  }

  /**
   * The take's details are split off, because the snapshot carries the audio that was read and not
   * the shell's description of it.
   */
  private async apply({ take: details, ...status }: CaptureStatus, generation: number) {
    if (details) {
      // The microphone is free as soon as the take has ended, however long it takes to read.
      this.publish(status);
      // A known handle must come with the same details as before; a new one is read first.
      if (details.handle !== this.lastRead?.details.handle) {
        this.lastRead = { details, take: await this.readOrDiscard(details, generation) };
      } else if (!isSameTake(details, this.lastRead.details)) {
        throw new NativeAudioCaptureError("INVALID_RESPONSE");
      }
    }
    // After a reading this is the second publish: the first still showed the previous take, this
    // one shows the new.
    return this.publish(status);
  }

  private async readOrDiscard(details: TakeMetadata, generation: number) {
    // Noted before `read` marks the handle. If it had been read earlier, the failure is only a
    // repeated request and nothing is discarded.
    const wasRead = this.readHandles.has(details.handle);
    try {
      return await this.read(details, generation);
    } catch (error) {
      if (!wasRead) this.tell("discard", { handle: details.handle });
      throw error;
    }
  }

  private async read(details: TakeMetadata, generation: number): Promise<CapturedTake> {
    const { handle, mimeType, bytes, durationSec, reason } = details;
    if (this.readHandles.has(handle)) throw new NativeAudioCaptureError("STALE_CAPTURE");
    // Marked before the call, so a reading that fails uses up the handle too.
    this.readHandles.add(handle);
    const answer = await this.call("readOnce", { handle });
    this.assertCurrent(generation);
    const blob = new Blob([parseAudio(answer, details)], { type: mimeType });
    return Object.freeze({ blob, format: "m4a", mimeType, bytes, durationSec, reason });
  }

  private async adopt(generation: number): Promise<AdoptedTake | null> {
    const answer = await this.call("adoptQuickTake", {});
    this.assertCurrent(generation);
    return parseAdoptedTake(answer);
  }

  private publish(status: Omit<CaptureSnapshot, "take">): CaptureSnapshot {
    this.snapshot = Object.freeze({ ...status, take: this.lastRead?.take ?? null });
    const { state, reason } = status;
    // Repeated "recording" answers keep the one hold they have. Any other state gives it back.
    if (state === "recording") this.releaseMic ??= acquireMicBusy();
    else if (this.releaseMic) {
      const wasLeft = reason === "inactive" || reason === "background";
      // Inside the branch that frees the microphone, so publishing the same stopped status twice
      // marks the cut once.
      if (state === "stopped" && wasLeft) markRecordingCut();
      this.releaseMic();
      this.releaseMic = null;
    }
    return this.snapshot;
  }

  /**
   * Without an argument it compares the generation with itself, so only ownership and retirement
   * are checked.
   */
  private assertCurrent(generation = this.generation): void {
    this.disposeUnlessOwned();
    // Comes before the comparison, since `dispose` raises the generation as well and would
    // otherwise be reported as CAPTURE_RETIRED.
    if (this.isRetired) throw new NativeAudioCaptureError("SESSION_RETIRED");
    if (generation !== this.generation) throw new NativeAudioCaptureError("CAPTURE_RETIRED");
  }

  /**
   * Retires the object when its session no longer holds or the shell can't be called any more. It
   * returns quietly either way; `assertCurrent` does the throwing.
   */
  private disposeUnlessOwned(): void {
    try {
      assertSessionScope(this.owner);
      if (!hasNativeCall()) this.dispose();
    } catch {
      this.dispose();
    }
  }

  private async call(operation: string, args: ShellArguments): Promise<unknown> {
    try {
      return await callNative("SanvelNativeAudio", operation, args);
    } catch (error) {
      // Whatever was thrown becomes an error with one of our codes, which `ask` relies on when it
      // reads `code`.
      throw captureErrorOf(error);
    }
  }

  /** Cleans up; nobody waits for it. */
  private tell(operation: string, args: ShellArguments): void {
    // The failure is swallowed here, or it would surface as an unhandled rejection.
    this.call(operation, args).catch(() => {});
  }
}

function readWish(wish: { profile: CaptureProfile; maxSeconds: number }) {
  const schema = v.strictObject({
    profile: v.picklist(Object.keys(LONGEST) as CaptureProfile[]),
    maxSeconds: v.pipe(v.number(), v.gtValue(0)),
  });
  const read = v.safeParse(schema, wish);
  // The limit depends on the profile: 61 seconds are too many for "diagnosis" but fine for
  // "practice". Extra keys are refused by the strict schema.
  if (!read.success || read.output.maxSeconds > LONGEST[read.output.profile]) {
    throw new NativeAudioCaptureError("INVALID_ARGUMENTS");
  }
  return read.output;
}
