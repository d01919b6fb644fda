/*
 * Asks one question after another, with no end, about which of two phrases is stronger. One state
 * object carries the whole game: a press stores the verdict and the score, the verdict starts a
 * timer, and the timer moves to the next question and clears the verdict. The phrases, their order
 * and the marks on the buttons are all worked out from that state on each render.
 */
import { useEffect, useState } from "react";
import { hapticNotify } from "../../../../core/bridge/haptics";
import { classNames } from "../../../../ui/class-names";
import { Icon } from "../../../../ui/icons/Icon";
import { BoundText } from "../../../../ui/kit/BoundText";
import "../../../../ui/patterns/Answers.css";

/** The weak phrase, the strong one, and why. */
const T10_PHRASE_PAIRS = [
  ["Ну, я, в общем, менеджер", "Я менеджер проектов", "«Ну» и «в общем» прячут суть."],
  ["Я, наверное, могу помочь", "Я помогу: начнём с плана", "Уверенно и с первым шагом."],
  [
    "Короче, сроки сдвинулись",
    "Сроки сдвинулись на неделю — вот почему",
    "Точная цифра и причина.",
  ],
  ["Это, как бы, важно", "Это важно для клиента", "Для кого важно — понятно сразу."],
  ["Я типа отвечаю за продажи", "Я отвечаю за продажи в Москве", "Без «типа» и с конкретикой."],
  ["Ну вот как-то так", "Итог: сдаём в пятницу", "Вывод вместо обрыва."],
] as const;

/**
 * How long the verdict and its reason stay before the next question replaces them.
 */
const T10_PHRASE_NEXT_MS = 1100;

interface T10PhraseGameState {
  /**
   * Grows without limit; it is brought into the range of the pairs only when one is picked.
   */
  index: number;
  score: number;
  /**
   * Null while the question is open. Any other value locks both buttons and starts the timer.
   */
  answered: "right" | "wrong" | null;
}

/** Fills the wait: which of two phrases is stronger? */
export function T10PhraseGame() {
  const [game, setGame] = useState<T10PhraseGameState>({ index: 0, score: 0, answered: null });
  const { index, score, answered } = game;
  // The remainder starts the list again: with six pairs, index 6 shows the first one. It is always
  // within the list, so the fallback is there for the types.
  const [weak, strong, why] =
    T10_PHRASE_PAIRS[index % T10_PHRASE_PAIRS.length] ?? T10_PHRASE_PAIRS[0];
  // The sides alternate: the weak phrase comes first at index 0, the strong one at index 1. The
  // wording of the correction depends on this too.
  const isStrongFirst = index % 2 === 1;

  // Runs its timer only after an answer. The buttons are locked by then, so the captured `index`
  // and `score` stay current until it fires. The cleanup stops it if the game is removed first, as
  // happens when the wait ends.
  useEffect(() => {
    if (!answered) return undefined;
    const next = () => setGame({ index: index + 1, score, answered: null });
    const timer = setTimeout(next, T10_PHRASE_NEXT_MS);
    return () => clearTimeout(timer);
  }, [answered, index, score]);

  // Can count only once for a question, because both buttons are disabled as soon as `answered` is
  // set.
  function answer(isRight: boolean) {
    hapticNotify(isRight ? "success" : "warning");
    setGame({ index, score: score + Number(isRight), answered: isRight ? "right" : "wrong" });
  }

  const correction = isStrongFirst ? "Сильнее первая: " : "Сильнее вторая: ";
  return (
    <div className="sv-t10-game">
      <div className="sv-t10-game__head">
        <h3>Какая фраза сильнее?</h3>
        <span>
          Счёт&nbsp;<b>{score}</b>
        </span>
      </div>
      <div className="sv-answers">
        {(isStrongFirst ? [strong, weak] : [weak, strong]).map((phrase) => {
          // The strong phrase is marked after either answer, the weak one only if it was chosen. A
          // wrong answer therefore shows both marks, a right one just the tick.
          const isRight = answered !== null && phrase === strong;
          const isWrong = answered === "wrong" && phrase === weak;
          return (
            <button
              key={phrase}
              type="button"
              className={classNames("sv-answer", isRight && "is-right", isWrong && "is-wrong")}
              disabled={answered !== null}
              onClick={() => answer(phrase === strong)}
            >
              <span>
                <BoundText text={phrase} />
              </span>
              <i>{(isRight || isWrong) && <Icon name={isRight ? "check" : "close"} />}</i>
            </button>
          );
        })}
      </div>
      <p className={classNames("sv-verdict", answered && `is-${answered}`)} aria-live="polite">
        {answered && (
          <>
            <b>{answered === "right" ? "Да! " : correction}</b>
            {why}
          </>
        )}
      </p>
    </div>
  );
}
