/**
 * People to call when something happens. One that fails stops neither the others nor the caller;
 * its error surfaces as an uncaught one, where the issue capture finds it.
 */
export function createListeners<Args extends unknown[] = []>() {
  const listeners = new Set<{ call: (...args: Args) => void }>();

  return {
    add(call: (...args: Args) => void): () => void {
      const entry = { call };
      listeners.add(entry);
      return () => {
        listeners.delete(entry);
      };
    },

    tell(...args: Args): void {
      for (const entry of [...listeners]) {
        // Somebody before it may just have taken it off the list.
        if (!listeners.has(entry)) continue;
        try {
          entry.call(...args);
        } catch (error) {
          queueMicrotask(() => {
            throw error;
          });
        }
      }
    },
  };
}
