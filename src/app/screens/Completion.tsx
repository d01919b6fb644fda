/*
 * Draws the page shown after a practice: praise, three figures and the ways onward. Everything
 * comes in through props and nothing is kept here, so the parent decides what loads and where each
 * button leads. The streak chooses the heading and the flame, while the presence of a handler
 * decides whether its button is drawn. While another practice loads, the way home is disabled too,
 * so that the two can't compete.
 */
import { useEffect } from "react";
import type { TodayPractice } from "../../api/practice/practice";
import { hapticNotify } from "../../core/bridge/haptics";
import { dayWord, pluralRu } from "../../core/plural-ru";
import { inQuotes } from "../../core/quotes";
import { StreakFlame } from "../../ui/brand/StreakFlame";
import { Icon } from "../../ui/icons/Icon";
import { Button } from "../../ui/kit/Button";
import { Confetti } from "../../ui/motion/Confetti";
import "../../ui/kit/Card.css";
import "../../ui/patterns/Stats.css";
import "./Completion.css";

interface CompletionProps {
  firstName: string;
  /**
   * Only these five fields are read, so a caller can pass a small object instead of a whole
   * practice. The length of the steps gives the second figure; their contents are not used.
   */
  practice: Pick<TodayPractice, "title" | "focus" | "durationMinutes" | "steps" | "progress">;
  /** Another practice is on its way. */
  continueLoading?: boolean;
  onHome: () => void;
  /**
   * Without this handler its button is missing, and the way home takes over the primary look and
   * the arrow.
   */
  onContinueLearning?: () => void;
  onCourses?: () => void;
  onKnowledge?: () => void;
}

/** A week in a row is an achievement; before that, every day is a beginning. */
const FINISHED_FROM_DAYS = 7;

/** The practice of the day is done: what it was, and where to go from here. */
export function Completion(props: CompletionProps) {
  const { practice, continueLoading = false, onContinueLearning, onCourses, onKnowledge } = props;
  // A negative streak counts as none: -1 becomes 0, which puts the flame out and reads "0 дней
  // серии".
  const streak = Math.max(0, practice.progress.streak);
  // Trimmed before it is tested for emptiness: a name of spaces alone gives "Хорошее начало", with
  // no comma hanging after it.
  const name = props.firstName.trim();
  // The limit itself belongs to the achievement: 6 days still give "Хорошее начало", 7 give
  // "Практика завершена".
  const praise = streak >= FINISHED_FROM_DAYS ? "Практика завершена" : "Хорошее начало";

  // The empty list ties the buzz to mounting, so a later render, such as the one when loading
  // begins, doesn't repeat it.
  useEffect(() => hapticNotify("success"), []);

  return (
    <section className="sv-screen sv-completion">
      <Confetti pieces={PARTICLES} />
      <span className="sv-completion__done" aria-hidden="true">
        <Icon name="check" size={30} />
      </span>
      <h1 className="sv-hero">{name ? `${praise}, ${name}` : praise}</h1>
      <p className="sv-lead">
        Вы завершили практику {inQuotes(practice.title)}. Попробуйте применить это в ближайшем
        разговоре.
      </p>
      <div className="sv-card sv-stats">
        <p>
          <b>{practice.durationMinutes}</b>
          <small>{pluralRu(practice.durationMinutes, "минута", "минуты", "минут")}</small>
        </p>
        <p>
          <b>{practice.steps.length}</b>
          <small>{pluralRu(practice.steps.length, "шаг", "шага", "шагов")}</small>
        </p>
        <p>
          <b>
            <StreakFlame inline off={streak === 0} />
            {streak}
          </b>
          <small>{dayWord(streak)} серии</small>
        </p>
      </div>
      <p className="sv-small">
        Фокус: {practice.focus}. Завтра снова будет короткий шаг — серия копится по одному дню.
        Сегодня можно закрепить ещё одной мини-практикой.
      </p>
      <div className="sv-completion__ways">
        {onContinueLearning && (
          <Button
            full
            size="lg"
            icon="arrowRight"
            loading={continueLoading}
            onClick={onContinueLearning}
          >
            Ещё одна практика
          </Button>
        )}
        <Button
          full
          size="lg"
          variant={onContinueLearning ? "secondary" : "primary"}
          icon={onContinueLearning ? undefined : "arrowRight"}
          disabled={continueLoading}
          onClick={props.onHome}
        >
          На главную
        </Button>
        {onCourses && (
          <Button full variant="ghost" onClick={onCourses}>
            Открыть курсы
          </Button>
        )}
        {onKnowledge && (
          <Button full variant="ghost" onClick={onKnowledge}>
            Открыть Материалы
          </Button>
        )}
      </div>
    </section>
  );
}

/** Always falls the same way: chance would now and then leave half of the screen empty. */
const PARTICLES = Array.from({ length: 28 }, (_, index) => ({
  left: `${(index * 17 + 7) % 100}%`,
  delay: `${((index % 10) * 0.07).toFixed(2)}s`,
}));
