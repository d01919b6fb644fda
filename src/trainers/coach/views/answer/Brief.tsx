/*
 * Renders the card a person reads before answering: the situation, the task, the listener and, for
 * persuasion, optional notes. Nothing typed or picked is stored here; a chosen situation goes out
 * through steps.chooseSituation, notes through steps.edit, and both come back as the scenario and
 * run values of the coach on the next render. The one piece of local state is whether the
 * situation list is unfolded. The persuasion family gets the picker and the notes, while
 * self-presentation sees the task and listener alone.
 */
import { useState } from "react";
import { COACH_CONTEXT_MAX, COACH_PURPOSE_MAX, COACH_ROLE_MAX } from "../../../../api/text-limits";
import { useIsLowScreen } from "../../../../core/viewport/use-low-screen";
import { resolveArtFallback } from "../../../../ui/art-fallback";
import { Chevron } from "../../../../ui/icons/Chevron";
import { BoundText } from "../../../../ui/kit/BoundText";
import { useBrandIcons } from "../../../../ui/switches/switches";
import { choiceBrief } from "../../picker/choice";
import { SITUATION_COVERS, scenarioLabel, type TextCoachScenario } from "../../scenarios";
import { TextField } from "../pieces";
import type { CoachProps } from "../view-props";
import "../../../../ui/kit/Card.css";
import "../../../../ui/patterns/Filters.css";
import "./Brief.css";

/** One card: which situation, what to do, who listens, and the way to say more. */
export function Brief({ coach, isSettled }: CoachProps & { isSettled: boolean }) {
  const { family, scenario, picks, props, run } = coach;
  const isPersuasion = family.kind === "persuasion";
  // Empty when nothing has been drawn or picked; the heading then falls back to the scenario's own
  // prompt and the listener line is left out.
  const brief = choiceBrief(picks.choice, scenario.prompt);
  // On a low screen the task's ref turns from undefined into bringUp when recording starts, so
  // React calls it once and the task scrolls to the top. When recording stops it is called with
  // null, which its optional chaining absorbs.
  const isLow = useIsLowScreen();
  // Trimmed, so a role made of spaces becomes an empty string and shows no line.
  const role = props.initialRole?.trim();
  return (
    <section className="sv-card sv-brief" aria-label="Задание">
      {isPersuasion && <SituationField coach={coach} />}
      <div ref={isLow && run.mic === "recording" ? bringUp : undefined} className="sv-brief__task">
        {role && <p className="sv-small">Ваша роль: {role}</p>}
        <h2>
          <BoundText text={brief?.task ?? scenario.prompt} />
        </h2>
        {isPersuasion && scenario.outcome && (
          <p className="sv-eyebrow sv-goes-next">{scenario.outcome}</p>
        )}
      </div>
      {brief && (
        <p className="sv-brief__listener">
          {brief.art && (
            <img className="sv-goes-next" src={brief.art} alt="" width={40} height={40} />
          )}
          <span>
            <BoundText text={brief.line} />
          </span>
        </p>
      )}
      {isPersuasion && run.origin?.kind !== "repeat" && (
        <Context coach={coach} disabled={isSettled} />
      )}
    </section>
  );
}

/** The task lies under the pinned recorder, and the clock is running. */
const bringUp = (task: HTMLElement | null) => task?.scrollIntoView({ block: "start" });

function situationChipLabel(scenario: TextCoachScenario, hasArt: boolean) {
  // False without brand icons, undefined for a situation that has no cover; both cases end in the
  // plain text label below.
  const cover = hasArt && SITUATION_COVERS[scenario.id];
  if (!cover) return scenarioLabel(scenario);
  return (
    <>
      <img src={resolveArtFallback(cover)} alt="" width={24} height={24} />
      {scenario.title}
    </>
  );
}

function SituationField({ coach }: CoachProps) {
  const { offered, scenario, linkId, run, steps } = coach;
  // The starting value of isOpen below is read at mount only. Text typed later does not fold the
  // list; after that it changes by a tap on the header or by choosing a situation.
  const hasArt = useBrandIcons();
  // Whoever has settled on one, by a link, on the reels or by writing, sees only that one.
  const [isOpen, setOpen] = useState(!linkId && !coach.picks.choice && !run.answer && !run.take);
  return (
    <>
      <button
        type="button"
        className="sv-brief__pick"
        aria-expanded={isOpen}
        onClick={() => {
          coach.tapFeedback();
          setOpen(!isOpen);
        }}
      >
        <small>Ситуация</small> {!isOpen && <span>{situationChipLabel(scenario, hasArt)}</span>}
        <Chevron to="down" />
      </button>
      {isOpen && (
        <fieldset className="sv-brief__situations" aria-label="Ситуация">
          {offered.map((situation) => (
            <button
              key={situation.id}
              type="button"
              className="sv-filter"
              aria-pressed={situation.id === scenario.id}
              disabled={run.mic === "recording"}
              onClick={() => {
                // The chips are disabled while the microphone records, so the situation cannot
                // change under a running take. Folding afterwards leaves the header showing the
                // new scenario's label, because that label is drawn only while the list is closed.
                steps.chooseSituation(situation);
                setOpen(false);
              }}
            >
              {situationChipLabel(situation, hasArt)}
            </button>
          ))}
        </fieldset>
      )}
    </>
  );
}

/**
 * The const assertion keeps each name a literal type, which lets run[name] and the edit patch be
 * checked against the run's fields. Whatever is neither name nor label is spread onto the input,
 * so a new property here ends up as an input attribute.
 */
const SHORT_NOTES = [
  {
    name: "listener",
    label: "Кто слушатель?",
    maxLength: COACH_ROLE_MAX,
    placeholder: "Например, руководитель проекта",
  },
  {
    name: "purpose",
    label: "Какого результата хотите?",
    maxLength: COACH_PURPOSE_MAX,
    placeholder: "Какой следующий шаг предложить слушателю?",
  },
] as const;

/**
 * The summary sits outside the disabled fieldset, so settled notes can still be unfolded and read
 * but not changed. Folding loses nothing, since the values live in the run. Each change sends a
 * patch with a single field, for example only purpose.
 */
const Context = ({ coach: { run, steps }, disabled }: CoachProps & { disabled: boolean }) => (
  <details>
    <summary>
      <span>
        <b>Уточнить ситуацию</b> — необязательно
      </span>
      <Chevron to="down" />
    </summary>
    <fieldset className="sv-brief__context" disabled={disabled}>
      <legend className="sv-sr-only">Ваш контекст</legend>
      <TextField
        label="Контекст"
        rows={2}
        maxLength={COACH_CONTEXT_MAX}
        placeholder="Что произошло и что важно учесть?"
        value={run.context}
        onChange={(context) => steps.edit({ context })}
      />
      {SHORT_NOTES.map(({ name, label, ...input }) => (
        <label key={name} className="sv-field">
          <span className="sv-field-label">{label}</span>
          <input
            className="sv-input"
            {...input}
            value={run[name]}
            onChange={({ target }) => steps.edit({ [name]: target.value })}
          />
        </label>
      ))}
      <p className="sv-field-foot">
        Без уточнений разберём ответ по выбранной ситуации. Обе записи сравниваются в одном
        контексте.
      </p>
    </fieldset>
  </details>
);
