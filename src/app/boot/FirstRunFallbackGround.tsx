import { useEffect } from "react";
import { firstRunWowState } from "../../api/start/launch-switches";
import { FIRST_RUN_BACKDROP, holdLightSystemBars } from "../../ui/state/system-bars";
import { useField } from "../root/fields";
import { useRoot } from "../root/root";
import { ScreenLoadingSection } from "../screens/ScreenLoadingSection";

/** The dark that the first run begins in, so that the boot stage passes into it without a flash. */
export function FirstRunFallbackGround() {
  const root = useRoot();
  const isDark = useField(root.data, "flags").first_run_v11;
  const holdsBars = isDark && root.nativeReady !== null;
  useEffect(() => (holdsBars ? holdLightSystemBars() : undefined), [holdsBars]);

  if (!isDark) return <ScreenLoadingSection label="Загружаем…" />;
  return (
    <div
      className={firstRunWowState().on ? "sv-first-run-ground is-wow" : "sv-first-run-ground"}
      style={{ position: "fixed", inset: 0, zIndex: 21, background: FIRST_RUN_BACKDROP }}
    />
  );
}
