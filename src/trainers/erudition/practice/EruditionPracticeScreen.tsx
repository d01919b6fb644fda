/*
 * Runs word practice one task at a time: either synonyms of a word on a given letter, or a tall
 * tale built around a fragment. The screen component owns one normalized selection, which the task
 * card, the fields and the hint read. Changes from the fields and the main button go through
 * choose(), and an effect then stores the selection and tells the parent. Opened with an initial
 * selection, the screen drops the fields and, for synonyms, adds the lazily loaded voice minute,
 * whose reported stage steers the main button.
 */
import { Suspense, useEffect, useEffectEvent, useState } from "react";
import { STORY_FRAGMENTS, STORY_LETTERS } from "../../../api/trainers/story-prompts";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import { FallbackBoundary } from "../../../ui/lazy/FallbackBoundary";
import { createLateComponent } from "../../../ui/lazy/late-component";
import { preloadableImport } from "../../../ui/lazy/preloadable-import";
import { bringIntoView } from "../../../ui/scroll/bring-into-view";
import { ExperienceChangeButton } from "../../framework/entry/TrainerExperienceChoice";
import { TrainerRoundScreen } from "../../framework/TrainerRoundScreen";
import { eruditionLetters, findEruditionWord, synonymsFor, wordsOn } from "../word-bank";
import type { VoiceMinuteStage } from "./EruditionVoiceMinute";
import {
  type EruditionPracticeSelection,
  nextPracticeTask,
  normalizePracticeSelection,
  readPracticeSelection,
  writePracticeSelection,
} from "./selection";
import "../../../ui/patterns/Field.css";
import "./EruditionPracticeScreen.css";

/**
 * The module is fetched at run time through import(), so its microphone code stays out of this
 * screen's static imports. The stage type above is an import type, which is erased and doesn't
 * pull it in.
 */
const VoiceMinute = createLateComponent(
  preloadableImport(() => import("./EruditionVoiceMinute")),
  (code) => code.EruditionVoiceMinute,
);

interface EruditionPracticeScreenProps {
  accessToken: string;
  onBack: () => void;
  onChangeMode?: () => void;
  /** It was opened on one word: that is spoken aloud, and nothing else is offered. */
  initial?: Partial<EruditionPracticeSelection>;
  /**
   * Called after the first render as well, with the completed selection, and then after each
   * change.
   */
  onSelectionChange?: (selection: EruditionPracticeSelection) => void;
}

