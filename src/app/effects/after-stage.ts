import type { Root } from "../root/root";

/**
 * For what is fetched ahead. While the boot stage still lies over the first screen, that screen needs the
 * phone and the network for itself.
 */
export function afterStage({ boot, nativeReady, page }: Root, act: () => void): void {
  const isGone = () => nativeReady !== null || boot.get().stage === "gone";
  if (isGone()) {
    act();
    return;
  }
  const stop = boot.subscribe(() => {
    if (!isGone()) return;
    stop();
    if (!page.isGone) act();
  });
}
