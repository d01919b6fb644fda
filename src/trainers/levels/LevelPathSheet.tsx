import { Suspense, useEffect } from "react";
import { createLateComponent } from "../../ui/lazy/late-component";
import { preloadableImport } from "../../ui/lazy/preloadable-import";
import { useLevelPathV2 } from "../../ui/state/levels/levels";
import type { TrainerLevelRow } from "./api";
import { LevelPathSheetV1 } from "./path/LevelPathSheetV1";

const loadV2 = preloadableImport(() => import("./path/LevelPathSheetV2"));
const LevelPathSheetV2 = createLateComponent(loadV2, (code) => code.LevelPathSheetV2);

interface LevelPathSheetProps {
  row: TrainerLevelRow | null;
  open: boolean;
  onClose: () => void;
  /** Where the level's challenge can be started from here. Only the second version offers it. */
  onStartTrial?: () => void;
}

/** Where somebody stands in one trainer, and what its next level asks for. */
export function LevelPathSheet({ row, open, onClose, onStartTrial }: LevelPathSheetProps) {
  const isV2 = useLevelPathV2();
  // After every render: a load that failed is tried again.
  useEffect(() => {
    if (isV2) void loadV2.preload();
  });

  if (!row || !open) return null;
  if (!isV2) return <LevelPathSheetV1 row={row} onClose={onClose} />;
  return (
    <Suspense>
      <LevelPathSheetV2 row={row} onClose={onClose} onStartTrial={onStartTrial} />
    </Suspense>
  );
}
