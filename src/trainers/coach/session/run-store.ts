/*
 * Decides what a screen starts with and then holds its run. A training from the history comes
 * first, then a new version that was left unfinished, then a draft of the answer, and otherwise an
 * empty run for the linked or first scenario. After that the run changes by events sent through
 * the reducer. Work that waits for something takes a check from `hold` before it starts and asks
 * it afterwards, since `moveOn` may have made the result useless meanwhile.
 */
import { createStore } from "../../../core/store";
import { resumableSecondAttempt } from "../../../results/history/training-cycles";
import type { TrainingHistorySession } from "../../../results/history/training-session";
import { readCoachAttempt } from "../../../voice/poll/coach-attempt";
import { readTextCoachDraft, type TextCoachDraft } from "../draft-store";
import { familyOf } from "../family";
import { comesFromHistory, type TextCoachSessionProps } from "../props";
import { REWRITE_DRAFTS } from "../rewrite-draft";
import { readClarifyPreference } from "./clarify";
import { type RunEvent, reduceRun } from "./reducer";
import { type CoachRun, type InputMode, newRun, type RunOrigin } from "./run";

/** Null when the history has changed meanwhile, and the second recording is no longer to be made. */
export function resumeOrigin(
  session: TrainingHistorySession | undefined,
  secondClientId: string | undefined,
): RunOrigin | null {
  // The id has to match as well: a second recording that was made or replaced elsewhere gives the
  // session another child id, and the old link then leads nowhere.
  const resumable = resumableSecondAttempt(session);
  if (!resumable || resumable.childClientSessionId !== secondClientId) return null;
  return { kind: "resume", session: resumable.session, secondClientId };
}

/** The new version as somebody left it, unless they open something else, or have sent another answer since. */
export function keptRewriteOf(props: TextCoachSessionProps, isChallenged: boolean) {
  const { accessToken, initialScenarioId: linkId } = props;
  const { scenarios, trainer } = familyOf(props.lockScenario);
  const isOther = isChallenged || props.initialPracticeChoice || comesFromHistory(props);
  const kept = isOther ? null : REWRITE_DRAFTS[trainer].load();
  // The draft's scenario has to belong to the family shown here, or the screen would have nothing
  // to show it under.
  if (!kept || !scenarios.some(({ id }) => id === kept.scenarioId)) return null;
  if (linkId && linkId !== kept.scenarioId) return null;
  const sent = readCoachAttempt(accessToken, kept.scenarioId);
  // The last sent attempt must belong to the same first session as the kept version. If the
  // version is of "s0" and the attempt names "s0", it is the second recording of this text and the
  // version stays; if it names none, another first answer was sent since and the version is
  // dropped. Without a sent attempt it stays.
  return sent && (sent.firstSessionId ?? null) !== kept.firstSessionId ? null : { ...kept, sent };
}

const answerOf = ({ draft, ...notes }: TextCoachDraft) => ({ ...notes, answer: draft });

/** The run that a screen opens with: from the history, from a link, or where its draft was left. */
function openRun(props: TextCoachSessionProps, isChallenged: boolean): CoachRun {
  const { initialScenarioId: linkId, initialRepeatSession: repeated } = props;
  const { scenarios, trainer } = familyOf(props.lockScenario);
  // An unknown link falls back to the first scenario of the family.
  const scenario = scenarios.find(({ id }) => id === linkId) ?? scenarios[0];
  const run: CoachRun = {
    ...newRun(scenario?.id ?? ""),
    wantsQuestion: readClarifyPreference(props.accessToken),
    isEntryOpen: !props.initialPracticeChoice,
  };

  if (comesFromHistory(props)) {
    // Resuming is tried first, and a repeat only when that gives null. With neither, the screen
    // opens as if without a history.
    const origin: RunOrigin | null =
      resumeOrigin(props.initialResumeSession, props.initialSecondClientSessionId) ??
      (repeated ? { kind: "repeat", session: repeated } : null);
    if (!origin) return run;
    const opened = reduceRun(run, { type: "opened", origin });
    const kept = REWRITE_DRAFTS[trainer].load();
    // The version on the device is used only if it belongs to the same first session; otherwise
    // the text of another training would appear under this analysis.
    if (!kept || kept.firstSessionId !== opened.firstSessionId) return opened;
    // Both texts are taken together, so that their comparison still tells whether the person had
    // edited the version.
    const { rewrite, untouchedRewrite, words } = kept;
    return { ...opened, rewrite, untouchedRewrite, words };
  }

  const allowedMode = (mode: InputMode) => (props.allowTextInput ? mode : "voice");
  const stored = readTextCoachDraft(trainer);
  const begun = stored && answerOf(stored);
  const kept = keptRewriteOf(props, isChallenged);
  if (kept) {
    const { sent, ...training } = kept;
    // A sent attempt with a first session means that the second recording is already on its way,
    // so the screen opens at "rehearse" and not at "rewrite".
    const isSecondSent = Boolean(sent?.firstSessionId);
    const isBackAtAnswer =
      begun?.scenarioId === kept.scenarioId && begun.inputMode === kept.inputMode;
    // Later spreads win. The draft of the answer overrides the kept training only for the same
    // scenario and mode, and inputMode stands after both, since either could bring back text where
    // only voice is allowed.
    return {
      ...run,
      ...training,
      stage: isSecondSent ? "rehearse" : "rewrite",
      isSecondAttempt: isSecondSent,
      isTranscript: kept.inputMode === "voice",
      ...(isBackAtAnswer && begun),
      inputMode: allowedMode(kept.inputMode),
      keptOpenId: kept.scenarioId,
      firstAnalysis: kept.analysis,
    };
  }

  if (!begun) return run;
  const { scenarioId, inputMode } = begun;
  // A draft for another scenario than the linked one is left alone, and the link wins.
  const fits = scenarios.some(({ id }) => id === scenarioId) && (!linkId || linkId === scenarioId);
  if (!fits) return run;
  return { ...run, ...begun, keptOpenId: scenarioId, inputMode: allowedMode(inputMode) };
}

/** The run of one screen. Whoever has waited reads it anew, and asks `hold` whether it is still their turn. */
export function createRunStore(props: TextCoachSessionProps, isChallenged = false) {
  // The props are read once, here; later changes to them don't reach this run.
  const state = createStore(openRun(props, isChallenged));
  let turn = 0;
  return {
    state,
    get: state.get,
    // The run is read at the moment of the call, so events sent one after another build on each
    // other.
    dispatch: (event: RunEvent) => state.set(reduceRun(state.get(), event)),
    hold() {
      // Remembers the present turn. A check taken at turn 0 answers true until `moveOn` makes it
      // 1, and false from then on. It stops nothing by itself: whoever waited has to ask it before
      // dispatching.
      const ticket = turn;
      return () => ticket === turn;
    },
    /** All that is awaited now comes too late. */
    moveOn() {
      // The number only grows, so a check that has run out never becomes valid again.
      turn += 1;
    },
  };
}
