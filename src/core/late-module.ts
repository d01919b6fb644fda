/**
 * Code that is loaded with its first use, once for everybody who asks. A layer also reaches code of an
 * upper one this way: it says what it needs, and the app says where that lies:
 *
 *     const wakeLock = createLateModule<WakeLock>();
 *     export const plugInWakeLock = wakeLock.plugIn;
 *
 *     plugInWakeLock(() => import("…/wake-lock"));     // in the app
 */
export interface LateModule<Module> {
  plugIn(importer: () => Promise<Module>): void;
  load(): Promise<Module>;
  /** What `load` brought, for those who can't wait; undefined until then. */
  loaded(): Module | undefined;
}

export function createLateModule<Module extends object>(
  importer: () => Promise<Module> = notPluggedIn,
): LateModule<Module> {
  let module: Module | undefined;
  let loading: Promise<Module> | undefined;

  async function start() {
    try {
      module = await importer();
      return module;
    } finally {
      // A failed load is forgotten: whoever asks next tries again.
      loading = undefined;
    }
  }

  return {
    plugIn(next) {
      importer = next;
      module = loading = undefined;
    },
    async load() {
      if (module) return module;
      loading ??= start();
      return loading;
    },
    loaded: () => module,
  };
}

const notPluggedIn = () => Promise.reject(new Error("nobody plugged this code in"));
