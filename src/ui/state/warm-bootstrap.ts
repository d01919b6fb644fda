import { type BootstrapBundle, getBootstrap, getMemberProfile } from "../../api/bootstrap";
import { peekBootstrapCopy } from "../../api/bootstrap-copy";
import type { BootstrapProfile } from "../../api/member";
import { seedQuotaCache } from "../../api/usage";

/** What the first screen was painted from. */
type BootSource = "warm_cache" | "bootstrap" | "me_fallback";

export type FreshStart =
  | { kind: "bootstrap"; bundle: BootstrapBundle }
  | { kind: "me_fallback"; profile: BootstrapProfile };

/**
 * The start of a signed-in person: `warm` is today's copy of an earlier start, for the first paint,
 * and `finish` asks the server. `onReady` hears once that there is something to paint.
 */
export function warmBootstrap(token: string, onReady: (source: BootSource) => void) {
  const warm = peekBootstrapCopy(token);
  if (warm) {
    seedQuotaCache(token, warm.quotas);
    onReady("warm_cache");
  }

  async function finish(): Promise<FreshStart> {
    const fresh = await getBootstrap(token).then(
      (bundle): FreshStart => ({ kind: "bootstrap", bundle }),
      async (): Promise<FreshStart> => ({
        kind: "me_fallback",
        profile: await getMemberProfile(token),
      }),
    );
    if (!warm) onReady(fresh.kind);
    return fresh;
  }

  return { warm, finish };
}
