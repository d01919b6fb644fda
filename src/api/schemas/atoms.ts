import * as v from "valibot";

/* What many answers are made of. */

export const text = (from: number, to: number) =>
  v.pipe(v.string(), v.minLength(from), v.maxLength(to));

export const trimmedText = (from: number, to: number) =>
  v.pipe(v.string(), v.trim(), v.minLength(from), v.maxLength(to));

export const listOf = <Item extends v.GenericSchema>(item: Item, from: number, to: number) =>
  v.pipe(v.array(item), v.minLength(from), v.maxLength(to));

export const whole = (from: number, to: number) =>
  v.pipe(v.number(), v.integer(), v.minValue(from), v.maxValue(to));

export const finite = v.pipe(v.number(), v.finite());
export const count = v.pipe(v.number(), v.integer(), v.minValue(0));
/** A count of something that is there. */
export const positive = v.pipe(v.number(), v.integer(), v.minValue(1));
export const url = v.pipe(v.string(), v.url());
export const uuid = v.pipe(v.string(), v.uuid());
/** A moment with its offset. */
export const timestamp = v.pipe(v.string(), v.isoTimestamp());
export const utcTimestamp = v.pipe(timestamp, v.endsWith("Z"));
/** "2026-03-09", and a day that the calendar has: a date would make March of "2026-02-30". */
export const dayKey = v.pipe(
  v.string(),
  v.regex(/^\d{4}-\d\d-\d\d$/),
  v.check((day) => new Date(day).toJSON()?.startsWith(day) === true),
);

/* For answers of which a wrong part is left out, and doesn't fail the rest. */

export const orNull = <Schema extends v.GenericSchema>(schema: Schema) =>
  v.fallback(v.nullable(schema), null);

/** The items that are right, in their order. */
export const validItems = <Item extends v.GenericSchema>(item: Item) =>
  v.pipe(
    v.fallback(v.array(v.unknown()), []),
    v.transform((items) =>
      items.flatMap((value) => {
        const parsed = v.safeParse(item, value);
        return parsed.success ? [parsed.output] : [];
      }),
    ),
  );
