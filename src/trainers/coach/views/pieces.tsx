import { type ComponentProps, type ReactNode, useId } from "react";
import { COACH_ANSWER_MAX } from "../../../api/text-limits";
import { revealFocusedField } from "../../../core/viewport/focused-field";
import { HistoryPart, HistoryParts } from "../../../results/history/HistoryParts";
import { AdviceOrStructureBlock, SecondAttemptSteps } from "../../../results/SecondAttempt";
import { Button } from "../../../ui/kit/Button";
import { coachFocusAdvice } from "../../../voice/feedback/focus";
import type { CoachProps } from "./view-props";
import "../../../ui/patterns/Field.css";

/** Closed at first. With `fold` off its content simply stands there. */
export const FoldSection = ({
  fold = true,
  summary,
  children,
}: {
  fold?: boolean;
  summary: string;
  children: ReactNode;
}) =>
  fold ? (
    <HistoryParts>
      <HistoryPart title={summary}>{children}</HistoryPart>
    </HistoryParts>
  ) : (
    children
  );

/** The keyboard has come by then, and the action under the field can be brought into view. */
const KEYBOARD_MS = 350;

function revealDraftAction(field: HTMLElement) {
  setTimeout(() => {
    if (document.documentElement.dataset.keyboard !== "open") return;
    const action = field.closest(".sv-coach")?.querySelector(".sv-sticky-action");
    action?.scrollIntoView({ block: "end" });
    // Where both don't fit, the words matter more.
    revealFocusedField(field);
  }, KEYBOARD_MS);
}

interface TextFieldProps extends Omit<ComponentProps<"textarea">, "onChange"> {
  label: string;
  /** Above the field, and below it. */
  hint?: string;
  foot?: ReactNode;
  /** The first answer, which has its button right under it. */
  revealsAction?: boolean;
  onChange: (text: string) => void;
}

export function TextField({ label, hint, foot, revealsAction, onChange, ...area }: TextFieldProps) {
  const id = useId();
  return (
    <div className="sv-field">
      <label className="sv-field-label" htmlFor={id}>
        {label}
      </label>
      {hint && <p className="sv-small sv-coach__hint sv-goes-next">{hint}</p>}
      <textarea
        id={id}
        className="sv-input"
        maxLength={COACH_ANSWER_MAX}
        aria-describedby={foot ? `${id}foot` : undefined}
        onChange={({ target }) => onChange(target.value)}
        onFocus={revealsAction ? ({ target }) => revealDraftAction(target) : undefined}
        {...area}
      />
      {foot && (
        <p id={`${id}foot`} className="sv-field-foot">
          <span>{foot}</span>
        </p>
      )}
    </div>
  );
}

/** The new version, under whichever name a view has for it. */
export const RewriteField = ({
  coach,
  ...field
}: CoachProps & Omit<TextFieldProps, "onChange">) => (
  <TextField
    {...field}
    value={coach.run.rewrite}
    onChange={(rewrite) => coach.steps.edit({ rewrite })}
  />
);

export function FavoriteControl({ coach: { run, completion } }: CoachProps) {
  return (
    <div className="sv-coach__block">
      <Button
        full
        variant="secondary"
        haptic={false}
        aria-pressed={completion.isFavorite}
        disabled={run.rewrite.trim() === ""}
        onClick={completion.toggleSpeechFavorite}
      >
        {completion.isFavorite ? "♥ В избранном" : "♡ Сохранить речь"}
      </Button>
      {run.favorite && (
        <p className="sv-small" role="status">
          {run.favorite.notice}
        </p>
      )}
    </div>
  );
}

/** What the first attempt has taught. */
export function SecondAttemptAdvice({ coach, hasSteps }: CoachProps & { hasSteps: boolean }) {
  const { run, family, reading } = coach;
  if (!run.firstAnalysis) return null;
  const needsStructure = family.kind === "self" && reading.hints.length === 0;
  return (
    <>
      <AdviceOrStructureBlock
        label="Сделайте так"
        advice={coachFocusAdvice(run.firstAnalysis)}
        fallback={needsStructure ? "structure" : "none"}
      />
      {hasSteps && <SecondAttemptSteps hints={reading.hints} />}
    </>
  );
}

/** What a round keeps in sight while the second attempt is spoken. */
export function SecondAttemptKeeps({ coach }: CoachProps) {
  const isRecording = coach.run.mic === "recording";
  return (
    <>
      <SecondAttemptAdvice coach={coach} hasSteps={!isRecording} />
      <RewriteField
        ref={isRecording ? bringForReading : undefined}
        coach={coach}
        label="Ваша новая версия — можно читать с экрана"
        rows={6}
      />
      <FavoriteControl coach={coach} />
    </>
  );
}

/** On a low screen it lies under the task, and the clock is running. */
const bringForReading = (field: HTMLElement | null) => field?.scrollIntoView({ block: "nearest" });

/** The text that a repeated training leans on. */
export const RepeatSupport = ({ coach }: CoachProps) => (
  <RewriteField
    coach={coach}
    label="Опора для новой записи"
    rows={8}
    foot={coach.run.origin?.session.analysis?.nextDrill}
  />
);
