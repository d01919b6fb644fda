/*
 * Lets a list be put in order with buttons that move an item one place up or down. The order is
 * kept as whole items through the begun-answer hook, and only their ids are submitted. The button
 * is open from the start, since the list as first shown is already a possible answer.
 */
import type { MouseEvent } from "react";
import { flushSync } from "react-dom";
import { asRecord, listOf, stringValue } from "../../../api/readers";
import { Chevron } from "../../../ui/icons/Chevron";
import { useBegunAnswer } from "../begun-answer";
import { AnswerButton } from "./AnswerButton";
import type { AnswerProps } from "./answer-props";
import "./OrderingAnswer.css";

/** A list that is put in order, one step at a time. */
export function OrderingAnswer({
  question: { items },
  disabled,
  onSubmit,
  presentationKey,
}: AnswerProps<"ordering">) {
  const [order, setOrder] = useBegunAnswer(presentationKey, items, (kept) => {
    const ids = listOf(kept, (item) => stringValue(asRecord(item).id));
    // Drops repeated and unknown ids, and the kept order counts only if no item is left out. With
    // items a, b, c, a kept "b, b, a" shrinks to two and gives null, while "c, x, a, b" becomes c,
    // a, b.
    const known = [...new Set(ids)].flatMap((id) => items.find((item) => item.id === id) ?? []);
    return known.length === items.length ? known : null;
  });

  function swap(place: number, other: number, { currentTarget }: MouseEvent) {
    const next = [...order];
    // The inner splice runs first: moving place 2 of a, b, c to 1 takes c out, then inserts it
    // before b, giving a, c, b.
    next.splice(other, 0, ...next.splice(place, 1));
    // Found before the redraw, because the pressed button may be removed by it and would then have
    // no li above it.
    const row = currentTarget.closest("li");
    // Redraws at once, so that the focus check below sees the buttons of the new order. The li is
    // keyed by id and stays the same element.
    flushSync(() => setOrder(next));
    // At an end of the list the pressed button is gone; the way back is still there.
    if (!row?.contains(document.activeElement)) row?.querySelector("button")?.focus();
  }

  return (
    <>
      <ol className="sv-ordering">
        {order.map(({ id, label }, place) => (
          <li key={id}>
            <span>{label}</span>
            {place > 0 && (
              <button
                type="button"
                className="sv-ordering__up"
                aria-label={`Выше: ${label}`}
                disabled={disabled}
                onClick={(event) => swap(place, place - 1, event)}
              >
                <Chevron to="up" />
                Выше
              </button>
            )}
            {place < order.length - 1 && (
              <button
                type="button"
                className="sv-ordering__down"
                aria-label={`Ниже: ${label}`}
                disabled={disabled}
                onClick={(event) => swap(place, place + 1, event)}
              >
                <Chevron to="down" />
                Ниже
              </button>
            )}
          </li>
        ))}
      </ol>
      <AnswerButton disabled={disabled} onClick={() => onSubmit(order.map(({ id }) => id))} />
    </>
  );
}
