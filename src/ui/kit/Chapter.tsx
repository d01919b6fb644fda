import { type ReactNode, useId } from "react";
import "./Chapter.css";

interface ChapterProps {
  title: string;
  /** For whoever points to the heading by a name of its own. */
  titleId?: string;
  /** The link across from the heading; `name` where its label says too little alone. */
  action?: { label: string; name?: string; onPress: () => void };
  /** Quiet words in the same place. */
  note?: string;
  busy?: boolean;
  children: ReactNode;
}

/** A part of a tab. What scrolls sideways in it stands in `sv-rail`. */
export function Chapter({ title, titleId, action, note, busy, children }: ChapterProps) {
  const ownId = useId();
  const id = titleId ?? ownId;
  return (
    <section aria-labelledby={id} aria-busy={busy}>
      <header className="sv-chapter__head">
        <h2 id={id}>{title}</h2>
        {note && <small>{note}</small>}
        {action && (
          <button type="button" aria-label={action.name} onClick={action.onPress}>
            {action.label}
          </button>
        )}
      </header>
      {children}
    </section>
  );
}
