/*
 * Asks the user's role and reports it through onRole. A tapped tile is first stored in state,
 * which lets the tiles show the choice, and an effect passes it on after a short wait. The foot
 * receives a skip function that reports null, but does nothing once a role is picked.
 */
import { type ReactNode, useEffect, useEffectEvent, useState } from "react";
import { hapticSelection } from "../../core/bridge/haptics";
import { DetailFrame } from "../../ui/frames/DetailFrame";
import type { QuizAnswer, RoleKey } from "../shared/answers";
import { QuizTiles } from "../shared/QuizPieces";
import type { RoleScreenProps } from "./flow/screen-props";
import { QuestionHead } from "./QuestionHead";
import "../../ui/patterns/Notice.css";

export const ROLE_TITLE_ID = "frv11-role-title";
/**
 * Milliseconds between the tap and the report; a still screen uses 0 instead.
 */
const ADVANCE_MS = 320;

interface RoleQuestionProps extends Pick<RoleScreenProps, "note" | "still" | "onRole"> {
  lead: string;
  bar?: ReactNode;
  className?: string;
  asRows?: boolean;
  /** The ways on without an answer. */
  foot: (skip: () => void) => ReactNode;
}

/** The one question of a run without the quiz. The first answer counts. */
export function RoleQuestion(props: RoleQuestionProps) {
  const { note, still, onRole, lead, bar, className, asRows, foot } = props;
  const [role, setRole] = useState<RoleKey | null>(null);

  // The effect event calls the latest onRole without being a dependency, so a parent that renders
  // again with a new handler doesn't restart the wait.
  const advance = useEffectEvent(onRole);
  useEffect(() => {
    if (!role) return undefined;
    const timer = setTimeout(() => advance(role), still ? 0 : ADVANCE_MS);
    // If the component unmounts during the wait, the role is not reported.
    return () => clearTimeout(timer);
  }, [role, still]);

  function pick(answer: QuizAnswer) {
    // A second tap during the wait is ignored, so neither the role nor the timer changes. The step
    // check also narrows the answer to the kind that has a role.
    if (role || answer.step !== 1) return;
    hapticSelection();
    setRole(answer.role);
  }

  return (
    <DetailFrame bar={bar} className={className}>
      <QuestionHead
        mascot="impromptu"
        eyebrow="Один вопрос"
        title="Кто вы?"
        titleId={ROLE_TITLE_ID}
        lead={lead}
      />
      {note && <p className="sv-notice">{note}</p>}
      <QuizTiles
        place={{ step: 1, role, improve: null, weekDays: null }}
        labelledBy={ROLE_TITLE_ID}
        asRows={asRows}
        onPick={pick}
      />
      {foot(() => role || onRole(null))}
    </DetailFrame>
  );
}
