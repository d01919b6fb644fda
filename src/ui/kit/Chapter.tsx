import { type ReactNode, useId } from "react";
import "./Chapter.css";

interface ChapterProps {
  id?: string;
  title: string;
  /** For whoever points to the heading by a name of its own. */
  titleId?: string;
  /** The link across from the heading; `name` where its label says too little alone. */
  action?: { label: string; name?: string; haspopup?: "dialog"; onPress: () => void };
  /** Quiet words in the same place. */
  note?: string;
  busy?: boolean;
  children: ReactNode;
}

/** A part of a tab. What scrolls sideways in it stands in `sv-rail`. */
export function Chapter({ id, title, titleId, action, note, busy, children }: ChapterProps) {
  const ownId = useId();
  const headingId = titleId ?? ownId;
  return (
    <section id={id} aria-labelledby={headingId} aria-busy={busy}>
      <header className="sv-chapter__head">
        <h2 id={headingId}>{title}</h2>
        {note && <small>{note}</small>}
        {action && (
          <button
            type="button"
            aria-label={action.name}
            aria-haspopup={action.haspopup}
            onClick={action.onPress}
          >
            {action.label}
          </button>
        )}
      </header>
      {children}
    </section>
  );
}
