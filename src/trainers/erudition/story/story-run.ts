/*
 * Runs a game of timed prompts over one continuous recording, then has the recording transcribed
 * and counts the phrases found in it. Alone, the path is start, recordingBegan, a turn ended by
 * say, skip or the clock, then the recorder's stop, endTake, check and the result. A duel uses no
 * recorder and hands its turns to callbacks instead. A take is stored before it is sent, so an
 * unfinished check can be taken up on a later visit. The screen must call open first; once it has
 * left, a late answer is only reported, not shown.
 */
import * as v from "valibot";
import { reportTrainerRound } from "../../../api/trainers/rounds";
import { ERUDITION_SCENARIO_ID, STORY_TURN_SECONDS } from "../../../api/trainers/trainer-constants";
import { getQuotas } from "../../../api/trainers/usage";
import { isAiConsentDeclined, isApiError } from "../../../core/api/errors";
import { stopwatch } from "../../../core/api/wall-clock";
import { hapticImpact, hapticNotify } from "../../../core/bridge/haptics";
import { settleInSession } from "../../../core/session/hold-session";
import { createStore } from "../../../core/store";
import { randomUuid } from "../../../core/util/random-uuid";
import { playLandSound, playStepSound } from "../../../ui/sound/cues";
import { readAudioBase64 } from "../../../voice/mic/audio";
import { micCaptureSupported } from "../../../voice/mic/mic-session";
import { analyzeTake, isQueuedAnalyzeResult } from "../../../voice/send/analyze";
import {
  isNotHeard,
  isOfflineUploadFailure,
  takeFailureOf,
} from "../../../voice/send/take-failure";
import { type GateKind, gateKindFromError, isOverForGood } from "../../framework/quota";
import { createHeldTake, heldTakeNotice } from "../../framework/round/held-take";
import type { EruditionStoryGameProps, RecordedTake, StoryTurn } from "../game-props";
import type { GameRecorder } from "../parts/use-game-run";
import { checkStoryPhrases } from "../story-check";
import { drawStoryPrompts, type StoryPrompt, tallyStory } from "./story-rules";
import { takeHasVoice } from "./take-has-voice";

export interface StoryState {
  /**
   * "stopping" is the wait between the last prompt and the recorder's take; endTake accepts a take
   * in that phase or in "run".
   */
  phase: "idle" | "run" | "stopping" | "analyzing" | "error" | "result";
  prompts: readonly StoryPrompt[];
  index: number;
  /**
   * Grows by one as each prompt ends, with null for one that was skipped or ran out. After the
   * check it holds what was heard instead.
   */
  turns: readonly StoryTurn[];
  /** What is left for the prompt on show. */
  leftSec: number;
  message: string | null;
  /** The take that can be sent to the check again. */
  held: RecordedTake | null;
  /** It waits on the device as well, and outlasts the game. */
  isKept: boolean;
  /** The held take goes by itself once the network, or the sign-in, is back. */
  goesLater: boolean;
}

export const STORY_MIC_MESSAGES = {
  unsupported: "Микрофон недоступен в этом браузере. Откройте Sanvel в приложении Telegram.",
  denied: "Нет доступа к микрофону. Разрешите его в настройках и нажмите «Попробовать снова».",
};

const MESSAGES = {
  unheard: "Мы вас не услышали. Нажмите «Попробовать снова» и говорите вслух.",
  late: "Проверка задержалась, поэтому фразы не засчитаны. Попробуйте ещё раз.",
  dayOver: "На сегодня проверок больше нет. Продолжим завтра.",
  over: "Проверки закончились.",
  offline: (isKept: boolean) => `Нет связи. ${heldTakeNotice("line", isKept)}`,
  signedOut: (isKept: boolean) => `Вход прервался. ${heldTakeNotice("signIn", isKept)}`,
  failed: "Не получилось проверить, что вы сказали. Попробуйте ещё раз.",
};

const turnSchema = v.object({
  index: v.number(),
  letter: v.string(),
  fragment: v.string(),
  spentSec: v.nullable(v.number()),
});
/**
 * Besides the sound, a later visit needs the turns and the skipped prompts to score the
 * transcript, and the round's id to report it under the same one. The skipped set is stored as a
 * list.
 */
const heldTale = createHeldTake(
  "story",
  v.object({
    turns: v.pipe(v.array(turnSchema), v.minLength(1)),
    skipped: v.array(v.number()),
    clientRoundId: v.string(),
  }),
);
export const hasHeldTale = () => heldTale.load() !== null;

const SHORTEST_TAKE_SEC = 3;
/**
 * How often the time on show is renewed. The time itself is read from a stopwatch, so late ticks
 * don't add up.
 */
