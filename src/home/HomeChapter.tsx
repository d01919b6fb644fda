import { type ReactNode, useId } from "react";
import "./HomeChapter.css";

interface HomeChapterProps {
  title: string;
  /** For whoever points to the heading by a name of its own. */
  titleId?: string;
  /** The link across from the heading; `name` where its label says too little alone. */
  action?: { label: string; name?: string; onPress: () => void };
  children: ReactNode;
}

/** A part of the home screen. What scrolls sideways in it stands in `sv-home-rail`. */
export function HomeChapter({ title, titleId, action, children }: HomeChapterProps) {
  const ownId = useId();
  const id = titleId ?? ownId;
  return (
    <section aria-labelledby={id}>
      <header className="sv-home-chapter__head">
        <h2 id={id}>{title}</h2>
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
