import { useState } from "react";

/** What has been chosen for each row. A map, since an author may have given a row any id. */
export function useRecord<Value>() {
  const [values, setValues] = useState<ReadonlyMap<string, Value>>(new Map());
  const setValue = (id: string, value: Value) =>
    setValues((earlier) => new Map([...earlier, [id, value]]));
  return [values, setValue] as const;
}

export const recordOf = <Value>(values: ReadonlyMap<string, Value>): Record<string, Value> =>
  Object.fromEntries(values);
