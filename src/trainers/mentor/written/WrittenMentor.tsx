/*
 * Lets someone describe a situation in writing, waits for its analysis, then shows the result with
 * one next step. A single store, owned by the caller and passed in as written, decides which of
 * three views stands: the form, the waiting notice or the result. The views call methods of that
 * object and draw again from its state, so draft and analysis outlive the change of view. Only the
 * open or closed state of the share sheet and of the extra actions is kept in a component.
 */
import { useState } from "react";
import { MENTOR_TEXT_MAX_CHARS, MENTOR_TEXT_MIN_CHARS } from "../../../api/text-limits";
import { useStore } from "../../../core/store";
import { PinnedAction } from "../../../ui/frames/PinnedAction";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Choice } from "../../../ui/kit/Choices";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import { bringIntoView } from "../../../ui/scroll/bring-into-view";
import { SocialShareSheet } from "../../../ui/share/SocialShareSheet";
import { analysisHistoryDigest } from "../../../voice/feedback/analysis";
import { TargetFeedback } from "../../../voice/feedback/TargetFeedback";
import { Score } from "../MentorVoiceResult";
import type { MentorScenario } from "../mentor-api";
import { alternativeActions, mentorNextActionHere } from "../mentor-result";
import type { WrittenAnalysis } from "./written-analysis";
import "../../../ui/patterns/Field.css";
import "../result.css";
import "./WrittenMentor.css";

/**
 * The optional callbacks decide what is offered. Without onOpenSituation its button is left out,
 * and without onOpenTrainer a used-up limit keeps the usual request button. onPractice also serves
 * every next action whose kind isn't "material".
 */
interface WrittenMentorProps {
  written: WrittenAnalysis;
  scenario: MentorScenario;
  userGoal?: string;
  onPractice: () => void;
  onMaterial: (id?: string | null) => void;
  onOpenTrainer?: () => void;
  onOpenSituation?: () => void;
}

/** The mentor in writing: a situation, and a short analysis of it. */
export function WrittenMentor(props: WrittenMentorProps) {
  // The analysis is looked at first, so once there is one it wins over the other two views. While
  // a request runs the form is unmounted; its text isn't lost, because it lives in the store and
  // not in the textarea.
  const { analysis, isAnalyzing } = useStore(props.written.state);
  if (analysis) return <WrittenResult {...props} />;
  return isAnalyzing ? <Analyzing /> : <Compose {...props} />;
}

/**
 * role="status" lets a screen reader announce the wait without moving the focus.
 */
const Analyzing = () => (
  <div className="sv-mentor-analyzing" role="status">
    <b>Слушаю и разбираю…</b>
    <p>Готовим краткое резюме и один следующий шаг</p>
    <span className="sv-mentor-analyzing__bar" />
  </div>
);

/**
 * The request button has its own haptic off because written.request gives one itself. When the
 * limit is reached and onOpenTrainer is there, that button is replaced, so no further request can
 * start from here until the store clears the flag.
 */
function Compose({ written, scenario, userGoal, onOpenTrainer }: WrittenMentorProps) {
  const { draft, saveToHistory, notice, isLimitReached } = useStore(written.state);
  // A goal of spaces alone trims to an empty string and counts as no goal.
  const goal = userGoal?.trim();
  // The minimum is measured on trimmed text, as request does before it sends, while the maximum
  // counts the raw draft, as maxLength does. For a draft of "  abc " the counter shows 3 towards
  // the minimum and 6 towards the maximum.
  const length = draft.trim().length;
  return (
    <>
      {goal ? (
        <p role="status">
          <BoundText text={`Цель из профиля: ${goal}`} />
        </p>
      ) : (
        <p className="sv-small">
          <BoundText text="Цель из профиля пока не задана — разберём ситуацию как есть." />
        </p>
      )}
      <label className="sv-field">
        <span className="sv-field-label">Ваша ситуация</span>
        <textarea
          className="sv-input"
          rows={8}
          maxLength={MENTOR_TEXT_MAX_CHARS}
          placeholder="Например: на рабочих созвонах теряюсь в начале…"
          value={draft}
          onChange={({ target }) => written.write(target.value)}
        />
        <span className="sv-field-foot">
          <span className="sv-field-count">
            {`${length}/${MENTOR_TEXT_MIN_CHARS} минимум · ${draft.length}/${MENTOR_TEXT_MAX_CHARS}`}
          </span>
        </span>
      </label>
      <div className="sv-card sv-mentor-keep">
        <Choice
          type="checkbox"
          label="Показать разбор в профиле"
          checked={saveToHistory}
          onChange={({ target }) => written.keepInHistory(target.checked)}
        />
      </div>
      {notice && (
        <div ref={bringIntoView}>
          <ErrorNotice text={notice} />
        </div>
      )}
      <PinnedAction>
        {isLimitReached && onOpenTrainer ? (
          <Button full size="lg" onClick={onOpenTrainer}>
            Без подсказки
          </Button>
        ) : (
          <Button
            full
            size="lg"
            haptic={false}
            disabled={length < MENTOR_TEXT_MIN_CHARS}
            onClick={() => void written.request(scenario)}
          >
            Получить разбор
          </Button>
        )}
      </PinnedAction>
    </>
  );
}

