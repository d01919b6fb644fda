/*
 * Checks that the third and eleventh entry looks stay off until the second is on, reading all
 * three hooks in one fresh mount.
 */
import { expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import * as looks from "./trainer-looks";

const entryAtMount = async () =>
  (
    await renderHook(() => [
      looks.useTrainerEntryV2(),
      looks.useTrainerEntryV3(),
      looks.useTrainerEntryV11(),
    ])
  ).result.current;

test("the later entries need the second one", async () => {
  const later = { trainer_entry_v3: true, trainer_entry_v11: true };
  // The second entry isn't named, so it counts as off and takes both later ones along.
  looks.setTrainerLooks(later);
  expect(await entryAtMount()).toEqual([false, false, false]);
  looks.setTrainerLooks({ ...later, trainer_entry_v2: true });
  expect(await entryAtMount()).toEqual([true, true, true]);
});
