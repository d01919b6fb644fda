import * as v from "valibot";
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import { reportTrainerRound } from "../../../api/trainers/rounds";
import type { SynonymWordEntry } from "../../../api/trainers/synonym-words";
import { ERUDITION_SCENARIO_ID } from "../../../api/trainers/trainer-constants";
import { getQuotas, type UsageCounter } from "../../../api/trainers/usage";
import { isAiConsentDeclined, isApiError } from "../../../core/api/errors";
import { hapticImpact, hapticNotify } from "../../../core/bridge/haptics";
import { settleInSession } from "../../../core/session/hold-session";
import { createStore } from "../../../core/store";
import { errorStatusOf } from "../../../core/util/error-fields";
import { randomUuid } from "../../../core/util/random-uuid";
import { readStoredToggle } from "../../../ui/kit/stored-toggle";
import { playGoodSound, playLandSound } from "../../../ui/sound/cues";
import { noteTakeArrived } from "../../../ui/state/levels/challenge";
import { readAudioBase64 } from "../../../voice/mic/audio";
import { micCaptureSupported } from "../../../voice/mic/mic-session";
import {
  clearQueuedCoachSession,
  writeClientQueuedSession,
} from "../../../voice/poll/queued-session";
import {
  analyzeSpeech,
  findKnownTake,
  isKnownTake,
  isQueuedAnalyzeResult,
} from "../../../voice/send/analyze";
import type { AnalyzeRequest } from "../../../voice/send/analyze-request";
import {
  isNotHeard,
  isOfflineUploadFailure,
  takeFailureOf,
} from "../../../voice/send/take-failure";
import { counterGateState, counterRemaining, gateKindFromError } from "../../framework/quota";
import { createHeldTake, heldTakeNotice } from "../../framework/round/held-take";
import { checkSynonymsWithAi } from "../erudition-api";
import type { EruditionSynonymsGameProps, RecordedTake, SynonymDraw } from "../game-props";
import type { GameRecorder } from "../parts/use-game-run";
import { type SynonymScore, scoreSynonyms } from "../synonym-score";
import { aiCheckCandidates, tallySynonyms } from "../synonym-tally";
import { findEruditionWord, pickLetter, pickWord, synonymsFor } from "../word-bank";
import { minuteReport, minuteRequest, type SynonymsRound } from "./minute-request";
import { followQueuedTake } from "./queued-take";

export interface MinuteResult {
  score: SynonymScore;
  /** Words outside the list that the coach takes for synonyms. */
  aiAccepted: readonly string[];
  /** Null when there was nothing to look at. */
  aiChecked: boolean | null;
  selfReported: readonly string[];
  analysis: CoachAnalysis | null;
}

interface HeldTake {
  take: RecordedTake;
  /** Stays with the take, so that the coach knows it when it comes again. */
  clientSessionId: string;
}

export interface SynonymsState {
  phase:
    | "idle"
    | "spinning"
    | "ready"
    | "record"
    | "analyzing"
    | "result"
    /** The take was sent, and its words were not counted. */
    | "unscored"
    | "error";
  letter: string | null;
  entry: SynonymWordEntry | null;
  /** Each new number turns a reel once. */
  letterSpin: number;
  wordSpin: number;
  /** Why there is no result, in a sentence. */
  message: string | null;
  /** The take that can be sent again. */
  held: HeldTake | null;
  /** The held take waits on the device as well, and outlasts the game. */
  isKept: boolean;
  /** The held take is sent by itself once the network, or the sign-in, is back. */
  goesLater: boolean;
  /** The length of the take under analysis. */
  seconds: number;
  /** The coach has the take, and will analyse it later. */
  pending: SynonymsRound | null;
  /** No more analyses today. */
  isDayOver: boolean;
  result: MinuteResult | null;
}

const heldMinute = createHeldTake(
  "synonyms",
  v.object({ letter: v.string(), word: v.string(), clientRoundId: v.string() }),
);
export const hasHeldMinute = () => heldMinute.load() !== null;

const SHORTEST_TAKE_SEC = 3;
const GOOD_COUNT = 4;

