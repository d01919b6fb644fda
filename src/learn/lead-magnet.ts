import { resolveLeadMagnet } from "../api/late";
import { isApiError } from "../core/api/errors";
import { waitUntil } from "../core/api/wall-clock";

type LeadMagnet = Awaited<ReturnType<typeof resolveLeadMagnet>>;

const PAUSE_MS = 400;

/**
 * The material that a link from outside promised. The server may need a moment to find it; null when it
 * has none in the end.
 */
export async function resolveLeadMagnetWithRetry(
  token: string,
  leadId: string,
  tries = 3,
): Promise<LeadMagnet | null> {
  let failure: unknown;
  for (let count = 1; count <= tries; count += 1) {
    try {
      const material = await resolveLeadMagnet(token, leadId);
      if (material.contentUnitId) return material;
    } catch (error) {
      failure = error;
      const isGone = isApiError(error, { status: 404 });
      if (isGone && count > 1) break;
    }
    if (count < tries) await waitUntil(Date.now() + PAUSE_MS * count);
  }
  if (failure) throw failure;
  return null;
}
