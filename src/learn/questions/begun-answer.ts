import { useState } from "react";
import { asRecord, listOf } from "../../api/readers";
import { createKeptDraft } from "../../core/session/kept-draft";
import { questionOfShowing } from "./shuffle";

/* What is chosen or typed of the question on the page outlasts a reload. */

const begun = createKeptDraft("courses.question", asRecord);

/** Whoever answers once more begins anew. */
export const forgetBegunAnswer = () => void begun.save(null);

/** `read` gives null for what this question doesn't offer. */
export function useBegunAnswer<Answer>(
  presentationKey: string,
  beginning: Answer,
  read: (kept: unknown) => Answer | null | undefined,
) {
  const question = questionOfShowing(presentationKey);
  const [answer, setAnswer] = useState(() => {
    const kept = begun.load();
    return (kept?.question === question && read(kept.answer)) || beginning;
  });
  function change(next: Answer) {
    setAnswer(next);
    begun.save({ question, answer: next });
  }
  return [answer, change] as const;
}

/** What has been chosen for each row. A map, since an author may have given a row any id. */
export function useBegunRecord<Row extends { id: string }, Value>(
  presentationKey: string,
  rows: readonly Row[],
  read: (kept: unknown, row: Row) => Value | undefined,
) {
  const [chosen, setChosen] = useBegunAnswer<[string, Value][]>(presentationKey, [], (kept) =>
    listOf(kept, (entry) => {
      const [id, answer] = Array.isArray(entry) ? entry : [];
      const row = rows.find((one) => one.id === id);
      const value = row && read(answer, row);
      return row && value !== undefined ? ([row.id, value] as [string, Value]) : undefined;
    }),
  );
  const values: ReadonlyMap<string, Value> = new Map(chosen);
  const setValue = (id: string, value: Value) => setChosen([...new Map([...chosen, [id, value]])]);
  return [values, setValue] as const;
}

export const recordOf = <Value>(values: ReadonlyMap<string, Value>): Record<string, Value> =>
  Object.fromEntries(values);
