/*
 * Shows the options of a choice question and, once the form is disabled, marks them right or
 * wrong. For one right answer a press both stores the pick and submits it; for several, presses
 * toggle and a separate button submits. readOptions first brings true/false questions into the
 * same shape of options and correct ids, so the picking and marking code serves all three types.
 */
import { listOf, oneOf } from "../../../api/readers";
import { classNames } from "../../../ui/class-names";
import { Icon } from "../../../ui/icons/Icon";
import { useBegunAnswer } from "../begun-answer";
import { shuffleCourseItems } from "../shuffle";
import { AnswerButton } from "./AnswerButton";
import type { AnswerProps } from "./answer-props";
import "../../../ui/patterns/Answers.css";

type OptionsProps = AnswerProps<"single_choice" | "multiple_response" | "true_false">;

/** Options to press: where only one can be right, the press is the answer. */
export function OptionsAnswer({ question, disabled, onSubmit, presentationKey }: OptionsProps) {
  const { options, correctIds } = readOptions(question, presentationKey);
  const ids = options.map(({ id }) => id);
  // Kept picks are read against the ids of the current options.
  const [picked, setPicked] = useBegunAnswer<string[]>(presentationKey, [], (kept) =>
    listOf(kept, (id) => oneOf(id, ids)),
  );
  const takesSeveral = question.type === "multiple_response";

  function press(id: string) {
    if (takesSeveral) {
      setPicked(picked.includes(id) ? picked.filter((one) => one !== id) : [...picked, id]);
      return;
    }
    setPicked([id]);
    // The options of a true/false question have the ids "true" and "false", but its answer is a
    // boolean.
    onSubmit(question.type === "true_false" ? id === "true" : id);
  }

  // Picks hold no id twice, so equal length plus each pick being correct means the sets match.
  // With a and c correct, picking a alone fails on length, 1 against 2.
  const isSolved =
    picked.length === correctIds.length && picked.every((id) => correctIds.includes(id));
  // An author's hint is there to be tried: the solution would spoil it.
  const showsSolution =
    isSolved || question.attemptPolicy === "single" || !question.incorrectFeedback;

  function verdictOn(id: string): "right" | "wrong" | undefined {
    // No marks while the question is still open, or when it was closed with nothing picked.
    if (!disabled || picked.length === 0) return undefined;
    const isRight = correctIds.includes(id);
    // A right option that wasn't picked is revealed only together with the solution.
    if (!picked.includes(id)) return isRight && showsSolution ? "right" : undefined;
    // With several to find, a mark on each pick would give part of the solution away. A single
    // wrong pick is still marked.
    if (takesSeveral && !showsSolution) return undefined;
    return isRight ? "right" : "wrong";
  }

  return (
    <>
      <div className={classNames("sv-answers", takesSeveral && "is-several")}>
        {options.map(({ id, label }) => {
          const isPicked = picked.includes(id);
          const verdict = verdictOn(id);
          return (
            <button
              key={id}
              type="button"
              className={classNames("sv-answer", verdict && `is-${verdict}`)}
              aria-pressed={takesSeveral ? isPicked : undefined}
              disabled={disabled}
              onClick={() => press(id)}
            >
              <span>{label}</span>
              <i>
                {(verdict || (takesSeveral && isPicked)) && (
                  <Icon name={verdict === "wrong" ? "close" : "check"} />
                )}
              </i>
            </button>
          );
        })}
      </div>
      {takesSeveral && (
        <AnswerButton disabled={disabled || picked.length === 0} onClick={() => onSubmit(picked)} />
      )}
    </>
  );
}

function readOptions(question: OptionsProps["question"], presentationKey: string) {
  if (question.type !== "true_false") {
    const { options, correctIds } = question;
    // Built from the showing, so renders within one showing pass the same key to the shuffle.
    const key = `${presentationKey}:choices`;
    return { options: shuffleCourseItems(options, key, ({ id }) => id), correctIds };
  }
  const { trueLabel = "Верно", falseLabel = "Неверно", correctBoolean } = question;
  return {
    options: [
      { id: "true", label: trueLabel },
      { id: "false", label: falseLabel },
    ],
    correctIds: [String(correctBoolean)],
  };
}
