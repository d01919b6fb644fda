/*
 * The impromptu trainer's controller. The screens build on:
 *
 *   useSession(props)            everything a screen shows and does; its members are in `session.ts`
 *   session.analysis             where the take stands: `analysis/use-impromptu-analysis.ts`
 *   state.ts                     phases, `SPEAK_CUES`, `isEntryPhase`, `isRoundPhase`
 *   entry-action.ts              `impromptuEntryAction`: what the main button does before a round
 *   ../topics.ts                 topics, categories and their labels
 *   ../copy.ts                   texts that several screens share
 *   ../retry/                    `ImpromptuRetryScreen`, `RetryChoiceSheet`, `RetryOnScreenText`
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { aiConsentBeforeStart } from "../../../api/coach/ai-consent";
import { IMPROMPTU_MAX_ANALYSIS_SEC } from "../../../api/trainers/trainer-constants";
import { trainerUiSettings } from "../../../api/trainers/trainer-ui-settings";
import { notifyPracticeSaved } from "../../../core/api/cache";
import { hapticNotify, hapticSelection } from "../../../core/bridge/haptics";
import { useLiveState } from "../../../core/live-reducer";
import { track } from "../../../core/telemetry/queue";
import { randomUuid } from "../../../core/util/random-uuid";
import { markChallengeAttemptSent, startChallengeLaunch } from "../../../ui/state/levels/challenge";
import { rotationGuardActive } from "../../../ui/state/rotation-guard";
import { useTrainerEntryV2, useTrainerEntryV3 } from "../../../ui/switches/trainer-looks";
import { useVoiceRecorder } from "../../../voice/mic/use-voice-recorder";
import { clearPendingSecondAttempt } from "../../../voice/second-attempt/pending-second";
import { libraryCoverPath } from "../../framework/art";
import { impromptuIntroScene } from "../../framework/intro/scenes";
import { useGameIntro } from "../../framework/intro/use-game-intro";
import { counterGateState } from "../../framework/quota";
import { writeImpromptuPending } from "../analysis/pending-take";
import type { SecondTakeFocus } from "../analysis/take";
import { useImpromptuAnalysis } from "../analysis/use-impromptu-analysis";
import { useOwnTake } from "../analysis/use-own-take";
import { useRoundNotes } from "../round-notes";
import {
  categoriesOf,
  categoryCover,
  stripLeadingEmoji,
  type TopicMode,
  useTopicCatalog,
} from "../topics";
import { impromptuConfirmCopy, type RestartKind } from "./confirm-copy";
import { useRound } from "./round";
import type { ImpromptuSession, ImpromptuSessionProps } from "./session";
import { createImpromptuSounds } from "./sounds";
import { isEntryPhase, isRoundPhase } from "./state";
import { spentSpins } from "./topic-spin";
import { useAnalysisSwitch } from "./use-analysis-switch";
import { useChallengeTopic } from "./use-challenge-topic";
import { useRoundMic } from "./use-round-mic";
import { useRoundSettings } from "./use-round-settings";
import { useScreenPlace } from "./use-screen-place";
import { useSecondAttempt } from "./use-second-attempt";
import { type SpokenTake, useRemainingLabel, useSpeech } from "./use-speech";
import { useSphereReel } from "./use-sphere-reel";
import { useTopicSpin } from "./use-topic-spin";
import { useUsage } from "./use-usage";
import { keepTopic, useVisit } from "./use-visit";

/**
 * Used when the caller passes no settings. Built once outside the hook, so its identity stays the
 * same between renders.
 */
const ALL_ON = trainerUiSettings({ enabled: true });

/** What happens to the topic after a finished round. */
interface Restart {
  /**
   * Exit leaves the trainer, same repeats the topic, and new gives it up.
   */
  kind: RestartKind;
  /** What a second attempt is to better. */
  focus?: SecondTakeFocus;
  /** Goes over to this mode. */
  mode?: TopicMode;
}

/**
 * Wires the parts of the trainer together; the round's state is shared, and the parts reach each
 * other through callbacks. Several of these use values declared further down, such as spin and
 * challenge, so they must run only after the render has finished; called during it they would
 * throw.
 */
