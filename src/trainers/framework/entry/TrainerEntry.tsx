import { lazy, Suspense, useState } from "react";
import { preloadableImport } from "../../../ui/lazy/preloadable-import";
import { dictionLoadingLabel, ScreenSkeleton } from "../../../ui/skeleton/ScreenSkeleton";
import type { TrainerEntryProps } from "./props";

const loadLeverEntry = preloadableImport(() => import("./lever/TrainerEntryV3"));
const LeverEntry = lazy(async () => ({ default: (await loadLeverEntry()).TrainerEntryV3 }));

/** The first screen of every trainer. */
export function TrainerEntry({ v3, ...props }: TrainerEntryProps) {
  const [Entry] = useState(() => loadLeverEntry.loaded()?.TrainerEntryV3 ?? LeverEntry);
  const label = props.trainer === "tongue" ? dictionLoadingLabel : "Загружаем тренажёр…";
  return (
    <Suspense fallback={<ScreenSkeleton label={label} />}>
      {v3 && <Entry {...props} v3={v3} />}
    </Suspense>
  );
}
