import type { ReactNode } from "react";
import "./RoundTopic.css";

interface RoundTopicProps {
  eyebrow?: ReactNode;
  title: ReactNode;
  lead?: ReactNode;
  /** Picture path. */
  art?: string | null;
  hint?: ReactNode;
}

/** What the round is about. */
export function RoundTopic({ eyebrow, title, lead, art, hint }: RoundTopicProps) {
  return (
    <div className={`sv-round-topic${art ? " has-art" : ""}`}>
      {art && <img src={art} alt="" width={56} height={56} draggable={false} />}
      <div>
        {eyebrow && <p className="sv-eyebrow">{eyebrow}</p>}
        <h2>{title}</h2>
        {lead && <p className="sv-small">{lead}</p>}
        {hint && (
          <p className="sv-small" data-impromptu-task-hint="round">
            {hint}
          </p>
        )}
      </div>
    </div>
  );
}
