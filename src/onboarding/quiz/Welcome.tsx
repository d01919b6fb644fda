/*
 * Greets a newcomer, says how short the quiz is, and offers to start it or, where the parent
 * allows, to read about the app first. All of it comes from props, and both buttons simply call
 * back to the parent.
 */
import { DetailFrame } from "../../ui/frames/DetailFrame";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { Card } from "../../ui/kit/Card";
import { Chip } from "../../ui/kit/Chip";
import "./quiz.css";

interface WelcomeProps {
  /**
   * Missing or empty, it is left out and the title begins with a capital: "Говорить уверенно".
   * With a name it reads "Анна, говорить уверенно".
   */
  firstName?: string;
  /**
   * Shown twice, in the lead and on a chip, both from this one value.
   */
  questionCount?: number;
  /** Where the person was going when the quiz came between. */
  intentHint?: string;
  onStart: () => void;
  /**
   * Without it there is no guide button at all, rather than a disabled one.
   */
  onOpenGuide?: () => void;
}

/** The door of the older onboarding, which begins with a quiz. */
export function Welcome(props: WelcomeProps) {
  const { firstName, questionCount = 4, intentHint, onStart, onOpenGuide } = props;
  const action = (
    <>
      <Button full size="lg" icon="arrowRight" onClick={onStart}>
        Подобрать практику
      </Button>
      {onOpenGuide && (
        <Button full variant="secondary" onClick={onOpenGuide}>
          Что такое Sanvel?
        </Button>
      )}
      <p>Материалы и напоминания в Telegram включены по умолчанию — отключить можно в Профиле.</p>
    </>
  );
  // The frame gets no title prop; the heading is passed as a child, so that the mark can stand
  // above it.
  return (
    <DetailFrame className="sv-quiz sv-quiz--welcome" action={action}>
      <span className="sv-quiz__mark sv-goes-next" aria-hidden="true">
        S
      </span>
      <h1 className="sv-title">
        <BoundText
          text={`${firstName ? `${firstName}, говорить` : "Говорить"} уверенно — это навык.`}
        />
      </h1>
      <p className="sv-lead">
        За {questionCount} коротких вопроса подберём практику под вашу главную ситуацию.
      </p>
      {intentHint && <p className="sv-small">{intentHint}</p>}
      <Card tone="tinted" className="sv-quiz__promise">
        <Chip icon="clock">около 2 минут</Chip>
        <Chip icon="target">{questionCount} вопроса</Chip>
        <p>
          <BoundText text="Короткий квиз — и план практики на каждый день." />
        </p>
      </Card>
    </DetailFrame>
  );
}
