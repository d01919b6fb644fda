import { getFeatureFlags } from "../../api/home/home";
import type { BootstrapProfile } from "../../api/start/member";
import { withDeadline } from "../../core/api/wall-clock";
import type { Root } from "../root/root";
import type { HeldBoot } from "./hold-boot";

/** Who has arrived, for everything that decides on their first screen. */
export interface Visit {
  root: Root;
  token: string;
  accountId: string;
  profile: BootstrapProfile & { isAdmin?: boolean; firstRunReoffer?: true };
  sameBoot: HeldBoot;
  /** The server's switches are known, be it from the stored copy. */
  hasFlags: boolean;
}

const FLAGS_MS = 3000;

/** For decisions that depend on a switch: a start without an answer has none yet. */
export async function waitForFlags(visit: Visit): Promise<void> {
  if (visit.hasFlags) return;
  visit.hasFlags = true;
  const { root, token, sameBoot } = visit;
  const loading = getFeatureFlags(token).catch(() => null);
  const answer = sameBoot(await withDeadline(loading, Date.now() + FLAGS_MS));
  if (!answer.timedOut && answer.value) root.data.set(answer.value);
}