/** One task at a time, said aloud at one's own pace. */
export function EruditionPracticeScreen({
  accessToken,
  onBack,
  onChangeMode,
  initial,
  onSelectionChange,
}: EruditionPracticeScreenProps) {
  // Keys of initial win over the stored ones, and normalizing comes last because the mix may not
  // fit: a stored word may not be listed under the given letter. The initializer runs at mount, so
  // later changes of accessToken or initial don't reload the selection.
  const [selection, setSelection] = useState(() =>
    normalizePracticeSelection({ ...readPracticeSelection(accessToken), ...initial }),
  );
  const [isHintOpen, setHintOpen] = useState(false);
  const [minuteStage, setMinuteStage] = useState<VoiceMinuteStage>("idle");
  const { task, letter, word } = selection;
  // Even an empty initial object counts as being opened on a task; what matters is that the prop
  // is given.
  const hasMinute = initial !== undefined && task === "synonyms";

  // As an effect event it sees the current token and callback without either being a dependency,
  // so a parent that passes a new function on each render causes no extra writes.
  const keep = useEffectEvent(() => {
    writePracticeSelection(accessToken, selection);
    onSelectionChange?.(selection);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: after each change
  useEffect(() => keep(), [selection]);

  // Each new selection closes the hint, or the answers to the next task would already be on show.
  function choose(next: EruditionPracticeSelection) {
    setSelection(next);
    setHintOpen(false);
  }

  // While a minute is being asked for or running, the main button is disabled, so the word can't
  // change under the speaker. It turns gold once the minute is done, or is gold from the start
  // when there is no minute. The minute's resetKey joins word and letter, so a new word discards
  // the old result.
  return (
    <TrainerRoundScreen
      trainer="erudition"
      hue="erudition"
      title="Словарный запас"
      onClose={onBack}
      action={
        <Button
          full
          size="lg"
          variant={hasMinute && minuteStage !== "done" ? "secondary" : "gold"}
          disabled={hasMinute && minuteStage === "busy"}
          onClick={() => choose(nextPracticeTask(selection))}
        >
          Следующее задание
        </Button>
      }
    >
      <section className="sv-word-practice" aria-label="Практика словарного запаса">
        {onChangeMode && <ExperienceChangeButton mode="practice" onChange={onChangeMode} />}
        <TaskCard selection={selection} />
        {!initial && (
          <TaskFields
            selection={selection}
            onChange={(change) => choose(normalizePracticeSelection({ ...selection, ...change }))}
          />
        )}
        {hasMinute && (
          <FallbackBoundary fallback={null}>
            <Suspense>
              <VoiceMinute resetKey={`${word}/${letter}`} onStateChange={setMinuteStage} />
            </Suspense>
          </FallbackBoundary>
        )}
        <Button
          variant="quiet"
          aria-expanded={isHintOpen}
          onClick={() => setHintOpen((isOpen) => !isOpen)}
        >
          Подсказка
        </Button>
        {isHintOpen && <Hint selection={selection} />}
      </section>
    </TrainerRoundScreen>
  );
}

interface SelectionProps {
  selection: EruditionPracticeSelection;
}

/**
 * The container stays mounted while its text changes, which lets aria-live announce the next task
 * without moving the focus.
 */
function TaskCard({ selection }: SelectionProps) {
  const { task, letter, word, storyLetter, fragment } = selection;
  const isStory = task === "story";
  return (
    <div className="sv-card sv-word-practice__task" aria-live="polite">
      <p className="sv-eyebrow">{isStory ? "Небылица" : "Синонимы"}</p>
      <h2>
        <BoundText text={isStory ? `Фраза с «${fragment}»` : `Синонимы к «${word}»`} />
      </h2>
      <p>
        <BoundText
          text={
            isStory
              ? `Начните предложение на букву «${storyLetter}» и добавьте этот фрагмент.`
              : `Назовите вслух синонимы на букву «${letter}».`
          }
        />
      </p>
    </div>
  );
}

/**
 * The ref is a stable function, so React calls it when the hint appears and not on each render.
 */
function Hint({ selection: { task, letter, word } }: SelectionProps) {
  const synonyms = synonymsFor(findEruditionWord(word), letter).join(", ");
  return (
    <div ref={bringIntoView} className="sv-card sv-card-tinted" role="status">
      {task === "story" ? (
        <p>
          <BoundText text="Соедините букву и фрагмент в одном предложении. Небылица может быть смешной или нелепой — здесь нет правильного ответа." />
        </p>
      ) : (
        <p>
          Слова из нашего списка: <b>{synonyms}</b>
        </p>
      )}
    </div>
  );
}

interface TaskFieldsProps extends SelectionProps {
  onChange: (change: Partial<EruditionPracticeSelection>) => void;
}

/**
 * Each field reports just its own key, and the screen merges and normalizes it. A new letter may
 * therefore replace the word too: moving to «Б» with «большой» chosen gives «умный», the first
 * word there. Switching the task leaves the other half's choices as they were.
 */
function TaskFields({ selection, onChange }: TaskFieldsProps) {
  const { task, letter, word, storyLetter, fragment } = selection;
  return (
    <Card className="sv-word-practice__fields">
      <Field
        label="Задание"
        value={task === "story" ? "Небылица" : "Синонимы"}
        options={["Синонимы", "Небылица"]}
        onChange={(name) => onChange({ task: name === "Небылица" ? "story" : "synonyms" })}
      />
      {task === "story" ? (
        <>
          <Field
            label="Буква"
            value={storyLetter}
            options={STORY_LETTERS}
            onChange={(next) => onChange({ storyLetter: next })}
          />
          <Field
            label="Фрагмент"
            value={fragment}
            options={STORY_FRAGMENTS}
            onChange={(next) => onChange({ fragment: next })}
          />
        </>
      ) : (
        <>
          <Field
            label="Буква"
            value={letter}
            options={eruditionLetters()}
            onChange={(next) => onChange({ letter: next })}
          />
          <Field
            label="Слово"
            value={word}
            options={wordsOn(letter)}
            onChange={(next) => onChange({ word: next })}
          />
        </>
      )}
    </Card>
  );
}

interface FieldProps {
  label: string;
  /**
   * Must be among the options, or the select would show another entry than the one kept;
   * normalizing the selection sees to that.
   */
  value: string;
  /**
   * Each text serves as the React key and, with no value attribute, as the option's value, so the
   * texts must be unique.
   */
  options: readonly string[];
  onChange: (value: string) => void;
}

const Field = ({ label, value, options, onChange }: FieldProps) => (
  <label className="sv-field">
    <span className="sv-field-label">{label}</span>
    <select className="sv-input" value={value} onChange={({ target }) => onChange(target.value)}>
      {options.map((option) => (
        <option key={option}>{option}</option>
      ))}
    </select>
  </label>
);
