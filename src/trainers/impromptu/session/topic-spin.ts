import { isUsageConsumeBusy, type UsageCounter } from "../../../api/trainers/usage";
import { waitUntil } from "../../../core/api/wall-clock";
import { hapticNotify } from "../../../core/bridge/haptics";
import { holdSession } from "../../../core/session/hold-session";
import { createStore } from "../../../core/store";
import { track } from "../../../core/telemetry/queue";
import { randomUuid } from "../../../core/util/random-uuid";
import { prefersReducedMotion } from "../../../ui/sound/cues";
import type { TrainerExperience } from "../../framework/entry/props";
import { counterGateState, type GateKind } from "../../framework/quota";
import { animateReel, REEL_ROW_PX, reelOffset } from "../../framework/reel-motion";
import { REEL_WINNER } from "../../framework/reel-strip";
import { pickRandomTopic, resolveChosenTopic, type TrainerTopic } from "../topics";
import { REEL_EASING, reelEasing, topicReelStrip } from "./reel-strips";
import { type ImpromptuSounds, LATE_SIGNAL_MS } from "./sounds";
import { mayBeCounted, type SpinSpend, spendSpin } from "./spend-spin";
import { type ImpromptuSessionAction, type ImpromptuSessionState, isEntryPhase } from "./state";

export interface TopicSpinOptions {
  accessToken: string;
  experience: TrainerExperience;
  /** The trainer offers to draw topics. */
  canSpin: boolean;
  round: { get(): ImpromptuSessionState; dispatch(action: ImpromptuSessionAction): void };
  sounds: ImpromptuSounds;
  /** The round that has begun on the drawn topic ends, with all that it holds. */
  callOff(): void;
}

export interface TopicSpinState {
  /** A chosen topic is being opened. */
  isBusy: boolean;
  /** A use is still being counted, also after the reel has landed. */
  isCounting: boolean;
  /** The reel doesn't move as it should: offer to show the topic at once. */
  isStalled: boolean;
  /** For a moment after the reel has landed. */
  isLanded: boolean;
  /** What went wrong, in a sentence. */
  notice: string | null;
  /** The server draws no more. */
  gate: GateKind | null;
  counter: UsageCounter | null;
  /** The titles on the reel, and which of them is drawn. */
  strip: readonly string[];
  winner: number;
}

const STILL: TopicSpinState = {
  isBusy: false,
  isCounting: false,
  isStalled: false,
  isLanded: false,
  notice: null,
  gate: null,
  counter: null,
  strip: [],
  winner: REEL_WINNER,
};

/** Why no other topic can be drawn, also while the last one is still to be spoken on. */
export function spentSpins({ gate, counter }: TopicSpinState): GateKind | null {
  const state = counterGateState(counter);
  return gate ?? (state === "open" ? null : state);
}

const NOTICES = {
  emptySphere: "В этой сфере пока нет тем. Выберите другую.",
  nothingChosen: "Выберите тему из списка.",
  late: "Проверка темы задержалась. Попробуйте ещё раз.",
  notOpened: "Не удалось открыть тему. Попробуйте ещё раз.",
  notDrawn: "Не удалось выбрать тему. Попробуйте ещё раз.",
};

const SPIN_MS = 4000;
/** Without a frame for so long the reel stands still. */
const STALLED_MS = 700;
const HIGHLIGHT_MS = 800;
/** The strip is drawn with the screen's next frame, which a page in the background may not get. */
const STRIP_WAIT_MS = 120;
const SAMPLE_MS = 30;
/** A sample that comes later than this belongs to rows that nobody saw pass. */
const LATE_SAMPLE_MS = 50;
const TICK_GAP_MS = 100;

/** One draw, from the lever to the topic. */
interface Spin {
  topic: TrainerTopic;
  /** By the wall clock: a page that was hidden meanwhile shows the topic when it is back. */
  endsAt: number;
  stop: AbortController;
}

/** What was on the screen before a draw. */
interface Before {
  topic: TrainerTopic | null;
  categoryId: string;
}

