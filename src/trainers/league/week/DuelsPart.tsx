import type { ReactNode } from "react";
import type { Answer } from "../../../core/session/use-answer";
import { BoundText } from "../../../ui/kit/BoundText";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import { DUEL_COPY } from "../duels/duel-copy";
import { LeagueSkeleton } from "./LeagueSkeleton";

interface DuelsPartProps {
  title: string;
  /** Says what a duel is. */
  hasLead: boolean;
  /** Stands above what is loaded. */
  action?: ReactNode;
  answer: Answer<unknown>;
  onRetry: () => void;
  children: ReactNode;
}

/** A heading, and under it what the server says of duels, once it does. */
export const DuelsPart = (props: DuelsPartProps) => (
  <section className="sv-league-part">
    <div>
      <h2 className="sv-heading">{props.title}</h2>
      {props.hasLead && (
        <p className="sv-small">
          <BoundText text={DUEL_COPY.sectionLead} />
        </p>
      )}
    </div>
    {props.action}
    {props.answer.stage === "loading" && <LeagueSkeleton />}
    {props.answer.stage === "failed" && (
      <ErrorNotice text={DUEL_COPY.loadFailed} onRetry={props.onRetry} />
    )}
    {props.children}
  </section>
);
