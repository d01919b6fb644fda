/*
 * How answers are read: what is missing or of the wrong type is absent, and whoever reads it says
 * what stands in for it. `asRecord(answer).isNew === true` needs no helper.
 */

/** A list counts as a record too; anything else without fields is an empty one. */
export const asRecord = (value: unknown): Record<string, unknown> =>
  typeof value === "object" && value !== null ? (value as Record<string, unknown>) : {};

/** A text that isn't empty. */
export const stringValue = (value: unknown): string | undefined =>
  typeof value === "string" && value !== "" ? value : undefined;

/** A text that isn't blank, without the blanks around it. */
export const trimmedValue = (value: unknown): string | undefined =>
  typeof value === "string" ? stringValue(value.trim()) : undefined;

/** A finite number, also one that was sent as a text. */
export function numberValue(value: unknown): number | undefined {
  const isWritten = typeof value === "string" && value.trim() !== "";
  const number = isWritten ? Number(value) : value;
  return typeof number === "number" && Number.isFinite(number) ? number : undefined;
}

/** A number above zero: a length of nothing tells nothing. */
export function positiveValue(value: unknown): number | undefined {
  const number = numberValue(value) ?? 0;
  return number > 0 ? number : undefined;
}

/** The value when it is one of those given: `oneOf(asRecord(answer).theme, ["light", "dark"])`. */
export const oneOf = <const Choice>(
  value: unknown,
  choices: readonly Choice[],
): Choice | undefined => choices.find((choice) => choice === value);

/**
 * The items that `read` can make something of. It ends in `id && title && { id, title }` to leave
 * out those that lack what they need.
 */
export function listOf<Item>(
  value: unknown,
  read: (item: unknown, index: number, items: unknown[]) => Item | "" | null | undefined,
): Item[] {
  if (!Array.isArray(value)) return [];
  return value.map(read).filter((item): item is Item => item != null && item !== "");
}

/** For a list whose absence says the same. */
export const unlessEmpty = <Item>(list: Item[]) => (list.length > 0 ? list : undefined);

/** For a copy on the device: a list that lacks some of its items is no copy of it. */
export function wholeListOf<Item>(
  value: unknown,
  read: (item: unknown) => Item | "" | null | undefined,
): Item[] | undefined {
  const items = listOf(value, read);
  return Array.isArray(value) && items.length === value.length ? items : undefined;
}

/** The record without its undefined fields, to lay over another one or to keep on the device. */
export const withoutAbsent = <Fields extends object>(record: Fields): Fields =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== undefined)) as Fields;