const MESSAGES = {
  unsupported: "Микрофон недоступен в этом браузере. Откройте Sanvel в приложении Telegram.",
  short: "Запись слишком короткая. Нажмите «Попробовать снова» и говорите вслух.",
  offline: (isKept: boolean) => `Нет связи. ${heldTakeNotice("line", isKept)}`,
  signedOut: (isKept: boolean) => `Вход прервался. ${heldTakeNotice("signIn", isKept)}`,
  unheard: "Мы вас не услышали. Нажмите «Попробовать снова» и говорите вслух.",
  refused: "Разбор не получился. Запишите ещё раз.",
  failed: (isKept: boolean) =>
    `Разбор не получился, но запись ${isKept ? "сохранена" : "ещё здесь"}. Отправьте её ещё раз.`,
  noTranscript:
    "Слова не посчитали: разбор пришёл позже, а без «Сохранять разборы в истории» мы не храним сказанное.",
  queuedFailed: "Разбор не получился — слова посчитать не вышло.",
  deferred: "Разбор задержался — слова посчитать не успели.",
};

export type SynonymsRun = ReturnType<typeof createSynonymsRun>;

/** The synonyms minute, from the draw to the counted words. */
export function createSynonymsRun(
  props: () => EruditionSynonymsGameProps,
  recorder: () => GameRecorder,
) {
  const state = createStore<SynonymsState>({
    phase: "idle",
    letter: null,
    entry: null,
    letterSpin: 0,
    wordSpin: 0,
    message: null,
    held: null,
    isKept: false,
    goesLater: false,
    seconds: 0,
    pending: null,
    isDayOver: false,
    result: null,
    ...givenTask(props().initialDraw),
  });
  const counter = createStore<UsageCounter | null>(null);
  const show = (change: Partial<SynonymsState>) => state.set({ ...state.get(), ...change });

  /** Each take has a session of its own; a challenge's id names the first one. */
  const usedSessionIds = new Set<string>();
  const reportedIds = new Set<string>();
  let clientRoundId = "";
  let isOpen = false;

  /** What the state says of a take that is with the coach, or was given up. */
  function letGo() {
    const { held } = state.get();
    if (held) heldMinute.drop(held.clientSessionId);
    return { held: null, isKept: false, goesLater: false };
  }

  const restPhase = () => (state.get().entry ? "ready" : "idle");

  function fail(message: string, { isShort = false } = {}) {
    hapticNotify(isShort ? "warning" : "error");
    show({ phase: "error", message });
  }

  function draw() {
    const { phase, letter: before, entry, letterSpin } = state.get();
    if (phase === "spinning" || phase === "record" || phase === "analyzing") return;
    const letter = pickLetter(before);
    hapticImpact("medium");
    show({
      phase: "spinning",
      letter,
      entry: pickWord(letter, entry?.word ?? null),
      letterSpin: letterSpin + 1,
      message: null,
      ...letGo(),
      result: null,
    });
  }

  function start() {
    const { phase, entry } = state.get();
    if (!entry || phase !== "ready") return;
    if (!micCaptureSupported()) {
      show({ phase: "error", message: MESSAGES.unsupported });
      return;
    }
    const { roundId } = props();
    // The challenge is owed a round until one was reported, however many takes that needs.
    clientRoundId = roundId && !reportedIds.has(roundId) ? roundId : randomUuid();
    show({ phase: "record", ...letGo(), message: null });
    recorder().start();
  }

  function endTake(take: RecordedTake | null) {
    if (state.get().phase !== "record") return;
    if (!take || take.seconds < SHORTEST_TAKE_SEC) {
      fail(MESSAGES.short, { isShort: true });
      return;
    }
    const { duel, roundId } = props();
    if (duel) {
      duel.onTake(take);
      return;
    }
    const isFirst = clientRoundId === roundId && !usedSessionIds.has(roundId);
    const clientSessionId = isFirst ? roundId : randomUuid();
    void submit({ take, clientSessionId });
  }

  /** Sends the minute of an earlier visit that never arrived, unless this one has a task already. */
  function resumeHeld() {
    const { duel, roundId } = props();
    const kept = state.get().phase === "idle" && !duel && !roundId ? heldMinute.load() : null;
    if (!kept) return;
    const { id: clientSessionId, take, task } = kept;
    clientRoundId = task.clientRoundId;
    show(givenTask(task));
    void submit({ take, clientSessionId }, true);
  }

  async function submit(held: HeldTake, isAgain = false) {
    const { letter, entry } = state.get();
    if (!letter || !entry) return;
    const { accessToken } = props();
    const { take, clientSessionId } = held;
    const round: SynonymsRound = {
      word: entry.word,
      letter,
      targets: synonymsFor(entry, letter),
      seconds: take.seconds,
      clientRoundId,
    };
    usedSessionIds.add(clientSessionId);
    show({ phase: "analyzing", held, goesLater: false, message: null, seconds: take.seconds });

    const answer = await settleInSession(accessToken, async (sameSession) => {
      const audioBase64 = await readAudioBase64(take.blob);
      const saveToHistory = readStoredToggle("sanvel.impromptu.history", true);
      sameSession();
      const { format, seconds } = take;
      const task = { letter, word: entry.word, clientRoundId: round.clientRoundId };
      const isKept = heldMinute.keep({ id: clientSessionId, audioBase64, format, seconds, task });
      show({ isKept });
      const request = minuteRequest(round, take, { audioBase64, saveToHistory, clientSessionId });
      return sendOrFind(accessToken, request);
    });
    if (answer?.stage === "ready") heldMinute.drop(clientSessionId);
    if (!answer) return;
    if (answer.stage === "failed") {
      if (isOpen) failToSubmit(answer.error, round, held, isAgain);
    } else if (isQueuedAnalyzeResult(answer.data)) {
      defer(round, clientSessionId);
    } else {
      show(letGo());
      await score(round, answer.data.transcript ?? "", answer.data.analysis);
    }
  }

  function failToSubmit(error: unknown, round: SynonymsRound, held: HeldTake, isAgain: boolean) {
    if (isAiConsentDeclined(error)) {
      show({ phase: restPhase(), ...letGo() });
      return;
    }
    const gate = gateKindFromError(error);
    if (gate === "day_limit" || gate === "hard_cap") {
      // One that was promised to go later waits for another day.
      const isPutOff = isAgain && state.get().isKept;
      if (isPutOff) heldMinute.putOff(held.clientSessionId);
      const rest = isPutOff ? { held: null } : letGo();
      show({ phase: restPhase(), ...rest, isDayOver: true });
      void loadCounter(props().accessToken, { force: true });
      return;
    }
    if (isKnownTake(error)) {
      defer(round, held.clientSessionId);
      return;
    }
    if (takeFailureOf(error) === "refused") {
      show(letGo());
      fail(isNotHeard(error) ? MESSAGES.unheard : MESSAGES.refused);
      return;
    }
    const isOffline = navigator.onLine === false && isOfflineUploadFailure(error);
    const isSignedOut = isApiError(error, { status: 401 });
    show({ goesLater: isOffline || isSignedOut });
    const reason = isOffline ? "offline" : isSignedOut ? "signedOut" : "failed";
    fail(MESSAGES[reason](state.get().isKept));
  }

  /** The coach goes on without us, and the screen follows its session. */
  function defer(round: SynonymsRound, clientSessionId: string) {
    writeClientQueuedSession(ERUDITION_SCENARIO_ID, clientSessionId);
    show({ ...letGo(), pending: round });
    if (!isOpen) followUnseen();
  }

  /** Its speaker has left, and doesn't lose the day that it counts for. */
  function followUnseen() {
    const round = takePending();
    if (!round) return;
    followQueuedTake({
      accessToken: props().accessToken,
      scenarioId: ERUDITION_SCENARIO_ID,
      onReady: (analysis, transcript) => transcript && void score(round, transcript, analysis),
      onFailed() {},
      onDeferred: () => clearQueuedCoachSession(ERUDITION_SCENARIO_ID),
    });
  }

  function takePending(): SynonymsRound | null {
    const { pending } = state.get();
    show({ pending: null });
    return pending;
  }

  /** False: it didn't come. */
  async function loadCounter(accessToken: string, options?: { force: boolean }): Promise<boolean> {
    const usage = await settleInSession(accessToken, () => getQuotas(accessToken, options));
    if (!isOpen || usage?.stage !== "ready") return false;
    counter.set(usage.data.erudition ?? null);
    return true;
  }

  function leaveUnscored(message: string) {
    if (!takePending()) return;
    hapticNotify("warning");
    show({ phase: "unscored", message });
  }

  async function score(round: SynonymsRound, transcript: string, analysis: CoachAnalysis | null) {
    const { accessToken, aiCheck, soundEnabled, onRoundReported } = props();
    const { word, letter, targets: synonyms } = round;
    counter.set(spendLocalUse(counter.get()));
    const score = scoreSynonyms({ word, synonyms, transcript });
    if (!reportedIds.has(round.clientRoundId)) {
      reportedIds.add(round.clientRoundId);
      void reportTrainerRound(accessToken, minuteReport(round, score.hits));
      // Whoever has left a challenge isn't led to its next word, but the last one ends it.
      if (isOpen) onRoundReported?.(round.clientRoundId);
      else noteTakeArrived(round.clientRoundId);
    }
    if (!isOpen) return;

    const candidates = aiCheck ? aiCheckCandidates({ word, letter, extras: score.extras }) : [];
    const accepted = await checkSynonymsWithAi(accessToken, { word, letter, candidates });
    if (!isOpen) return;
    const tally = tallySynonyms({ score, aiAccepted: accepted ?? [], selfReported: [] });
    playGoodSound(soundEnabled);
    hapticNotify(tally.count >= GOOD_COUNT ? "success" : "warning");
    show({
      phase: "result",
      result: {
        score,
        aiAccepted: tally.ai,
        aiChecked: candidates.length === 0 ? null : accepted !== null,
        selfReported: [],
        analysis,
      },
    });
  }

  return {
    state,
    counter,
    draw,
    start,
    endTake,

    letterLanded() {
      show({ wordSpin: state.get().wordSpin + 1 });
    },
    wordLanded() {
      if (state.get().phase !== "spinning") return;
      playLandSound(props().soundEnabled);
      hapticImpact("light");
      show({ phase: "ready" });
    },

    /** No take has begun, and the recorder says why. */
    notStarted(message: string | null) {
      if (state.get().phase === "record") fail(message ?? MESSAGES.short);
    },

    /** The held take goes once more; without one, the task is shown again. */
    tryAgain() {
      const { phase, held } = state.get();
      if (phase !== "error") return;
      if (held) void submit(held, true);
      else show({ phase: restPhase(), message: null });
    },
    recordAnew: () => show({ phase: restPhase(), ...letGo(), message: null }),

    recovered(analysis: CoachAnalysis, transcript: string | null) {
      if (transcript === null) {
        leaveUnscored(MESSAGES.noTranscript);
        return;
      }
      const round = takePending();
      if (round) void score(round, transcript, analysis);
    },
    recoveryFailed: () => leaveUnscored(MESSAGES.queuedFailed),
    recoveryDeferred() {
      clearQueuedCoachSession(ERUDITION_SCENARIO_ID);
      leaveUnscored(MESSAGES.deferred);
    },

    /** Counts a listed word that was said and not heard, or takes that back. */
    toggleWord(word: string) {
      const { result } = state.get();
      if (!result) return;
      hapticImpact("light");
      const { selfReported } = result;
      const isMarked = selfReported.includes(word);
      show({
        result: {
          ...result,
          selfReported: isMarked
            ? selfReported.filter((other) => other !== word)
            : [...selfReported, word],
        },
      });
    },

    loadCounter,

    /** The last day's limit is over, unless the counter still says so. */
    async beginDay() {
      const isLoaded = await loadCounter(props().accessToken, { force: true });
      if (!isLoaded) throw new Error("The new day didn't come");
      if (counterGateState(counter.get()) === "open") show({ isDayOver: false });
    },

    /** Call it with the screen, and the result when the screen goes. */
    open() {
      isOpen = true;
      resumeHeld();
      return () => {
        isOpen = false;
        followUnseen();
      };
    },
  };
}

