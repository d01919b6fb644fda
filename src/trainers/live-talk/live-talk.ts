/*
 * Holds the state of the long-talk screen and leads one recording from consent through microphone,
 * upload and analysis to its result. A start creates a recorder and an upload queue for one server
 * recording: the recorder hands over chunks, the queue sends them, and the recorder's end leads to
 * finish() and then follow(). Views change only through show(), which does nothing once the screen
 * is closed, so the same code can go on working unseen. Alongside, a note on the device records
 * how far the talk has come, and it is dropped when the server has heard of the end or the talk is
 * cancelled.
 */
import { aiConsentBeforeStart } from "../../api/coach/ai-consent";
import { notifyPracticeSaved } from "../../core/api/cache";
import { isAiConsentDeclined } from "../../core/api/errors";
import { stopwatch, timeLimit } from "../../core/api/wall-clock";
import { hapticNotify, hapticSelection } from "../../core/bridge/haptics";
import { StaleSessionError } from "../../core/session/scope";
import { createStore } from "../../core/store";
import { pauseOrOnline } from "../../core/util/pause";
import { randomUuid } from "../../core/util/random-uuid";
import { enqueueToast } from "../../ui/toast/toast-queue";
import { createEndedTalks, endLeftTalks } from "./ended-talks";
import {
  acceptLiveSpeechConsent,
  cancelLiveRecording,
  type FinishedTalk,
  finishLiveRecording,
  forgetLiveRecording,
  getLiveRecording,
  getLiveSpeechState,
  type LiveSpeechMode,
  type LiveSpeechRecording,
  type LiveSpeechState,
  listLiveRecordings,
  requestChunkSlot,
  startLiveRecording,
  transcribeLiveChunk,
  uploadLiveChunk,
} from "./live-talk-api";
import {
  defaultLivePlan,
  isLineLost,
  isRetryableLiveError,
  LIVE_TALK_DECLINED_TEXT,
  LIVE_TALK_FINISH_DECLINED_TEXT,
  LIVE_TALK_LOST_NOTICE,
  LIVE_TALK_STOP_NOTES,
  liveTalkFailureText,
  liveTalkMicErrorText,
  liveTalkPlanOptions,
  liveTalkStartErrorText,
} from "./live-talk-model";
import { LiveRecorder, type LiveRecorderOptions } from "./recorder/live-recorder";
import type { LiveRecorderEnv } from "./recorder/recorder-env";
import { chunkChecksum, LiveUploadQueue } from "./recorder/upload-queue";

export type LiveTalkView =
  | { kind: "loading" | "load_error" | "consent" | "setup" | "mic" | "recording" | "slow" | "list" }
  /** The last minutes are sent, then the whole is analysed; the note says why the recording ended. */
  | { kind: "sending" | "analyzing"; note: string | null }
  | { kind: "result"; recording: LiveSpeechRecording; back: "setup" | "list" };

export interface LiveTalkState {
  view: LiveTalkView;
  /** What this person may record now; null until it was loaded. */
  speech: LiveSpeechState | null;
  mode: LiveSpeechMode;
  plannedMinutes: number;
  error: string | null;
  /** A start or a consent is on its way. */
  isBusy: boolean;
  elapsedSec: number;
  marks: readonly number[];
  /**
   * The total grows as the recorder hands chunks over, while the uploaded count comes from the
   * queue. The gap between them is what still waits or was refused.
   */
  chunks: { uploaded: number; total: number };
  /** What was recorded waits on the device until the line is back. */
  isLineLost: boolean;
  /** Null while they load. */
  items: readonly LiveSpeechRecording[] | null;
  /**
   * Tells a failed list from one that is loading, since items is null in both cases.
   */
  hasListFailed: boolean;
}

const AT_FIRST: LiveTalkState = {
  view: { kind: "loading" },
  speech: null,
  mode: "my_speech",
  plannedMinutes: 10,
  error: null,
  isBusy: false,
  elapsedSec: 0,
  marks: [],
  chunks: { uploaded: 0, total: 0 },
  isLineLost: false,
  items: null,
  hasListFailed: false,
};

