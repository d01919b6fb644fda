import { createLateModule } from "../../core/late-module";

/**
 * A dynamic import that can be started ahead of time. Once the module is here, a lazy component made
 * from it renders at once instead of showing its placeholder for a moment.
 */
export interface PreloadableImport<Module> {
  (): Promise<Module>;
  /** True when the module is here, false when it could not be loaded. Never fails. */
  preload(): Promise<boolean>;
  ready(): boolean;
  /** For those who take one thing out of it. */
  loaded(): Module | undefined;
}

export function preloadableImport<Module extends object>(
  importer: () => Promise<Module>,
): PreloadableImport<Module> {
  const late = createLateModule(importer);

  function load() {
    const module = late.loaded();
    return module ? answeredAtOnce(module) : late.load();
  }
  load.preload = () =>
    late.load().then(
      () => true,
      () => false,
    );
  load.ready = () => late.loaded() !== undefined;
  load.loaded = late.loaded;
  return load;
}

/** A real promise answers a moment later, and React would show the placeholder meanwhile. */
function answeredAtOnce<Module>(module: Module): Promise<Module> {
  const answered = {
    // biome-ignore lint/suspicious/noThenProperty: being awaited is what it is for
    then(onArrival?: (module: Module) => unknown) {
      onArrival?.(module);
      return answered;
    },
  };
  return answered as unknown as Promise<Module>;
}
