/**
 * A dynamic import that can be started ahead of time. Once the module is here, a lazy component made
 * from it renders at once instead of showing its placeholder for a moment.
 */
export interface PreloadableImport<Module> {
  (): Promise<Module>;
  /** True when the module is here, false when it could not be loaded. Never fails. */
  preload(): Promise<boolean>;
  ready(): boolean;
}

export function preloadableImport<Module>(
  importer: () => Promise<Module>,
): PreloadableImport<Module> {
  let arrived: { module: Module } | undefined;
  let loading: Promise<Module> | undefined;

  async function start() {
    try {
      const module = await importer();
      arrived = { module };
      return module;
    } finally {
      // A failed load is forgotten: whoever asks next tries again.
      loading = undefined;
    }
  }

  function load() {
    if (arrived) return answeredAtOnce(arrived.module);
    loading ??= start();
    return loading;
  }
  load.preload = async () => {
    try {
      await load();
      return true;
    } catch {
      return false;
    }
  };
  load.ready = () => arrived !== undefined;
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
