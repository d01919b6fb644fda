import { type SectionHelpKey, sectionHelpKeyFor } from "../../ui/help/section-help";
import { isRootTab } from "../../ui/resume/resume-place";
import { useField } from "../root/fields";
import { useRoot } from "../root/root";
import { useShowsHeader } from "./chrome";

/** In the phone shell, home's newer look has the guide in a place of its own. */
export function useHomeHelp(): boolean {
  const root = useRoot();
  const { home_v3: isNewerLook } = useField(root.data, "flags");
  const isOnboarded = useField(root.person, "isOnboarded");
  return Boolean(root.nativeReady) && isNewerLook && isOnboarded;
}

/** The section whose help the header offers; null when the screen shows its own, or has none. */
export function useHeaderHelp(): SectionHelpKey | null {
  const root = useRoot();
  const screen = useField(root.screen, "screen");
  const hasSession = useField(root.boot, "session") !== null;
  const isHomeServed = useHomeHelp();
  const showsHeader = useShowsHeader();

  if (!root.nativeReady || !hasSession || !showsHeader) return null;
  if (isRootTab(screen) && (screen !== "home" || isHomeServed)) return null;
  return sectionHelpKeyFor(screen);
}
