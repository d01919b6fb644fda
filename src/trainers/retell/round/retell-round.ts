import * as v from "valibot";
import { aiConsentBeforeStart } from "../../../api/coach/ai-consent";
import {
  type RetellLevel,
  type RetellRoundResult,
  type RetellState,
  type RetellText,
  retellTextSchema,
} from "../../../api/schemas/retell";
import { reportTrainerRound } from "../../../api/trainers/rounds";
import { RETELL_SIZES } from "../../../api/trainers/trainer-constants";
import { isAiConsentDeclined } from "../../../core/api/errors";
import type { AudioFormat } from "../../../core/audio-format";
import { hapticNotify } from "../../../core/bridge/haptics";
import { settleInSession } from "../../../core/session/hold-session";
import { createStore } from "../../../core/store";
import { track } from "../../../core/telemetry/queue";
import { randomUuid } from "../../../core/util/random-uuid";
import { RETELL_FACT_COUNT } from "../../../results/retell-verdict";
import { readStoredToggle } from "../../../ui/kit/stored-toggle";
import { type ChallengeLaunch, markChallengeAttemptSent } from "../../../ui/state/levels/challenge";
import { readAudioBase64 } from "../../../voice/mic/audio";
import { retellIntroScene } from "../../framework/intro/scenes";
import type { GameIntroController } from "../../framework/intro/use-game-intro";
import { createHeldTake } from "../../framework/round/held-take";
import {
  analyzeRetell,
  fetchRetellState,
  NO_RETELL_AUDIO,
  RETELL_EXCLUDED_MAX,
  type RetellErrorKind,
  type RetellErrorView,
  retellErrorView,
  retellTakeErrorView,
  retellTakeFault,
} from "../retell-api";
import { challengeReadSeconds, toRetellLevel } from "../retell-copy";
import { createTextPrefetch } from "./text-prefetch";

export type RetellStage =
  | { phase: "intro" | "loading" }
  /** Untimed, the text stays until somebody is ready to retell it. */
  | { phase: "ready" | "read" | "record"; text: RetellText; isTimed: boolean }
  /** `isAgain`: it failed before, and its speaker was told that it is still there. */
  | { phase: "analyzing"; seconds: number; isAgain: boolean; isKept?: boolean }
  | { phase: "result"; text: RetellText; result: RetellRoundResult }
  | { phase: "gate"; error: RetellErrorView }
  /** With `canResend` the recording is still there; with `isKept`, also once this screen was left. */
  | { phase: "error"; error: RetellErrorView; canResend: boolean; isKept?: boolean };

export interface RetellTake {
  audio: Blob | null;
  format: AudioFormat | null;
  seconds: number;
}

/** What the screen knows at the moment of a call. */
export interface RoundContext {
  token: string;
  isPractice: boolean;
  /** Knows the texts that the entry lists. */
  titleOf(textId: string): string | undefined;
  intro: Pick<GameIntroController, "play" | "abort">;
  startRecorder(): void;
  forgetPracticeText(): void;
}

const TEXT_GONE: RetellErrorView = {
  kind: "failed",
  message: "Выбранный текст больше недоступен. Выберите другой.",
};

/** Sending the same recording once more would end the same way. */
const FINAL_KINDS: readonly RetellErrorKind[] = ["too_short", "too_long", "mic", "disabled"];

/** A retelling, with what the server and its result need to know of it. */
interface Retelling {
  take: { blob: Blob; format: AudioFormat; seconds: number };
  text: RetellText;
  clientRoundId: string;
  challengeAttemptId?: string;
}

const heldRetelling = createHeldTake(
  "retell",
  v.object({ text: retellTextSchema, challengeAttemptId: v.optional(v.string()) }),
);

/** Those that this page is sending, whether or not their screen is still there. */
const onTheirWay = new Set<string>();

interface StartOptions {
  textId?: string;
  /** The round is a level challenge's. */
  challenge?: ChallengeLaunch;
}

