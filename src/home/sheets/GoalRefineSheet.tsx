/*
 * Leads through the quiz one question at a time and saves the answers as a new goal after the last
 * one. Each choice is added to the answers and moves a step on; the last choice starts the saving,
 * so there is no separate button for it. Saving stores the quiz, updates the trajectory where that
 * applies, tells the parent, and resets the sheet. Step and answers live in the component's state,
 * which is why they outlast a closed sheet as long as it stays mounted.
 */
import { useState } from "react";
import { invalidateProfileStats, type ProfileStats } from "../../api/account/profile";
import { updateTrajectory } from "../../api/late";
import { normalizeGoalKey, saveQuiz } from "../../api/onboarding/onboarding";
import { DEFAULT_QUIZ_QUESTIONS } from "../../api/onboarding/quiz-questions";
import { runsInNativeShell } from "../../core/host/kind";
import { androidSiteParityEnabled } from "../../core/host/shell-switches";
import { useAction } from "../../core/session/use-action";
import { Button } from "../../ui/kit/Button";
import { Sheet } from "../../ui/sheet/Sheet";
import "../../ui/patterns/Choice.css";
import "./GoalRefineSheet.css";

export interface GoalRefineSheetProps {
  accessToken: string;
  open: boolean;
  onClose: () => void;
  onFocusChange?: (focusKey: ProfileStats["focusKey"]) => void;
  onRequizAnswers?: (answers: Record<string, string>) => void;
  /** The way to the goal begins anew: its percentage is 0 now, and the server knows the next one. */
  onRefined: () => void;
}

type Answers = Record<string, string>;

const QUESTIONS = DEFAULT_QUIZ_QUESTIONS;
const LAST_STEP = QUESTIONS.length - 1;

/** Asks the quiz again for a new goal. Keep it mounted: going back leaves it half done for later. */
export function GoalRefineSheet({
  accessToken,
  open,
  onClose,
  onFocusChange,
  onRequizAnswers,
  onRefined,
}: GoalRefineSheetProps) {
  const [step, setStep] = useState(0);
  // Keyed by question id, so choosing again after a step back replaces the earlier answer.
  const [answers, setAnswers] = useState<Answers>({});

  const [saving, save] = useAction(accessToken, async (sameSession, all: Answers) => {
    // Nothing below runs if this fails: the parent isn't told, and the step and answers stay for
    // another try.
    sameSession(await saveQuiz(accessToken, all));
    const goal = normalizeGoalKey(all.goal);
    // The trajectory needs a goal that normalizeGoalKey recognises. In the native shell it also
    // needs the parity switch; without it only the quiz is saved.
    if (goal && (!runsInNativeShell() || androidSiteParityEnabled())) {
      const { focusKey } = sameSession(await updateTrajectory(accessToken, goal));
      onFocusChange?.(focusKey);
    }
    onRequizAnswers?.(all);
    finish();
    // Comes before onRefined, so that a parent that reads the stats again there doesn't do so
    // ahead of the invalidation.
    invalidateProfileStats(accessToken);
    onRefined();
  });
  const isSaving = saving.stage === "running";

  // Forgets everything and closes. It serves both a finished save and a dismissed sheet, while
  // going back calls onClose alone and keeps the progress.
  function finish() {
    setStep(0);
    setAnswers({});
    onClose();
  }
  function choose(questionId: string, optionId: string) {
    // The full set is built here and handed to save, because the answers of this render don't hold
    // the new choice yet.
    const all = { ...answers, [questionId]: optionId };
    setAnswers(all);
    // On the last question the step stays put, so after a failure choosing an option once more
    // sends everything again.
    if (step < LAST_STEP) setStep(step + 1);
    else void save(all);
  }

  const question = QUESTIONS[step];
  return (
    <Sheet open={open} title="Давайте уточним цель" onClose={finish} onBack={onClose}>
      {question && (
        <div className="sv-goal-refine" aria-busy={isSaving}>
          <p className="sv-small">
            Шаг {step + 1} из {QUESTIONS.length}. Ответы обновят траекторию и сбросят прогресс к
            цели.
          </p>
          <h3>{question.title}</h3>
          <p>{question.subtitle}</p>
          <div>
            {question.options.map(({ id, label, hint }) => (
              <button
                key={id}
                type="button"
                className="sv-choice"
                aria-pressed={answers[question.id] === id}
                disabled={isSaving}
                onClick={() => choose(question.id, id)}
              >
                <span>
                  <b>{label}</b>
                  <small>{hint}</small>
                </span>
              </button>
            ))}
          </div>
          {saving.stage === "failed" && step === LAST_STEP && (
            <p role="alert">Не сохранилось. Попробуйте ещё раз.</p>
          )}
          {step > 0 && (
            <Button variant="ghost" disabled={isSaving} onClick={() => setStep(step - 1)}>
              Назад
            </Button>
          )}
        </div>
      )}
    </Sheet>
  );
}
