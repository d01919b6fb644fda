import type { AskedAhead } from "../../api/start/ask-ahead";
import { type BootstrapBundle, getBootstrap, getMemberProfile } from "../../api/start/bootstrap";
import { peekBootstrapCopy } from "../../api/start/bootstrap-stored";
import type { BootstrapProfile } from "../../api/start/member";
import { seedQuotaCache } from "../../api/trainers/usage";
import { markBootReady } from "../../core/boot-marks";

export type FreshStart =
  | { kind: "bootstrap"; bundle: BootstrapBundle }
  | { kind: "me_fallback"; profile: BootstrapProfile };

/**
 * The start of a signed-in person: `warm` is today's copy of an earlier start, for the first paint,
 * and `finish` asks the server, unless that was done ahead.
 */
export function warmBootstrap(token: string, ahead?: AskedAhead) {
  const warm = ahead ? ahead.copy : peekBootstrapCopy(token);
  if (warm) {
    seedQuotaCache(token, warm.quotas);
    markBootReady("warm_cache");
  }

  async function finish(): Promise<FreshStart> {
    const fresh = await (ahead?.answer ?? getBootstrap(token)).then(
      (bundle): FreshStart => ({ kind: "bootstrap", bundle }),
      async (): Promise<FreshStart> => ({
        kind: "me_fallback",
        profile: await getMemberProfile(token),
      }),
    );
    if (!warm) markBootReady(fresh.kind);
    return fresh;
  }

  return { warm, finish };
}
