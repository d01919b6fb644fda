/*
 * Draws a group of radio buttons or checkboxes for each row and gathers the picks in one record
 * from row id to a list of column ids. The list is used even where a row takes a single answer,
 * and is unpacked only on submit. Sending waits until each row has a pick.
 */
import { useId } from "react";
import { listOf, oneOf } from "../../../api/readers";
import { Choice, Choices } from "../../../ui/kit/Choices";
import { recordOf, useBegunRecord } from "../begun-answer";
import { AnswerButton } from "./AnswerButton";
import type { AnswerProps } from "./answer-props";

/** The same few answers for each of several rows. */
export function MatrixAnswer({
  question: { columns, rows, multiplePerRow },
  disabled,
  onSubmit,
  presentationKey,
}: AnswerProps<"matrix">) {
  const ids = columns.map(({ id }) => id);
  const [picks, setPicks] = useBegunRecord(presentationKey, rows, (kept) =>
    listOf(kept, (id) => oneOf(id, ids)),
  );
  // The row's id is added to it below, so radio buttons exclude one another only within their own
  // row.
  const name = useId();

  function pick(row: string, column: string) {
    // Unticking the last box leaves an empty list, whose length of 0 disables the button again.
    const picked = picks.get(row) ?? [];
    if (!multiplePerRow) setPicks(row, [column]);
    else if (picked.includes(column))
      setPicks(
        row,
        picked.filter((one) => one !== column),
      );
    else setPicks(row, [...picked, column]);
  }
  // With several per row, the answer keeps its lists, as in { r: ["a", "b"] }; otherwise { r:
  // ["a"] } is sent as { r: "a" }.
  const submit = () =>
    onSubmit(
      multiplePerRow
        ? recordOf(picks)
        : Object.fromEntries([...picks].map(([row, [column = ""]]) => [row, column])),
    );

  return (
    <>
      {rows.map((row) => (
        <Choices key={row.id} legend={row.label} disabled={disabled}>
          {columns.map((column) => (
            <Choice
              key={column.id}
              type={multiplePerRow ? "checkbox" : "radio"}
              name={`${name} ${row.id}`}
              label={column.label}
              checked={picks.get(row.id)?.includes(column.id) === true}
              onChange={() => pick(row.id, column.id)}
            />
          ))}
        </Choices>
      ))}
      <AnswerButton
        disabled={disabled || !rows.every(({ id }) => picks.get(id)?.length)}
        onClick={submit}
      />
    </>
  );
}