export function useSession(props: ImpromptuSessionProps): ImpromptuSession {
  const { accessToken, experience, trainerUi = ALL_ON, initialImpromptuResult, onExit } = props;
  const round = useRound(props.initialTopicId);
  const { phase, prefs, topic } = round.state;
  // The state value serves rendering; the live one serves callbacks that must see an id set a
  // moment before, such as the challenge's id in startRound.
  const [roundId, liveRoundId] = useLiveState(randomUuid);
  // Created once; the preference is read through the round whenever it is needed, so a change of
  // the sound setting needs no new sounds.
  const [sounds] = useState(() => createImpromptuSounds(() => round.get().prefs.soundEnabled));
  const intro = useGameIntro("impromptu");
  const marks = trainerUi.speechMarks.categories;

  // The spin counter from the server both updates the count and closes or opens the gate; an open
  // gate is passed on as null.
  const { usage, refresh } = useUsage(accessToken, ({ counters: { spin: counter } }) => {
    const gate = counterGateState(counter);
    spin.setCounter(counter, gate === "open" ? null : gate);
  });
  const analysis = useImpromptuAnalysis(accessToken, () => {
    refresh();
    // The round was told of before: only now do the lists of past practice learn its topic and score.
    notifyPracticeSaved();
  });
  const { status, result } = analysis.state;
  const own = useOwnTake({ accessToken, analysis, topic, marks });
  const second = useSecondAttempt({
    accessToken,
    initialFocus: props.initialFocus ?? null,
    topic,
    take: own.take,
    result,
    marks,
    // Only asks for the restart. The focus is set in restartRound, after a confirmation where one
    // is needed.
    repeatWith: (focus) => requestRestart({ kind: "same", focus }),
  });
  const challenge = useChallengeTopic(round, (issued) => spin.showTopic(issued));
  // A challenge outranks a focus: its take is treated as a first attempt even if a focus is still
  // held.
  const isSecondTake = !challenge.isOn && Boolean(second.focus?.firstSessionId);

  const [isRefused, setRefused] = useState(false);
  // Set during render, with the check on isRefused preventing a loop. It is never set back here,
  // so the refusal outlives the reset of the analysis that reported it.
  if (status === "unavailable" && !isRefused) setRefused(true);
  const analysing = useAnalysisSwitch({
    round,
    trainerUi,
    isEnabled: props.impromptuAiEnabled ?? false,
    isRefused,
    usage,
    isChallenge: challenge.isOn,
    isSecondTake,
  });
  // An analysed recording is cut at the limit for analysis, whatever length was chosen; without
  // analysis the preference counts.
  const recorder = useVoiceRecorder({
    maxSeconds: analysing.isInForce ? IMPROMPTU_MAX_ANALYSIS_SEC : prefs.speakSeconds,
    releaseOnStop: true,
  });
  const mic = useRoundMic({
    accessToken,
    round,
    analysis,
    recorder,
    isArmed: analysing.isArmedNow,
    // The round goes on without a take for the server, so an id owed to a challenge is saved for a
    // later round.
    disarm() {
      analysing.arm(false);
      keepOwedTakeId();
    },
    recordsAnyway: analysing.recordsAnyway,
  });
  const speech = useSpeech({
    round,
    recorder,
    sounds,
    isArmed: analysing.isArmed,
    roundId: liveRoundId.get,
    onSpoken: handOver,
  });
  const notes = useRoundNotes({
    accessToken,
    state: round.state,
    roundId,
    onFirstValue: props.onFirstValue,
  });
  const spin = useTopicSpin({
    accessToken,
    experience,
    canSpin: trainerUi.spin,
    round,
    sounds,
    callOff: endRound,
  });

  const settings = useRoundSettings(round, trainerUi);
  useTopicCatalog();
  const categories = categoriesOf(prefs.mode);
  const hasLever = useTrainerEntryV3() && props.onSwitchExperience !== undefined;
  // Opened on a result or on a second attempt: the library stays shut, and no topic comes by
  // itself.
  const opensOnTask = Boolean(initialImpromptuResult || props.initialFocus);
  const [isLibraryOpen, setLibraryOpen] = useState(
    experience === "practice" && !opensOnTask && !hasLever,
  );
  const [chosenTopicId, setChosenTopicId] = useState(props.initialTopicId ?? null);
  const [openedTitle, setOpenedTitle] = useState(initialImpromptuResult?.title ?? null);
  const [confirm, setConfirm] = useState<Restart | null>(null);
  // The ref stops a second press before React has rendered again; the state beside it is for the
  // screen.
  const beginning = useRef(false);
  const [isBeginning, setBeginning] = useState(false);
  /** Nothing has been pressed or shown here yet, so that the first topic may come by itself. */
  const [isUntouched, setUntouched] = useState(!opensOnTask && !props.initialTopicId);

  // Drawing a topic.

  const drawnByHand = useRef(false);
  // Every draw, by hand or not, ends the untouched state, so a topic comes by itself at most once.
  // A topic chosen in the library counts only in practice; in the game it is passed over.
  function draw({ categoryId, isByHand = true }: { categoryId?: string; isByHand?: boolean } = {}) {
    setUntouched(false);
    drawnByHand.current = isByHand;
    const chosen = experience === "practice" ? chosenTopicId : null;
    return spin.spinTopic({ chosenTopicId: chosen, categoryId });
  }
  const { isBusy, isCounting, gate } = spin.state;
  const sphere = useSphereReel({
    round,
    isFree: trainerUi.categories && !challenge.isOn,
    isBusy: isBusy || isCounting,
    draw: (categoryId, isByHand) => draw({ categoryId, isByHand }),
  });

  // A result seen from an entry phase without a take of one's own is one that was opened or
  // restored, not one just spoken.
  const isResultOpened =
    isEntryPhase(phase) && !own.take && status !== "idle" && status !== "checking_mic";
  const hasEntry = useTrainerEntryV2();
  // Whoever comes back from a result, a challenge or a round draws the next topic with their own hand.
  if (isUntouched && (phase !== "idle" || isResultOpened || challenge.launch)) setUntouched(false);
  // The counters come after a take of the last visit, so that no topic is drawn behind its analysis.
  const drawsItself =
    Boolean(props.impromptuOneTap) &&
    hasEntry &&
    experience === "game" &&
    isUntouched &&
    usage !== null &&
    trainerUi.spin &&
    !gate &&
    !isBusy;
  // An effect event, so the effect depends only on whether to draw and not on the draw function,
  // which is new with each render.
  const drawOnce = useEffectEvent(() => void draw({ isByHand: false }));
  useEffect(() => {
    // With the lever present the sphere is told to pull itself instead; drawing here too would
    // spend a second topic.
    if (drawsItself && !hasLever) drawOnce();
  }, [drawsItself, hasLever]);

  // The round.

  async function beginRound() {
    // Checked on the live state, as the press may come from a render that is already out of date.
    if (beginning.current || round.get().phase !== "drawn") return;
    beginning.current = true;
    setBeginning(true);
    // May wait for the user to answer; with analysis off no consent is asked for.
    const isAllowed = !analysing.isOn || (await aiConsentBeforeStart(accessToken));
    beginning.current = false;
    setBeginning(false);
    // The topic from the press is compared with the current one, since it may have changed or gone
    // during the wait. Then nothing starts.
    if (!isAllowed || !topic || round.get().topic !== topic) return;

    const sphereLabel = categories.find(({ id }) => id === topic.categoryId)?.label ?? "";
    const scene = impromptuIntroScene({
      sphere: stripLeadingEmoji(sphereLabel),
      topic: topic.title,
      cover: libraryCoverPath(categoryCover(topic.categoryId)),
    });
    // The scene is for the game alone; practice and challenges pass null. The round starts in the
    // callback, not here.
    intro.play(experience === "game" && !challenge.isOn ? scene : null, startRound);
  }

  function startRound() {
    spin.clearNotice();
    // Arming fixes for this round whether it is analysed. It has to come before the dispatches,
    // which set the round going.
    analysing.arm(analysing.isOn);
    const { prefs: now, captureRequested } = round.get();
    // However often the minute is begun anew, the challenge awaits its take under the same id.
    if (challenge.owedTakeId) liveRoundId.set(challenge.owedTakeId);
    const thinksFirst = now.mode === "research" || (now.prepEnabled && !challenge.isOn);
    // The microphone is checked ahead only where preparation would come first, so that nobody
    // prepares in vain. Without preparation the round begins directly.
    if (analysing.isOn && captureRequested && thinksFirst && mic.needsCheck()) {
      round.dispatch({ type: "check_mic_first" });
      return;
    }
    round.dispatch({ type: "begin" });
    // Preparation is left out for a challenge even in research mode, where it otherwise always
    // comes.
    if (challenge.isOn) round.dispatch({ type: "skip_prep" });
  }

  function handOver(take: SpokenTake) {
    if (take.isByTimer) hapticNotify("success");
    // A take with too weak a signal makes the next round check the microphone again.
    if (take.features?.reliability === "insufficient_signal") mic.recheckNextTime();
    const id = liveRoundId.get();
    const focus = second.focusNow();
    // The id and the focus go with the take as they stand now. False means that nothing was sent,
    // for instance because the speech was too short.
    const isSent = own.hand(take, { id, focus, saveToHistory: analysing.keepsHistory });
    const { launch } = challenge;
    if (!isSent) keepOwedTakeId();
    else if (launch?.takeIds[0] === id) markChallengeAttemptSent(launch.attemptId);
  }

  /** A round without a take is told of under another id: the challenge's is for the one to come. */
  function keepOwedTakeId() {
    // Does nothing when the round already has an id of its own, so it can be called from both
    // disarm and handOver.
    if (liveRoundId.get() === challenge.owedTakeId) liveRoundId.set(randomUuid());
  }

  /** The round gives back all that it holds, and the next one has an id of its own. */
  function endRound() {
    // Shared by abort, restart and a draw called off by the server. It does not touch the phase,
    // which the callers change themselves. A challenge's id is not lost by the new one: startRound
    // puts it back.
    intro.abort();
    recorder.reset();
    speech.cancelCapture();
    mic.endStart();
    analysing.arm(false);
    liveRoundId.set(randomUuid());
  }

  function abortRound() {
    // Tracked first, while phase and topic still describe the round being broken off.
    track("trainer_speak_abort", { phase, topicId: topic?.id });
    spin.stopReel();
    endRound();
    round.dispatch({ type: "abort_confirm" });
  }

  // After the round.

  // What nobody heard was no attempt: the next one takes its place, also beside a first one.
  const isUnheard = analysis.state.failure === "not_heard";
  // The id is compared as well, because the unheard take may belong to an ordinary round and not
  // to the launch.
  const isChallengeUnheard =
    isUnheard && challenge.launch?.takeIds[0] === analysis.state.clientSessionId;
  const unheardChallenge = isChallengeUnheard ? challenge.launch : null;
  // Launches the same challenge once more, so that its id is owed again and the repeat is sent
  // under it.
  useEffect(() => {
    if (unheardChallenge) startChallengeLaunch(unheardChallenge);
  }, [unheardChallenge]);

  // Worded anew with every change: the take may arrive, or fail, while the question stands.
  const isAwaited = status === "uploading" || status === "queued";
  // Null while nothing is asked. Only the kind of restart is stored, and the text is derived at
  // each render.
  const question = confirm && {
    ...confirm,
    copy: impromptuConfirmCopy(confirm.kind, {
      hasRecording: recorder.blob !== null,
      isAwaited,
      isUnkept: isAwaited && analysis.isUnkept,
      isSavedOffline: status === "failed" && analysis.savedOffline !== null,
    }),
  };

  // Asks first if a recording, a rating or a written reflection would be lost. An unheard
  // recording does not count, and a second attempt is never asked about, because its first take is
  // already analysed.
  function requestRestart(restart: Restart) {
    const wouldLose = (recorder.blob && !isUnheard) || notes.selfRating > 0 || notes.reflection;
    if (wouldLose && !restart.focus?.firstSessionId) setConfirm(restart);
    else restartRound(restart);
  }

  function restartRound({ kind, focus, mode }: Restart) {
    setConfirm(null);
    // Leaving returns before anything is reset.
    if (kind === "exit") return exit();
    // A new topic gives up the stored second attempt as well; a repeat keeps it.
    if (kind === "new") clearPendingSecondAttempt(accessToken, { trainer: "trainer" });
    endRound();
    // Set even when there is none, so that an ordinary repeat clears the focus of the attempt
    // before.
    second.setFocus(focus ?? null);
    forgetTake();
    round.dispatch({ type: kind === "same" ? "repeat_topic" : "again" });
    if (mode) settings.changeMode(mode);
    if (kind === "new" && experience === "practice") {
      setChosenTopicId(null);
      setLibraryOpen(!hasLever);
    }
    if (focus?.firstSessionId) {
      // Straight to the microphone: the topic and the advice are known.
      analysing.arm(analysing.isOnForSecondTake);
      round.dispatch({ type: "check_mic_first" });
    }
  }

  function exit() {
    const { firstSessionId } = analysis.state;
    // Only a second attempt still on its way has its stored entry cleared, and only the one that
    // belongs to this first session.
    if (firstSessionId && (status === "uploading" || status === "queued")) {
      clearPendingSecondAttempt(accessToken, { firstSessionId });
    }
    onExit();
  }

  // Clears all three sources of a shown take, since the opened title and the own take would
  // otherwise outlive the analysis.
  function forgetTake() {
    analysis.reset();
    own.forget();
    setOpenedTitle(null);
  }

  function closeOpenedResult() {
    props.onImpromptuResultClosed?.();
    forgetTake();
    // The stored take goes too, or the next visit could bring back the result that was just
    // closed.
    writeImpromptuPending(accessToken, null);
  }

  function openTrainer(key: string) {
    hapticSelection();
    // Research is a mode of this same trainer, so it restarts here and may ask first; other keys
    // are left to the app.
    if (key === "trainer_research") requestRestart({ kind: "new", mode: "research" });
    else props.onOpenPracticeMode?.(key);
  }

  function leaveTrainer() {
    if (rotationGuardActive()) return;
    // A finished round asks through the confirm question, a running one through the round's own
    // abort request, and anything else leaves at once.
    if (phase === "done") setConfirm({ kind: "exit" });
    else if (isRoundPhase(phase)) round.dispatch({ type: "abort_request" });
    else {
      // Its use is counted, so home offers the topic that the reel would have shown.
      const unseen = spin.stopReel();
      if (unseen) keepTopic(accessToken, unseen);
      track("trainer_exit", { phase });
      onExit();
    }
  }

  // What the screen needs of the page around it.

  const resultId = initialImpromptuResult?.sessionId;
  const openResult = useEffectEvent((sessionId: string) => {
    analysis.openSession(sessionId);
    props.onImpromptuResultOpened?.();
  });
  // Depends on the id alone, so a new object with the same session does not open the result again,
  // and its removal closes nothing.
  useEffect(() => {
    if (resultId) openResult(resultId);
  }, [resultId]);

  useVisit({
    ...props,
    topic,
    sounds,
    onPress: () => setUntouched(false),
    // From the open library, back returns to the other experience with the current topic, where
    // the app supports that; elsewhere it means leaving.
    onBack() {
      if (isLibraryOpen && props.onChangeExperience) props.onChangeExperience(topic?.id ?? null);
      else leaveTrainer();
    },
  });
  const { stripRef } = spin;
  const screenRef = useScreenPlace({
    phase,
    stripRef,
    isReelShown: phase === "spinning" || spin.state.isLanded,
    drawnByHand,
  });

  return {
    screenRef,
    state: round.state,
    dispatch: round.dispatch,
    remainingLabel: useRemainingLabel(round),
    trainerUi,

    ...settings,
    categories,
    chooseCategory: (categoryId) => round.dispatch({ type: "set_category", categoryId }),
    recordsAnswer: analysing.recordsAnswer,
    setRecordsAnswer: analysing.setRecordsAnswer,
    keepsHistory: analysing.keepsHistory,
    setKeepsHistory: analysing.setKeepsHistory,

    analysis,
    isAnalysisAvailable: analysing.availability === "available",
    isAnalysisOn: analysing.isOn,
    setAnalysisOn: analysing.setOn,
    leaveAnalysisOff: analysing.leaveOff,
    analysisRing: analysing.ring,
    isRoundAnalysed: analysing.isArmed,
    usage,
    take: own.take,
    comparison: own.comparison,
    isResultOpened,
    openedTitle: analysis.openedTitle ?? openedTitle ?? own.restoredTitle,
    closeOpenedResult,

    spin: {
      ...spin.state,
      spent: spentSpins(spin.state),
      stripRef,
      // Called without arguments, so a press from the screen counts as drawn by hand and names no
      // category.
      spinTopic: () => draw(),
      landSpin: spin.landSpin,
    },
    sphere: { ...sphere, pullsItself: drawsItself && hasLever },
    chosenTopicId,
    chooseTopic(topicId) {
      spin.clearNotice();
      setChosenTopicId(topicId);
    },
    isLibraryOpen,
    closeLibrary: () => setLibraryOpen(false),
    challenge: challenge.isOn ? challenge.launch : null,

    intro,
    beginRound,
    isBeginning,
    mic,
    recorder,
    finishSpeech: () => speech.finishSpeech(),
    isFinishing: speech.isFinishing,
    isRecordingCut: speech.isRecordingCut,
    notes,

    focus: second.focus,
    isSecondTake,
    keeps: second.keeps,
    recordAgain: second.recordAgain,
    retryChoice: second.retryChoice,
    startSecondAttempt: second.startSecondAttempt,
    cancelRetryChoice: second.cancelRetryChoice,
    // An unheard second attempt keeps its focus and is repeated as a second one, straight to the
    // microphone. After a heard take the focus is dropped and the repeat is a first attempt.
    repeatTopic: () =>
      requestRestart({ kind: "same", focus: (isUnheard && second.focusNow()) || undefined }),
    newTopic: () => requestRestart({ kind: "new" }),
    openTrainer,

    leaveTrainer,
    abortRound,
    confirm: question,
    // Runs the restart exactly as it was requested, with its focus and mode; without an open
    // question it does nothing.
    acceptConfirm() {
      if (confirm) restartRound(confirm);
    },
    cancelConfirm: () => setConfirm(null),
  };
}
