/*
 * Turns the run and the phrase into props and handlers, so that a screen needs to know nothing of
 * the store behind them. Values are read from the run's state at render; handlers that report do
 * so before they dispatch, and the new state brings the next render. roleProps and quizProps are
 * ordinary functions and may be called inside a branch, while the rest are hooks and may not.
 */
import { useRef } from "react";
import { hapticImpact } from "../../../core/bridge/haptics";
import { useNotifyPrivacy } from "../../../core/host/shell-switches";
import { writeAccessState } from "../../../shell/push/bot-access";
import { useTrainerLevelsEnabled } from "../../../ui/state/levels/levels";
import { currentAnswer, type QuizPlace, type RoleKey } from "../../shared/answers";
import type { PathScreenProps } from "../../shared/path";
import type { QuizScreenProps } from "../../shared/QuizPieces";
import { v9QuizStep } from "../../shared/v9-state";
import type { GreetingWays } from "../../shared/WelcomeStage";
import type { RunReward } from "./use-first-reward";
import type { Phrase } from "./use-phrase";
import type { Run } from "./use-run";

/* What the screens around the phrase are given, in whichever look. */

export interface LookProps {
  run: Run;
  phrase: Phrase;
  award: RunReward;
}

export interface GreetingProps extends GreetingWays {
  onSpeak: () => void;
}

export function useGreeting({ run, phrase }: LookProps): GreetingProps {
  // Skip and later exclude each other: with helloSkip true in the wow or v11 look only onSkip can
  // be set, otherwise onLater is passed on, which may itself be undefined. An undefined helloSkip
  // counts as false here.
  const maySkip = run.helloSkip === true && run.look !== "v9";
  return {
    platform: run.platform,
    replay: run.replay || run.reoffer,
    newsConsentSeparate: useNotifyPrivacy() && run.look !== "v9",
    onSkip: maySkip ? phrase.speak.onSkip : undefined,
    onLater: maySkip ? undefined : phrase.speak.onLater,
    onExit: run.onExit,
    onSpeak() {
      hapticImpact("medium");
      run.report.event("onboarding_welcome_cta_click");
      run.dispatch({ type: "speak" });
    },
  };
}

export interface RoleScreenProps {
  note: string | null;
  still: boolean;
  /** Null when the question is skipped. */
  onRole: (role: RoleKey | null) => void;
  onBack?: () => void;
  onLater?: () => void;
}

/**
 * onBack depends on the stored session id: without one it is undefined, and there is no handler
 * for going back.
 */
export const roleProps = ({ run, phrase }: LookProps): RoleScreenProps => ({
  note: phrase.note,
  still: run.still,
  onLater: phrase.speak.onLater,
  onBack: run.state.sessionId ? () => run.dispatch({ type: "back" }) : undefined,
  onRole(role) {
    run.report.answer("role", role ?? "skip");
    run.dispatch({ type: "role", role });
  },
});

const QUESTIONS = { 1: "role", 2: "improve", 3: "week_days" };

export function quizProps({ run, phrase }: LookProps): QuizScreenProps & { onSkipAll(): void } {
  const { state, dispatch, report } = run;
  const { role, improve = null, weekDays = null } = state;
  const step = v9QuizStep(state);
  const place: QuizPlace = { step, role, improve, weekDays };
  return {
    ...place,
    note: phrase.note,
    still: run.still,
    onLater: phrase.speak.onLater,
    onBack: step > 1 || state.sessionId ? () => dispatch({ type: "back" }) : undefined,
    onPick: (answer) => dispatch({ type: "quiz_pick", answer }),
    onNext() {
      // The report uses place as it was at render, before the dispatch changes the step: on step 2
      // with nothing chosen it sends improve with skip.
      report.answer(QUESTIONS[step], currentAnswer(place) ?? "skip");
      dispatch({ type: "quiz_next" });
    },
    onSkip() {
      report.answer(QUESTIONS[step], "skip");
      dispatch({ type: "quiz_skip" });
    },
    // The value reported is the step at which the person gave up, so leaving on the second
    // question sends skip_all with 2.
    onSkipAll() {
      report.answer("skip_all", step);
      report.step("quiz_skip_all");
      dispatch({ type: "quiz_skip_all" });
    },
  };
}

export function usePath({ run, phrase }: LookProps, askReminders = false): PathScreenProps {
  const { state, dispatch } = run;
  const { improve = null, weekDays = null } = state;
  return {
    roleKey: state.role,
    phraseDone: phrase.isDone,
    levels: useTrainerLevelsEnabled(),
    quiz: run.quizSteps
      ? { improve, weekDays, onEdit: () => dispatch({ type: "quiz_edit" }) }
      : null,
    onBack: () => dispatch({ type: "back" }),
    onContinue() {
      run.report.event("onboarding_trajectory_continue");
      // Looked up at the press and not at render, since write access may change while the path is
      // on show. Outside Telegram the state is not read.
      const askMessages = run.platform === "telegram" && writeAccessState() === "askable";
      dispatch({ type: "path_continue", askMessages, askReminders, at: Date.now() });
    },
  };
}

/** Null unless the sheet is due. */
export function useMessages({ state, dispatch }: Run) {
  const quietHours = useNotifyPrivacy();
  const onDone = () => dispatch({ type: "messages_done", at: Date.now() });
  return state.stage === "messages" ? { quietHours, onDone } : null;
}

/** Goes on at once, or for a guest after the question about signing in; once at a time. */
export function usePastGuestSave({ beforeContinue }: Run) {
  // A ref changes at once, so a second press that comes before a render is still turned away while
  // beforeContinue is pending.
  const isAsking = useRef(false);
  return async (goOn: () => void, stay?: () => void) => {
    if (isAsking.current) return;
    isAsking.current = true;
    // Without beforeContinue nothing is awaited and goOn runs within the press itself. A false
    // answer calls stay, if one was given.
    const mayGoOn = !beforeContinue || (await beforeContinue());
    isAsking.current = false;
    if (mayGoOn) goOn();
    else stay?.();
  };
}