/** Draws topics and turns the reel to them. The use is counted meanwhile, and a refusal takes the topic back. */
export function createTopicSpin(
  options: () => TopicSpinOptions,
  stripElement: () => HTMLElement | null,
) {
  const state = createStore(STILL);
  const show = (change: Partial<TopicSpinState>) => state.set({ ...state.get(), ...change });

  /** While there is one, no other begins. */
  let current: Spin | null = null;
  /** The key of a use that may have been counted. The next draw takes it over, whatever its topic is. */
  let openKey: string | null = null;
  let counted = 0;
  let isLeft = false;

  function spinTopic({
    chosenTopicId,
    categoryId,
  }: {
    chosenTopicId?: string | null;
    categoryId?: string;
  } = {}): boolean {
    const { accessToken, experience, canSpin, round, sounds } = options();
    const isHeldUp = current || state.get().isBusy || isUsageConsumeBusy(accessToken, "spin");
    if (!canSpin || isHeldUp || spentSpins(state.get())) return false;
    const isGame = experience === "game";
    sounds.unlock();
    if (isGame) sounds.tick();

    const { prefs, recentIds, topic: shown } = round.get();
    const { mode } = prefs;
    const before: Before = { topic: shown, categoryId: prefs.categoryId };
    const chosen = resolveChosenTopic(mode, prefs.categoryId, chosenTopicId);
    const draw = () =>
      pickRandomTopic({ mode, categoryId: categoryId ?? prefs.categoryId, recentIds });
    const topic = chosenTopicId || !isGame ? chosen : draw();
    if (!topic) {
      hapticNotify("error");
      show({ notice: isGame ? NOTICES.emptySphere : NOTICES.nothingChosen });
      return false;
    }

    show({ notice: null });
    openKey ??= `spin:${randomUuid()}`;
    if (isGame) {
      if (categoryId && categoryId !== before.categoryId) {
        round.dispatch({ type: "set_category", categoryId });
      }
      turnTo(topic);
      void countDraw(topic, before);
    } else void openChosen(topic);
    return true;
  }

  /** Gives what came of it, and nothing once the screen or the account has gone. */
  async function spend(): Promise<SpinSpend | null> {
    const { accessToken } = options();
    const sameSession = holdSession(accessToken);
    const key = openKey ?? "";
    counted += 1;
    const ticket = counted;
    show({ isCounting: true });
    const outcome = await spendSpin(accessToken, key);
    if (ticket === counted) show({ isCounting: false });
    if (isLeft || sameSession.isOver()) return null;

    if (!mayBeCounted(outcome) && openKey === key) openKey = null;
    if (outcome.kind === "spent") show({ counter: outcome.counter });
    if (outcome.kind === "closed") show({ gate: outcome.gate });
    return outcome;
  }

  async function openChosen(topic: TrainerTopic) {
    show({ isBusy: true });
    const outcome = await spend();
    show({ isBusy: false });
    switch (outcome?.kind) {
      case "spent":
        land(topic);
        break;
      case "late":
        show({ notice: NOTICES.late });
        break;
      case "refused":
      case "unknown":
        show({ notice: NOTICES.notOpened });
    }
  }

  async function countDraw(topic: TrainerTopic, before: Before) {
    const outcome = await spend();
    const { phase, topic: shown } = options().round.get();
    const isBeforeRound = isEntryPhase(phase) && (current?.topic ?? shown) === topic;

    switch (outcome?.kind) {
      case "closed":
        hapticNotify("error");
        // A speech that is over stays, with its analysis.
        if (phase !== "done") takeBack(before);
        break;
      case "not_now":
        if (isBeforeRound) takeBack(before);
        break;
      case "refused":
        // A round that has begun may be finished.
        if (!isBeforeRound) return;
        takeBack(before);
        show({ notice: NOTICES.notDrawn });
    }
  }

  /** As if nobody had drawn: the topic from before was counted, and can still be spoken on. */
  function takeBack({ topic, categoryId }: Before) {
    const { round, callOff } = options();
    stopReel();
    callOff();
    round.dispatch({ type: "again" });
    if (categoryId !== round.get().prefs.categoryId) {
      round.dispatch({ type: "set_category", categoryId });
    }
    if (topic) land(topic);
  }

  function land(topic: TrainerTopic) {
    const { round } = options();
    round.dispatch({ type: "spin_start" });
    round.dispatch({ type: "spin_done", topic });
  }

  /** Lets the reel turn to a topic. */
  function turnTo(topic: TrainerTopic) {
    const isStill = prefersReducedMotion();
    const { round } = options();
    const { mode, categoryId } = round.get().prefs;
    const spin: Spin = {
      topic,
      endsAt: Date.now() + (isStill ? 0 : SPIN_MS),
      stop: new AbortController(),
    };
    current = spin;
    if (isStill) return landSpin();
    show({ isLanded: false, strip: topicReelStrip(mode, categoryId, topic.title) });
    round.dispatch({ type: "spin_start" });
    void run(spin);
  }

  async function run(spin: Spin) {
    const { signal } = spin.stop;
    const stallTimer = setTimeout(() => show({ isStalled: true }), STALLED_MS);
    const frame = requestAnimationFrame(() => clearTimeout(stallTimer));
    signal.addEventListener("abort", () => {
      clearTimeout(stallTimer);
      cancelAnimationFrame(frame);
    });

    await nextFrame();
    if (signal.aborted) return;
    const strip = stripElement();
    if (!strip) return landSpin();
    moveStrip(spin, strip);
    // The reel's first movement puts the end off.
    while (!signal.aborted && Date.now() < spin.endsAt) {
      await waitUntil(spin.endsAt, undefined, signal).catch(() => {});
    }
    if (!signal.aborted) landSpin();
  }

  function moveStrip(spin: Spin, strip: HTMLElement) {
    const { signal } = spin.stop;
    strip.style.transform = "translateY(0px)";
    const stopMoving = animateReel(strip, {
      distancePx: reelOffset(REEL_WINNER),
      durationMs: SPIN_MS,
      easing: REEL_EASING,
      progress: reelEasing,
      onStart() {
        spin.endsAt = Date.now() + SPIN_MS;
        tickWithRows(strip, signal, options().sounds.tick);
      },
      onComplete: landSpin,
    });
    signal.addEventListener("abort", stopMoving);
  }

  /** Shows the drawn topic, at the end of its spin or at once. */
  function landSpin() {
    const spin = current;
    if (!spin) return;
    stopReel();
    const strip = stripElement();
    if (strip) strip.style.transform = `translateY(-${reelOffset(REEL_WINNER)}px)`;
    const { topic } = spin;
    land(topic);
    if (!prefersReducedMotion()) {
      show({ isLanded: true });
      setTimeout(() => {
        if (!current) show({ isLanded: false });
      }, HIGHLIGHT_MS);
    }
    const { id: topicId, mode, categoryId } = topic;
    track("trainer_spin", { topicId, mode, categoryId });
    if (Date.now() - spin.endsAt <= LATE_SIGNAL_MS) options().sounds.chosen();
  }

  /** Gives the topic that the reel was turning to. */
  function stopReel(): TrainerTopic | null {
    const topic = current?.topic ?? null;
    current?.stop.abort();
    current = null;
    show({ isStalled: false, isLanded: false });
    return topic;
  }

  return {
    state,
    spinTopic,
    landSpin,
    stopReel,
    clearNotice: () => show({ notice: null }),
    /** Call it with the screen, and the result when the screen goes. */
    open() {
      isLeft = false;
      return () => {
        isLeft = true;
        stopReel();
      };
    },
    /** For a topic that somebody else has drawn: it costs nothing. */
    showTopic(topic: TrainerTopic) {
      if (current) return;
      if (options().canSpin) turnTo(topic);
      else land(topic);
    },
    /** What the server said of the counter before anything was drawn. */
    setCounter: (counter: UsageCounter, gate: GateKind | null) => show({ counter, gate }),
  };
}

const nextFrame = () =>
  new Promise<void>((resolve) => {
    requestAnimationFrame(() => resolve());
    setTimeout(resolve, STRIP_WAIT_MS);
  });

/** Ticks with the rows as they pass, which the eye sees. */
function tickWithRows(strip: HTMLElement, signal: AbortSignal, tick: () => void) {
  let row = 0;
  let sampledAt = performance.now();
  let tickedAt = 0;
  const timer = setInterval(() => {
    const now = performance.now();
    const isLate = now - sampledAt > SAMPLE_MS + LATE_SAMPLE_MS;
    sampledAt = now;
    if (document.hidden || isLate) return;
    const moved = Math.abs(new DOMMatrix(getComputedStyle(strip).transform).m42);
    const next = Math.floor(moved / REEL_ROW_PX);
    if (next === row || now - tickedAt < TICK_GAP_MS) return;
    row = next;
    tickedAt = now;
    tick();
  }, SAMPLE_MS);
  signal.addEventListener("abort", () => clearInterval(timer));
}
