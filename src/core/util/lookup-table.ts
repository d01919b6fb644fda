/**
 * A table that is asked with words from outside. A plain object would also answer to "constructor"
 * and "toString".
 */
export const lookupTable = <Value>(
  entries: Record<string, Value>,
): Readonly<Record<string, Value>> => Object.assign(Object.create(null), entries);
