import { useEffect, useEffectEvent } from "react";
import type { BootstrapBundle } from "../../api/start/bootstrap";
import { getHostKind } from "../../core/host/kind";
import { createLateModule } from "../../core/late-module";
import { enqueueToast } from "../toast/toast-queue";
import { detectPageReload } from "./page-reload";
import { onResumeBundle } from "./resume-bundle";
import type { ResumePlatform } from "./warm-resume";

/** Knows why the page started anew, and what to say about it, once per page. */
interface PageStartNotice {
  notePageInteractive(wasReloaded: boolean, platform: () => ResumePlatform): string | null;
}

/** Comes from the shell's part of the app; the first paint does without it. */
const pageStart = createLateModule<PageStartNotice>();
export const plugInPageStartNotice = pageStart.plugIn;

/** Tells a person who comes back what was lost meanwhile, and the root what has changed. */
export function useWarmResume(
  isActive: boolean,
  accountId: string | null | undefined,
  onBundle: (bundle: BootstrapBundle) => void,
): void {
  const receive = useEffectEvent(onBundle);

  useEffect(() => {
    if (!isActive) return;
    let isCurrent = true;
    const stop = accountId ? onResumeBundle((bundle) => receive(bundle), accountId) : undefined;
    void showNotice(() => isCurrent);
    return () => {
      isCurrent = false;
      stop?.();
    };
  }, [isActive, accountId]);
}

async function showNotice(isCurrent: () => boolean) {
  try {
    const [wasReloaded, notice] = await Promise.all([detectPageReload(), pageStart.load()]);
    if (!isCurrent()) return;
    const message = notice.notePageInteractive(wasReloaded, resumePlatform);
    if (message) enqueueToast({ message });
  } catch {
    // Its code didn't load. The page works without it.
  }
}

const resumePlatform = (): ResumePlatform => (getHostKind() === "native" ? "native" : "telegram");
