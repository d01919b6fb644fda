import { createStore } from "../../../core/store";
import { resumableSecondAttempt } from "../../../results/history/training-cycles";
import type { TrainingHistorySession } from "../../../results/history/training-session";
import { readTextCoachDraft } from "../draft-store";
import { familyOf } from "../family";
import { comesFromHistory, type TextCoachSessionProps } from "../props";
import { REWRITE_DRAFTS, type RewriteDraft } from "../rewrite-draft";
import { readClarifyPreference } from "./clarify";
import { type RunEvent, reduceRun } from "./reducer";
import { type CoachRun, type InputMode, newRun, type RunOrigin } from "./run";

/** Null when the history has changed meanwhile, and the second recording is no longer to be made. */
export function resumeOrigin(
  session: TrainingHistorySession | undefined,
  secondClientId: string | undefined,
): RunOrigin | null {
  const resumable = resumableSecondAttempt(session);
  if (!resumable || resumable.childClientSessionId !== secondClientId) return null;
  return { kind: "resume", session: resumable.session, secondClientId };
}

/** The new version as somebody left it, where it belongs to what they open. */
function keptRewriteOf(props: TextCoachSessionProps, isChallenged: boolean): RewriteDraft | null {
  const { initialScenarioId: linkId, initialPracticeChoice: choice } = props;
  const { scenarios, trainer } = familyOf(props.lockScenario);
  const kept = REWRITE_DRAFTS[trainer].load();
  if (!kept || isChallenged) return null;
  const { scenarioId, situationId } = kept;
  const isOther =
    (linkId && linkId !== scenarioId) ||
    (choice?.kind === "self" && choice.situation.id !== situationId);
  return !isOther && scenarios.some(({ id }) => id === scenarioId) ? kept : null;
}

/** The run that a screen opens with: from the history, from a link, or where its draft was left. */
function openRun(props: TextCoachSessionProps, isChallenged: boolean): CoachRun {
  const { initialScenarioId: linkId, initialRepeatSession: repeated } = props;
  const { scenarios, trainer } = familyOf(props.lockScenario);
  const scenario = scenarios.find(({ id }) => id === linkId) ?? scenarios[0];
  const run: CoachRun = {
    ...newRun(scenario?.id ?? ""),
    wantsQuestion: readClarifyPreference(props.accessToken),
    isEntryOpen: !props.initialPracticeChoice,
  };

  if (comesFromHistory(props)) {
    const origin: RunOrigin | null =
      resumeOrigin(props.initialResumeSession, props.initialSecondClientSessionId) ??
      (repeated ? { kind: "repeat", session: repeated } : null);
    if (!origin) return run;
    const opened = reduceRun(run, { type: "opened", origin });
    const kept = REWRITE_DRAFTS[trainer].load();
    if (!kept || kept.firstSessionId !== opened.firstSessionId) return opened;
    const { rewrite, untouchedRewrite, words } = kept;
    return { ...opened, rewrite, untouchedRewrite, words };
  }

  const allowedMode = (mode: InputMode) => (props.allowTextInput ? mode : "voice");
  const kept = keptRewriteOf(props, isChallenged);
  if (kept) {
    const { situationId: _, ...training } = kept;
    return {
      ...run,
      ...training,
      stage: "rewrite",
      inputMode: allowedMode(kept.inputMode),
      keptOpenId: kept.scenarioId,
      firstAnalysis: kept.analysis,
    };
  }

  const stored = readTextCoachDraft(trainer);
  if (!stored) return run;
  const { draft, scenarioId, inputMode, ...notes } = stored;
  const fits = scenarios.some(({ id }) => id === scenarioId) && (!linkId || linkId === scenarioId);
  if (!fits) return run;
  return {
    ...run,
    ...notes,
    scenarioId,
    keptOpenId: scenarioId,
    inputMode: allowedMode(inputMode),
    answer: draft,
  };
}

/** The run of one screen. Whoever has waited reads it anew, and asks `hold` whether it is still their turn. */
export function createRunStore(props: TextCoachSessionProps, isChallenged = false) {
  const state = createStore(openRun(props, isChallenged));
  let turn = 0;
  return {
    state,
    get: state.get,
    dispatch: (event: RunEvent) => state.set(reduceRun(state.get(), event)),
    hold() {
      const ticket = turn;
      return () => ticket === turn;
    },
    /** All that is awaited now comes too late. */
    moveOn() {
      turn += 1;
    },
  };
}
