import { type ComponentType, useState } from "react";
import { lazyWithRetry } from "./lazy-with-retry";
import type { PreloadableImport } from "./preloadable-import";

/** One component of a module that comes late. When it is here already, it shows without a placeholder. */
export function createLateComponent<Module, Props extends object>(
  load: PreloadableImport<Module>,
  pick: (module: Module) => ComponentType<Props>,
) {
  const Late = lazyWithRetry<Props>(async () => ({ default: pick(await load()) }));

  // biome-ignore lint/correctness/noComponentHookFactories: made once, like what `lazy` returns
  function LateComponent(props: Props) {
    const [{ View }] = useState(() => {
      const module = load.loaded();
      return { View: module ? pick(module) : Late };
    });
    return <View {...props} />;
  }
  /** The next one that is mounted asks for the code anew. */
  LateComponent.retry = Late.retry;
  return LateComponent;
}
