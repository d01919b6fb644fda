import { useRef, useState } from "react";
import { useImpromptuTaskHint } from "../../../api/start/launch-switches";
import { IMPROMPTU_MAX_ANALYSIS_SEC } from "../../../api/trainers/trainer-constants";
import { MIC_ERRORS } from "../../../voice/mic/take-recorder";
import { impromptuEntryAction } from "../session/entry-action";
import type { ImpromptuSession, ImpromptuSessionProps } from "../session/session";
import { isEntryPhase, isRoundPhase } from "../session/state";
import { useSession } from "../session/use-session";
import { useShare } from "../share/use-share";
import { impromptuStageView } from "../stage/stage-view";
import { resolveChosenTopic, stripLeadingEmoji } from "../topics";
import { useLooks } from "./use-looks";

/** The session, and what follows from it for the whole screen. Its pieces get it as one. */
export type ImpromptuScreenModel = ReturnType<typeof useScreen>;

export function useScreen(props: ImpromptuSessionProps) {
  const session = useSession(props);
  const looks = useLooks({ canSwitchExperience: props.onSwitchExperience !== undefined });
  const taskHint = useImpromptuTaskHint();
  const share = useShare(session);
  const player = useRef<HTMLAudioElement>(null);
  const [isAnalysisGateOpen, setAnalysisGateOpen] = useState(false);

  const { state, spin, trainerUi, isAnalysisOn, isResultOpened } = session;
  const { phase, prefs, topic } = state;
  const isPractice = props.experience === "practice";
  const isEntry = isEntryPhase(phase);
  const isSpinning = phase === "spinning";

  const sphere = session.categories.find(({ id }) => id === prefs.categoryId);
  const chosenTopic = resolveChosenTopic(prefs.mode, prefs.categoryId, session.chosenTopicId);
  const hasOtherChoice =
    isPractice && phase === "drawn" && chosenTopic !== null && chosenTopic.id !== topic?.id;

  const showsAnalysisGate = isAnalysisGateOpen && isEntry && !isResultOpened;
  const isEntryHidden = isResultOpened || showsAnalysisGate;
  const isSending = looks.hasStage && isTakeSending(session);

  return {
    props,
    showHelp: props.showHelp ?? true,
    showInlineBack: props.showInlineBack ?? true,
    session,
    looks,
    share,
    /** Plays the round's recording, where it is on the screen. */
    player,
    playFrom(seconds: number) {
      if (!player.current) return;
      player.current.currentTime = seconds;
      player.current.play().catch(() => {}); // Its own controls say what is wrong.
    },

    isPractice,
    isEntry,
    isRound: isRoundPhase(phase),
    isSpinning,
    /** Nothing can be set or drawn for a moment. */
    isHeldUp: isSpinning || spin.isBusy,
    /**
     * A topic is on its way, or still being counted: no other can be drawn, and game and practice
     * can't be changed.
     */
    isDrawing: isSpinning || spin.isBusy || spin.isCounting,

    /** Null when the sphere isn't among those of the mode. */
    sphere: sphere ?? null,
    /** Without its pictograph. */
    sphereLabel: sphere ? stripLeadingEmoji(sphere.label) : "Общее",
    speakSeconds: isAnalysisOn ? IMPROMPTU_MAX_ANALYSIS_SEC : prefs.speakSeconds,
    isRecorded: isAnalysisOn || (trainerUi.record && session.recordsAnswer),

    /** Practice's choice, while it belongs to the mode and the sphere on the screen. */
    chosenTopic,
    hasOtherChoice,
    entryAction: impromptuEntryAction({
      phase,
      experience: props.experience,
      mode: session.modeChoice,
      hasOtherChoice,
      isGated: spin.spent !== null,
      canSpin: trainerUi.spin,
      isBusy: spin.isBusy,
    }),
    isWheelShown: isSpinning || (phase === "drawn" && spin.isLanded),
    /** Under the topic of a round. */
    roundHint: taskHint,
    /** Under a topic that is drawn, or about to be. */
    taskHint: isSpinning || (phase === "drawn" && topic) ? taskHint : null,
    /** A level challenge is judged by its analysis, and there is none. */
    isChallengeBlocked: session.challenge !== null && !isAnalysisOn,

    isEntryHidden,
    /** The shared entry shows; otherwise the classic layout does. */
    isEntryDrawn: looks.hasEntry && isEntry && !isEntryHidden,

    /** The analysis is switched on while its counter is spent. */
    showsAnalysisGate,
    openAnalysisGate: () => setAnalysisGateOpen(true),
    leaveAnalysisGate() {
      setAnalysisGateOpen(false);
      session.leaveAnalysisOff();
    },

    /** The take is on its way, and the stage shows it. */
    isSending,
    stageView: looks.hasStage ? stageViewOf(session, isSending) : null,
  };
}

const isTakeSending = ({ state, take, analysis }: ImpromptuSession) =>
  state.phase === "done" &&
  take !== null &&
  analysis.state.status === "uploading" &&
  !analysis.deferred;

function stageViewOf(session: ImpromptuSession, isSending: boolean) {
  const { state, mic, analysis, recorder, isFinishing } = session;
  return impromptuStageView({
    phase: state.phase,
    micGate: state.micGate,
    isMicStarting: mic.isStarting,
    fault: faultOf(mic.error ?? recorder.error),
    micCheck: analysis.state.status === "checking_mic" ? analysis.state.micCheck : null,
    isRecording: recorder.recording,
    isFinishing,
    hasRecording: recorder.blob !== null,
    isSending,
  });
}

function faultOf(error: string | null) {
  if (error === null) return null;
  if (error === MIC_ERRORS.unsupported) return "unsupported";
  return error === MIC_ERRORS.denied ? "denied" : "broken";
}
