import { onAccountChange } from "../../../core/store";

/** The last values of each entry, so that coming back finds them again. The page forgets them. */
const drawn = new Map<string, readonly string[]>();
onAccountChange(() => drawn.clear());

export const rememberEntryDraw = (memoryKey: string, values: readonly string[]): void =>
  void drawn.set(memoryKey, [...values]);

export const recallEntryDraw = (memoryKey: string): readonly string[] | undefined =>
  drawn.get(memoryKey);
