import { type ComponentProps, type ComponentType, lazy, Suspense } from "react";
import { preloadableImport } from "./preloadable-import";
import { type ChunkKey, registeredScreenLoader } from "./screen-chunks";

interface LateOptions {
  /** What shows meanwhile; nothing without it. */
  Placeholder?: ComponentType;
  /** Lets others fetch the screen ahead by its trainer. */
  chunk?: ChunkKey;
}

/** React remembers a failure for good: what didn't load has to be made anew. */
const failed = new Set<() => void>();

export function retryLateScreens(): void {
  for (const retry of failed) retry();
  failed.clear();
}

/**
 * A screen or sheet whose code comes with its first use. `preload()` fetches it ahead, and it then
 * shows at once; `retry()` lets it be fetched again after a failure.
 */
export function lateScreen<
  // biome-ignore lint/suspicious/noExplicitAny: any component can come late
  Module extends { [Key in Name]: ComponentType<any> },
  Name extends string & keyof Module,
>(importer: () => Promise<Module>, name: Name, { Placeholder, chunk }: LateOptions = {}) {
  type Props = ComponentProps<Module[Name]>;
  const importScreen = async () => ({ default: (await importer())[name] as ComponentType<Props> });
  const load = chunk
    ? registeredScreenLoader(chunk, importScreen)
    : preloadableImport(importScreen);
  const loadOrNote = () => {
    const loading = load();
    loading.then(undefined, () => failed.add(LateScreen.retry));
    return loading;
  };
  const create = () => lazy(loadOrNote) as unknown as ComponentType<Props>;
  let Screen = create();

  // biome-ignore lint/correctness/noComponentHookFactories: made once, like what `lazy` returns
  const LateScreen = (props: Props) => (
    <Suspense fallback={Placeholder && <Placeholder />}>
      <Screen {...props} />
    </Suspense>
  );
  LateScreen.preload = load.preload;
  LateScreen.retry = () => {
    Screen = create();
  };
  return LateScreen;
}