const TICK_MS = 200;

const SCENARIO = {
  scenarioId: ERUDITION_SCENARIO_ID,
  scenarioTitle: "Небылица из обрывков",
  scenarioPrompt:
    "Человек отвечал на подсказки «небылицы»: на каждую — одна фраза на заданную букву с заданным обрывком. В summary — одна-две фразы о том, насколько уверенно он говорил. improvedAnswer оставьте пустым.",
  targetOutcome: "Начать фразу без заминки",
};

export type StoryRun = ReturnType<typeof createStoryRun>;

/** The prompts of a tall tale, one after the other, and what was heard of them. */
export function createStoryRun(props: () => EruditionStoryGameProps, recorder: () => GameRecorder) {
  // props and recorder are functions, asked anew at each use, so the run isn't tied to the token
  // or sound setting it was created with.
  const state = createStore<StoryState>({
    phase: "idle",
    prompts: [],
    index: 0,
    turns: [],
    leftSec: STORY_TURN_SECONDS,
    message: null,
    held: null,
    isKept: false,
    goesLater: false,
  });
  const show = (change: Partial<StoryState>) => state.set({ ...state.get(), ...change });

  let spentMs = stopwatch();
  // Set only while a prompt is being timed. endTurn relies on that to ignore presses before the
  // start and after the last prompt.
  let clock: ReturnType<typeof setInterval> | undefined;
  // Indexes of the prompts passed over by the button. Those that merely ran out are not here,
  // because their phrase may still be found in the transcript.
  let skipped = new Set<number>();
  let clientRoundId = "";
  /** The held take's id: the coach knows it by this when it comes again. */
  let clientSessionId: string | null = null;
  // Checks go on after the screen has left, and read this after each wait to learn whether they
  // may still show something.
  let isOpen = false;

  /** What the state says of a take that was checked, or given up. */
  function letGo() {
    // Returns the fields instead of setting them, so that the caller can put them into one change.
    // A second call finds no id and drops nothing.
    if (clientSessionId) heldTale.drop(clientSessionId);
    clientSessionId = null;
    return { held: null, isKept: false, goesLater: false };
  }

  /** The coach has it, or wants none of it: it can be sent again from here, but not on another visit. */
  function keepHereOnly() {
    // The session id and the held take stay, so checkAgain sends the same take under the same id.
    if (clientSessionId) heldTale.drop(clientSessionId);
    show({ isKept: false });
  }

  function fail(message: string, haptic: "warning" | "error") {
    stopClock();
    hapticNotify(haptic);
    show({ phase: "error", message });
  }

  function start() {
    const { phase } = state.get();
    // A second press during a game or a check does nothing; idle, error and result may all start
    // anew.
    if (phase === "run" || phase === "stopping" || phase === "analyzing") return;
    const { duel } = props();
    if (!duel && !micCaptureSupported()) {
      fail(STORY_MIC_MESSAGES.unsupported, "error");
      return;
    }
    skipped = new Set();
    clientRoundId = randomUuid();
    // A new game gives up the take still held from the last one, through letGo.
    show({
      phase: "run",
      prompts: duel?.turns.map((turn, index) => ({ ...turn, index })) ?? drawStoryPrompts(),
      index: 0,
      turns: [],
      leftSec: STORY_TURN_SECONDS,
      message: null,
      ...letGo(),
    });
    duel?.onTurnStart(0);
    // A duel is timed at once. Alone, the clock waits for recordingBegan, so opening the
    // microphone costs no time.
    if (duel) startClock();
    else recorder().start();
  }

  function startClock() {
    // Clears an earlier interval first, so two never tick at once.
    stopClock();
    spentMs = stopwatch();
    clock = setInterval(tick, TICK_MS);
  }
  function stopClock() {
    clearInterval(clock);
    clock = undefined;
  }

  const spentSec = () => spentMs() / 1000;

  function tick() {
    const leftSec = STORY_TURN_SECONDS - spentSec();
    if (leftSec > 0) show({ leftSec });
    else endTurn(null);
  }

  function endTurn(spent: number | null) {
    const { phase, prompts, index, turns } = state.get();
    const prompt = prompts[index];
    // In a duel the phase is still "run" after the last prompt, so the cleared clock is what stops
    // a further press from ending a turn twice.
    if (phase !== "run" || !clock || !prompt) return;
    const { duel, soundEnabled } = props();
    const played = [...turns, { ...prompt, spentSec: spent }];
    duel?.onTurnEnd(index, spent);
    if (played.length === prompts.length) {
      stopClock();
      show({ turns: played });
      finish(played);
      return;
    }
    // The interval keeps running; a fresh stopwatch is what gives the next prompt its full time.
    spentMs = stopwatch();
    show({ turns: played, index: index + 1, leftSec: STORY_TURN_SECONDS });
    duel?.onTurnStart(index + 1);
    playStepSound(soundEnabled);
  }

  function finish(turns: readonly StoryTurn[]) {
    const { duel } = props();
    if (duel) {
      duel.onDone(turns);
    } else if (skipped.size === turns.length) {
      recorder().reset();
      showResult(turns);
    } else {
      show({ phase: "stopping" });
      void recorder().stop();
    }
  }

  function endTake(take: RecordedTake | null) {
    const { phase } = state.get();
    if (phase !== "run" && phase !== "stopping") return;
    // A call came in, or the page was left: the other prompts are missed.
    if (phase === "run") {
      stopClock();
      const { prompts, turns } = state.get();
      // With 3 of 8 prompts ended, 5 turns are added, so the total stays 8. They are not marked as
      // skipped, and a phrase already spoken for one can still count.
      const unplayed = prompts.slice(turns.length).map((prompt) => ({ ...prompt, spentSec: null }));
      show({ turns: [...turns, ...unplayed] });
    }
    // Exactly 3 seconds is enough; a shorter take, or none, counts as unheard.
    if (take && take.seconds >= SHORTEST_TAKE_SEC) void check(take);
    else fail(MESSAGES.unheard, "warning");
  }

  /** Checks the tale of an earlier visit that never arrived. */
  function resumeHeld() {
    const { duel, autoStart } = props();
    // Stays out of the way of a duel, of a game that starts by itself, and of one already begun.
    const kept = state.get().phase === "idle" && !duel && !autoStart ? heldTale.load() : null;
    if (!kept) return;
    const { id, take, task } = kept;
    clientSessionId = id;
    clientRoundId = task.clientRoundId;
    skipped = new Set(task.skipped);
    // isKept must be set before check, which reads it to know that this take was stored before the
    // attempt.
    show({ turns: task.turns, isKept: true });
    void check(take);
  }

  async function check(take: RecordedTake) {
    const { accessToken } = props();
    // Read now, because storing the take below overwrites isKept.
    const { turns, isKept: wasKept } = state.get();
    show({ phase: "analyzing", message: null, goesLater: false });
    const hasVoice = await takeHasVoice(take.blob);
    if (!isOpen) return;
    // Only a definite false ends it here, with all turns missed and nothing sent; any other answer
    // goes on to the check.
    if (hasVoice === false) {
      letGo();
      showResult(turns.map((turn) => ({ ...turn, spentSec: null })));
      return;
    }

    // A retry keeps its id; a new one is made only after letGo has cleared it. The constant keeps
    // this check's id even if the shared variable changes while it waits.
    clientSessionId ??= randomUuid();
    const sessionId = clientSessionId;
    show({ held: take });
    const answer = await settleInSession(accessToken, async (sameSession) => {
      const audioBase64 = await readAudioBase64(take.blob);
      sameSession();
      const { format, seconds } = take;
      const task = { turns: [...turns], skipped: [...skipped], clientRoundId };
      // Stored before sending, so a connection lost on the way leaves a copy. keep tells whether
      // that worked.
      show({ isKept: heldTale.keep({ id: sessionId, audioBase64, format, seconds, task }) });
      return analyzeTake(accessToken, {
        mode: "voice",
        audioBase64,
        audioFormat: take.format,
        audioDurationSec: Math.max(1, Math.round(take.seconds)),
        ...SCENARIO,
        consentVersion: "voice-ai-v1",
        saveToHistory: false,
        clientSessionId: sessionId,
      });
    });
    if (!answer) return;
    if (!isOpen) {
      // The stored copy is left alone, so the next visit can try again.
      if (answer.stage === "failed" || isQueuedAnalyzeResult(answer.data)) return;
      const { transcript } = answer.data;
      if (transcript == null) return;
      // Its speaker has left, and doesn't lose the day that it counts for.
      heldTale.drop(sessionId);
      report(heardTurns(turns, transcript));
      return;
    }
    if (answer.stage === "failed") {
      failToCheck(answer.error, wasKept);
    } else if (isQueuedAnalyzeResult(answer.data)) {
      keepHereOnly();
      fail(MESSAGES.late, "warning");
    } else if (answer.data.transcript == null) {
      // That session is over, and will never have a transcript: the take needs a new one.
      show({ ...letGo(), held: take });
      // letGo has cleared the session id, so the next checkAgain makes a new one for the same
      // take.
      fail(MESSAGES.late, "warning");
    } else {
      showResult(heardTurns(turns, answer.data.transcript));
    }
  }

  function failToCheck(error: unknown, wasKept: boolean) {
    // Declined consent is no error to show: the take is given up and the game returns to its
    // beginning.
    if (isAiConsentDeclined(error)) {
      show({ phase: "idle", ...letGo() });
      return;
    }
    const gate = gateKindFromError(error);
    if (gate) {
      // Only one that was promised to go later waits for another day.
      if (wasKept && clientSessionId) heldTale.putOff(clientSessionId);
      else keepHereOnly();
      // The phase stays "analyzing" until the quotas have come and the message can be chosen.
      void failForLimit(gate);
      return;
    }
    const failure = takeFailureOf(error);
    if (failure === "refused") {
      show(letGo());
      fail(isNotHeard(error) ? MESSAGES.unheard : MESSAGES.failed, "warning");
      return;
    }
    if (failure === "exists") keepHereOnly();
    const isOffline = navigator.onLine === false && isOfflineUploadFailure(error);
    const isSignedOut = isApiError(error, { status: 401 });
    // Being offline goes before a lost sign-in. Any other failure has no reason here, gets the
    // general message and doesn't go later by itself.
    const reason = isOffline ? "offline" : isSignedOut ? "signedOut" : null;
    const waiting = reason && MESSAGES[reason](state.get().isKept);
    show({ goesLater: waiting !== null });
    fail(waiting ?? MESSAGES.failed, "error");
  }

  async function failForLimit(gate: GateKind) {
    const { accessToken } = props();
    const usage = await settleInSession(accessToken, () => getQuotas(accessToken, { force: true }));
    if (!usage || !isOpen) return;
    // Quotas that couldn't be loaded count as null, and isOverForGood then decides without a
    // counter.
    const counter = usage.stage === "ready" ? usage.data.erudition : null;
    show({ goesLater: false });
    fail(isOverForGood("erudition", gate, counter) ? MESSAGES.over : MESSAGES.dayOver, "error");
  }

  /** Only what was heard counts; a phrase that came after its time took all of it. */
  function heardTurns(turns: readonly StoryTurn[], transcript: string): StoryTurn[] {
    // Skipped prompts are barred by their index, while the answers of checkStoryPhrases come back
    // by position.
    const allowed = turns.map(({ index }) => !skipped.has(index));
    const heard = checkStoryPhrases(turns, allowed, transcript);
    // Spent times of 4, null and null, with the first two heard, become 4, STORY_TURN_SECONDS and
    // null. A phrase that was timed but not heard loses its time.
    return turns.map((turn, position) => ({
      ...turn,
      spentSec: heard[position] ? (turn.spentSec ?? STORY_TURN_SECONDS) : null,
    }));
  }

  function showResult(turns: readonly StoryTurn[]) {
    playLandSound(props().soundEnabled);
    hapticNotify(tallyStory(turns).missed > 0 ? "warning" : "success");
    show({ phase: "result", turns, ...letGo() });
    report(turns);
  }

  function report(turns: readonly StoryTurn[]) {
    const { said, total, averageSec } = tallyStory(turns);
    // A tale with nothing heard is not reported as a round.
    if (said === 0) return;
    void reportTrainerRound(props().accessToken, {
      topicId: "erudition-story",
      mode: "speech",
      speakElapsedSec: total * STORY_TURN_SECONDS,
      clientRoundId,
      topicTitle: `Небылица: ${said} из ${total}`,
      resultHits: said,
      resultTotal: total,
      ...(averageSec !== null && { resultAvgSec: averageSec }),
    });
  }

  return {
    state,
    start,
    endTake,
    /** The first prompt's time runs from here on. */
    recordingBegan() {
      // A recorder that opens after the game has failed or ended starts no clock.
      if (state.get().phase === "run") startClock();
    },
    /** No take has begun, and the recorder says why. */
    notStarted(message: string | null) {
      if (state.get().phase === "run") fail(message ?? MESSAGES.unheard, "error");
    },
    say() {
      hapticImpact("light");
      // Between two ticks the stopwatch can run past the limit, so the time is capped.
      endTurn(Math.min(STORY_TURN_SECONDS, spentSec()));
    },
    skip() {
      hapticImpact("light");
      // Must come before endTurn, which moves the index on and, after the last prompt, compares
      // the size of this set with the number of turns.
      skipped.add(state.get().index);
      endTurn(null);
    },
    checkAgain() {
      const { phase, held } = state.get();
      if (phase === "error" && held) void check(held);
    },
    /** Call it with the screen, and the result when the screen goes. */
    open() {
      isOpen = true;
      resumeHeld();
      // Leaving stops the clock but not a check already sent, whose transcript is still reported.
      return () => {
        isOpen = false;
        stopClock();
      };
    },
  };
}