/** Often only the answer was lost. A take that the coach has is waited for, any other goes once more. */
async function sendOrFind(
  accessToken: string,
  request: AnalyzeRequest,
): ReturnType<typeof analyzeSpeech> {
  try {
    return await analyzeSpeech(accessToken, request);
  } catch (error) {
    const mayHaveArrived =
      isApiError(error, { code: "COACH_TIMEOUT" }) ||
      [502, 504].includes(errorStatusOf(error) ?? 0);
    const known =
      mayHaveArrived && navigator.onLine ? await findKnownTake(accessToken, request) : null;
    if (!known) throw error;
    return { status: "queued", sessionId: known.sessionId };
  }
}

function givenTask(draw: SynonymDraw | undefined): Partial<SynonymsState> {
  const entry = draw ? findEruditionWord(draw.word) : null;
  if (!draw || synonymsFor(entry, draw.letter).length === 0) return {};
  return { phase: "ready", letter: draw.letter, entry };
}

/** The server has counted the use by now; its own counter comes with the next visit. */
function spendLocalUse(counter: UsageCounter | null): UsageCounter | null {
  if (!counter || counter.limit === null) return counter;
  const remaining = Math.max(0, counterRemaining(counter) - 1);
  return { ...counter, used: counter.used + 1, remaining, allowed: remaining > 0 };
}
