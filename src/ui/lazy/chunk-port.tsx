import { type ComponentType, lazy, useState } from "react";
import { createLateModule } from "../../core/late-module";
import { runDeferred } from "../../core/run-deferred";

/** React renders a failed component again before it gives up; what it gets then must fail as well. */
const FAILURE_HOLDS_MS = 1000;

/**
 * Components that belong to an upper layer and come with their first use. This layer says what it
 * shows of them, and the app says where their code lies:
 *
 *     const badges = createChunkPort<{ Badge: { level: number } }>();
 *     export const Badge = badges.component("Badge");
 *     export const plugInBadges = badges.plugIn;
 *
 *     plugInBadges(() => import("../trainers/levels/badges"));     // in the app
 */
export function createChunkPort<PropsByName extends Record<keyof PropsByName, object>>() {
  type Parts = { [Name in keyof PropsByName]: ComponentType<PropsByName[Name]> };

  const code = createLateModule<Parts>();

  return {
    ...code,

    /** Ahead of its first use, which will tell if the code still doesn't come; not ahead of the first screen. */
    preload: () => runDeferred(() => void code.load().catch(() => {})),

    /** Make it once, at module level. When the code is here already, it shows without a placeholder. */
    component<Name extends keyof PropsByName>(name: Name): Parts[Name] {
      type Props = PropsByName[Name];

      const createLate = () =>
        lazy<ComponentType<Props>>(async () => {
          try {
            return { default: (await code.load())[name] };
          } catch (error) {
            // React's own lazy components keep a failure for good; the next use of this one tries again.
            setTimeout(() => {
              Late = createLate();
            }, FAILURE_HOLDS_MS);
            throw error;
          }
        });
      let Late = createLate();

      // biome-ignore lint/correctness/noComponentHookFactories: made once, like what `lazy` returns
      return function ChunkPart(props: Props) {
        const [{ Part }] = useState(() => ({ Part: code.loaded()?.[name] ?? Late }));
        return <Part {...props} />;
      };
    },
  };
}
