/*
 * Turns what can go wrong with the microphone into the few reasons that the hint can show. A
 * request runs through reopenMicStream, which hands on either a stream or a failure, provided that
 * the request is still current; micHintReason then weighs that failure against silence and a muted
 * track.
 */
import {
  acquireMicStream,
  CANCELLED_MESSAGE,
  hasLiveMicStream,
  releaseMicSession,
} from "../../../voice/mic/mic-session";

export type MicFailure = "denied" | "busy" | "unsupported";
export type MicHintReason = MicFailure | "silent";
export type RecheckResult = "granted" | "denied" | "busy" | "cancelled";

const BUSY_ERRORS: unknown[] = ["NotReadableError", "AbortError", "TrackStartError"];

const fieldsOf = (error: unknown) => (error ?? {}) as { name?: unknown; message?: unknown };

const micFailureReason = (error: unknown) =>
  BUSY_ERRORS.includes(fieldsOf(error).name) ? "busy" : "denied";

/**
 * A cancelled request shares the name AbortError with a busy microphone, and only the message
 * tells them apart. So this has to be asked before micFailureReason, which would call it "busy".
 */
const isMicRequestCancelled = (error: unknown) =>
  fieldsOf(error).name === "AbortError" && fieldsOf(error).message === CANCELLED_MESSAGE;

/** The shared session would hand out the very stream that hears nothing. */
export function freshMicStream(): Promise<MediaStream> {
  if (hasLiveMicStream()) releaseMicSession();
  return acquireMicStream({ processing: "raw" });
}

/** Neither callback is told of a request that was overtaken. */
export async function reopenMicStream(
  reopen: () => Promise<MediaStream>,
  isCurrent: () => boolean,
  onStream: (stream: MediaStream) => void,
  onFailure: (reason: MicFailure) => void,
): Promise<RecheckResult> {
  try {
    const stream = await reopen();
    if (!isCurrent()) return "cancelled";
    onStream(stream);
    return "granted";
  } catch (error) {
    // An error thrown by onStream lands here too, and is told as a failure of the microphone.
    if (!isCurrent() || isMicRequestCancelled(error)) return "cancelled";
    const reason = micFailureReason(error);
    onFailure(reason);
    return reason;
  }
}

export function micHintReason(
  failure: MicFailure | null,
  isTrackMuted: boolean,
  isSilent: boolean,
): MicHintReason | null {
  // A failure outranks silence. Without silence, a null failure means no hint, even if the track
  // is muted.
  if (failure || !isSilent) return failure;
  return isTrackMuted ? "busy" : "silent";
}

/** A phone mutes the track while a call or another app has the microphone. */
export function watchTrackMute(stream: MediaStream, onMuted: (isMuted: boolean) => void) {
  const [track] = stream.getAudioTracks();
  if (!track) return () => {};
  const tell = () => onMuted(track.muted);
  track.addEventListener("mute", tell);
  track.addEventListener("unmute", tell);
  // A track that is already muted sends no event for it, so the present state is told at once.
  tell();
  return () => {
    track.removeEventListener("mute", tell);
    track.removeEventListener("unmute", tell);
  };
}