/**
 * Both the recorder's chunk length and the chunk count in the device's note rest on this, so the
 * two can't drift apart.
 */
const CHUNK_SEC = 60;
const CLOCK_MS = 500;
const POLL_MS = 5_000;
/** A finish that was not heard of for so long is asked for again. */
const FINISH_AGAIN_MS = 160_000;
const SLOW_MS = 6 * 60_000;

/**
 * Also true for recordings that ended badly. Only "done" counts as a practice.
 */
const hasEnded = ({ status }: LiveSpeechRecording) =>
  ["done", "failed", "expired"].includes(status);

/**
 * A long recording from the consent to its analysis. What was recorded is sent to its end also after
 * the screen has closed; then only nothing is shown any more.
 */
export function createLiveTalk({
  token,
  env,
  onClose,
}: {
  token: string;
  env: LiveRecorderEnv;
  onClose: () => void;
}) {
  const state = createStore(AT_FIRST);
  const endedTalks = createEndedTalks();
  // Every change of the state passes this flag. Work that outlives the screen reads it to decide
  // whether to show, to toast or to stop.
  let isOpen = false;
  // Set only while a recording runs. Before and after that, mark, stop and close find null here
  // and do nothing to a recorder.
  let active: LiveRecorder | null = null;
  let clock: ReturnType<typeof setInterval> | undefined;

  // The merge is shallow: nested values such as chunks must be passed whole, or their other fields
  // are lost.
  function show(change: Partial<LiveTalkState>) {
    if (isOpen) state.set({ ...state.get(), ...change });
  }
  // Takes only the views that need nothing but their kind. Those with a note or a recording have
  // to be shown with their data.
  const showView = (kind: Exclude<LiveTalkView, { note: unknown } | { back: unknown }>["kind"]) =>
    show({ view: { kind } });

  const showResult = (recording: LiveSpeechRecording) =>
    show({ view: { kind: "result", recording, back: "setup" } });

  async function load(): Promise<void> {
    // Not awaited, so that talks left from an earlier visit don't hold up the screen.
    void endLeftTalks(token);
    showView("loading");
    try {
      const speech = await getLiveSpeechState(token);
      show({
        speech,
        plannedMinutes: defaultLivePlan(speech.minutes.maxPlan),
        view: { kind: speech.consent.accepted ? "setup" : "consent" },
      });
    } catch {
      showView("load_error");
    }
  }

  /** What may be recorded has changed meanwhile. */
  async function refresh(): Promise<void> {
    // A failure is swallowed: the figures that are shown already stay, and the speaker's error
    // message isn't covered by another.
    const speech = await getLiveSpeechState(token).catch(() => null);
    if (!speech) return;
    const { maxPlan } = speech.minutes;
    const { plannedMinutes } = state.get();
    // The chosen length survives if the new limit still offers it. Otherwise the default for that
    // limit takes its place.
    const isStillOffered = liveTalkPlanOptions(maxPlan).includes(plannedMinutes);
    show({ speech, plannedMinutes: isStillOffered ? plannedMinutes : defaultLivePlan(maxPlan) });
  }

  async function accept(): Promise<void> {
    const { speech, isBusy } = state.get();
    if (!speech || isBusy) return;
    show({ isBusy: true, error: null });
    try {
      await acceptLiveSpeechConsent(token, speech.consent.version);
      // The accepted consent is noted in the state at hand, which saves a second load before the
      // setup is shown.
      const consent = { ...speech.consent, accepted: true };
      show({ speech: { ...speech, consent }, view: { kind: "setup" } });
    } catch {
      show({ error: "Не получилось сохранить согласие. Попробуйте ещё раз." });
    }
    show({ isBusy: false });
  }

  // Goes from consent to microphone to server, and only then records. The screen may close during
  // each of these waits, so isOpen is checked after each, and what was obtained by then is given
  // back.
  async function start(): Promise<void> {
    const { speech, isBusy, mode, plannedMinutes } = state.get();
    if (!speech || isBusy) return;
    show({ error: null, isBusy: true });
    const refuse = (error: string) => show({ error, isBusy: false, view: { kind: "setup" } });

    // Both are filled once the server has answered. The recorder's callbacks read them when they
    // run, which is after recorder.start() at the very end.
    let id = "";
    let queue: LiveUploadQueue | null = null;
    // Notes on the device how long the talk is by now. 60 seconds give one chunk and 61 give two,
    // because a begun minute counts. The floor of one second keeps a talk that stops at once from
    // being noted with no chunks.
    function keepEnd(elapsedSec: number) {
      const durationSec = Math.max(1, elapsedSec);
      const chunkCount = Math.ceil(durationSec / CHUNK_SEC);
      endedTalks.keep(id, { durationSec, chunkCount, marks: recorder.markSeconds() });
    }
    const recorder = new LiveRecorder({
      env,
      chunkSeconds: CHUNK_SEC,
      maxSeconds: plannedMinutes * 60,
      onChunk(chunk) {
        const { chunks } = state.get();
        show({ chunks: { ...chunks, total: chunks.total + 1 } });
        // Noted before the chunk is queued, so the note doesn't depend on how its upload goes.
        keepEnd(recorder.elapsedSec());
        queue?.enqueue(chunk);
      },
      onEnding: keepEnd,
      onStopped: (end) => void finish(id, recorder, queue, end),
    });

    if (!(await aiConsentBeforeStart(token))) return refuse(LIVE_TALK_DECLINED_TEXT);
    // Closed while the consent was asked for: the phone isn't asked for its microphone any more.
    if (!isOpen) return;
    showView("mic");
    try {
      await recorder.acquire();
    } catch (error) {
      return refuse(liveTalkMicErrorText(error));
    }
    // Closed while the phone asked for the microphone: nothing has begun.
    if (!isOpen) return recorder.release();
    try {
      const plan = { clientRecordingId: randomUuid(), mode, plannedMinutes };
      // The parentheses let the answer's id go into the variable above, which the callbacks share.
      ({ id } = await startLiveRecording(token, plan));
    } catch (error) {
      // The microphone is given back before anything is shown or loaded, so that it isn't held
      // while the refresh waits for the server.
      recorder.release();
      if (isAiConsentDeclined(error)) return refuse(LIVE_TALK_DECLINED_TEXT);
      refuse(liveTalkStartErrorText(error, speech));
      return refresh();
    }
    queue = createQueue(id);
    // The server has a recording by now, so it must be cancelled there too. The device has no note
    // of it yet, and there is nothing to drop.
    if (!isOpen) {
      recorder.release();
      await cancelLiveRecording(token, id).catch(() => {});
      return;
    }
    active = recorder;
    // Begun before the recorder starts, because a recorder that fails at once already writes its
    // end into this note.
    endedTalks.begin(id);
    show({ marks: [], elapsedSec: 0, chunks: { uploaded: 0, total: 0 }, isLineLost: false });
    show({ isBusy: false, view: { kind: "recording" } });
    // Asks the recorder for the time instead of counting ticks, so delayed ticks make the display
    // late but never wrong.
    clock = setInterval(() => show({ elapsedSec: recorder.elapsedSec() }), CLOCK_MS);
    // Last: with a microphone that has gone meanwhile, this is the end of it too.
    recorder.start();
  }

  const createQueue = (id: string) =>
    new LiveUploadQueue({
      // Each chunk asks for an address of its own, so an address that has run out can be replaced
      // without touching the others.
      chunkUrl: (chunk) => requestChunkSlot(token, id, chunk),
      put: uploadLiveChunk,
      transcribe: (index) => transcribeLiveChunk(token, id, index),
      checksum: chunkChecksum,
      // Replaces only the uploaded count. The total belongs to onChunk and may have grown
      // meanwhile.
      onProgress: ({ uploaded }) => show({ chunks: { ...state.get().chunks, uploaded } }),
      onLine: (isLost) => show({ isLineLost: isLost }),
    });

  function mark() {
    // Undefined without a running recording and when the most marks are set already. Then there is
    // no haptic answer either.
    const second = active?.mark();
    if (second === undefined) return;
    hapticSelection();
    show({ marks: [...state.get().marks, second] });
  }

  async function finish(
    id: string,
    recorder: LiveRecorder,
    queue: LiveUploadQueue | null,
    { reason, durationSec }: Parameters<LiveRecorderOptions["onStopped"]>[0],
  ): Promise<void> {
    // Cleared first, so that a late tap on stop or mark no longer reaches a recorder that has
    // ended.
    active = null;
    clearInterval(clock);
    const note = LIVE_TALK_STOP_NOTES[reason] ?? null;
    show({ view: { kind: "sending", note } });
    // Waits until each chunk has arrived or was refused for good. Without a line this can take as
    // long as the line is gone.
    const { uploaded, failed } = (await queue?.drain()) ?? { uploaded: [], failed: [] };
    if (uploaded.length === 0) {
      // The note is dropped only when the cancelling worked. If it fails, the note stays, and the
      // next visit can settle the talk.
      await cancelLiveRecording(token, id, "NO_AUDIO").then(
        () => endedTalks.drop(id),
        () => {},
      );
      // The server may have ended the recording by itself meanwhile. Then its own outcome is shown
      // rather than the general error.
      const recording = await getLiveRecording(token, id).catch(() => null);
      // A closed screen can't show an error, so the loss is told in a toast.
      if (!isOpen) enqueueToast({ message: LIVE_TALK_LOST_NOTICE });
      else if (recording && hasEnded(recording)) showResult(recording);
      else show({ error: liveTalkFailureText("NO_AUDIO"), view: { kind: "setup" } });
      return refresh();
    }
    // Goes by the highest index, refused chunks included. With 0 uploaded and 1 refused it gives
    // 2, so the server learns that a minute is lacking. The list can't be empty here, as at least
    // one chunk was uploaded.
    const chunkCount = Math.max(...uploaded, ...failed) + 1;
    const marks = recorder.markSeconds();
    await follow(id, { durationSec: Math.max(1, durationSec), chunkCount, marks }, note);
  }

  /**
   * Asks for the analysis until the server has heard of it, whether the screen is open or not; then it
   * comes by itself. An open screen looks for it until it is there or takes too long.
   */
  async function follow(id: string, talk: FinishedTalk, note: string | null): Promise<void> {
    let waitedMs = stopwatch();
    // Due at once, so the first round asks for the finish. Later rounds only read until the limit
    // is set off again.
    let isDue = timeLimit(0);
    let isHeard = false;
    let isSlow = false;
    const isWatched = () => isOpen && !isSlow;
    show({ view: { kind: "analyzing", note } });
    while (true) {
      const asks = isDue();
      // Set before the request, so the 160 seconds count from the asking and not from its answer.
      if (asks) isDue = timeLimit(FINISH_AGAIN_MS);
      let recording: LiveSpeechRecording | null = null;
      let waitsForLine = false;
      try {
        recording = await (asks
          ? finishLiveRecording(token, id, talk)
          : getLiveRecording(token, id));
        // An answered finish is proof enough. A read proves it only when the status has moved on
        // from "recording", which also covers a finish that arrived while its answer was lost.
        isHeard ||= asks || recording.status !== "recording";
        // What asked for it was lost on its way.
        if (!isHeard) isDue = timeLimit(0);
      } catch (error) {
        // The session has changed, so this token is of no more use. The note is left on the
        // device.
        if (error instanceof StaleSessionError) return;
        if (isAiConsentDeclined(error)) return dropDeclined(id);
        const isHeldUp = isLineLost(error);
        // A finish that was refused for good counts as heard, since asking again would bring the
        // same answer. Without this the loop would never end for a closed screen.
        isHeard ||= asks && !isHeldUp && !isRetryableLiveError(error);
        waitsForLine = !isHeard && isHeldUp;
      }
      // Only now may the device forget the talk. Before that, the note is what lets a later visit
      // finish it.
      if (isHeard) endedTalks.drop(id);
      if (isWatched()) {
        show({ isLineLost: waitsForLine });
        if (recording && hasEnded(recording)) {
          if (recording.status === "done") {
            hapticNotify("success");
            notifyPracticeSaved();
          }
          showResult(recording);
          return refresh();
        }
        // Time without a line doesn't count towards "slow": the six minutes begin anew with each
        // round that waits for it.
        if (waitsForLine) waitedMs = stopwatch();
        // Once slow, the screen is no longer watched. The loop then ends if the server has heard,
        // and otherwise goes on unseen until it has.
        isSlow = waitedMs() > SLOW_MS;
        if (isSlow) showView("slow");
      }
      // Its speaker has left, and what they look at now shows their figures.
      if (isHeard && !isWatched()) return notifyPracticeSaved();
      await pauseOrOnline(POLL_MS);
      // Checked again after the pause, so that a screen closed during it costs no further read.
      if (isHeard && !isOpen) return notifyPracticeSaved();
    }
  }

  /** Consent was declined after the recording: it is cancelled. */
  async function dropDeclined(id: string): Promise<void> {
    endedTalks.drop(id);
    const isCancelled = await cancelLiveRecording(token, id).then(
      () => true,
      () => false,
    );
    if (!isCancelled) return showView("slow");
    show({ error: LIVE_TALK_FINISH_DECLINED_TEXT, view: { kind: "setup" } });
    if (isOpen) await refresh();
  }

  async function openList(): Promise<void> {
    // The object itself serves as a ticket: each opening makes a new one, and the answer is shown
    // only while the state still holds this very object.
    const view = { kind: "list" } as const;
    show({ items: null, hasListFailed: false, view });
    const items = await listLiveRecordings(token).catch(() => null);
    // Opened anew meanwhile, the list waits for its own answer.
    if (state.get().view === view) show({ items, hasListFailed: items === null });
  }

  /** Fails when the text could not be deleted. */
  async function forget(): Promise<void> {
    const { view } = state.get();
    if (view.kind !== "result") return;
    const recording = await forgetLiveRecording(token, view.recording.id);
    // The same check by identity: if the speaker has moved on while the text was deleted, their
    // new view isn't overwritten.
    if (state.get().view === view) show({ view: { ...view, recording } });
  }

  function back() {
    const { view, speech } = state.get();
    // Going back while recording doesn't leave the screen. It ends the talk, which is then sent as
    // after a tap on stop.
    if (view.kind === "recording") active?.stop("user");
    else if (view.kind === "list") showView(speech?.consent.accepted ? "setup" : "consent");
    else if (view.kind === "result" && view.back === "list") void openList();
    else onClose();
  }

  function close() {
    // Must come before the stop, which may lead straight into finish(): from here on its views are
    // dropped, while uploading and asking go on.
    isOpen = false;
    clearInterval(clock);
    active?.stop("hidden");
  }

  return {
    state,
    load,
    accept,
    start,
    mark,
    stop: () => active?.stop("user"),
    openList,
    forget,
    back,
    openRecording: (recording: LiveSpeechRecording) =>
      show({ view: { kind: "result", recording, back: "list" } }),
    chooseMode(mode: LiveSpeechMode) {
      hapticSelection();
      show({ mode });
    },
    choosePlan(plannedMinutes: number) {
      hapticSelection();
      show({ plannedMinutes });
    },

    /** Call it when the screen opens. What it returns closes the talk with the screen. */
    open() {
      // Must be set before the load, whose first view would otherwise be dropped.
      isOpen = true;
      void load();
      return close;
    },
  };
}

export type LiveTalk = ReturnType<typeof createLiveTalk>;
