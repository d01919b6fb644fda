import type { ReactNode } from "react";
import { BoundText } from "../../../ui/kit/BoundText";
import "../../../ui/kit/Card.css";
import "../../../ui/patterns/Stage.css";
import "./LetterCard.css";

interface LetterCardProps {
  letter: string;
  /** A small picture at the letter's corner. */
  badge?: ReactNode;
  eyebrow: string;
  title: string;
  /** A line under the title. */
  children?: ReactNode;
}

/** A task on one letter: the letter lit on its stage, and what goes with it. */
export const LetterCard = ({ letter, badge, eyebrow, title, children }: LetterCardProps) => (
  <div className="sv-card sv-letter-card">
    <span className="sv-stage">
      <b className="sv-letter-card__tile">
        {letter}
        {badge && <span>{badge}</span>}
      </b>
    </span>
    <div>
      <p className="sv-eyebrow">
        <BoundText text={eyebrow} />
      </p>
      <h2>
        <BoundText text={title} />
      </h2>
      {children && <p>{children}</p>}
    </div>
  </div>
);
