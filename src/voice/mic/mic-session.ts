import { onGenerationChange } from "../../core/session/scope";
import { onPageLeft } from "../../core/util/on-page-left";
import { untilInSight } from "../../core/util/on-return";
import { setMicrophoneProbe } from "../../ui/sound/cues";

/*
 * The page's one microphone. Whoever listens takes the same stream here, and it goes as soon as the
 * page is hidden or left, whatever screen holds it.
 */

/** "raw" is the voice as it sounds, for exercises that measure it; takes are recorded with "voice". */
export type MicProcessing = "voice" | "raw";

export const CANCELLED_MESSAGE = "Microphone request cancelled";

interface Request {
  processing: MicProcessing;
  stream: Promise<MediaStream>;
}

let shared: { stream: MediaStream; processing: MicProcessing } | null = null;
let pending: Request | null = null;
/** Moves with every release. A request that sees it move has been called off. */
let generation = 0;
let isBusyElsewhere: (() => Promise<boolean>) | null = null;
let watchesPage = false;

onGenerationChange(releaseMicSession);
setMicrophoneProbe(hasLiveMicStream);

export const micCaptureSupported = () =>
  typeof globalThis.navigator?.mediaDevices?.getUserMedia === "function" &&
  typeof globalThis.MediaRecorder === "function";

export function hasLiveMicStream(): boolean {
  return shared?.stream.getTracks().some((track) => track.readyState === "live") ?? false;
}

/** While the guard answers true, another take is being recorded outside the page and nobody gets the microphone. */
export function blockMicWhile(guard: () => Promise<boolean>): () => void {
  isBusyElsewhere = guard;
  return () => {
    if (isBusyElsewhere === guard) isBusyElsewhere = null;
  };
}

/** Fails with "UNSUPPORTED", with the platform's own error, or with an `AbortError` once released. */
export async function acquireMicStream({
  processing = "voice",
}: {
  processing?: MicProcessing;
} = {}): Promise<MediaStream> {
  if (!micCaptureSupported()) throw new Error("UNSUPPORTED");
  watchPage();
  const ticket = generation;

  if (await isBusyElsewhere?.()) {
    throw new DOMException("A take from the button is recording", "NotReadableError");
  }
  assertNotReleased(ticket);

  while (pending && pending.processing !== processing) {
    await pending.stream.catch(() => {});
    assertNotReleased(ticket);
  }
  if (pending) return pending.stream;
  if (shared?.processing === processing && hasLiveMicStream()) return shared.stream;

  const request: Request = { processing, stream: openStream(processing, ticket) };
  pending = request;
  try {
    return await request.stream;
  } finally {
    if (pending === request) pending = null;
  }
}

export function releaseMicSession(): void {
  generation += 1;
  pending = null;
  const stream = shared?.stream;
  shared = null;
  if (stream) stopTracks(stream);
}

function watchPage() {
  if (watchesPage) return;
  watchesPage = true;
  onPageLeft(releaseMicSession);
}

async function openStream(processing: MicProcessing, ticket: number): Promise<MediaStream> {
  const current = shared?.stream;
  if (current && hasLiveMicStream()) {
    const hasSwitched = await switchProcessing(current, processing);
    assertNotReleased(ticket);
    if (hasSwitched) {
      shared = { stream: current, processing };
      return current;
    }
    shared = null;
    stopTracks(current);
  }

  // Whoever is called away during a countdown speaks once they are back.
  await untilInSight();
  assertNotReleased(ticket);
  const stream = await requestStream(processing);
  if (ticket !== generation) stopTracks(stream);
  assertNotReleased(ticket);
  shared = { stream, processing };
  return stream;
}

function assertNotReleased(ticket: number) {
  if (ticket !== generation) throw new DOMException(CANCELLED_MESSAGE, "AbortError");
}

const constraintsOf = (processing: MicProcessing) => {
  const isOn = processing === "voice";
  return { echoCancellation: isOn, noiseSuppression: isOn, autoGainControl: isOn };
};

async function requestStream(processing: MicProcessing): Promise<MediaStream> {
  const request = (audio: MediaStreamConstraints["audio"]) =>
    navigator.mediaDevices.getUserMedia({ audio });
  // Left to itself, each platform processes a voice as it does best.
  if (processing === "voice") return request(true);
  try {
    return await request(constraintsOf("raw"));
  } catch (error) {
    const { name } = error as Error;
    if (name === "OverconstrainedError" || name === "TypeError") return request(true);
    throw error;
  }
}

/** Some platforms take new constraints without a word and go on as before; their settings tell. */
async function switchProcessing(stream: MediaStream, processing: MicProcessing): Promise<boolean> {
  const constraints = constraintsOf(processing);
  const tracks = stream.getAudioTracks();
  try {
    await Promise.all(tracks.map((track) => track.applyConstraints(constraints)));
  } catch {
    return false;
  }
  const holds = (track: MediaStreamTrack) => {
    const settings = track.getSettings();
    return Object.entries(constraints).every(([name, isOn]) => {
      const reported = settings[name as keyof typeof constraints];
      return reported === undefined || reported === isOn;
    });
  };
  return tracks.length > 0 && tracks.every(holds);
}

function stopTracks(stream: MediaStream) {
  for (const track of stream.getTracks()) track.stop();
}
