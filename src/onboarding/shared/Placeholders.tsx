import { useEffect } from "react";
import { runsInNativeShell } from "../../core/host/kind";
import { SkeletonCard } from "../../ui/skeleton/SkeletonCard";
import { FIRST_RUN_BACKDROP, holdLightSystemBars } from "../../ui/state/system-bars";

/* What shows while a screen of the first run, or what it needs, is on its way. */

export function DarkPlaceholder() {
  useEffect(() => (runsInNativeShell() ? holdLightSystemBars() : undefined), []);
  return (
    <div style={{ position: "fixed", inset: 0, zIndex: 21, background: FIRST_RUN_BACKDROP }} />
  );
}

export const LightPlaceholder = () => (
  <div className="sv-column" style={{ paddingTop: "calc(var(--sv-safe-top) + var(--sv-space-8))" }}>
    <SkeletonCard variant="card" />
  </div>
);
