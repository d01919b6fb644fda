import { useState } from "react";
import { asRecord, oneOf, stringValue } from "../../../api/readers";
import { createKeptDraft } from "../../../core/session/kept-draft";

type Attempt = 1 | 2 | 3;

const draft = createKeptDraft("first-run.take", (stored) => {
  const { attempt, text } = asRecord(stored);
  const known = oneOf(attempt, [1, 2, 3] as const);
  const typed = stringValue(text);
  return known && typed ? { attempt: known, text: typed } : null;
});

/** What is typed for a take outlasts a reload, until the take is analysed or the run is over. */
export const typedTake = {
  load(attempt: Attempt): string {
    const kept = draft.load();
    return kept?.attempt === attempt ? kept.text : "";
  },
  keep: (attempt: Attempt, text: string) => void draft.save(text ? { attempt, text } : null),
  forget: () => void draft.save(null),
};

/** The text of one take after the other. A replay keeps none of it. */
export function useTypedText({ replay }: { replay: boolean }, first: Attempt) {
  const load = (attempt: Attempt) => ({ attempt, text: replay ? "" : typedTake.load(attempt) });
  const [typed, setTyped] = useState(() => load(first));
  return {
    text: typed.text,
    type(text: string) {
      setTyped({ ...typed, text });
      if (!replay) typedTake.keep(typed.attempt, text);
    },
    open: (attempt: Attempt) => setTyped(load(attempt)),
  };
}