/**
 * The share sheet gets this fixed item, so neither the situation nor its analysis is passed to it.
 * "as const" keeps kind a literal type instead of a plain string.
 */
const SHARED = { kind: "practice", id: "ai-mentor", title: "Голосовой наставник" } as const;

/** On a small phone the choices above would leave one line of it. */
const showFromTop = (result: HTMLElement | null) => result?.scrollIntoView({ block: "start" });

/**
 * showFromTop is declared outside the component, so React calls it when the result mounts and not
 * on each render; an inline function would scroll back to the top whenever a button here changes
 * state.
 */
function WrittenResult({ written, onPractice, onMaterial, onOpenSituation }: WrittenMentorProps) {
  const { analysis, title } = useStore(written.state);
  // Both flags start closed for each new result, since startAnew empties the analysis and so
  // unmounts this component.
  const [isMoreOpen, setMoreOpen] = useState(false);
  const [isSharing, setSharing] = useState(false);
  // Narrows the type for the code below. It has to stay after the hooks, which React needs to run
  // in the same order on every render.
  if (!analysis) return null;
  const { recommendations, nextAction } = analysisHistoryDigest(analysis);
  const next = mentorNextActionHere(nextAction, analysis.nextDrill);
  // Serves the main action and the alternatives alike. With kind "material" and id "m1" it calls
  // onMaterial("m1"); a material without an id passes undefined, which onMaterial accepts.
  const follow = ({ kind, id }: { kind: string; id?: string }) =>
    kind === "material" ? onMaterial(id) : onPractice();

  return (
    <>
      {isSharing && <SocialShareSheet item={SHARED} onClose={() => setSharing(false)} />}
      <div ref={showFromTop} className="sv-mentor-result" aria-live="polite">
        <h2 className="sv-heading">
          <BoundText text={title} />
        </h2>
        <section className="sv-card sv-card-raised sv-mentor-fix">
          <h3 className="sv-eyebrow">Кратко</h3>
          <p className="sv-mentor-fix__main">
            <BoundText text={analysis.summary} />
          </p>
        </section>
        {recommendations.length > 0 && (
          <section>
            <h3 className="sv-heading">Что попробовать</h3>
            <ul className="sv-mentor-list">
              {recommendations.map((text) => (
                <li key={text}>{text}</li>
              ))}
            </ul>
          </section>
        )}
        {analysis.nextDrill.trim() && (
          <p>
            <b>Фокус попытки:</b> {analysis.nextDrill}
          </p>
        )}
        <Score scores={analysis.scores} />
        <TargetFeedback scores={analysis.scores} scoreReasons={analysis.scoreReasons} />
      </div>
      <section className="sv-card sv-mentor-next">
        <h2 className="sv-heading">Сделать сейчас</h2>
        <p>
          <BoundText text={next.why} />
        </p>
        <Button full size="lg" onClick={() => follow(next)}>
          {next.label}
        </Button>
        {onOpenSituation && (
          <Button full variant="secondary" onClick={onOpenSituation}>
            Прогнать ситуацию
          </Button>
        )}
        {isMoreOpen ? (
          alternativeActions(next).map((choice) => (
            <Button key={choice.kind} full variant="ghost" onClick={() => follow(choice)}>
              {choice.label}
            </Button>
          ))
        ) : (
          <Button full variant="ghost" onClick={() => setMoreOpen(true)}>
            Ещё варианты
          </Button>
        )}
      </section>
      <PinnedAction className="sv-mentor-actions">
        <Button full variant="secondary" onClick={written.startAnew}>
          Новый разбор
        </Button>
        <Button full variant="ghost" onClick={() => setSharing(true)}>
          Поделиться
        </Button>
      </PinnedAction>
    </>
  );
}