/** One round after another: a text, its retelling, what came of it. The screen keeps the time. */
export function createRetellRound(context: () => RoundContext) {
  const stage = createStore<RetellStage>({ phase: "intro" });
  const level = createStore<RetellLevel>(1);
  const standing = createStore<{ state: RetellState | null; loadError: string | null }>({
    state: null,
    loadError: null,
  });
  /** Ids of the latest texts, the newest last. */
  const served = createStore<readonly string[]>([]);
  const prefetch = createTextPrefetch();

  /** The take that is on its way, or may be sent again. */
  let kept: Retelling | null = null;
  let clientRoundId = "";
  /** The one that this round is recorded for. */
  let roundChallenge: ChallengeLaunch | null = null;
  /** Each moves with every new beginning and on leaving; what was waited for then is too late. */
  let loadTurn = 0;
  let startTurn = 0;

  function sizesOf(of: RetellLevel): (typeof RETELL_SIZES)[RetellLevel] {
    const size = RETELL_SIZES[of];
    if (!roundChallenge) return size;
    return { ...size, readSec: challengeReadSeconds(roundChallenge.targetLevel) };
  }

  /** False: it didn't come. */
  async function load(): Promise<boolean> {
    loadTurn += 1;
    const own = loadTurn;
    const { token } = context();
    const end = await settleInSession(token, () => fetchRetellState(token));
    if (!end || own !== loadTurn) return false;
    if (end.stage === "failed") {
      const loadError = retellErrorView(end.error).message;
      standing.set({ ...standing.get(), loadError });
      return false;
    }
    standing.set({ state: end.data, loadError: null });
    const open = end.data.levels.filter(({ available }) => available).map((row) => row.level);
    // A round that began meanwhile has a level of its own.
    if (open.length > 0 && stage.get().phase === "intro") {
      level.set(toRetellLevel(Math.max(...open)));
    }
    return true;
  }

  function fail(error: RetellErrorView, isKept = false) {
    if (error.kind === "quota") return stage.set({ phase: "gate", error });
    const canResend = kept !== null && !FINAL_KINDS.includes(error.kind);
    stage.set({ phase: "error", error, canResend, isKept: canResend && isKept });
  }

  async function start(
    nextLevel: RetellLevel,
    { textId, challenge }: StartOptions = {},
  ): Promise<void> {
    startTurn += 1;
    const own = startTurn;
    const isLate = () => own !== startTurn;
    const { token, isPractice, intro, titleOf, forgetPracticeText } = context();
    if (!(await aiConsentBeforeStart(token)) || isLate()) return;

    dropKept();
    clientRoundId = challenge?.takeIds[0] ?? randomUuid();
    roundChallenge = challenge ?? null;
    level.set(nextLevel);
    stage.set({ phase: "loading" });
    // A challenge looks at the time that there was to read.
    const isTimed = !isPractice || challenge !== undefined;
    let text: RetellText | null = null;
    const scene = { hasBegun: false, isOver: false };

    function read() {
      scene.isOver = true;
      if (text && !isLate()) stage.set({ phase: "read", text, isTimed });
    }
    function playScene(title: string) {
      const shown = isTimed
        ? retellIntroScene({ level: nextLevel, title, ...sizesOf(nextLevel) })
        : null;
      scene.hasBegun = true;
      const isPlaying = intro.play(shown, read, () => {
        if (isLate()) return;
        startTurn += 1;
        stage.set({ phase: "intro" });
      });
      if (!isPlaying) read();
    }

    const knownTitle = !isPractice && !challenge && textId ? titleOf(textId) : undefined;
    if (knownTitle) playScene(knownTitle);
    const end = await settleInSession(token, () =>
      prefetch.take({ token, level: nextLevel, served: served.get(), textId }),
    );
    if (!end || isLate()) return;
    if (end.stage === "failed") {
      intro.abort();
      return fail(retellErrorView(end.error));
    }
    const isWanted = end.data.level === nextLevel && (!textId || end.data.id === textId);
    if (isPractice && !challenge && !isWanted) {
      intro.abort();
      forgetPracticeText();
      return fail(TEXT_GONE);
    }
    text = end.data;
    served.set([...served.get(), text.id].slice(-RETELL_EXCLUDED_MAX));
    if (scene.isOver) return read();
    stage.set({ phase: "ready", text, isTimed });
    if (!scene.hasBegun) playScene(text.title);
  }

  function refuseTake(error: RetellErrorView) {
    kept = null;
    fail(error);
    hapticNotify("warning");
  }

  /** Its speaker was asked. */
  function dropKept() {
    if (kept) heldRetelling.drop(kept.clientRoundId);
    kept = null;
  }

  async function submit(
    retelling: Retelling,
    again?: { isKept?: boolean; isOfEarlierVisit?: boolean },
  ): Promise<void> {
    const { take, text, clientRoundId: id, challengeAttemptId } = retelling;
    const { format, seconds } = take;
    let isKept = again?.isKept === true;
    stage.set({ phase: "analyzing", seconds, isAgain: again !== undefined, isKept });
    const own = startTurn;
    const { token } = context();
    onTheirWay.add(id);
    const end = await settleInSession(token, async (sameSession) => {
      const audioBase64 = sameSession(await readAudioBase64(take.blob));
      const task = { text, challengeAttemptId };
      isKept = heldRetelling.keep({ id, audioBase64, format, seconds, task });
      return analyzeRetell(token, {
        textId: text.id,
        clientRoundId: id,
        audioBase64,
        audioFormat: format,
        audioDurationSec: seconds,
        consentVersion: "voice-ai-v1",
        saveToHistory: readStoredToggle("sanvel.impromptu.history", true),
      });
    });
    onTheirWay.delete(id);
    if (!end) return;
    const isShown = own === startTurn;
    if (end.stage === "failed") {
      const isDeclined = isAiConsentDeclined(end.error);
      const error = retellTakeErrorView(end.error, isKept);
      // With the day's uses spent, only one that was promised to go later does so.
      const isOver = FINAL_KINDS.includes(error.kind) || (error.kind === "quota" && !again);
      if (isDeclined || isOver) heldRetelling.drop(id);
      if (!isShown) return;
      // It goes another day; meanwhile it must not stand in the way of its trainer.
      const isPutOff = error.kind === "quota" && again?.isOfEarlierVisit;
      if (isPutOff) {
        heldRetelling.putOff(id);
        kept = null;
      }
      if (isDeclined || isPutOff) return stage.set({ phase: "intro" });
      fail(error, isKept);
      return hapticNotify("error");
    }

    // It counts, whether or not somebody still waits for it.
    heldRetelling.drop(id);
    const result = end.data;
    if (challengeAttemptId) markChallengeAttemptSent(challengeAttemptId);
    const { verdict, factsCount: facts, wordCount: words, levels, quota } = result;
    const spokenSec = Math.round(result.durationSec);
    track("retell_result", { level: result.level, verdict, facts, words, seconds: spokenSec });
    void reportTrainerRound(token, {
      topicId: `retell:${result.level}`,
      mode: "voice",
      speakElapsedSec: spokenSec,
      clientRoundId: id,
      topicTitle: text.title,
      resultHits: facts,
      resultTotal: RETELL_FACT_COUNT,
    });
    if (!isShown) return;
    stage.set({ phase: "result", text, result });
    hapticNotify(verdict === "excellent" ? "success" : "warning");
    const { state } = standing.get();
    const todayRounds = (state?.todayRounds ?? 0) + 1;
    standing.set({ state: { levels, quota, todayRounds }, loadError: null });
  }

  return {
    stage,
    level,
    standing,
    served,
    sizesOf,
    prefetch,
    load,
    start,

    startChallenge(challenge: ChallengeLaunch) {
      const [textId] = challenge.issued;
      if (!textId || !challenge.takeIds[0]) return;
      void start(toRetellLevel(challenge.targetLevel), { textId, challenge });
    },

    startTake() {
      const current = stage.get();
      if (current.phase !== "read") return;
      stage.set({ ...current, phase: "record" });
      context().startRecorder();
    },

    endTake({ audio, format, seconds }: RetellTake) {
      const current = stage.get();
      if (current.phase !== "record") return;
      const fault = retellTakeFault({ seconds, hasAudio: audio !== null });
      if (fault || !audio) return refuseTake(fault ?? NO_RETELL_AUDIO);
      const take = { blob: audio, format: format ?? "webm", seconds };
      const challengeAttemptId = roundChallenge?.attemptId;
      kept = { take, text: current.text, clientRoundId, challengeAttemptId };
      void submit(kept);
    },

    /** The recording never began. */
    endWithoutTake(message = NO_RETELL_AUDIO.message) {
      if (stage.get().phase === "record") refuseTake({ kind: "mic", message });
    },

    resend() {
      const current = stage.get();
      if (kept && current.phase === "error") void submit(kept, current);
    },

    /** Sends the retelling of an earlier visit that never arrived. */
    resumeHeld() {
      const held = stage.get().phase === "intro" ? heldRetelling.load() : null;
      if (!held || onTheirWay.has(held.id)) return;
      const { id, take, task } = held;
      kept = { take, ...task, clientRoundId: id };
      level.set(task.text.level);
      void submit(kept, { isKept: true, isOfEarlierVisit: true });
    },

    openIntro() {
      dropKept();
      roundChallenge = null;
      stage.set({ phase: "intro" });
    },

    leave() {
      loadTurn += 1;
      startTurn += 1;
      prefetch.clear();
    },
  };
}
