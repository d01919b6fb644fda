/*
 * Builds the text for the next attempt. The coach's variant and the user's own edits end up in the
 * same `run.rewrite`, which the editor shows, while chosen vocabulary is kept apart in `run.words`
 * and merely counted against that text. `prepRow` packs these pieces into one result row, and the
 * classic view places them separately.
 */
import type { ResultRowSpec } from "../../../../results/frame/props";
import { Icon } from "../../../../ui/icons/Icon";
import { Button } from "../../../../ui/kit/Button";
import type { Coach } from "../../session/use-coach";
import { RewriteField } from "../pieces";
import type { CoachProps } from "../view-props";
import { wordsRu } from "../words";
import { Block } from "./blocks";
import "../../../../ui/patterns/Choice.css";

/* The text for the second attempt: the coach's, the words to choose for it, and one's own. */

export function CoachVariant({ coach }: CoachProps) {
  // Without an analysis this is an empty string, and the button would then put that into the
  // field.
  const rewrite = coach.run.analysis?.improvedAnswer ?? "";
  return (
    <section className="sv-coach-variant">
      <h3 className="sv-eyebrow">Вариант коуча</h3>
      <p className="sv-coach__own">{rewrite}</p>
      <Button
        full
        variant="secondary"
        haptic={false}
        onClick={() => {
          // The button's own haptic is off, and the feedback is given here instead. The edit
          // replaces the whole rewrite, including anything the user has typed.
          coach.tapFeedback();
          coach.steps.edit({ rewrite });
        }}
      >
        Перенести вариант в «Ваша новая версия»
      </Button>
      <p className="sv-small">
        Заполнит «Ваша новая версия» — затем отредактируйте текст под себя.
      </p>
    </section>
  );
}

/**
 * A press toggles the word, and `aria-pressed` follows `run.words`. The word is also the React
 * key, so it has to be unique within a scenario.
 */
export const Vocabulary = ({ coach: { scenario, run, steps } }: CoachProps) => (
  <Block title="Добавьте слова в активную речь">
    <p className="sv-small sv-coach__hint">
      Выберите слово для этой попытки и используйте его в новой версии.
    </p>
    <div className="sv-train-words">
      {scenario.vocabulary.map(({ word, meaning, example }) => (
        <button
          key={word}
          type="button"
          aria-pressed={run.words.includes(word)}
          onClick={() => steps.toggleActiveWord(word)}
        >
          <b>{word}</b> <span>{meaning}</span> <small>{example}</small>
          <i className="sv-choice-mark">
            <Icon name="check" size={16} />
          </i>
        </button>
      ))}
    </div>
  </Block>
);

export function Editor({ coach }: CoachProps) {
  const { rewriteStats, wordsUsed } = coach.reading;
  // With three words chosen and two used, the foot adds "2 из 3 выбранных использовано"; at three
  // of three the same line turns bold. With none chosen it is left out, which also keeps 0 of 0
  // from counting as complete.
  const chosen = coach.run.words.length;
  const used = `${wordsUsed} из ${chosen} выбранных использовано`;
  // The promise that the text stays in view is made just before a second recording. A written
  // answer is rehearsed with its text hidden, so it must not get that line.
  const isSpokenNext = coach.run.inputMode === "voice" && !coach.run.isSecondAttempt;
  const inView = isSpokenNext ? " Этот текст будет перед глазами во время второй записи." : "";
  return (
    <RewriteField
      coach={coach}
      label="Ваша новая версия"
      hint={`Поправьте формулировки под себя и проверьте факты.${inView}`}
      rows={9}
      foot={
        <>
          {wordsRu(rewriteStats.wordCount)}
          {chosen > 0 && <> · {wordsUsed === chosen ? <b>{used}</b> : used}</>}
        </>
      }
    />
  );
}

/**
 * Voice gets no vocabulary picker, and its summary says the text will be in view. A written answer
 * gets the picker, and its summary gives the length of the new version.
 */
export function prepRow(coach: Coach): ResultRowSpec {
  const isVoice = coach.run.inputMode === "voice";
  const length = `${wordsRu(coach.reading.rewriteStats.wordCount)} в новой версии`;
  return {
    slot: "prep",
    title: isVoice ? "Текст для второй записи" : "Текст для репетиции",
    summary: `Вариант коуча · ${isVoice ? "будет перед глазами" : length}`,
    body: (
      <div className="sv-coach__stack">
        <CoachVariant coach={coach} />
        {!isVoice && <Vocabulary coach={coach} />}
        <Editor coach={coach} />
      </div>
    ),
  };
}
